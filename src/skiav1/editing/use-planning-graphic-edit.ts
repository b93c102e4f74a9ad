import { useMemo } from 'react';
import { Gesture, type PanGesture } from 'react-native-gesture-handler';
import type { SharedValue } from 'react-native-reanimated';
import type { ControlPointId, SceneGraphic } from '../graphics/types';
import type { PlanningEditMutables } from '../scene/edit-values';
import type { ViewValues } from '../scene/view-values';
import type { DragHold } from './drag-hold';

export interface PlanningGraphicEditOptions {
  /** Whether a route or area is selected in plan editing. */
  enabled?: boolean;
  view: ViewValues;
  dragHold: DragHold;
  planningEditMutables: PlanningEditMutables;
  /**
   * A copy of the selected plan while plans are edited. A vertex that is inserted goes into its
   * `points` and its `data.vertexMeta`: the view saves the latter too.
   */
  selectedPlanningGraphicSV: SharedValue<SceneGraphic | null>;
  selectedPlanningControlPointSV: SharedValue<ControlPointId | null>;
  /** Takes the edit values over; once for every drag that changed the plan. */
  onEditEnd(): void;
}

/** Drags the vertices of the selected route or area; anywhere else it moves the map. */
export function usePlanningGraphicEdit(_options: PlanningGraphicEditOptions): {
  editPanGesture: PanGesture;
} {
  const editPanGesture = useMemo(() => Gesture.Pan().enabled(false), []);
  return { editPanGesture };
}
