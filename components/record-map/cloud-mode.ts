/*
 * Lets the recording screen work over the cloud API and the realtime socket. Commands go out
 * through `send`; map progress comes back in `recordmaps` frames, which are counted and written to
 * the cloud overlay store. The robot's record decides whether a recording runs once it has told of
 * one, and the frames' status until then. After a finish, the user is told and remote control is
 * switched off.
 */
import { useEffect, useRef, useState } from 'react';
import { controlRecordMapApi } from '@/api/device';
import { type CloudSocketEnvelope, Realtime_WS } from '@/api/realtime';
import { cloudMaps } from '@/components/map-scene/map-sources';
import { useMapScene } from '@/components/map-scene/use-map-scene';
import { isAccepted } from '@/components/page/answers';
import { useMapReport } from '@/components/recording/map-reports';
import { addressee, switchDrive } from '@/components/robot/command';
import { useFirstRobotId } from '@/components/shell/use-first-robot-id';
import { i18n } from '@/locales';
import {
  type DynamicRaster,
  useCloudLiveOverlayStore,
} from '@/src/skiav1/scene/live-overlay-store';
import { useRobotStore } from '@/stores';
import { showAppInfoToastV2 } from '@/stores/feedback/toasts';
import type { RecordMapMode } from './mode';
import { cloudRecordMapPayload, RECORD_MAP, readMapProgress } from './record-map';

export const cloudRecordMap: RecordMapMode = {
  scope: 'cloud',
  list: '/map-manage',
  useRobotId: useFirstRobotId,
  useIsRecording(robotId, status) {
    const reported = useMapReport('cloud', robotId);
    /** What the robot's record said last, once it has told of the recording. */
    const [known, setKnown] = useState<boolean>();
    // A `false` that comes before any `true` is passed over: with status 1 the result is then
    // still true. After a `true`, a later `false` ends the recording even if status stays 1, and
    // an undefined report changes nothing.
    const isKnown = reported || known !== undefined;
    if (isKnown && reported !== undefined && reported !== known) setKnown(reported);
    // The frames end with the recording: the last one says that it goes on.
    return known ?? status === 1;
  },
  useOriginMapId() {
    // Read once, at the first render, so a later change in the store doesn't swap the origin under
    // a running recording.
    const [mapId] = useState(() => useRobotStore.getState().baseInfo?.id ?? '');
    return mapId;
  },
  useScene: ({ isExtension, originMapId, setUp }) =>
    useMapScene({
      source: cloudMaps,
      mapId: originMapId || 'record_map',
      robotId: useFirstRobotId(),
      followsFocus: true,
      liveOverlay: 'cloud',
      setUp,
      load: { image: isExtension ? 'fresh' : null },
    }),
  usePushCount() {
    const [count, setCount] = useState(0);
    // Outlives a scene that is set up again, but not a new start: the screen then remounts the
    // cards, which also puts the count back to 0.
    const raster = useRef<DynamicRaster>(undefined);
    // Each set-up of the scene begins without it, also after a look at another page.
    useEffect(
      () =>
        useCloudLiveOverlayStore.subscribe((overlay, before) => {
          const isSetUp = overlay.showsRecording && !before.showsRecording;
          if (isSetUp && raster.current) overlay.setDynamicRaster(raster.current);
        }),
      [],
    );
    useEffect(
      () =>
        Realtime_WS.on('recordmaps', ({ msg }: CloudSocketEnvelope) => {
          const progress = readMapProgress(msg);
          // An unreadable message gives undefined and isn't counted; null counts as a report but
          // leaves the overlay untouched.
          if (progress === undefined) return;
          setCount((last) => last + 1);
          if (!progress) return;
          const overlay = useCloudLiveOverlayStore.getState();
          overlay.setMapRecordingStatusSnapshot(progress.snapshot);
          if (!progress.raster) return;
          raster.current = progress.raster;
          if (overlay.showsRecording) overlay.setDynamicRaster(progress.raster);
        }),
      [],
    );
    return count;
  },
  mergesLater: false,
  isGenerating: (scene) => scene.isLoading,
  // The map's page has named it; what the frames say may be of another recording.
  nameExtension: async (_, { mapName }) => mapName,
  send(status, draft, { originMapId }, id, order) {
    // The origin goes along only when an extension starts; a finish or cancel of the same draft
    // sends just the id.
    const begins = status === RECORD_MAP.start && draft.recordMapMethod === 2;
    const fields = { id, ...(begins && { originMapId }) };
    return controlRecordMapApi(cloudRecordMapPayload(draft, status, fields), order);
  },
  async afterFinish(message, id) {
    showAppInfoToastV2(message || i18n.t('t_save_success'));
    // The map is saved, whatever becomes of remote control.
    await isAccepted(switchDrive(addressee('cloud', id), false));
  },
};
