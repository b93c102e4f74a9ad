import { useCallback, useLayoutEffect, useReducer } from 'react';
import { type SharedValue, useAnimatedReaction, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import type { ControlPointId, PointViewModel, SceneGraphic } from '../graphics/types';
import {
  type EditMutables,
  type PlanningEditMutables,
  syncGraphicToMutables,
  syncPlanningGraphicToMutables,
  syncPlanningVertexSelection,
} from '../scene/edit-values';
import { type DragHold, isDragHeld } from './drag-hold';
import { cloneGraphicForSharedValue } from './edit-steps';
import { type PointEditMutables, syncPointToMutables } from './point-edit-values';

export interface EditStateSyncOptions {
  /** A covered view copies nothing: the edit values of zones and plans are the scene's own. */
  isInFront: boolean;
  /** While a drag holds them, edit values stay as they are. */
  dragHold: DragHold;

  isShapeEditMode: boolean;
  selectedGraphic?: SceneGraphic;
  selectedControlPoint: ControlPointId | null;
  selectedGraphicSV: SharedValue<SceneGraphic | null>;
  selectedControlPointSV: SharedValue<ControlPointId | null>;
  graphicEditMutables: EditMutables;

  isPlanningEditMode: boolean;
  selectedPlanningGraphic?: SceneGraphic;
  selectedPlanningControlPoint: ControlPointId | null;
  selectedPlanningGraphicSV: SharedValue<SceneGraphic | null>;
  selectedPlanningControlPointSV: SharedValue<ControlPointId | null>;
  planningEditMutables: PlanningEditMutables;

  isPointEditMode: boolean;
  selectedPoint?: PointViewModel;
  selectedPointIdSV: SharedValue<string | null>;
  pointEditMutables: PointEditMutables;
}

/** Copies what the stores select to the UI thread, so that a drag starts from the stored state. */
export function useMapSceneEditStateSync({
  isInFront,
  dragHold,
  isShapeEditMode,
  selectedGraphic,
  selectedControlPoint,
  selectedGraphicSV,
  selectedControlPointSV,
  graphicEditMutables,
  isPlanningEditMode,
  selectedPlanningGraphic,
  selectedPlanningControlPoint,
  selectedPlanningGraphicSV,
  selectedPlanningControlPointSV,
  planningEditMutables,
  isPointEditMode,
  selectedPoint,
  selectedPointIdSV,
  pointEditMutables,
}: EditStateSyncOptions) {
  const mayCopy = useCopyGuard(dragHold, isInFront);

  useLayoutEffect(() => {
    if (!mayCopy()) return;
    const graphic = isShapeEditMode ? selectedGraphic : undefined;
    selectedGraphicSV.set(graphic ? cloneGraphicForSharedValue(graphic) : null);
    if (graphic) syncGraphicToMutables(graphicEditMutables, graphic);
  }, [mayCopy, graphicEditMutables, isShapeEditMode, selectedGraphic, selectedGraphicSV]);

  useLayoutEffect(() => {
    if (mayCopy()) selectedControlPointSV.set(isShapeEditMode ? selectedControlPoint : null);
  }, [mayCopy, isShapeEditMode, selectedControlPoint, selectedControlPointSV]);

  useLayoutEffect(() => {
    if (!mayCopy()) return;
    const graphic = isPlanningEditMode ? selectedPlanningGraphic : undefined;
    selectedPlanningGraphicSV.set(graphic ? cloneGraphicForSharedValue(graphic) : null);
    if (graphic) syncPlanningGraphicToMutables(planningEditMutables, graphic);
    else planningEditMutables.editId.set('');
  }, [
    mayCopy,
    isPlanningEditMode,
    planningEditMutables,
    selectedPlanningGraphic,
    selectedPlanningGraphicSV,
  ]);

  // After the plan itself: the heading of the selected vertex is the one that holds.
  useLayoutEffect(() => {
    if (!mayCopy()) return;
    const graphic = isPlanningEditMode ? selectedPlanningGraphic : undefined;
    const handle = isPlanningEditMode ? selectedPlanningControlPoint : null;
    syncPlanningVertexSelection(planningEditMutables, graphic, handle);
    selectedPlanningControlPointSV.set(handle);
  }, [
    mayCopy,
    isPlanningEditMode,
    planningEditMutables,
    selectedPlanningControlPoint,
    selectedPlanningControlPointSV,
    selectedPlanningGraphic,
  ]);

  useLayoutEffect(() => {
    if (!mayCopy()) return;
    if (isPointEditMode && selectedPoint) {
      const { pointId, x, y, angle, assistWidth, assistHeight } = selectedPoint;
      selectedPointIdSV.set(pointId);
      syncPointToMutables(pointEditMutables, pointId, x, y, angle, assistWidth, assistHeight);
    } else {
      selectedPointIdSV.set(null);
      pointEditMutables.editPointId.set('');
    }
  }, [mayCopy, isPointEditMode, pointEditMutables, selectedPoint, selectedPointIdSV]);
}

/**
 * Whether the edit values may be written: not while a drag is ahead of the store. What is left out
 * then is made up for once the drag is over.
 */
function useCopyGuard(dragHold: DragHold, isInFront: boolean) {
  const isBehind = useSharedValue(false);
  const [copies, copyAgain] = useReducer((count: number) => count + 1, 0);
  useAnimatedReaction(
    () => isBehind.get() && !isDragHeld(dragHold),
    (isDue) => {
      if (!isDue) return;
      isBehind.set(false);
      scheduleOnRN(copyAgain);
    },
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: each count runs the effects again
  return useCallback(() => {
    if (!isInFront) return false;
    const isHeld = isDragHeld(dragHold);
    if (isHeld) isBehind.set(true);
    return !isHeld;
  }, [dragHold, isInFront, isBehind, copies]);
}
