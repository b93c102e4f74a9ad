/*
 * Carries out the planning page's work by talking to the robot itself. `useMap` reads the map and
 * the model from the robot's `baseInfo`, and the list, the walls, the coverage and the deletions
 * go through the robot's own calls. Plans pass through `robotPlanConverters` before they are
 * drawn. Creating and editing send no request here: they only describe which screen is to open,
 * and leave nothing in a store for it.
 */
import { useLocalSearchParams } from 'expo-router';
import { deletePlans, getPlans } from '@/api-locale/map';
import { useModeOptions } from '@/components/clean-mode/gears';
import { robotMaps, SHOWN_POINTS } from '@/components/map-scene/map-sources';
import { useMapScene } from '@/components/map-scene/use-map-scene';
import { isAccepted } from '@/components/page/answers';
import {
  buildDeletePlanConfirmMessage,
  getPlanAffectedTaskCount,
  guardPlanMutation,
  loadPlanningAreaPathGroups,
  loadPlanningVirtualWalls,
} from '@/components/plans/robot-plans';
import { robotStart } from '@/components/task-start/start';
import { normalizeRouteParam, wordsOf } from '@/lib/values';
import { i18n } from '@/locales';
import { robotPlanConverters } from '@/src/skiav1/converters/plans';
import type { PlanningDto } from '@/src/skiav1/converters/types';
import { isRecordPlanType } from '@/src/skiav1/graphics/plan-types';
import { buildPlanningSceneData, buildPlanningWallGraphics } from '@/src/skiav1/plans/plan-list';
import { showAppAlert } from '@/stores/feedback/alert';
import { useFeatureFlag, useLocaleRobotStore } from '@/stores/locale';
import type { PlanningMode } from './mode';

const LOAD = { image: 'fresh', zones: true, points: SHOWN_POINTS } as const;

/**
 * Holds no walls, unlike the fleet server's outline: they take a request of their own, so `load`
 * adds them.
 */
const outline = (plan: PlanningDto) => buildPlanningSceneData([plan], robotPlanConverters).graphics;

/** The robot on whose own network the phone is. */
export const robotPlanning: PlanningMode = {
  path: '/pages-locale',
  filtersList: false,
  hidesShown: true,

  useMap() {
    const asked = normalizeRouteParam(useLocalSearchParams().mapId);
    // The route's map comes first, then the map in `baseInfo`, then the one that the robot uses.
    const mapId = useLocaleRobotStore(({ baseInfo }) =>
      String(asked || baseInfo.mapId || baseInfo.robotMapId),
    );
    // A name is taken only from the map whose id matches. If the page is about "5", `mapId` is 3
    // and `robotMapId` is 5, the result is `robotMapName`; if neither matches, it is empty, so
    // that no other map's name shows.
    const mapName = useLocaleRobotStore(
      ({ baseInfo }) =>
        (mapId === String(baseInfo.mapId) && baseInfo.mapName) ||
        (mapId === String(baseInfo.robotMapId) && baseInfo.robotMapName) ||
        '',
    );
    const canRecord = useLocaleRobotStore(
      ({ baseInfo }) => mapId !== '' && mapId === String(baseInfo.robotMapId),
    );
    const model = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotModel);
    const hasMopLevels = useFeatureFlag('DUST_MOP_VACUUM_PARAMS_SUPPORT');
    return {
      mapId,
      mapName,
      canRecord,
      hasFilter: true,
      model,
      modeOptions: useModeOptions(model, hasMopLevels),
      scene: useMapScene({ source: robotMaps, mapId, followsFocus: true, load: LOAD }),
    };
  },

  getPlans: ({ mapId }) => getPlans({ mapId }),

  outline,
  async load(plan, _, coverage) {
    // The walls and the coverage are fetched one after the other, and the result is given only
    // when both are there. Until then the map shows the bare outline.
    const walls = await loadPlanningVirtualWalls(plan.planId);
    const areaPathGroups = await loadPlanningAreaPathGroups(plan, coverage);
    return {
      graphics: [...outline(plan), ...buildPlanningWallGraphics(walls, robotPlanConverters)],
      areaPathGroups,
    };
  },

  // The editor creates it with the first save, and reads a stored one from the robot.
  create: async (plan) => ({ ...plan, isToRecord: isRecordPlanType(plan.planType) }),
  // Even a plan of a recorded type opens in the editor here: only a new one is sent to the
  // recording.
  edit: async ({ planId, planName, planType }) => ({
    planId,
    planName: wordsOf(planName),
    planType,
    isToRecord: false,
  }),

  // Asks about this one plan, not about its map, so that the others can be changed while it is in
  // use.
  async isFree({ planId }) {
    const isFree = await guardPlanMutation(planId);
    if (!isFree) {
      const message = 't_the_robot_is_operating_with_the_plan_can_not_operate';
      showAppAlert({ title: 't_tip', message });
    }
    return isFree;
  },

  async whetherToDelete({ planId, planName }) {
    const count = await getPlanAffectedTaskCount(planId);
    // The message is translated here because its parameters have no place in the result. The title
    // needs none and stays a key.
    const { message, params } = buildDeletePlanConfirmMessage(planName, count);
    return { title: 't_app_alert_default_message', message: i18n.t(message, params) };
  },

  async remove({ planId }) {
    const request = deletePlans([{ planId }]);
    if (!(await isAccepted(request, 't_common_try_again_later'))) return;
    // The second await gives the answer already received, without deleting again. The robot's own
    // words come before the general ones.
    return (await request).message || i18n.t('t_delete_success');
  },

  start: robotStart,
};
