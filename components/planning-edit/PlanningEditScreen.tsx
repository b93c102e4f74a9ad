/*
 * Renders the map editor for one plan and its virtual walls, leaving whatever depends on the
 * server to the `mode` it receives. Route parameters become an edited plan, the scene loads the
 * map for it, and the mode's hook turns both into the title, the lock and the saving, completing
 * and reverting actions. The planning store holds which item is in hand: a tool puts one there,
 * and completing or cancelling in the action rail ends its edit. Handlers read the stores at the
 * moment of the press, while the rendered flags come from narrow selectors.
 */
import { useLocalSearchParams } from 'expo-router';
import { ActionRail } from '@/components/map-edit/ActionRail';
import { MapEditPage } from '@/components/map-edit/MapEditPage';
import { ToolRow } from '@/components/map-edit/ToolRow';
import { useEditMode } from '@/components/map-edit/use-edit-mode';
import { SHOWN_POINTS } from '@/components/map-scene/map-sources';
import { useMapScene } from '@/components/map-scene/use-map-scene';
import { confirmLeaving } from '@/components/shell/use-leave-guard';
import { readTextParam } from '@/lib/route-record';
import { normalizeRouteParam, toSafeNumber } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { isVertexGraphic } from '@/src/skiav1/graphics/graphics';
import { isAreaPlanType } from '@/src/skiav1/graphics/plan-types';
import { isPlanGraphic } from '@/src/skiav1/graphics/plans';
import type { EditStatus, SceneGraphic } from '@/src/skiav1/graphics/types';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { useEditStatusStore, usePlanningStore } from '@/src/skiav1/scene/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';
import type { EditedPlan, PlanEditMode } from './mode';
import { areaDrawing, routeDrawing, wallDrawing } from './plan-drawings';
import { findItem, hasEdits, isNewItem, newPlan, newWall } from './plan-items';
import { TitleBar } from './TitleBar';

/**
 * Asked both when the page is left and when the edits of a single item are given up.
 */
const QUESTION = 't_planning_edit_cancel_current_edit_confirm';
/**
 * Used only when the mode brings no `leaving.ask` of its own.
 */
const askToLeave = () => confirmLeaving(QUESTION);

/**
 * Only a normalised `fromRecordPlan` of exactly '1' counts as recorded.
 */
function useEditedPlan(): EditedPlan {
  const params = useLocalSearchParams();
  return {
    mapId: normalizeRouteParam(params.mapId),
    planId: normalizeRouteParam(params.planId),
    planName: readTextParam(params.planName),
    planType: toSafeNumber(normalizeRouteParam(params.planType)),
    isRecorded: normalizeRouteParam(params.fromRecordPlan) === '1',
  };
}

/** Draws one plan, an area or a route, and the virtual walls that belong to it. */
export function PlanningEditScreen({ mode }: { mode: PlanEditMode }) {
  const { t } = useAppTranslation();
  const plan = useEditedPlan();
  const isArea = isAreaPlanType(plan.planType);
  const robotId = mode.map.useRobotId();
  const scene = useMapScene({
    source: mode.map.source,
    mapId: plan.mapId,
    robotId: robotId || undefined,
    load: { image: 'fresh', zones: true, points: SHOWN_POINTS },
    // Starts in the mode that `useEditMode` below also picks while nothing is selected.
    setUp(manager) {
      manager.setMode('selectPlanning');
      manager.setFilterMode('linear');
      manager.setGridVisible(true);
      manager.setAnchorVisible(true);
      // With these two switches off, a tap on blank ground or on another item doesn't take the
      // item in hand away in the middle of an edit.
      manager.setClearPlanningSelectionOnBlankTapInEdit(false);
      manager.setAllowSwitchPlanningSelectionInEdit(false);
    },
  });
  const actions = mode.useActions(plan, scene);
  const { title, lock, isUnsaved, rename, leaving } = actions;

  // Nothing here changes while an item is dragged: only the map is drawn anew.
  const selectedId = usePlanningStore((state) => state.selectedId);
  // Reduced to a boolean, so the screen renders again when drawing starts or ends, not for other
  // store changes.
  const isDrawing = usePlanningStore((state) => state.drawingGraphicId !== null);
  const kind = usePlanningStore((state) => findItem(state)?.data?.entityType);
  const isEdited = useEditStatusStore(hasEdits);

  const { run } = scene;
  // The gestures follow the selection: any selected id means editing, and null goes back to
  // selecting.
  useEditMode(scene, lock, selectedId ? 'editPlanning' : 'selectPlanning');

  // The getter itself, not its result, so that each `plans()` below sees the store as it is then,
  // also after an earlier step of the same handler has changed it.
  const plans = usePlanningStore.getState;

  // Takes up the plan on the map if there is one, so a second press of the tool never adds a
  // second outline. Otherwise a new one is added first, and only then selected and marked as being
  // drawn, since both refer to its id.
  function takePlan() {
    const known = plans().graphics.find(isPlanGraphic);
    if (known) return plans().setSelectedId(known.id);
    const drawn = newPlan(mode.firstPoints(sceneManager.centre, isArea), isArea, mode.converters);
    plans().addGraphic(drawn);
    plans().setSelectedId(drawn.id);
    plans().setDrawingGraphicId(drawn.id);
  }

  // A new wall is selected at once but, unlike a new plan, not marked as being drawn.
  function addWall() {
    if (!actions.canHaveWalls) {
      return showAppWarningToastV2(t('t_planning_edit_create_plan_before_wall'));
    }
    const wall = newWall(sceneManager.centre, mode.converters);
    plans().addGraphic(wall);
    plans().setSelectedId(wall.id);
  }

  // A plan needs a name that isn't blank: with the title "  " only the warning appears and the
  // item stays in hand. Walls have no such condition.
  function complete(item: SceneGraphic) {
    if (isPlanGraphic(item) && !title.trim()) showAppWarningToastV2(t('t_please_input_plan_name'));
    else actions.complete(item);
  }

  // Without edits the item is just let go. With edits the user is asked first, and a refusal
  // leaves everything as it was.
  async function cancel(item: SceneGraphic) {
    if (!hasEdits(useEditStatusStore.getState())) {
      return run(() => {
        sceneManager.setSelectedPlanningId(null);
        // Nothing of it shows yet: nobody could take it up again.
        const isEmpty = isVertexGraphic(item) && item.points.length === 0;
        // Both conditions count: a new item that already has points stays on the map, and so does
        // a known one without points.
        if (isEmpty && isNewItem(item)) plans().deleteGraphic(item.id);
      });
    }
    if (await confirmAppAlert({ message: QUESTION, danger: true })) actions.revert(item);
  }

  // The mode's `removeWall` doesn't ask again, so the question has to come before it.
  async function removeWall(wall: SceneGraphic) {
    const message = 't_planning_edit_delete_wall_confirm';
    if (await confirmAppAlert({ title: 't_delete', message, danger: true })) {
      actions.removeWall(wall);
    }
  }

  /** For buttons: the item as it is at the press. */
  const withItem = (action: (item: SceneGraphic) => void) => () => {
    // When no item is found any more, the press does nothing.
    const item = findItem(plans());
    if (item) action(item);
  };

  // The keys are also compared with the selected item's `entityType` to highlight a tool, and they
  // name the entries of `drawings`, so all three must stay the same words.
  const tools = [
    { key: 'plan', label: isArea ? 't_draw_area' : 't_draw_route' },
    { key: 'wall', label: 't_virtual_wall' },
  ] as const;
  // A tool can be chosen only with the lock open, nothing selected, nothing being drawn and no
  // edits pending. With a wall in hand, for example, both tools stay disabled until it is
  // completed or cancelled.
  return (
    <MapEditPage
      title={title}
      bar={rename && <TitleBar title={title} lock={lock} onRename={rename} leaving={leaving} />}
      lock={lock}
      onSave={actions.save}
      hasEdits={(status: EditStatus) => isUnsaved || hasEdits(status)}
      askToLeave={leaving?.ask ?? askToLeave}
      scene={scene}
      onRequestDeleteWall={withItem(removeWall)}
      tools={
        <ToolRow
          tools={tools}
          drawings={{ plan: isArea ? areaDrawing : routeDrawing, wall: wallDrawing }}
          selected={kind}
          disabled={lock.isLocked || isDrawing || selectedId !== null || isEdited}
          onSelect={(tool) => lock.whenReady(() => run(tool === 'plan' ? takePlan : addWall))}
        />
      }
    >
      {selectedId && (
        <ActionRail
          vertices={
            kind === 'plan'
              ? {
                  // Offered for a plan only; while a wall is in hand the rail gets no vertex
                  // buttons.
                  onAdd: () => run(() => sceneManager.addPlanningPointToDrawingInCenter()),
                  onDelete: () => run(() => sceneManager.deletePlanningSelectedPoint()),
                }
              : undefined
          }
          onComplete={withItem(complete)}
          onCancel={withItem(cancel)}
        />
      )}
    </MapEditPage>
  );
}
