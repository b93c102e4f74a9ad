/*
 * Serves the map page from the fleet server. The page's map is `baseInfo` in the robot store, and
 * `useMap` also loads the map that the current robot uses. Updates pass through `update`, which
 * gives the server's words or undefined; after a success `change` lays the new fields over the
 * stored record. Since answers may come late, the robot and the map are compared with the store
 * again before anything is written.
 */
import { getDeviceUsemapApi } from '@/api/device';
import { type CloudMapRecord, getAvailableMapsApi, updateMapsApi } from '@/api/map';
import { isCloudMapFree } from '@/components/map-edit/free-map';
import { cloudMaps, readCloudMap } from '@/components/map-scene/map-sources';
import { useMapScene } from '@/components/map-scene/use-map-scene';
import { dataOf, isAccepted } from '@/components/page/answers';
import { useLoad } from '@/components/page/use-load';
import { command, whyNot } from '@/components/robot/command';
import { useFirstRobotId } from '@/components/shell/use-first-robot-id';
import { getAutoName } from '@/lib/auto-name';
import { recordsOf, wordsOf } from '@/lib/values';
import { i18n, type TextKey } from '@/locales';
import { useRobotStore } from '@/stores';
import { showAppInfoToastV2, showAppSuccessToastV2 } from '@/stores/feedback/toasts';
import { isSameRobot } from '@/stores/robot-store';
import { type MapPageMode, PAGE_SCENE, type PageMap } from './mode';

/** 3: running, 4: completed, but neither kept nor rejected. */
const UNFINISHED_CORRECTION = [3, 4];

/** The robot's name and the map that it uses, which is also the page's when none was chosen. */
async function loadRobotMap(id: string) {
  const answer = await dataOf(getDeviceUsemapApi({ id }));
  // The user may have changed robots during the request; the answer for the former one is dropped
  // whole.
  if (!isSameRobot(id)) return;
  const { robot_name, mapinfo } = answer ?? {};
  const store = useRobotStore.getState();
  store.SET_ROBOT_NAME(robot_name ?? '');
  if (!mapinfo) return;
  // Only fills a gap: a map that the user has chosen is not replaced by the robot's own.
  if (!store.baseInfo) store.SET_BASE_INFO(mapinfo);
  store.SET_ROBOT_MAP_NAME(mapinfo.name);
  store.UPDATE_MAP_DATA(mapinfo);
  store.SET_ROBOT_MAP_ID(mapinfo.id);
}

/** Lays the fields over the record that the editors read, unless that is another map's by now. */
function change(mapId: string, fields: Partial<CloudMapRecord>) {
  const { baseInfo, SET_BASE_INFO } = useRobotStore.getState();
  if (baseInfo?.id === mapId) SET_BASE_INFO({ ...baseInfo, ...fields });
}

type Update = ReturnType<typeof updateMapsApi>;

/** Gives the server's words, or nothing when it has refused. */
async function update(request: Update, refusal: TextKey) {
  // Both awaits are on the same promise, so the request is sent once. An empty message still means
  // success, so callers must compare with undefined.
  if (await isAccepted(request, refusal)) return (await request).message;
}

/** The same for what the robot does with the map. */
async function updateUse(request: Update, { id: mapId, robotId = '' }: PageMap, refusal: TextKey) {
  // Told first, then looked up: when the request was rejected, the map and the robot's use of it
  // are read again. `allSettled` keeps a failure of these reads from hiding the result.
  const message = await update(request, refusal);
  // Without an answer it may be done all the same.
  await request.catch(() =>
    Promise.allSettled([readCloudMap({ mapId, robotId }), loadRobotMap(robotId)]),
  );
  return message;
}

/** Over the fleet server. */
export const cloudMapPage: MapPageMode = {
  path: '/map-page',
  overlay: 'cloud',
  floorLength: 4,
  guardsPlans: true,
  canSketch: false,

  useMap() {
    const record = useRobotStore(({ baseInfo }) => baseInfo);
    const canCorrect = useRobotStore(
      ({ robotInfo }) => robotInfo?.robotFeature?.mapRetouchingEnabled === true,
    );
    const id = record?.id ?? '';
    const robotId = useFirstRobotId();
    const scene = useMapScene({
      source: cloudMaps,
      mapId: id,
      robotId: robotId || undefined,
      ...PAGE_SCENE,
    });
    // The load follows the robot that is in use now, while reads and saves of the map go by
    // `robotId`.
    const currentRobot = useRobotStore(({ robotInfo }) => robotInfo?.id);
    const robotMap = useLoad(currentRobot ? () => loadRobotMap(currentRobot) : null, [
      currentRobot,
    ]);
    return {
      id,
      robotId,
      name: wordsOf(record?.name),
      isInUse: Boolean(record?.is_use),
      isReturnMap: Boolean(record?.is_navback),
      canCorrect,
      scene,
      search: robotMap,
      async read() {
        // Read from the server and not from the store, so the form begins with the present values.
        // A missing floor becomes '', floor 0 stays '0', and a missing `identifyTriangle` counts
        // as true.
        const { name, floor, identifyTriangle } = await readCloudMap({ mapId: id, robotId });
        return {
          mapId: id,
          mapName: wordsOf(name),
          floorNum: String(floor ?? ''),
          identifyTriangle: Boolean(identifyTriangle ?? true),
        };
      },
      async save({ mapName: name, floorNum, identifyTriangle }) {
        const message = await update(
          updateMapsApi({
            robotId,
            id,
            name,
            identifyTriangle,
            floor: Number(floorNum),
          }),
          't_map_page_map_info_save_failed_retry',
        );
        // Only what the server accepted is stored. The floor was sent as a number but is kept as
        // the form's string.
        if (message !== undefined) change(id, { name, identifyTriangle, floor: floorNum });
        return message;
      },
    };
  },

  refuse: (reason) => showAppInfoToastV2(i18n.t(reason)),

  isFree: isCloudMapFree,

  whyNotUsed({ id }) {
    const { robotInfo, robotMapId } = useRobotStore.getState();
    // Comes first, so a robot at work gives this reason even on its own map.
    if (robotInfo?.haveTaskRunning) return 't_map_page_map_switch_blocked_by_running_task';
    return robotMapId === id ? 't_map_page_map_already_in_use' : whyNot('cloud', 'place');
  },

  // The check for obstacles goes along as `refuses`, because the robot may have started a task or
  // driven off while the user was being asked.
  async use(to, map) {
    const { id, name } = map;
    const request = command(
      to,
      'place',
      (order) => updateMapsApi({ robot_id: to.id, name, id, is_use: 1 }, order),
      { refuses: () => cloudMapPage.whyNotUsed(map) },
    );
    const message = await updateUse(request, map, 't_map_page_use_map_failed_retry');
    const store = useRobotStore.getState();
    // Refused or unanswered. In the second case the robot's map has just been read again, and if
    // it is this one, the change was made after all and counts as success.
    if (message === undefined) return store.robotMapId === id;
    showAppSuccessToastV2(message || i18n.t('t_use_map_success'));
    change(id, { is_use: true });
    // The record of the map is updated in any case, but another robot that is in use by now must
    // not be given this map.
    if (!isSameRobot(to.id)) return false;
    store.SET_ROBOT_MAP_ID(id);
    store.SET_ROBOT_MAP_NAME(name);
    return true;
  },

  async setReturnMap(to, map) {
    const { id, name } = map;
    const request = command(to, 'set', (order) =>
      updateMapsApi({ robot_id: to.id, name, id, is_navback: 1 }, order),
    );
    const message = await updateUse(request, map, 't_map_page_set_return_map_failed_retry');
    // Nothing to store here: if the answer was lost, `updateUse` has already read the map again.
    if (message === undefined) return;
    showAppSuccessToastV2(message || i18n.t('t_map_page_set_return_map_success'));
    change(id, { is_navback: true });
  },

  async nextName({ mapName }, robotId = '') {
    const mark = `_${i18n.t('t_increment')}`;
    const request = getAvailableMapsApi({ robotId });
    if (!(await isAccepted(request))) return;
    // Cuts off an earlier mark before adding a new one, so 'Lobby_Increment003' leads to
    // 'Lobby_Increment' plus a number, and not to two marks in a row. A name without the mark is
    // kept whole.
    return getAutoName(mapName.split(mark)[0] + mark, recordsOf((await request).data), 'name');
  },

  async openCorrection(_, ask) {
    // An absent status becomes NaN, which is not in the list, so the correction opens without a
    // question.
    const status = Number(useRobotStore.getState().robotInfo?.mapRetouchingStatus);
    if (!UNFINISHED_CORRECTION.includes(status)) return {};
    const message = 't_there_is_unfinished_map_update_continue_to_update_the_map';
    // A 'no' falls through to undefined, which keeps the user on the page.
    if (await ask({ message })) return { isMine: 'true' };
  },
};
