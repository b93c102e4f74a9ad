/*
 * Builds two pan gestures that share one grip, found when a finger goes down. The first moves the
 * body of a wall or, with no grip, the map; the second turns or scales the wall or turns a route's
 * vertex. Each checks the part held and leaves the other's alone. While dragging they write only
 * to the edit values, under a drag hold, and the result goes to the RN thread once, when the
 * gesture ends.
 */
import { useMemo } from 'react';
import { Gesture, type GestureType } from 'react-native-gesture-handler';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import type { ControlPointId, GraphicPatch, SceneGraphic, ScenePoint } from '../graphics/types';
import type { PlanningEditMutables } from '../scene/edit-values';
import { follow, getTouched, noteGrip, type TouchStart, takeChange } from '../scene/touch-start';
import type { ViewValues } from '../scene/view-values';
import { getSceneDelta, getScenePoint, panView } from '../scene/viewport';
import { beginDrag, type DragHold } from './drag-hold';
import {
  applyMovePreviewInWorklet,
  commitMovePreviewInWorklet,
  getEditedGeometry,
} from './edit-steps';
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
  touch: TouchStart;
  dragHold: DragHold;
  planningEditMutables: PlanningEditMutables;
  selectedPlanningGraphicSV: SharedValue<SceneGraphic | null>;
  selectedControlPointSV: SharedValue<ControlPointId | null>;
  /** Takes the new heading of a vertex, scene radians, and how many vertices the route had. */
  onRotateVertexEnd(id: string, vertices: number, index: number, angle: number): void;
  /**
   * Called after a move, a resize and a turn alike, with the whole edited geometry.
   */
  onEditWallEnd(id: string, geometry: GraphicPatch): void;
}

/** What a finger went down on. */
interface Grip {
  graphic: SceneGraphic;
  /** Of the wall, or what turns the vertex of a route. */
  part: NonNullable<ReturnType<typeof hitTestWall>> | 'heading';
}

/**
 * In radians, from the x axis towards the y axis: from (0, 0) to (0, 5) it is π/2.
 */
function getDirection(from: ScenePoint, to: ScenePoint) {
  'worklet';
  return Math.atan2(to.y - from.y, to.x - from.x);
}

/** Drags the selected wall, its handles and the heading of a route's vertex, or moves the map. */
export function usePlanningEdit({
  enabled = true,
  isEditMode,
  view,
  touch,
  dragHold,
  planningEditMutables,
  selectedPlanningGraphicSV,
  selectedControlPointSV,
  onRotateVertexEnd,
  onEditWallEnd,
}: PlanningEditOptions): GestureType[] {
  // Stays set after a drag, so a grip alone does not mean that one is under way; `isDragged` tells
  // that.
  const grip = useSharedValue<Grip | null>(null);
  // Set only once a gesture has started on a part it handles. Without it a mere touch on a handle
  // would report an edit when the gesture ends.
  const isDragged = useSharedValue(false);
  /** Points of the view. */
  const finger = useSharedValue<ScenePoint>({ x: 0, y: 0 });
  /** From the direction of the finger to that of the wall or vertex. */
  const turnOffset = useSharedValue(0);
  /** How many the route had: a button may add or remove one meanwhile. */
  const vertices = useSharedValue(0);

  return useMemo(() => {
    const { editPoints, editTransformRotation, editVertexAngle, selectedVertexIndex } =
      planningEditMutables;

    // A wall offers all its parts, a route only the handle that turns its selected vertex.
    // Anything else, an area or the other handles of a vertex included, gives null.
    function findGrip({ x, y }: ScenePoint): Grip | null {
      'worklet';
      const graphic = selectedPlanningGraphicSV.get();
      const point = getScenePoint(view, x, y);
      const scale = view.scale.get();
      if (graphic?.type === 'rect') {
        const part = hitTestWall(planningEditMutables, point, scale);
        return part && { graphic, part };
      }
      if (graphic?.type !== 'line') return null;
      const handle = selectedControlPointSV.get();
      const hit = hitTestVertexHandles(planningEditMutables, handle, point, scale);
      return hit === 'rotate' ? { graphic, part: 'heading' } : null;
    }

    const movePanGesture = Gesture.Pan()
      .enabled(enabled)
      .averageTouches(true)
      .onTouchesDown((event) => noteGrip(touch, event, { isEditMode, isDragged, grip, findGrip }))
      .onStart(() => {
        // A finger on a handle may start this gesture too; the hold is then left to the other one.
        if (grip.get()?.part !== 'body') return;
        beginDrag(dragHold);
        isDragged.set(true);
      })
      .onChange((event) => {
        const held = grip.get();
        // Returns before `takeChange`, so that the movement is left for the handle gesture to
        // take.
        if (held && held.part !== 'body') return;
        const selected = isEditMode ? selectedPlanningGraphicSV.get() : null;
        // With a route or area selected, the editor of its outline moves the map.
        if (!held && selected && selected.type !== 'rect') return;
        const { dx, dy } = takeChange(touch, event);
        if (!held) {
          panView(view, dx, dy);
        } else if (isDragged.get() && event.numberOfPointers === 1) {
          // With a second finger down the wall waits, but the change has been taken, so it does
          // not jump by it later.
          const step = getSceneDelta(view, dx, dy);
          applyMovePreviewInWorklet(planningEditMutables, step.x, step.y);
        }
      })
      .onFinalize(() => {
        const held = grip.get();
        if (!isDragged.get() || held?.part !== 'body') return;
        isDragged.set(false);
        // Only a wall yields the part 'body', so the type is fixed. The commit must come before
        // the geometry is read, as the move was only a preview until now.
        commitMovePreviewInWorklet(planningEditMutables, 'rect');
        const { graphic } = held;
        scheduleOnRN(onEditWallEnd, graphic.id, getEditedGeometry(planningEditMutables, graphic));
      });

    const handlePanGesture = Gesture.Pan()
      .enabled(enabled && isEditMode)
      .minDistance(HANDLE_MIN_DISTANCE)
      .averageTouches(true)
      .onStart((event) => {
        const part = grip.get()?.part;
        // A finger on 'close' drags nothing, and the map stays put under it as well.
        if (!part || part === 'body' || part === 'close') return;
        const touched = getTouched(touch, event);
        const point = getScenePoint(view, touched.x, touched.y);
        if (part === 'heading') {
          const vertex = findSelectedVertex(planningEditMutables, selectedControlPointSV.get());
          if (!vertex) return;
          // Keeps the heading from jumping to the finger. With a heading of 0.2 and the finger at
          // direction 1.5 the offset is -1.3; at direction 1.8 the heading becomes 0.5.
          turnOffset.set(vertex.angle - getDirection(vertex.point, point));
        } else {
          const direction = getDirection(getWallCentre(planningEditMutables), point);
          // Same offset as for a vertex, measured around the wall's centre. It is set for 'scale'
          // too, which does not use it.
          turnOffset.set(editTransformRotation.get() - direction);
        }
        finger.set(touched);
        vertices.set(editPoints.get().length);
        beginDrag(dragHold);
        isDragged.set(true);
      })
      .onChange((event) => {
        const part = grip.get()?.part;
        if (!isDragged.get() || part === 'body') return;
        const { dx, dy } = takeChange(touch, event);
        // Checked after the change is taken, so what two fingers do is dropped and not added to
        // the next step.
        if (event.numberOfPointers > 1) return;
        const { x, y } = follow(finger, dx, dy);
        const point = getScenePoint(view, x, y);
        if (part === 'scale') {
          // Takes the point under the finger itself, not a step, so no error adds up over the
          // drag.
          resizeWall(planningEditMutables, point);
        } else if (part === 'rotate') {
          const direction = getDirection(getWallCentre(planningEditMutables), point);
          editTransformRotation.set(direction + turnOffset.get());
        } else {
          const vertex = findSelectedVertex(planningEditMutables, selectedControlPointSV.get());
          // The vertex is looked up anew on every change, as the selection may go away during the
          // drag.
          if (!vertex) return;
          const heading = getDirection(vertex.point, point) + turnOffset.get();
          turnVertex(planningEditMutables, vertex.index, heading);
        }
      })
      .onFinalize(() => {
        const held = grip.get();
        // Both gestures end, but only the one whose part was dragged may clear the flag and
        // report.
        if (!isDragged.get() || !held || held.part === 'body') return;
        isDragged.set(false);
        const { graphic, part } = held;
        if (part === 'heading') {
          const index = selectedVertexIndex.get();
          const heading = editVertexAngle.get();
          // The count dates from the start of the drag, the index and heading from its end.
          scheduleOnRN(onRotateVertexEnd, graphic.id, vertices.get(), index, heading);
        } else {
          scheduleOnRN(onEditWallEnd, graphic.id, getEditedGeometry(planningEditMutables, graphic));
        }
      });

    return [movePanGesture, handlePanGesture];
  }, [
    enabled,
    isEditMode,
    view,
    touch,
    dragHold,
    planningEditMutables,
    selectedPlanningGraphicSV,
    selectedControlPointSV,
    onRotateVertexEnd,
    onEditWallEnd,
    grip,
    isDragged,
    finger,
    turnOffset,
    vertices,
  ]);
}
