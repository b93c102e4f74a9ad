import { useMemo } from 'react';
import { Gesture, type PanGesture } from 'react-native-gesture-handler';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { getEdgeIndex, hitTestControlPoint } from '../geometry/handles';
import { isVertexGraphic } from '../graphics/graphics';
import type { ControlPointId, SceneGraphic } from '../graphics/types';
import type { PlanningEditMutables } from '../scene/edit-values';
import { getTouched, noteTouch, takeChange } from '../scene/touch-start';
import type { ViewValues } from '../scene/view-values';
import { getSceneDelta, getScenePoint, panView } from '../scene/viewport';
import { beginDrag, type DragHold } from './drag-hold';
import {
  applyResizeInWorklet,
  buildTempGraphicFromMutables,
  cloneGraphicForSharedValue,
} from './edit-steps';
import { hitTestVertexHandles, insertVertex } from './planning-grips';

interface PlanningGraphicEditOptions {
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
export function usePlanningGraphicEdit({
  enabled = true,
  view,
  dragHold,
  planningEditMutables,
  selectedPlanningGraphicSV,
  selectedPlanningControlPointSV,
  onEditEnd,
}: PlanningGraphicEditOptions): { editPanGesture: PanGesture } {
  const touch = useSharedValue<{ x: number; y: number } | null>(null);
  const grip = useSharedValue<ControlPointId | null>(null);
  /** On a handle beside the selected vertex, which turns or deletes it: the map stays too. */
  const isOnVertexHandle = useSharedValue(false);

  const editPanGesture = useMemo(
    () =>
      Gesture.Pan()
        .enabled(enabled)
        .averageTouches(true)
        .onTouchesDown((event) => {
          noteTouch(touch, event);
          const start = touch.get();
          if (!start) return;
          // Now, as the handle moves away before this drag starts.
          const handle =
            selectedPlanningGraphicSV.get()?.type === 'line' &&
            hitTestVertexHandles(
              planningEditMutables,
              selectedPlanningControlPointSV.get(),
              getScenePoint(view, start.x, start.y),
              view.scale.get(),
            );
          isOnVertexHandle.set(Boolean(handle));
        })
        .onStart((event) => {
          if (event.numberOfPointers > 1) isOnVertexHandle.set(false);
          const selected = selectedPlanningGraphicSV.get();
          if (!selected || event.numberOfPointers > 1 || isOnVertexHandle.get()) return;
          // The last drag may not have reached the store, and the copy, yet.
          const plan = buildTempGraphicFromMutables(planningEditMutables, selected);
          if (!isVertexGraphic(plan)) return;
          const touched = getTouched(touch, event);
          const selectedHandle = selectedPlanningControlPointSV.get();
          const handle = hitTestControlPoint(
            plan,
            getScenePoint(view, touched.x, touched.y),
            view.scale.get(),
            selectedHandle,
          );
          const edge = getEdgeIndex(handle);
          if (edge >= 0) {
            const vertex = `point_${edge + 1}`;
            const longer = insertVertex(planningEditMutables, plan, edge);
            selectedPlanningGraphicSV.set(cloneGraphicForSharedValue(longer));
            selectedPlanningControlPointSV.set(vertex);
            grip.set(vertex);
          } else if (handle && handle === selectedHandle) {
            // Vertices stand close together: a tap selects the one that may move.
            grip.set(handle);
          }
          if (grip.get()) beginDrag(dragHold);
        })
        .onChange((event) => {
          const { dx, dy } = takeChange(touch, event);
          const held = grip.get();
          if (event.numberOfPointers > 1 || !(held || isOnVertexHandle.get())) {
            panView(view, dx, dy);
            return;
          }
          const plan = selectedPlanningGraphicSV.get();
          if (!held || !plan) return;
          const step = getSceneDelta(view, dx, dy);
          applyResizeInWorklet(planningEditMutables, plan, held, step.x, step.y);
        })
        .onFinalize(() => {
          if (!grip.get()) return;
          grip.set(null);
          scheduleOnRN(onEditEnd);
        }),
    [
      enabled,
      view,
      dragHold,
      planningEditMutables,
      selectedPlanningGraphicSV,
      selectedPlanningControlPointSV,
      onEditEnd,
      touch,
      grip,
      isOnVertexHandle,
    ],
  );
  return { editPanGesture };
}
