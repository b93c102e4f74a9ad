/*
 * Provides the plan editor's behaviour for plans kept on the fleet server. The plan comes from a
 * draft in a store, is converted into scene graphics once, and from then on is edited only in the
 * scene. Completing or reverting an item changes local state alone; the check mark sends the
 * outline and walls together. An unsaved flag, kept apart from the edit status of the item in
 * hand, remembers completed work until a save succeeds.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { cloudEditedMap } from '@/components/map-edit/edited-map';
import { useEditLock } from '@/components/map-edit/use-edit-lock';
import { useSaveAll } from '@/components/map-edit/use-save-all';
import { useFirstRobotId } from '@/components/shell/use-first-robot-id';
import { wordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { cloudPlanConverters } from '@/src/skiav1/converters/plans';
import type { PlanningDto } from '@/src/skiav1/converters/types';
import { isAreaPlanType } from '@/src/skiav1/graphics/plan-types';
import { isPlanGraphic } from '@/src/skiav1/graphics/plans';
import type { SceneGraphic } from '@/src/skiav1/graphics/types';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { useEditStatusStore, usePlanningStore } from '@/src/skiav1/scene/stores';
import { useEditPlanStore } from '@/stores/edit-plan-store';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';
import type { EditedPlan, PlanEditMode } from './mode';
import { firstOutline, hasEdits, isNewItem, tooFewVertices, whyNotWhole } from './plan-items';
import { useSavePlan } from './use-save-plan';

/** The plan as the screen before has left it; not one that it has left for another visit. */
function takePlan({ planId, isRecorded }: EditedPlan): PlanningDto | null {
  // Ids are compared as text, so a draft with planId 12 matches the route's "12". Without a planId
  // the draft counts only for a recorded plan, and it may still be null.
  const plan = useEditPlanStore.getState().recordPlanDraft;
  const isMeant = planId ? String(plan?.planId) === planId : isRecorded;
  return isMeant ? plan : null;
}

/** Over the fleet server: the plan is there already, and all is saved at once by the check mark. */
export const cloudPlanEdit: PlanEditMode = {
  map: cloudEditedMap,
  converters: cloudPlanConverters,
  firstPoints: firstOutline,

  useActions(edited, scene) {
    const { t } = useAppTranslation();
    const robotId = useFirstRobotId();
    const { planName, planType, isRecorded } = edited;
    const { run, isLoading } = scene;
    // The plan is passed as ready because it comes from the store and needs no request here.
    const lock = useEditLock({ isLoading, reload: scene.reload, plan: 'ready' }, 'plan');
    const saveAll = useSaveAll(scene, 'planning', 'wall');

    // Read once, in the initialiser, so the plan survives the effect below that clears the draft.
    const [plan] = useState(() => takePlan(edited));
    const name = wordsOf(plan?.planName) || planName;
    // Fixed for the visit: the effect that fills the scene depends on it, and a change would put
    // the original graphics back over the user's edits.
    const [isNew] = useState(
      () => isRecorded && useEditPlanStore.getState().unsavedIds.includes(String(plan?.planId)),
    );
    // A new recording counts as unsaved from the start, even if the user touches nothing.
    const [isUnsaved, setUnsaved] = useState(isNew);
    const [before, setBefore] = useState<PlanningDto[]>([]);
    const stored = useSavePlan({ ...edited, planName: name }, robotId, before);
    /** New items that the user has completed once. */
    const completed = useRef(new Set<string>());

    // Clears the draft only if it is still the one taken here, so a draft that has replaced it
    // stays.
    useEffect(() => {
      const { recordPlanDraft, clearRecordPlanDraft } = useEditPlanStore.getState();
      if (isRecorded && recordPlanDraft === plan) clearRecordPlanDraft();
    }, [isRecorded, plan]);

    useLayoutEffect(
      () =>
        run(() => {
          // Without a draft the scene gets no items, and the user starts with an empty map.
          if (!plan) return;
          const items = cloudPlanConverters.backendPlanningToGraphics(
            plan,
            plan.virtualWalls ?? [],
          );
          sceneManager.setPlanningGraphics(items);
          // What was recorded is not stored yet.
          setBefore([isNew ? { ...plan, points: [] } : plan]);
          // A recorded plan opens already in hand.
          if (isRecorded) sceneManager.setSelectedPlanningId(plan.planId);
        }),
      [run, plan, isRecorded, isNew],
    );

    /** The item in hand, as it was when the user took it. */
    const former = useRef<SceneGraphic>(undefined);
    const selectedId = usePlanningStore((state) => state.selectedId);
    // Runs only when the selection changes, so edits in between don't replace the remembered item.
    // Once nothing is selected it becomes undefined.
    useLayoutEffect(() => {
      former.current = sceneManager.planningGraphics.find(({ id }) => id === selectedId);
    }, [selectedId]);

    const putDown = () =>
      run(() => {
        usePlanningStore.getState().resetEditState();
        sceneManager.clearPlanningEditStatus();
      });

    return {
      title: name || wordsOf(plan?.mapName) || t('t_create_plan'),
      lock,
      isUnsaved,
      canHaveWalls: true,

      save() {
        const items = sceneManager.planningGraphics;
        const outline = items.find(isPlanGraphic);
        // Without an outline there is nothing to check, so the plan type decides the message.
        // Walls alone therefore can't be saved.
        const fault = outline ? whyNotWhole(outline) : tooFewVertices(isAreaPlanType(planType));
        if (fault) return showAppWarningToastV2(t(fault));
        lock.run(async () => {
          const request = stored.save(items);
          // Before the editor closes, which would ask.
          request.then(
            ({ code }) => {
              // Any other code leaves the flag set, so the user is still asked before leaving.
              if (code === 200) setUnsaved(false);
            },
            () => {},
          );
          // Gets the original promise, so a rejection still arrives here; the empty handler above
          // only keeps the side branch from raising an unhandled one.
          await saveAll(request);
        });
      },

      complete(item) {
        if (isNewItem(item)) completed.current.add(item.id);
        // Has to be read before `putDown`, which clears the edit status.
        if (isNewItem(item) || hasEdits(useEditStatusStore.getState())) setUnsaved(true);
        putDown();
      },

      revert(item) {
        const copy = former.current;
        // A new wall that is cancelled before its first completion is deleted. Once completed,
        // then moved and cancelled, it returns to its completed shape.
        const isKnown = !isNewItem(item) || completed.current.has(item.id);
        run(() => {
          const { graphics, setGraphics, deleteGraphic } = usePlanningStore.getState();
          if (!isKnown) deleteGraphic(item.id);
          else if (copy?.id === item.id) {
            // The id check above keeps a remembered copy of another item from being put in this
            // one's place.
            setGraphics(graphics.map((graphic) => (graphic.id === item.id ? copy : graphic)));
          }
        });
        putDown();
      },

      removeWall(wall) {
        stored.removeWall(wall);
        // A new wall was never stored, so removing it adds nothing to save; the flag stays as it
        // was.
        if (!isNewItem(wall)) setUnsaved(true);
        run(() => {
          // Deletes the selected wall rather than the one passed in, so `wall` must be the item in
          // hand.
          sceneManager.deleteSelectedPlanningWall();
          sceneManager.clearEditStatus('wall');
        });
      },
    };
  },
};
