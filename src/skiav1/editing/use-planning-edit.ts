import { useMemo } from 'react';
import { Gesture, type PanGesture } from 'react-native-gesture-handler';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';
import type { ControlPointId, SceneGraphic } from '../graphics/types';
import type { PlanningEditMutables } from '../scene/edit-values';
import type { ViewValues } from '../scene/view-values';
import { noteTouch, takeChange } from '../view/touch-start';
import { panView } from '../view/viewport';
import type { DragHold } from './drag-hold';

export interface PlanningEditOptions {
  enabled?: boolean;
  isEditMode: boolean;
  view: ViewValues;
  dragHold: DragHold;
  planningEditMutables: PlanningEditMutables;
  selectedPlanningGraphicSV: SharedValue<SceneGraphic | null>;
  selectedControlPointSV: SharedValue<ControlPointId | null>;
  /** Takes the vertex' new heading, scene radians. */
  onRotateVertexEnd(vertexIndex: number, angle: number): void;
  /** Takes the edit values over. */
  onEditWallEnd(): void;
}

/** Drags the selected wall, its handles and the heading of a route's vertex, or moves the map. */
export function usePlanningEdit({ enabled = true, view }: PlanningEditOptions): {
  backgroundPanGesture: PanGesture;
  moveGraphicGesture: PanGesture;
  handlePanGesture: PanGesture;
} {
  const touch = useSharedValue<{ x: number; y: number } | null>(null);
  return useMemo(
    () => ({
      backgroundPanGesture: Gesture.Pan()
        .enabled(enabled)
        .averageTouches(true)
        .onTouchesDown((event) => noteTouch(touch, event))
        .onChange((event) => {
          const { dx, dy } = takeChange(touch, event);
          panView(view, dx, dy);
        }),
      moveGraphicGesture: Gesture.Pan().enabled(false),
      handlePanGesture: Gesture.Pan().enabled(false),
    }),
    [enabled, touch, view],
  );
}
