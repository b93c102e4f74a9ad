/*
 * Serves a map recording that is commanded at the robot itself. Commands are built from the
 * settled draft, overlaid with what the screen shows, and go out through `recordMapApi`; progress
 * comes back through the live overlay store, where a new `updatedAt` counts as a push. An
 * extension needs its free name first, as that depends on the maps the robot already has.
 */
import { useEffect, useRef, useState } from 'react';
import { getMapList, recordMapApi } from '@/api-locale/map';
import { robotMaps } from '@/components/map-scene/map-sources';
import { useMapScene } from '@/components/map-scene/use-map-scene';
import { listOf, tellFailure } from '@/components/page/answers';
import { useMapReport } from '@/components/recording/map-reports';
import { i18n } from '@/locales';
import { useLiveOverlayStore } from '@/src/skiav1/scene/live-overlay-store';
import type { RecordMapMode } from './mode';
import { createIncrementMapName, RECORD_MAP, robotRecordMapPayload } from './record-map';

const GENERATING = 2;

export const robotRecordMap: RecordMapMode = {
  scope: 'locale',
  list: '/pages-locale/map-manage',
  useRobotId: () => '',
  useIsRecording: (robotId) => useMapReport('locale', robotId) === true,
  useOriginMapId: (param) => param,
  useScene: ({ originMapId, isRecording, setUp }) =>
    useMapScene({
      source: robotMaps,
      mapId: originMapId || 'record_map',
      liveOverlay: 'locale',
      setUp,
      load: { image: originMapId && !isRecording ? 'fresh' : null },
    }),
  usePushCount(isRecording) {
    const updatedAt = useLiveOverlayStore((s) => s.mapRecordingStatusSnapshot?.updatedAt);
    const [count, setCount] = useState(0);
    const last = useRef<number>(undefined);
    useEffect(() => {
      // A time counts once, however often the effect runs. It is forgotten when recording stops,
      // so the next recording counts its first frame whatever time that bears.
      if (isRecording && updatedAt && updatedAt !== last.current) setCount((count) => count + 1);
      last.current = isRecording ? updatedAt : undefined;
    }, [isRecording, updatedAt]);
    return count;
  },
  mergesLater: true,
  isGenerating: (_, status) => status === GENERATING,
  async nameExtension({ mapName }) {
    try {
      const maps = await listOf(getMapList());
      const names = maps.map((map) => map.mapName);
      return createIncrementMapName(mapName, names, i18n.t('t_increment'), i18n.t('t_new_map'));
    } catch (error) {
      // The failure is told here and the result is undefined, so a caller has to expect no name.
      tellFailure(error);
    }
  },
  send(status, draft, { originMapId, recordMapMethod: method, ...shown }, _, order) {
    // `originMapId` is taken out of `shown` above, so it goes along only when an extension starts.
    // A cancel sends the draft's `withDefaultPlan`, which is spread later and so wins over the
    // shown one.
    const begins = status === RECORD_MAP.start && method === 2;
    const payload = robotRecordMapPayload(draft, status, {
      method,
      ...shown,
      ...(status === RECORD_MAP.cancel && { withDefaultPlan: draft.withDefaultPlan }),
      ...(begins && { originMapId }),
    });
    return recordMapApi(payload, order);
  },
  afterFinish: async () => {},
};
