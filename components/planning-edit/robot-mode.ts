/*
 * Edits one plan and its walls against a single robot: an item is sent when it is completed, and
 * the scene is then read again from the robot. A new plan takes two requests, one that yields an
 * id and one that stores the vertices. `givenId` is filled after the first and `planId` after
 * both, and the gap between them marks a plan that is only half stored. Requests that change
 * something on the robot run inside `lock.run`. Leaving goes through `askToLeave`, which may
 * delete a plan without vertices.
 */
import { router } from 'expo-router';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import {
  createPlan,
  deletePlans,
  deleteVirtualWall,
  getPlans,
  getPlansPlanDetail,
  getPlansVirtualWall,
  saveVirtualWall,
  structuredPoint,
  updatePlan,
} from '@/api-locale/map';
import { robotEditedMap } from '@/components/map-edit/edited-map';
import { useEditLock } from '@/components/map-edit/use-edit-lock';
import { useStoreOnce } from '@/components/map-edit/use-store-once';
import { dataOf, isAccepted, listOf } from '@/components/page/answers';
import { useInFront } from '@/components/shell/use-in-front';
import { confirmLeaving } from '@/components/shell/use-leave-guard';
import { logFailure } from '@/lib/log';
import { writeTextParam } from '@/lib/route-record';
import { useSingleFlight } from '@/lib/use-single-flight';
import { recordsOf, wordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { robotPlanConverters } from '@/src/skiav1/converters/plans';
import { isVertexGraphic } from '@/src/skiav1/graphics/graphics';
import { isAreaPlanType } from '@/src/skiav1/graphics/plan-types';
import { isPlanGraphic } from '@/src/skiav1/graphics/plans';
import type { SceneGraphic } from '@/src/skiav1/graphics/types';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { useEditStatusStore, usePlanningStore } from '@/src/skiav1/scene/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';
import {
  showAppErrorToastV2,
  showAppSuccessToastV2,
  showAppWarningToastV2,
} from '@/stores/feedback/toasts';
import type { PlanEditMode } from './mode';
import { hasEdits, isNewItem, whyNotWhole } from './plan-items';
import { useRobotPlan } from './use-robot-plan';

/** Milliseconds that a user waits for what matters less than his press. */
const PATIENCE = 3000;

/** The one plan of an editor, until the robot has given it an id. */
const NEW_PLAN = { id: 'new', places: [] };

/** The robot on whose own network the phone is: each item is saved by itself, the plan first. */
export const robotPlanEdit: PlanEditMode = {
  map: robotEditedMap,
  converters: robotPlanConverters,
  firstPoints: () => [],

  useActions({ mapId, planType, isRecorded, ...opened }, scene) {
    const { t } = useAppTranslation();
    const inFront = useInFront();
    const { run } = scene;

    // Read once, at the first render, so a draft that enters the store later doesn't replace the
    // one being edited. A plan that already has an id ignores the draft.
    const [draft] = useState(() =>
      isRecorded && !opened.planId ? usePlanningStore.getState().recordPlanDraft : null,
    );
    /** "" until the robot holds the plan with its vertices. */
    const [planId, setPlanId] = useState(opened.planId);
    /** The robot may have given it before it took the vertices. */
    const givenId = useRef(planId);
    const [name, setName] = useState(opened.planName || wordsOf(draft?.planName));
    const title = name || t('t_create_plan');

    const { state, load } = useRobotPlan(scene, {
      planId,
      draft,
      // The first name that isn't empty wins: the robot's, then the one already shown, then the
      // map's. With "" from the robot and "Hall" on the screen, "Hall" stays.
      onShown: ({ planName, mapName }) =>
        setName((last) => wordsOf(planName) || last || wordsOf(mapName)),
    });
    const lock = useEditLock({ isLoading: scene.isLoading, plan: state, reload: load }, 'plan');

    const isStored = planId !== '';
    // The draft leaves the store once the plan is stored, and also when the editor closes. The
    // comparison by identity spares a newer draft that has taken its place meanwhile.
    useEffect(() => {
      const drop = () => {
        const { recordPlanDraft, clearRecordPlanDraft } = usePlanningStore.getState();
        if (draft && recordPlanDraft === draft) clearRecordPlanDraft();
      };
      if (isStored) drop();
      return drop;
    }, [draft, isStored]);

    const isIdle = usePlanningStore(({ selectedId }) => selectedId === null);
    // A recorded plan is selected again whenever nothing is selected, as can happen after a
    // refresh. As a layout effect it runs before the screen is painted, so the unselected state
    // doesn't flash up.
    useLayoutEffect(() => {
      if (!isRecorded || !lock.isReady || !isIdle) return;
      run(() => {
        const plan = sceneManager.planningGraphics.find(isPlanGraphic);
        if (plan) sceneManager.setSelectedPlanningId(plan.id);
      });
    }, [run, isRecorded, lock.isReady, isIdle]);

    /** A page that the browser loads again finds the plan by its address. */
    async function rememberInAddress(params: { planId?: string; planName: string }) {
      if (await inFront())
        router.setParams({ ...params, planName: writeTextParam(params.planName) });
    }

    /** Shows what the robot holds. */
    async function refresh(id = planId) {
      // Edit marks are cleared before the load, since they belong to graphics that the load is
      // about to replace.
      run(() => {
        usePlanningStore.getState().resetEditState();
        sceneManager.clearPlanningEditStatus();
      });
      await load(id);
    }

    // Candidates for a plan that an earlier creation may have left behind: on this map, of the
    // same name and without vertices. Leaving out plans that have vertices keeps a finished
    // namesake from being taken for it.
    const [createOnce, findCreated] = useStoreOnce(async () =>
      (await listOf(getPlans({ mapId })))
        .filter(({ planName, points }) => wordsOf(planName) === title.trim() && !points?.length)
        .map(({ planId }) => ({ id: planId, places: [] })),
    );

    /** The plan as the robot has it by now, should it say so soon. */
    const readStored = () =>
      dataOf(getPlansPlanDetail({ planId }, { silent: true, timeout: PATIENCE })).catch(() => null);

    async function savePlan(plan: SceneGraphic) {
      const planName = title.trim();
      // When the vertices were refused last time, the id is still here, so a second try skips the
      // creation and doesn't make a second plan.
      if (!givenId.current) {
        const request = createOnce([NEW_PLAN], async (idOf) => {
          // A plan found again is answered in the shape of a successful creation, so the lines
          // below needn't tell the two cases apart.
          const planId = idOf(NEW_PLAN.id);
          return planId
            ? { code: 200, message: '', data: { planId } }
            : createPlan({ mapId, planName, planType });
        });
        if (!(await isAccepted(request, 't_add_failed'))) return;
        // Awaiting the same promise again only reads its answer; nothing is sent twice.
        givenId.current = wordsOf((await request).data?.planId);
        if (!givenId.current) return void showAppErrorToastV2(t('t_add_failed'));
      }
      const id = givenId.current;
      const record = robotPlanConverters.planningGraphicToBackend(plan);
      // Somebody else may have given it another name meanwhile.
      const named = (planId && wordsOf((await readStored())?.planName)) || planName;
      // The converted record is spread first, so that the id, map, type and name given here
      // override whatever it carries under those keys.
      const request = structuredPoint({ ...record, planId: id, mapId, planType, planName: named });
      if (!(await isAccepted(request, 't_common_try_again_later'))) return;
      // A recorded plan stays in hand: nothing else shows that it is stored.
      showAppSuccessToastV2((await request).message || t('t_save_success'));
      // The new state is seen only from the next render on. In this closure `planId` is still the
      // old one, which is why `refresh` is given the id.
      setPlanId(id);
      setName(named);
      if (!planId) rememberInAddress({ planId: id, planName });
      await refresh(id);
    }

    // Candidates for a wall whose saving got no answer: those that the robot lists and the scene
    // lacks. If the scene holds a, b and a new wall, and the robot lists a, b and c, then c is the
    // candidate.
    const [storeWallOnce] = useStoreOnce(async () => {
      const known = new Set(sceneManager.planningGraphics.map(({ id }) => id));
      return (await listOf(getPlansVirtualWall({ planId })))
        .filter(({ wallId }) => !known.has(wallId))
        .map(({ wallId, points }) => ({ id: wallId, places: points }));
    });

    async function saveWall(wall: SceneGraphic) {
      const { expansion, points } = robotPlanConverters.wallGraphicToBackend(wall);
      const send = (wallId: string) => saveVirtualWall([{ wallId, planId, expansion, points }]);
      // A new wall carries a client id that the robot doesn't know, so it goes by what `idOf`
      // returns for it. A stored wall is sent under its own id and can be repeated without making
      // another.
      const request = isNewItem(wall)
        ? storeWallOnce([{ id: wall.id, places: points }], (idOf) => send(idOf(wall.id)))
        : send(wall.id);
      if (await isAccepted(request, 't_common_try_again_later')) await refresh();
    }

    // Undefined as long as the plan isn't stored, even if its outline is empty. Ids are compared
    // as text because a graphic's id need not be a string.
    const emptyPlan = () =>
      planId
        ? sceneManager.planningGraphics.find(
            (plan) =>
              String(plan.id) === planId && isVertexGraphic(plan) && plan.points.length === 0,
          )
        : undefined;

    function askAboutEmptyPlan() {
      const val = t(isAreaPlanType(planType) ? 't_area_type' : 't_path_type');
      const message = t('t_planning_edit_empty_plan_leave_message', { val });
      return confirmAppAlert({ title: 't_tip', message, danger: true });
    }

    /** Of no use to anybody: a plan without vertices. */
    async function removePlan() {
      // A failure is logged and not passed on, so leaving or reverting goes ahead regardless.
      // `givenId` is cleared only on code 200; otherwise it stays, and a later call can try the
      // deletion again.
      try {
        const planId = givenId.current || (await findCreated(NEW_PLAN.id));
        if (planId && (await deletePlans([{ planId }])).code === 200) givenId.current = '';
      } catch (error) {
        logFailure('[planning-edit]', error);
      }
    }
    /** The robot may have created the plan, but has not taken its vertices, nor is it about to. */
    const mayBeHalfStored = () => !isStored && !lock.isLocked;

    /** Where the user has changed nothing, a read may have lacked the vertices. */
    async function isEmptyOnRobot() {
      // No answer within the 3000 ms counts as "not empty". Otherwise a slow connection could lead
      // to the deletion of a plan that has vertices.
      const plan = await readStored();
      return plan !== null && recordsOf(plan.points).length === 0;
    }

    const [askToLeave] = useSingleFlight(async () => {
      const status = useEditStatusStore.getState();
      const seemsEmpty = emptyPlan() !== undefined;
      // An outline that the user has emptied is taken at its word. One that merely arrived empty
      // is checked with the robot first; if it has vertices there and nothing was edited, the next
      // line lets the user go without a question.
      const isEmpty = seemsEmpty && (status.planningEdited || (await isEmptyOnRobot()));
      if (seemsEmpty && !isEmpty && !hasEdits(status)) return true;
      const mayLeave = await (isEmpty
        ? askAboutEmptyPlan()
        : confirmLeaving('t_planning_edit_cancel_current_edit_confirm'));
      // Awaited before the answer is returned, so that the page isn't left while the deletion is
      // still running.
      if (mayLeave && (isEmpty || mayBeHalfStored())) await lock.run(removePlan);
      return mayLeave;
    });

    return {
      title,
      lock,
      isUnsaved: draft !== null && !isStored,
      canHaveWalls: isStored,

      async rename(text) {
        const planName = text.trim();
        if (!planName) {
          showAppWarningToastV2(t('t_please_input_plan_name'));
          return false;
        }
        if (planName === title) return true;
        // Stays false when the robot refuses, since the work below then returns early; the caller
        // learns of the failure only through this value.
        let isRenamed = false;
        await lock.run(async () => {
          // Before the robot has given an id there is nothing to rename there. The name is kept on
          // the page and goes along with the creation.
          if (givenId.current) {
            const request = updatePlan({ planId: givenId.current, planName, planType });
            if (!(await isAccepted(request, 't_common_try_again_later'))) return;
            showAppSuccessToastV2((await request).message || t('t_save_success'));
          }
          setName(planName);
          rememberInAddress({ planName });
          isRenamed = true;
        });
        return isRenamed;
      },

      complete(item) {
        // Of what he has only looked at, nothing is stored.
        const isLeft = !isNewItem(item) && !hasEdits(useEditStatusStore.getState());
        if (isLeft) return void lock.run(() => refresh());
        // Only plans are checked for their number of vertices; for a wall this is false, and it is
        // sent straight away.
        const fault = isPlanGraphic(item) && whyNotWhole(item);
        if (fault) showAppWarningToastV2(t(fault));
        else lock.run(() => (isPlanGraphic(item) ? savePlan(item) : saveWall(item)));
      },

      // A half-stored plan is deleted before the reload. With no stored id the reload then shows
      // the draft again, or an empty scene if there is none.
      revert: () =>
        lock.run(async () => {
          if (mayBeHalfStored()) await removePlan();
          await refresh();
        }),

      removeWall: (wall) =>
        lock.run(async () => {
          const isKnown = !isNewItem(wall);
          if (isKnown) {
            // The `catch` below starts a promise chain of its own, so `isAccepted` still sees the
            // failure and ends this work.
            const request = deleteVirtualWall([{ wallId: wall.id }]);
            // Without an answer it may be gone.
            request.catch(() => refresh());
            if (!(await isAccepted(request, 't_common_try_again_later'))) return;
          }
          run(() => {
            sceneManager.deleteSelectedPlanningWall();
            sceneManager.clearEditStatus('wall');
          });
          if (isKnown) await refresh();
        }),

      leaving: {
        isDue: () => !hasEdits(useEditStatusStore.getState()) && emptyPlan() !== undefined,
        // An undefined outcome counts as staying, so the page is left only on a clear yes.
        ask: async () => (await askToLeave()) ?? false,
      },
    };
  },
};
