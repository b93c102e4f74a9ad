import { useMemo } from 'react';
import { Gesture, type GestureType } from 'react-native-gesture-handler';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { getEdgeIndex, hitTestControlPoint } from '../geometry/handles';
import type { ControlPointId, GraphicPatch, SceneGraphic } from '../graphics/types';
import type { PlanningEditMutables } from '../scene/edit-values';
import {
  getSingleTouch,
  getTouched,
  noteTouch,
  type TouchStart,
  takeChange,
} from '../scene/touch-start';
import type { ViewValues } from '../scene/view-values';
import { getSceneDelta, getScenePoint, panView } from '../scene/viewport';
import { beginDrag, type DragHold } from './drag-hold';
import {
  applyResizeInWorklet,
  buildTempGraphicFromMutables,
  getEditedGeometry,
  holdShape,
  type ShapeGrip,
} from './edit-steps';
import { hitTestVertexHandles, selectAddedVertex } from './planning-grips';

interface PlanningGraphicEditOptions {
  /** Whether a route or area is selected in plan editing. */
  enabled?: boolean;
  view: ViewValues;
  touch: TouchStart;
  dragHold: DragHold;
  planningEditMutables: PlanningEditMutables;
  /** A copy of the selected plan while plans are edited. */
  selectedPlanningGraphicSV: SharedValue<SceneGraphic | null>;
  selectedPlanningControlPointSV: SharedValue<ControlPointId | null>;
  /** Once for every drag that changed the plan. `added` is the index of a new vertex, or 0. */
  onEditEnd(id: string, geometry: GraphicPatch, added: number): void;
}

/** Drags the vertices of the selected route or area; anywhere else it moves the map. */
export function usePlanningGraphicEdit({
  enabled = true,
  view,
  touch,
  dragHold,
  planningEditMutables,
  selectedPlanningGraphicSV,
  selectedPlanningControlPointSV,
  onEditEnd,
}: PlanningGraphicEditOptions): GestureType[] {
  const grip = useSharedValue<ShapeGrip | null>(null);
  /** On a handle beside the selected vertex, which turns or deletes it: the map stays too. */
  const isOnVertexHandle = useSharedValue(false);

  const editPanGesture = useMemo(
    () =>
      Gesture.Pan()
        .enabled(enabled)
        .averageTouches(true)
        .onTouchesDown((event) => {
          noteTouch(touch, event);
          const start = getSingleTouch(touch);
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
          const plan = selectedPlanningGraphicSV.get();
          if (!plan || event.numberOfPointers > 1 || isOnVertexHandle.get()) return;
          const touched = getTouched(touch, event);
          const selectedHandle = selectedPlanningControlPointSV.get();
          const handle = hitTestControlPoint(
            // The last drag may not have reached the store, and the copy, yet.
            buildTempGraphicFromMutables(planningEditMutables, plan),
            getScenePoint(view, touched.x, touched.y),
            view.scale.get(),
            selectedHandle,
          );
          // Vertices stand close together: a tap selects the one that may move.
          if (!handle || (handle !== selectedHandle && getEdgeIndex(handle) < 0)) return;
          const held = holdShape(planningEditMutables, plan, handle);
          if (held.added) {
            selectAddedVertex(planningEditMutables, plan, held.added);
            selectedPlanningControlPointSV.set(held.handle);
          }
          beginDrag(dragHold);
          grip.set(held);
        })
        .onChange((event) => {
          const held = grip.get();
          if (event.numberOfPointers === 1 && isOnVertexHandle.get()) return;
          const { dx, dy } = takeChange(touch, event);
          if (event.numberOfPointers > 1 || !held) {
            panView(view, dx, dy);
          } else if (held.vertices === planningEditMutables.editPoints.get().length) {
            const step = getSceneDelta(view, dx, dy);
            applyResizeInWorklet(planningEditMutables, held.shape, held.handle, step.x, step.y);
          }
        })
        .onFinalize(() => {
          const held = grip.get();
          if (!held) return;
          grip.set(null);
          const geometry = getEditedGeometry(planningEditMutables, held.shape);
          scheduleOnRN(onEditEnd, held.shape.id, geometry, held.added);
        }),
    [
      enabled,
      view,
      touch,
      dragHold,
      planningEditMutables,
      selectedPlanningGraphicSV,
      selectedPlanningControlPointSV,
      onEditEnd,
      grip,
      isOnVertexHandle,
    ],
  );
  return [editPanGesture];
}
