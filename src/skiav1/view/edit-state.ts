/*
 * Makes and clears the shared values through which a view's selection reaches its gestures and
 * drawing. MapScene makes one set per view and clears the selection in it when the view goes.
 */
import { makeMutable, type SharedValue } from 'react-native-reanimated';
import { createDragHold, type DragHold } from '../editing/drag-hold';
import { createPointEditMutables, type PointEditMutables } from '../editing/point-edit-values';
import type { ControlPointId, SceneGraphic } from '../graphics/types';
import type { TouchStart } from '../scene/touch-start';

/** What one view keeps for the drags: what is selected, as the UI thread knows it, and the rest. */
export interface SceneEditState {
  selectedGraphicSV: SharedValue<SceneGraphic | null>;
  selectedControlPointSV: SharedValue<ControlPointId | null>;
  selectedPlanningGraphicSV: SharedValue<SceneGraphic | null>;
  selectedPlanningControlPointSV: SharedValue<ControlPointId | null>;
  selectedPointIdSV: SharedValue<string | null>;
  /**
   * Values of the point under edit; those of zones and plans belong to the manager.
   */
  pointEditMutables: PointEditMutables;
  /**
   * Null until a touch has begun.
   */
  touch: TouchStart;
  /**
   * Each commit settles this before it writes to the scene, even if it then finds nothing to
   * write.
   */
  dragHold: DragHold;
}

export const createSceneEditState = (): SceneEditState => ({
  selectedGraphicSV: makeMutable<SceneGraphic | null>(null),
  selectedControlPointSV: makeMutable<ControlPointId | null>(null),
  selectedPlanningGraphicSV: makeMutable<SceneGraphic | null>(null),
  selectedPlanningControlPointSV: makeMutable<ControlPointId | null>(null),
  selectedPointIdSV: makeMutable<string | null>(null),
  pointEditMutables: createPointEditMutables(),
  touch: makeMutable<ReturnType<TouchStart['get']>>(null),
  dragHold: createDragHold(),
});

/**
 * Empties only what names a selected item: edit values, touch and drag hold stay as they are.
 */
export function clearSelectionValues(state: SceneEditState) {
  state.selectedGraphicSV.set(null);
  state.selectedControlPointSV.set(null);
  state.selectedPlanningGraphicSV.set(null);
  state.selectedPlanningControlPointSV.set(null);
  state.selectedPointIdSV.set(null);
}
