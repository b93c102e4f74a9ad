import { useLocalSearchParams } from 'expo-router';
import { useEffect, useState } from 'react';
import { useShallow } from 'zustand/react/shallow';
import { renameRecording } from '@/components/map-info/map-info';
import { useIsSavingMap } from '@/components/recording/map-reports';
import { normalizeRouteParam } from '@/lib/values';
import { resolveI18nText, useAppTranslation } from '@/locales';
import {
  getLiveOverlayStore,
  type MapRecordingStatusSnapshot,
} from '@/src/skiav1/scene/live-overlay-store';
import type { RecordMapMode } from './mode';
import { createRecordMapDraft, withReported } from './record-map';

/** A robot that stands may never tell which recording it is: its user waits no longer, in ms. */
const PATIENCE = 5000;

/** The recording that the page is about: settled by the user, then as the robot says. */
export function useRecording(mode: RecordMapMode, robotId: string) {
  const { t } = useAppTranslation();
  const useOverlay = getLiveOverlayStore(mode.scope);
  // The scene's set-up empties what the last screen has settled.
  const [settled, settle] = useState(() =>
    createRecordMapDraft(useOverlay.getState().mapRecordingStatusSnapshot),
  );
  /** The former map: what is still reported is about that one. */
  const isSaving = useIsSavingMap(robotId);
  // Without its time, which each frame changes.
  const reported = useOverlay(
    useShallow(({ mapRecordingStatusSnapshot }) => {
      const told = isSaving ? null : mapRecordingStatusSnapshot;
      const { updatedAt: _, ...reported } = told ?? { updatedAt: 0 };
      return reported as Partial<MapRecordingStatusSnapshot>;
    }),
  );
  useEffect(() => {
    if (!isSaving) return;
    return () => useOverlay.setState({ mapRecordingStatusSnapshot: null, dynamicRaster: null });
  }, [isSaving, useOverlay]);
  const { mapRecordingStatus: status, closedLoopStatus: isClosed = false } = reported;
  const isRecording = mode.useIsRecording(robotId, status) && !isSaving;

  /** This page has begun it. Else the robot tells which one it is, and has to be heard first. */
  const [isOwn, setOwn] = useState(false);
  const isHeard = useOverlay((overlay) => overlay.mapRecordingStatusSnapshot !== null);
  const isFound = isRecording && !isOwn;
  const isAwaited = isFound && !isHeard;
  const [hasWaited, setWaited] = useState(false);
  useEffect(() => {
    if (!isAwaited) return;
    const timer = setTimeout(() => setWaited(true), PATIENCE);
    return () => clearTimeout(timer);
  }, [isAwaited]);
  const isOther = isFound && !!reported.mapName && reported.mapName !== settled.mapName;
  const draft = isOther ? createRecordMapDraft(reported) : settled;
  const known = withReported(draft, reported);
  const param = normalizeRouteParam(useLocalSearchParams<{ originMapId?: string }>().originMapId);
  return {
    isSaving,
    isRecording,
    /** Nobody knows yet what the robot records. */
    isUnknown: isAwaited && !hasWaited,
    status,
    isClosed,
    draft,
    shown: {
      ...known,
      mapName: resolveI18nText(known.mapName, t),
      originMapId: mode.useOriginMapId(param),
    },
    rename(mapName: string) {
      settle((settled) => ({ ...settled, mapName }));
      renameRecording(mapName);
    },
    takeAsOwn: () => setOwn(true),
  };
}
