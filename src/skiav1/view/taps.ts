/*
 * Decides what a tap in scene coordinates means for shapes, points and plannings. While something
 * is edited, its own handles are tested first, then growing its outline, and only then does the
 * tap select or let go, as far as the interaction config allows. Each step returns once it has
 * used the tap, so their order is the priority between things that overlap. A tap on a delete
 * handle goes to the screen's own request if there is one, and otherwise to the default one.
 */
import { hitTestVertexHandles, hitTestWall } from '../editing/planning-grips';
import { hitTestEditedPoint } from '../editing/point-handles';
import { hitTestPoint } from '../geometry/coordinates';
import { getVertexIndex, hitTestControlPoint } from '../geometry/handles';
import { hitTestAllGraphics } from '../geometry/hit-test';
import { isVertexGraphic } from '../graphics/graphics';
import { isPlanGraphic } from '../graphics/plans';
import type { SceneGraphic, ScenePoint } from '../graphics/types';
import type { SceneManager } from '../scene/manager';
import { usePlanningStaticLayerStore, usePointStore } from '../scene/stores';
import {
  requestPointDeletion,
  requestVertexDeletion,
  requestWallDeletion,
} from './delete-requests';
import type { SceneEditState } from './edit-state';
import { getEditedLayer } from './edited-layer';

/** What a screen asks in the place of the view. */
export interface DeleteRequests {
  /**
   * If it is given, the default request for the point is not made, and the screen has to see to
   * the removal.
   */
  onRequestDeleteBusinessPoint?(pointId: string): void;
  onRequestDeleteWall?(): void;
}

/** What a tap does, by the layer that is active. They read the scene as it is at the tap. */
export function createTapHandlers(
  manager: SceneManager,
  { pointEditMutables }: SceneEditState,
  getRequests: () => DeleteRequests,
) {
  const graphicAt = (graphics: SceneGraphic[], point: ScenePoint) =>
    hitTestAllGraphics(graphics, point, manager.scale.get());

  // Goes by priority: a running drawing, plain selection, then the handles, outline and selection
  // of the edited graphic.
  function tapShape(point: ScenePoint) {
    const { graphics, selectedId, drawingGraphicId, selectedControlPoint } = manager;
    const handleAt = (graphic?: SceneGraphic) =>
      graphic && hitTestControlPoint(graphic, point, manager.scale.get(), selectedControlPoint);

    if (drawingGraphicId) {
      const handle = handleAt(graphics.find(({ id }) => id === drawingGraphicId));
      // With a vertex selected, a tap beside it only lets go of it. It takes another tap to add a
      // point.
      if (handle) manager.setSelectedControlPoint(handle);
      else if (selectedControlPoint) manager.setSelectedControlPoint(null);
      else manager.addPointToDrawing(point);
      return;
    }

    const hit = graphicAt(graphics, point);
    if (manager.mode === 'select') {
      manager.setSelectedId(hit?.id ?? null);
      return;
    }

    const selected = graphics.find(({ id }) => id === selectedId);
    if (selected) {
      const handle = handleAt(selected);
      // Tested before `hit` counts, since a handle may lie over another graphic or on the ground
      // outside its own.
      if (handle) return manager.setSelectedControlPoint(handle);
      // An outline grows only on empty ground. On any graphic, itself included, the tap goes on to
      // the selection below.
      if (isVertexGraphic(selected) && !hit) return manager.addPointToSelectedGraphic(point);
      // Letting go of a control point uses up the tap. For a box with a selected handle, the first
      // tap on the ground drops the handle and the second may end the editing.
      if (selectedControlPoint) return manager.setSelectedControlPoint(null);
    }
    const config = manager.interactionConfig;
    if (!hit) {
      if (config.clearShapeSelectionOnBlankTapInEdit) manager.setSelectedId(null);
    } else if (hit.id === selectedId || config.allowSwitchShapeSelectionInEdit) {
      if (hit.id !== selectedId) manager.setSelectedControlPoint(null);
      manager.setSelectedId(hit.id);
    }
  }

  function tapPoint(point: ScenePoint) {
    const { businessPoints, selectedPointId } = manager;
    const { editMode, supportedFeatures } = usePointStore.getState();
    const scale = manager.scale.get();
    const isEditing = getEditedLayer(manager.mode, editMode) === 'point';

    const selected = businessPoints.find(({ pointId }) => pointId === selectedPointId);
    // Stays falsy outside edit mode or without a selected point, so the handles take no taps then.
    // A truthy part also means that `selected` exists, which the assertions below rely on.
    const part =
      isEditing &&
      selected &&
      hitTestEditedPoint(selected, point, scale, pointEditMutables, supportedFeatures);
    if (part === 'close') {
      const { onRequestDeleteBusinessPoint } = getRequests();
      if (onRequestDeleteBusinessPoint) onRequestDeleteBusinessPoint(selected!.pointId);
      else requestPointDeletion(manager, selected!.pointId);
    }
    // The other handles are there for drags.
    if (part && part !== 'body') return;

    // Reached with no part or with the body, so a tap on the selected point itself is hit-tested
    // like one on any other.
    const hitId = hitTestPoint(businessPoints, point, scale)?.pointId ?? null;
    const { allowSwitchPointSelectionInEdit, clearPointSelectionOnBlankTapInEdit } =
      manager.interactionConfig;
    // A hit asks the switch flag and a miss the clear flag. Outside edit mode neither counts, and
    // a miss clears the selection.
    const isAllowed = hitId ? allowSwitchPointSelectionInEdit : clearPointSelectionOnBlankTapInEdit;
    if (!isEditing || isAllowed) manager.selectBusinessPoint(hitId);
  }

  function tapPlanning(point: ScenePoint) {
    if (manager.mode === 'selectStaticPlanning') {
      // Walls are dropped before the hit test, so one that lies over a plan can't take the tap
      // from it.
      const plans = usePlanningStaticLayerStore.getState().graphics.filter(isPlanGraphic);
      manager.setSelectedStaticPlanningId(graphicAt(plans, point)?.id ?? null);
      return;
    }
    const hit = graphicAt(manager.planningGraphics, point);
    if (manager.mode === 'selectPlanning') {
      manager.setSelectedPlanningId(hit?.id ?? null);
      return;
    }

    const selected = manager.selectedPlanningGraphic;
    const { selectedPlanningControlPoint, planningEditMutables } = manager;
    const scale = manager.scale.get();
    if (selected?.type === 'rect') {
      // Tests the live edit values rather than `selected`, so these must be in step with the
      // graphic for the handles to be found.
      const part = hitTestWall(planningEditMutables, point, scale);
      if (part === 'close') {
        const { onRequestDeleteWall } = getRequests();
        return onRequestDeleteWall ? onRequestDeleteWall() : requestWallDeletion(manager);
      }
      // The remaining handles are for drags, and a tap on one must not fall through and end the
      // selection. The body goes on to the selection below.
      if (part && part !== 'body') return;
    } else if (selected) {
      // Only lines have handles at a vertex. For other outlines this is `false` and the control
      // points are tested right away.
      const vertexHandle =
        selected.type === 'line' &&
        hitTestVertexHandles(planningEditMutables, selectedPlanningControlPoint, point, scale);
      if (vertexHandle === 'close') {
        return requestVertexDeletion(manager, getVertexIndex(selectedPlanningControlPoint));
      }
      if (vertexHandle) return;
      const handle = hitTestControlPoint(selected, point, scale, selectedPlanningControlPoint);
      if (handle) return manager.setSelectedPlanningControlPoint(handle);
      // After the handles, so that a tap on one that stands on empty ground does not add a vertex
      // there.
      if (!hit) return manager.addPlanningPointToDrawing(point);
      if (selectedPlanningControlPoint) return manager.setSelectedPlanningControlPoint(null);
    }
    const config = manager.interactionConfig;
    if (!hit) {
      if (config.clearPlanningSelectionOnBlankTapInEdit) manager.setSelectedPlanningId(null);
    } else if (hit.id === manager.selectedPlanningId || config.allowSwitchPlanningSelectionInEdit) {
      manager.setSelectedPlanningId(hit.id);
    }
  }

  return {
    onShapeTap: (x: number, y: number) => tapShape({ x, y }),
    onPointTap: (x: number, y: number) => tapPoint({ x, y }),
    onPlanningTap: (x: number, y: number) => tapPlanning({ x, y }),
  };
}
