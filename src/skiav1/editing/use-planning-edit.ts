import { useMemo } from 'react';
import { Gesture, type PanGesture } from 'react-native-gesture-handler';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import type { ControlPointId, SceneGraphic, ScenePoint } from '../graphics/types';
import type { PlanningEditMutables } from '../scene/edit-values';
import { getTouched, noteTouch, takeChange } from '../scene/touch-start';
import type { ViewValues } from '../scene/view-values';
import { getSceneDelta, getScenePoint, panView } from '../scene/viewport';
import { beginDrag, type DragHold } from './drag-hold';
import { applyMovePreviewInWorklet, commitMovePreviewInWorklet } from './edit-steps';
import {
  findSelectedVertex,
  getWallCentre,
  hitTestVertexHandles,
  hitTestWall,
  resizeWall,
  turnVertex,
} from './planning-grips';

/** Screen points after which a handle follows: earlier than a wall or the map. */
const HANDLE_MIN_DISTANCE = 6;

interface PlanningEditOptions {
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

/** What a finger went down on: a part of the wall, or what turns the vertex of a route. */
type Grip = ReturnType<typeof hitTestWall> | 'heading';

function getDirection(from: ScenePoint, to: ScenePoint) {
  'worklet';
  return Math.atan2(to.y - from.y, to.x - from.x);
}

/** Drags the selected wall, its handles and the heading of a route's vertex, or moves the map. */
export function usePlanningEdit({
  enabled = true,
  isEditMode,
  view,
  dragHold,
  planningEditMutables,
  selectedPlanningGraphicSV,
  selectedControlPointSV,
  onRotateVertexEnd,
  onEditWallEnd,
}: PlanningEditOptions): {
  backgroundPanGesture: PanGesture;
  moveGraphicGesture: PanGesture;
  handlePanGesture: PanGesture;
} {
  const grip = useSharedValue<Grip>(null);
  const dragged = useSharedValue<Grip>(null);
  const mapTouch = useSharedValue<{ x: number; y: number } | null>(null);
  const wallTouch = useSharedValue<{ x: number; y: number } | null>(null);
  const handleTouch = useSharedValue<{ x: number; y: number } | null>(null);
  /** From the direction of the finger to that of the wall or vertex. */
  const turnOffset = useSharedValue(0);

  return useMemo(() => {
    function findGrip({ x, y }: ScenePoint): Grip {
      'worklet';
      const selected = selectedPlanningGraphicSV.get();
      const point = getScenePoint(view, x, y);
      const scale = view.scale.get();
      if (selected?.type === 'rect') return hitTestWall(planningEditMutables, point, scale);
      if (selected?.type !== 'line') return null;
      const handle = selectedControlPointSV.get();
      const hit = hitTestVertexHandles(planningEditMutables, handle, point, scale);
      return hit === 'rotate' ? 'heading' : null;
    }

    const backgroundPanGesture = Gesture.Pan()
      .enabled(enabled)
      .averageTouches(true)
      .onTouchesDown((event) => {
        noteTouch(mapTouch, event);
        if (dragged.get()) return;
        // All three go by what the first finger went down on, whichever starts first.
        const start = mapTouch.get();
        grip.set(start && isEditMode ? findGrip(start) : null);
      })
      .onChange((event) => {
        const { dx, dy } = takeChange(mapTouch, event);
        const selected = isEditMode ? selectedPlanningGraphicSV.get() : null;
        // With a route or area selected, the editor of its outline moves the map.
        if (selected && (selected.type !== 'rect' || grip.get())) return;
        panView(view, dx, dy);
      });

    const moveGraphicGesture = Gesture.Pan()
      .enabled(enabled && isEditMode)
      .averageTouches(true)
      .onTouchesDown((event) => noteTouch(wallTouch, event))
      .onStart(() => {
        if (grip.get() !== 'body') return;
        beginDrag(dragHold);
        dragged.set('body');
      })
      .onChange((event) => {
        const { dx, dy } = takeChange(wallTouch, event);
        if (dragged.get() !== 'body' || event.numberOfPointers > 1) return;
        const step = getSceneDelta(view, dx, dy);
        applyMovePreviewInWorklet(planningEditMutables, step.x, step.y);
      })
      .onFinalize(() => {
        if (dragged.get() !== 'body') return;
        dragged.set(null);
        commitMovePreviewInWorklet(planningEditMutables, 'rect');
        scheduleOnRN(onEditWallEnd);
      });

    const handlePanGesture = Gesture.Pan()
      .enabled(enabled && isEditMode)
      .minDistance(HANDLE_MIN_DISTANCE)
      .averageTouches(true)
      .onTouchesDown((event) => noteTouch(handleTouch, event))
      .onStart((event) => {
        const held = grip.get();
        if (!held || held === 'body' || held === 'close') return;
        const { x, y } = getTouched(handleTouch, event);
        const finger = getScenePoint(view, x, y);
        if (held === 'heading') {
          const vertex = findSelectedVertex(planningEditMutables, selectedControlPointSV.get());
          if (!vertex) return;
          turnOffset.set(vertex.angle - getDirection(vertex.point, finger));
        } else {
          const angle = planningEditMutables.editTransformRotation.get();
          turnOffset.set(angle - getDirection(getWallCentre(planningEditMutables), finger));
        }
        beginDrag(dragHold);
        dragged.set(held);
      })
      .onChange(({ x, y, numberOfPointers }) => {
        const held = dragged.get();
        if (!held || held === 'body' || numberOfPointers > 1) return;
        const finger = getScenePoint(view, x, y);
        if (held === 'scale') {
          resizeWall(planningEditMutables, finger);
        } else if (held === 'rotate') {
          const angle = getDirection(getWallCentre(planningEditMutables), finger);
          planningEditMutables.editTransformRotation.set(angle + turnOffset.get());
        } else {
          const vertex = findSelectedVertex(planningEditMutables, selectedControlPointSV.get());
          if (!vertex) return;
          const heading = getDirection(vertex.point, finger) + turnOffset.get();
          turnVertex(planningEditMutables, vertex.index, heading);
        }
      })
      .onFinalize(() => {
        const held = dragged.get();
        if (!held || held === 'body') return;
        dragged.set(null);
        if (held === 'heading') {
          const { selectedVertexIndex, editVertexAngle } = planningEditMutables;
          scheduleOnRN(onRotateVertexEnd, selectedVertexIndex.get(), editVertexAngle.get());
        } else {
          scheduleOnRN(onEditWallEnd);
        }
      });

    return { backgroundPanGesture, moveGraphicGesture, handlePanGesture };
  }, [
    enabled,
    isEditMode,
    view,
    dragHold,
    planningEditMutables,
    selectedPlanningGraphicSV,
    selectedControlPointSV,
    onRotateVertexEnd,
    onEditWallEnd,
    grip,
    dragged,
    mapTouch,
    wallTouch,
    handleTouch,
    turnOffset,
  ]);
}
