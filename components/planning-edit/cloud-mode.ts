import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { getPlanListApi, updatePlanPointAllApi } from '@/api/map';
import { cloudEditedMap } from '@/components/map-edit/edited-map';
import { useEditLock } from '@/components/map-edit/use-edit-lock';
import { useSaveAll } from '@/components/map-edit/use-save-all';
import { listOf } from '@/components/page/answers';
import { useFirstRobotId } from '@/components/shell/use-first-robot-id';
import { wordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { cloudPlanConverters } from '@/src/skiav1/converters/plans';
import type { PlanningDto } from '@/src/skiav1/converters/types';
import { isAreaPlanType } from '@/src/skiav1/graphics/plan-types';
import { isPlanGraphic, isWallGraphic } from '@/src/skiav1/graphics/plans';
import type { SceneGraphic } from '@/src/skiav1/graphics/types';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { useEditStatusStore, usePlanningStore } from '@/src/skiav1/scene/stores';
import { useEditPlanStore } from '@/stores/edit-plan-store';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';
import type { EditedPlan, PlanEditMode } from './mode';
import { firstOutline, hasEdits, isNewItem, tooFewVertices, whyNotWhole } from './plan-items';

/** The plan as the screen before has left it; not one that it has left for another visit. */
function takePlan({ planId, isRecorded }: EditedPlan): PlanningDto | null {
  const plan = useEditPlanStore.getState().recordPlanDraft;
  const isMeant = planId ? String(plan?.planId) === planId : isRecorded;
  return isMeant ? plan : null;
}

/** Vertices and walls, as texts in a form. */
function toRequest(plan: SceneGraphic, walls: SceneGraphic[], removed: SceneGraphic[]) {
  const writeWall = (deleted: 0 | 1) => (wall: SceneGraphic) => ({
    wallId: isNewItem(wall) ? '' : wall.id,
    deleted,
    points: cloudPlanConverters.wallGraphicToBackend(wall).pointSeq,
  });
  const { points } = cloudPlanConverters.planningGraphicToBackend(plan);
  return {
    points: JSON.stringify(
      points.map(({ position: { x, y }, orientation: { z: oz, w: ow } }, index) => ({
        index,
        deleted: 0,
        x,
        y,
        z: 0,
        ox: 0,
        oy: 0,
        oz,
        ow,
      })),
    ),
    walls: JSON.stringify([...walls.map(writeWall(0)), ...removed.map(writeWall(1))]),
  };
}

/** Over the fleet server: the plan is there already, and all is saved at once by the check mark. */
export const cloudPlanEdit: PlanEditMode = {
  map: cloudEditedMap,
  converters: cloudPlanConverters,
  firstPoints: firstOutline,

  useActions(edited, scene) {
    const { t } = useAppTranslation();
    const robotId = useFirstRobotId();
    const { mapId, planId, planName, planType, isRecorded } = edited;
    const { run, isLoading } = scene;
    const lock = useEditLock({ isLoading, reload: scene.reload, plan: 'ready' }, 'plan');
    const saveAll = useSaveAll(scene, 'planning', 'wall');

    const [plan] = useState(() => takePlan(edited));
    const [isUnsaved, setUnsaved] = useState(isRecorded && plan !== null);
    /** Walls that the server has, as they were when the user deleted them. */
    const removed = useRef<SceneGraphic[]>([]);
    /** The last save went unanswered: the server may have its new walls, under ids of its own. */
    const wasLost = useRef(false);
    /** New items that the user has completed once. */
    const completed = useRef(new Set<string>());

    useEffect(() => {
      const { recordPlanDraft, clearRecordPlanDraft } = useEditPlanStore.getState();
      if (isRecorded && recordPlanDraft === plan) clearRecordPlanDraft();
    }, [isRecorded, plan]);

    useLayoutEffect(
      () =>
        run(() => {
          removed.current = [];
          if (!plan) return;
          const { virtualWalls } = plan;
          sceneManager.setPlanningGraphics(
            cloudPlanConverters.backendPlanningToGraphics(plan, virtualWalls ?? []),
          );
          if (isRecorded) sceneManager.setSelectedPlanningId(plan.planId);
        }),
      [run, plan, isRecorded],
    );

    async function findUnknownWalls(known: SceneGraphic[]) {
      const plans = await listOf(getPlanListApi({ robotId, id: mapId }));
      const stored = plans.find((each) => String(each.planId) === planId);
      const ids = new Set(known.map(({ id }) => id));
      return stored
        ? cloudPlanConverters
            .backendPlanningToGraphics(stored, stored.virtualWalls ?? [])
            .filter((item) => isWallGraphic(item) && item.id && !ids.has(item.id))
        : [];
    }

    /** What the server shall hold: a wall that it has taken already is not stored twice. */
    async function send(drawn: SceneGraphic, walls: SceneGraphic[]) {
      if (wasLost.current) {
        removed.current.push(...(await findUnknownWalls([...walls, ...removed.current])));
      }
      wasLost.current = true;
      const content = toRequest(drawn, walls, removed.current);
      const answer = await updatePlanPointAllApi({ ...content, planId, robotId });
      wasLost.current = false;
      return answer;
    }

    /** The item in hand, as it was when the user took it. */
    const former = useRef<SceneGraphic>(undefined);
    const selectedId = usePlanningStore((state) => state.selectedId);
    useLayoutEffect(() => {
      former.current = sceneManager.planningGraphics.find(({ id }) => id === selectedId);
    }, [selectedId]);

    const putDown = () =>
      run(() => {
        usePlanningStore.getState().resetEditState();
        sceneManager.clearPlanningEditStatus();
      });

    return {
      title: wordsOf(plan?.planName) || planName || wordsOf(plan?.mapName) || t('t_create_plan'),
      lock,
      isUnsaved,
      canHaveWalls: true,

      save() {
        const items = sceneManager.planningGraphics;
        const drawn = items.find(isPlanGraphic);
        const fault = drawn ? whyNotWhole(drawn) : tooFewVertices(isAreaPlanType(planType));
        if (fault || !drawn) return showAppWarningToastV2(t(fault!));
        lock.run(async () => {
          const request = send(drawn, items.filter(isWallGraphic));
          // Before the editor closes, which would ask.
          request.then(
            ({ code }) => {
              if (code !== 200) return;
              setUnsaved(false);
              useEditPlanStore.getState().markSaved();
            },
            () => {},
          );
          await saveAll(request);
        });
      },

      complete(item) {
        if (isNewItem(item)) completed.current.add(item.id);
        if (isNewItem(item) || hasEdits(useEditStatusStore.getState())) setUnsaved(true);
        putDown();
      },

      revert(item) {
        const copy = former.current;
        const isKnown = !isNewItem(item) || completed.current.has(item.id);
        run(() => {
          const { graphics, setGraphics, deleteGraphic } = usePlanningStore.getState();
          if (!isKnown) deleteGraphic(item.id);
          else if (copy?.id === item.id) {
            setGraphics(graphics.map((graphic) => (graphic.id === item.id ? copy : graphic)));
          }
        });
        putDown();
      },

      removeWall(wall) {
        if (!isNewItem(wall)) {
          removed.current.push(wall);
          setUnsaved(true);
        }
        run(() => {
          sceneManager.deleteSelectedPlanningWall();
          sceneManager.clearEditStatus('wall');
        });
      },
    };
  },
};
