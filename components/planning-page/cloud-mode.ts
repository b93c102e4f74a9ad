/*
 * Carries out the planning page's work through the fleet server. `useMap` gathers the map, the
 * robot and its features from the route and the robot store, and the page hands that result back
 * to the other methods. A plan is shown in two stages: `outline` works at once from what the list
 * holds, and `load` adds the coverage, which it may have to request. The edit plan store links
 * this page to the editor and the recording: `create` and `edit` leave plans there, and `getPlans`
 * reads from it which plans were left unsaved.
 */
import { useLocalSearchParams } from 'expo-router';
import { getMapPlanPathApi, getPlanListApi, removePlanApi } from '@/api/map';
import { useModeOptions } from '@/components/clean-mode/gears';
import { cloudMaps } from '@/components/map-scene/map-sources';
import { useMapScene } from '@/components/map-scene/use-map-scene';
import { LocatingDialog } from '@/components/more-functions/LocatingDialog';
import { isAccepted } from '@/components/page/answers';
import { createCloudPlan, readCloudPlan } from '@/components/plans/cloud-plans';
import { isTasking } from '@/components/plans/is-tasking';
import { useFirstRobotId } from '@/components/shell/use-first-robot-id';
import { cloudStart } from '@/components/task-start/start';
import { logFailure } from '@/lib/log';
import { normalizeRouteParam, recordsOf, wordsOf } from '@/lib/values';
import { i18n } from '@/locales';
import { globalToPoints } from '@/src/skiav1/converters/area-paths';
import type { PlanningDto } from '@/src/skiav1/converters/types';
import { isAreaPlanType, isRecordPlanType } from '@/src/skiav1/graphics/plan-types';
import { buildPlanningSceneData, buildPlanningWallGraphics } from '@/src/skiav1/plans/plan-list';
import { useRobotStore } from '@/stores';
import { useEditPlanStore } from '@/stores/edit-plan-store';
import { showAppErrorToastV2, showAppWarningToastV2 } from '@/stores/feedback/toasts';
import { useRobotFeature, useRobotModel } from '@/stores/robot-store';
import type { CoverageMode, PlannedMap, PlanningMode } from './mode';

const LOAD = { image: 'fresh', zones: true } as const;

/** Of the plans of one list, as path texts. */
const coverages = new WeakMap<PlanningDto, string>();

/**
 * Resolves to the plan's coverage as path text, or to nothing if there is none to be had. Errors
 * are logged and not passed on, because `load` must not reject: the outline then stays without
 * coverage.
 */
async function loadCoverage(
  plan: PlanningDto,
  { robotId, hasFilter }: PlannedMap,
  mode: CoverageMode,
) {
  // A path that came with the list wins over one fetched earlier. The fetched ones hang on the
  // plan object and not on its id, so another object for the same plan starts without one.
  const known = plan.global || coverages.get(plan);
  if (known || !isAreaPlanType(plan.planType) || !robotId) return known;
  try {
    // Without the filter, or with null for the mode, the request names no mode. With the filter
    // and mode 2 it asks for 2.
    const modeType = (hasFilter && mode) || undefined;
    const { code, data } = await getMapPlanPathApi({ planId: plan.planId, robotId, modeType });
    // Nothing is stored for a refused or empty answer, so the next press on the plan asks again.
    if (code !== 200 || !data?.path) return;
    coverages.set(plan, data.path);
    return data.path;
  } catch (error) {
    logFailure('[planning-page]', error);
  }
}

/**
 * Needs no request, so it can be drawn at once. `load` builds it again because its result replaces
 * the graphics on the map and does not add to them.
 */
const outline = (plan: PlanningDto) => [
  ...buildPlanningSceneData([plan]).graphics,
  ...buildPlanningWallGraphics(plan.virtualWalls ?? []),
];

/** Only where the server says so: a route that it has recorded stays. */
const holdsNothing = ({ points, virtualWalls, global }: PlanningDto) =>
  points?.length === 0 && !virtualWalls?.length && !global;

/** Over the fleet server. */
export const cloudPlanning: PlanningMode = {
  path: '/map-page',
  filtersList: true,
  hidesShown: false,

  useMap() {
    const asked = normalizeRouteParam(useLocalSearchParams().mapId);
    // A map named in the route wins, then the store's `mapId`, then the map that the robot uses.
    // With "12" in the route and 7 in the store, the page is about "12".
    const mapId = useRobotStore((store) => String(asked || store.mapId || store.robotMapId));
    const mapName = useRobotStore(({ baseInfo }) => baseInfo?.name ?? '');
    // `mapId` was made a string above, so the robot's id has to become one too: "7" === 7 would be
    // false.
    const canRecord = useRobotStore(
      ({ robotMapId }) => mapId !== '' && mapId === String(robotMapId),
    );
    const hasFilter = useRobotFeature('coveragePathWidthEnabled') === true;
    const hasMopLevels = useRobotFeature('dustMopVacuumParamsSupport');
    const model = useRobotModel();
    const robotId = useFirstRobotId();
    return {
      mapId,
      mapName,
      robotId,
      canRecord,
      hasFilter,
      model,
      modeOptions: useModeOptions(model, hasMopLevels),
      scene: useMapScene({ source: cloudMaps, mapId, robotId, followsFocus: true, load: LOAD }),
    };
  },

  async getPlans({ mapId, robotId = '', hasFilter }, coverage) {
    const { unsavedIds } = useEditPlanStore.getState();
    // With the filter, `modeType` is sent even when no mode is chosen, then as an empty text.
    // Without the filter the key is left out altogether.
    const answer = await getPlanListApi({
      robotId,
      id: mapId,
      ...(hasFilter && { modeType: coverage ?? '' }),
    });
    const plans = recordsOf(answer.data);
    // Their editors were left without a save.
    const unused = plans.filter(
      (plan) => unsavedIds.includes(String(plan.planId)) && holdsNothing(plan),
    );
    // With nothing to drop, the answer goes on as it came, its code and message included.
    if (unused.length === 0) return answer;
    for (const { planId } of unused) {
      // The list doesn't wait for these deletions, and a failed one stays silent. Such a plan is
      // tried again with the next list, as long as its id is still among `unsavedIds` and it still
      // holds nothing.
      removePlanApi({ id: planId, robotId }, { silent: true }).catch(() => {});
    }
    return { ...answer, data: plans.filter((plan) => !unused.includes(plan)) };
  },

  outline,
  async load(plan, map, mode) {
    const paths = globalToPoints(await loadCoverage(plan, map, mode));
    const group = { planId: plan.planId, paths, pathWidth: 1, planArea: plan.planArea ?? 0 };
    return { graphics: outline(plan), areaPathGroups: [{ ...group, visible: true }] };
  },

  // Creates the plan on the server first, so that the next screen has an id to save under. The
  // plan object is then put together here with no points and no walls, since the answer is read
  // for its id alone.
  async create({ planName, planType }, { mapId, mapName, robotId = '' }, wasLost) {
    const request = createCloudPlan({ planName, planType }, { robotId, mapId }, wasLost);
    if (!(await isAccepted(request, 't_add_failed'))) return;
    // Awaiting the same promise a second time sends nothing again: it gives the answer that
    // `isAccepted` has already judged.
    const planId = wordsOf((await request).data?.planId);
    // What is drawn for no plan would be lost.
    if (!planId) return void showAppErrorToastV2(i18n.t('t_add_failed'));
    const plan: PlanningDto = {
      mapInfo: {
        id: mapId,
        name: mapName,
        avatar: '',
        floor: '',
        is_add: false,
        is_navback: false,
        is_use: false,
        resolution: 0.5,
        original: { x: 0, y: 0, z: 0 },
      },
      lastUpdated: new Date().toISOString(),
      virtualWalls: [],
      planDesc: null,
      createdBy: null,
      deleted: 0,
      mapId,
      mapName,
      robotId,
      points: [],
      planId,
      planType,
      planName,
    };
    const { setPlanToRecord, setNewPlan } = useEditPlanStore.getState();
    // The robot may go on recording after its user has left.
    const opened = { planId, planName, planType };
    // A plan to be recorded reaches the store only through `handOver`, which `openPlan` calls just
    // before it navigates. A drawn one is stored right here and needs no `handOver`.
    if (isRecordPlanType(planType)) {
      return { ...opened, isToRecord: true, handOver: () => setPlanToRecord(plan) };
    }
    // Before its editor opens: the user may have left, and the next list drops the plan.
    setNewPlan(plan);
    return { ...opened, isToRecord: false };
  },

  // Reads the plan anew, since the one in the list may be out of date. If it can't be read,
  // nothing is returned and no screen opens.
  async edit({ planId }, { mapId, mapName, robotId = '', canRecord }) {
    const plan = await readCloudPlan(String(planId), { mapId, robotId });
    if (!plan) return;
    const { planName, planType, mapInfo } = plan;
    // The first name that isn't empty is taken: with no name for the page's map and "Hall" in the
    // plan, the draft says "Hall".
    const draft = { ...plan, mapName: mapName || plan.mapName || mapInfo?.name || '' };
    // A plan of a recorded type goes back to the recording only while it has no points and the
    // robot uses this map. With a single point it opens in the editor.
    return {
      planId,
      planName: wordsOf(planName),
      planType,
      // The robot may be at it: the app can end before its recording does.
      isToRecord: canRecord && isRecordPlanType(planType) && !plan.points?.length,
      handOver: () => useEditPlanStore.getState().setRecordPlanDraft(draft),
    };
  },

  // The plan itself is not looked at: the question is put for the map, so the answer is the same
  // for each plan on it.
  async isFree(_, { mapId }) {
    const isBusy = await isTasking(mapId);
    if (isBusy) {
      showAppWarningToastV2(i18n.t('t_the_robot_is_operating_with_the_plan_can_not_operate'));
    }
    return !isBusy;
  },

  whetherToDelete: async () => ({ title: 't_sure_to_delete_the_plan' }),

  async remove({ planId }, { robotId = '' }) {
    const request = removePlanApi({ id: planId, robotId });
    if (await isAccepted(request, 't_common_try_again_later')) return i18n.t('t_delete_success');
  },

  start: ({ robotId }) => cloudStart(robotId),
  LocatingDialog,
};
