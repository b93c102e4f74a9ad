/*
 * Implements the map page's mode for a phone that talks to one robot directly, with baseInfo in
 * the locale store as the state that everything shares. The hook derives the map's id, name and
 * flags from that store, and holds the last record it has read in local state. Orders to the robot
 * go through command and then isDone, which reads the robot's state again when a request fails.
 * Changes that the robot has agreed to are written into the same store, so the hook's flags follow
 * without a reload.
 */
import { useLocalSearchParams } from 'expo-router';
import { useCallback, useEffect, useState } from 'react';
import { getMapInfo, type MapInfo, updateMapInfo } from '@/api-locale/map';
import { getRobotInfo, ROBOT_MODULE_TYPES, setRobotMap, setRobotParam } from '@/api-locale/robot';
import { isRobotMapFree } from '@/components/map-edit/free-map';
import type { MapInfoValue } from '@/components/map-info/map-info';
import { robotMaps } from '@/components/map-scene/map-sources';
import { useMapScene } from '@/components/map-scene/use-map-scene';
import { dataOf, isAccepted } from '@/components/page/answers';
import { command, whyNot } from '@/components/robot/command';
import type { ApiResponse } from '@/lib/client';
import { logFailure } from '@/lib/log';
import { normalizeRouteParam, wordsOf } from '@/lib/values';
import { i18n, type TextKey } from '@/locales';
import { showAppAlert } from '@/stores/feedback/alert';
import { showAppInfoToastV2 } from '@/stores/feedback/toasts';
import { useLocaleRobotStore } from '@/stores/locale';
import { loadReturnMap } from '@/stores/locale/return-map';
import { takeRobotInfo } from '@/stores/locale/session';
import { type MapPageMode, PAGE_SCENE } from './mode';

interface KnownMap {
  info: MapInfoValue;
  /** The robot's own number for the kind of map, which a save hands back. */
  type: number;
}

/**
 * Fills what a record lacks: no identifyTriangle counts as true, no type as 0. The floor is text
 * while it is edited: 3 is held as "3", and save turns it back into a number.
 */
const readMap = (map: MapInfo): KnownMap => ({
  info: {
    mapId: wordsOf(map.mapId),
    mapName: wordsOf(map.mapName),
    floorNum: String(map.floorNum ?? ''),
    identifyTriangle: Boolean(map.identifyTriangle ?? true),
  },
  type: map.mapType ?? 0,
});

const { getState } = useLocaleRobotStore;

/** Asks which map the robot works on, and to which one it returns. */
async function readUse() {
  // Waits for both, and a return map that fails to load does not keep the robot's info from being
  // used.
  const [info] = await Promise.allSettled([dataOf(getRobotInfo()), loadReturnMap()]);
  // Logged and not thrown: isDone awaits this as its catch handler, so a throw would replace the
  // result it is about to give.
  if (info.status === 'rejected') return logFailure('[map-page]', info.reason);
  // After a loss another robot may answer at the same address.
  if (info.value?.robotBatch === getState().baseInfo.robotBatch) takeRobotInfo(info.value);
}

/** Whether the robot agreed. Without an answer it may have done it all the same. */
async function isDone(request: Promise<ApiResponse>, refusal: TextKey) {
  const hasAgreed = await isAccepted(request, refusal);
  // The same request again, not a second one. Only a rejection leads to readUse, and it is awaited
  // so that callers find the store renewed.
  await request.catch(readUse);
  return hasAgreed;
}

/** The robot on whose own network the phone is. */
export const robotMapPage: MapPageMode = {
  path: '/pages-locale',
  overlay: 'locale',
  floorLength: 3,
  guardsPlans: false,
  canSketch: true,

  useMap() {
    const asked = normalizeRouteParam(useLocalSearchParams().mapId);
    // The route's parameter wins, then the map selected in the store, then the robot's own.
    // Without a parameter, a mapId of "12" and a robotMapId of "11" give 12.
    const id = useLocaleRobotStore(
      ({ baseInfo }) => asked || baseInfo.mapId || baseInfo.robotMapId,
    );
    const isInUse = useLocaleRobotStore(({ baseInfo }) => id !== '' && id === baseInfo.robotMapId);
    const isReturnMap = useLocaleRobotStore(
      ({ baseInfo }) => id !== '' && id === baseInfo.returnMapId,
    );
    const storedName = useLocaleRobotStore(
      ({ baseInfo }) =>
        (id === baseInfo.mapId && baseInfo.mapName) ||
        (id === baseInfo.robotMapId && baseInfo.robotMapName) ||
        '',
    );
    const scene = useMapScene({ source: robotMaps, mapId: id, ...PAGE_SCENE });

    const [held, setHeld] = useState<KnownMap>();
    // A record of another map is passed over: after a change from 11 to 12 nothing of 11 is shown
    // while 12 is still loading.
    const known = held?.info.mapId === id ? held : undefined;
    // Takes in what the scene, read and save bring. Its identity never changes, so the effect
    // below runs for a new record and not after each render.
    const hold = useCallback((map: KnownMap) => {
      setHeld(map);
      const { mapId, mapName } = map.info;
      const { baseInfo, setRobotBaseInfo } = getState();
      if (baseInfo.robotMapId === mapId) setRobotBaseInfo({ robotMapName: mapName });
    }, []);
    useEffect(() => {
      if (scene.record) hold(readMap(scene.record));
    }, [scene.record, hold]);
    useEffect(() => {
      loadReturnMap();
    }, []);

    return {
      id,
      name: known?.info.mapName || storedName,
      info: known?.info,
      isInUse,
      isReturnMap,
      canCorrect: true,
      scene,
      async read() {
        const record = await dataOf(getMapInfo({ mapId: id }));
        if (!record) throw new Error('The robot does not know the map');
        const map = readMap(record);
        hold(map);
        return map.info;
      },
      async save(info) {
        // The type comes from the held record, so without one there is nothing complete to send.
        if (!known) return;
        const request = updateMapInfo({
          ...info,
          floorNum: Number(info.floorNum),
          mapType: known.type,
          mapRecordingStatus: 0,
          method: 0,
        });
        if (!(await isAccepted(request, 't_map_page_map_info_save_failed_retry'))) return;
        hold({ ...known, info });
        return (await request).message;
      },
    };
  },

  refuse: (message) => showAppAlert({ title: 't_tip', message }),

  isFree: isRobotMapFree,

  whyNotUsed({ id }) {
    const { realtime, baseInfo } = getState();
    // Comes first, so a running task is the reason given even for the map already in use.
    if (realtime.haveTaskRunning) return 't_map_page_map_switch_blocked_by_running_task';
    return id === baseInfo.robotMapId ? 't_map_page_map_already_in_use' : whyNot('locale', 'place');
  },

  async use(to, map) {
    const { id, name } = map;
    const request = command(to, 'place', (order) => setRobotMap({ mapId: id }, order), {
      refuses: () => robotMapPage.whyNotUsed(map),
    });
    if (await isDone(request, 't_map_page_use_map_failed_retry')) {
      getState().setRobotBaseInfo({ robotMapId: id, robotMapName: name });
    }
    // Asks the store and not the answer: where the answer was lost, readUse may have found the
    // robot on the map all the same.
    return getState().baseInfo.robotMapId === id;
  },

  async setReturnMap(to, { id }) {
    const request = command(to, 'set', (order) =>
      setRobotParam({ moduleType: ROBOT_MODULE_TYPES.ROBOT_CONFIG, returnMap: id }, order),
    );
    if (!(await isDone(request, 't_map_page_set_return_map_failed_retry'))) return;
    // Only after the robot has agreed. When the answer is lost, the return map is left to readUse,
    // which loads it anew.
    getState().setRobotBaseInfo({ returnMapId: id });
    showAppInfoToastV2((await request).message || i18n.t('t_map_page_set_return_map_success'));
  },

  select({ id, name, info }) {
    // Stands in while the details are unknown, and overwrites the floor and the triangle setting
    // that the map selected before has left in the store.
    const unknown = { mapId: id, mapName: name, floorNum: '', identifyTriangle: true };
    getState().setRobotBaseInfo(info ?? unknown);
  },

  nextName: async ({ mapName }) => mapName,
  openCorrection: async ({ id }) => ({ mapId: id }),
};
