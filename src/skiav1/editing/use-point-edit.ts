/*
 * Builds two pan gestures: the first moves a point or the map, the second turns or sizes the
 * selected point by its handles. Both read the same `grip`, so their handlers can tell whose touch
 * it is and leave the other's alone. During a drag the changes go to shared values; callbacks are
 * scheduled on the React Native thread when another point is taken up and when an edit ends. A
 * body drag gathers in the move preview and joins the edit values at the end, while handles write
 * the edit values directly.
 */
import { useLayoutEffect, useMemo } from 'react';
import { Gesture, type GestureType } from 'react-native-gesture-handler';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { hitTestPoint, scenePointToLocalRect } from '../geometry/coordinates';
import type { PointSupportedFeatures, PointViewModel, ScenePoint } from '../graphics/types';
import { follow, getTouched, noteGrip, type TouchStart, takeChange } from '../scene/touch-start';
import type { ViewValues } from '../scene/view-values';
import { getSceneDelta, getScenePoint, panView } from '../scene/viewport';
import { beginDrag, type DragHold, dropDrag } from './drag-hold';
import { clampRideElevatorAssistSize, getPointVisualScale } from './point-edit-config';
import {
  type EditedPoint,
  getEditedPoint,
  type PointEditMutables,
  syncPointToMutables,
} from './point-edit-values';
import { hitTestEditedPoint, isFixedPoint, type PointHandle } from './point-handles';

/** Screen points after which a handle follows: earlier than a point or the map. */
const HANDLE_MIN_DISTANCE = 6;

interface PointEditOptions {
  enabled?: boolean;
  isEditMode: boolean;
  /** Whether a drag may take up a point that isn't selected; otherwise it moves the map there. */
  allowSwitchSelection: boolean;
  view: ViewValues;
  touch: TouchStart;
  dragHold: DragHold;
  pointEditMutables: PointEditMutables;
  pointViewModels: PointViewModel[];
  selectedPointIdSV: SharedValue<string | null>;
  pointSupportedFeatures: PointSupportedFeatures;
  onSelectPoint(pointId: string): void;
  /** Once for every drag that changed the point. */
  onEditPointEnd(pointId: string, edited: EditedPoint): void;
}

/** What a finger went down on. */
interface Grip {
  point: PointViewModel;
  /** Null for a locked point: neither it nor the map moves. */
  part: PointHandle | 'body' | null;
}

/** The direction in which a point of the screen lies from the point under edit, scene radians. */
function getDirection(mutables: PointEditMutables, view: ViewValues, { x, y }: ScenePoint) {
  'worklet';
  // Both ends of the angle are in scene units, so zooming or panning the view doesn't alter the
  // result.
  const finger = getScenePoint(view, x, y);
  return Math.atan2(finger.y - mutables.editY.get(), finger.x - mutables.editX.get());
}

/** Drags business points and their handles; anywhere else it moves the map. */
export function usePointEdit({
  enabled = true,
  isEditMode,
  allowSwitchSelection,
  view,
  touch,
  dragHold,
  pointEditMutables,
  pointViewModels,
  selectedPointIdSV,
  pointSupportedFeatures,
  onSelectPoint,
  onEditPointEnd,
}: PointEditOptions): GestureType[] {
  const points = useSharedValue(pointViewModels);
  // The worklets read the list from a shared value. It is therefore no dependency of the `useMemo`
  // below, and the gestures stay the same objects when only the points change.
  useLayoutEffect(() => points.set(pointViewModels), [points, pointViewModels]);

  /** Null: the map moves. */
  const grip = useSharedValue<Grip | null>(null);
  // Shared by both gestures, so each `onFinalize` also checks the grip's part before it ends a
  // drag.
  const isDragged = useSharedValue(false);
  /** Points of the view. */
  const finger = useSharedValue<ScenePoint>({ x: 0, y: 0 });
  /** From the direction of the finger to the point's heading. */
  const rotateOffset = useSharedValue(0);

  return useMemo(() => {
    const { editX, editY, editAngle, editAssistWidth, editAssistHeight } = pointEditMutables;
    const { movePreviewX, movePreviewY, movePreviewActive } = pointEditMutables;

    // The order decides. The unlocked selected point comes first, with its handles, even where
    // another point overlaps it. Then, if switching is allowed, any other unlocked point can be
    // taken by its body. A locked selected point is left for last, so it doesn't shield an
    // unlocked one under the same finger.
    function findGrip({ x, y }: ScenePoint): Grip | null {
      'worklet';
      const touched = getScenePoint(view, x, y);
      const scale = view.scale.get();
      const selectedId = selectedPointIdSV.get();
      const selected = points.get().find(({ pointId }) => pointId === selectedId);
      // Tested against the edit values, which can be ahead of the view model in the list.
      const part =
        selected &&
        hitTestEditedPoint(selected, touched, scale, pointEditMutables, pointSupportedFeatures);
      if (selected && part && !selected.locked) return { point: selected, part };

      if (allowSwitchSelection) {
        const hitId = hitTestPoint(points.get(), touched, scale)?.pointId;
        const other = points.get().find(({ pointId }) => pointId === hitId);
        if (other && other !== selected && !other.locked) return { point: other, part: 'body' };
      }
      return selected && part ? { point: selected, part: null } : null;
    }

    /** The edit values are free for another point right away, however late the store learns of it. */
    function endDrag(pointId: string) {
      'worklet';
      const edited = getEditedPoint(pointEditMutables);
      isDragged.set(false);
      // A point taken up later is synced from this list, which otherwise changes only when new
      // props arrive. Without the patch, a point dragged from x 100 to 120, left for another and
      // taken up again at once would start from 100.
      points.set(
        points.get().map((point) => (point.pointId === pointId ? { ...point, ...edited } : point)),
      );
      scheduleOnRN(onEditPointEnd, pointId, edited);
    }

    const movePanGesture = Gesture.Pan()
      .enabled(enabled)
      .averageTouches(true)
      .onTouchesDown((event) => noteGrip(touch, event, { isEditMode, isDragged, grip, findGrip }))
      .onStart(() => {
        const held = grip.get();
        if (held?.part !== 'body') return;
        const { pointId, pointType, x, y, angle, assistWidth, assistHeight } = held.point;
        // The shared id and the edit values must change before the first step is taken, as the
        // preview is added to them at the end. React learns of the selection later.
        if (pointId !== selectedPointIdSV.get()) {
          selectedPointIdSV.set(pointId);
          syncPointToMutables(pointEditMutables, pointId, x, y, angle, assistWidth, assistHeight);
          scheduleOnRN(onSelectPoint, pointId);
        }
        // A fixed point is still selected. With `isDragged` left false, the later changes move
        // neither it nor the map.
        if (isFixedPoint(pointType, pointSupportedFeatures)) return;
        beginDrag(dragHold);
        isDragged.set(true);
      })
      .onChange((event) => {
        const held = grip.get();
        // Handles and locked points leave before `takeChange`, because the handle gesture takes
        // its changes from the same touch.
        if (held && held.part !== 'body') return;
        const { dx, dy } = takeChange(touch, event);
        if (!held) {
          // The map follows any number of fingers; a point follows just one.
          panView(view, dx, dy);
        } else if (isDragged.get() && event.numberOfPointers === 1) {
          const step = getSceneDelta(view, dx, dy);
          movePreviewX.set(movePreviewX.get() + step.x);
          movePreviewY.set(movePreviewY.get() + step.y);
          movePreviewActive.set(true);
        }
      })
      .onFinalize(() => {
        const held = grip.get();
        if (!isDragged.get() || held?.part !== 'body') return;
        // Without a single step there is nothing to save: the hold is dropped and `onEditPointEnd`
        // isn't called.
        if (!movePreviewActive.get()) {
          isDragged.set(false);
          dropDrag(dragHold);
          return;
        }
        // The preview is an offset from the edit values: with x at 100 and a preview of 12, this
        // leaves 112 and 0. Both must change together, or the offset would count twice or get
        // lost, and `endDrag` must come after, since it reads the result.
        editX.set(editX.get() + movePreviewX.get());
        editY.set(editY.get() + movePreviewY.get());
        movePreviewX.set(0);
        movePreviewY.set(0);
        movePreviewActive.set(false);
        endDrag(held.point.pointId);
      });

    const handlePanGesture = Gesture.Pan()
      .enabled(enabled && isEditMode)
      .minDistance(HANDLE_MIN_DISTANCE)
      .averageTouches(true)
      .onStart((event) => {
        const part = grip.get()?.part;
        if (part !== 'rotate' && part !== 'scale') return;
        const touched = getTouched(touch, event);
        finger.set(touched);
        // Keeps the heading from jumping to the finger. With a heading of 1.0 and the finger at
        // 0.4 the offset is 0.6; once the finger reaches 0.7, the heading is 1.3.
        rotateOffset.set(editAngle.get() - getDirection(pointEditMutables, view, touched));
        beginDrag(dragHold);
        isDragged.set(true);
      })
      .onChange((event) => {
        const part = grip.get()?.part;
        if (!isDragged.get() || part === 'body') return;
        const { dx, dy } = takeChange(touch, event);
        // The change has been taken by now, so what two fingers do isn't applied to the handle.
        if (event.numberOfPointers > 1) return;
        const place = follow(finger, dx, dy);
        if (part === 'rotate') {
          editAngle.set(getDirection(pointEditMutables, view, place) + rotateOffset.get());
          return;
        }
        const corner = getScenePoint(view, place.x, place.y);
        // In the point's own frame the distances run along its sides, however it is turned.
        const { localX, localY } = scenePointToLocalRect(
          corner.x,
          corner.y,
          editX.get(),
          editY.get(),
          editAngle.get(),
        );
        const visualScale = getPointVisualScale(view.scale.get());
        // The sign is dropped, so a corner on any side of the centre gives the same size. With a
        // visual scale of 1.5, a corner at local x −30 gives 20 before clamping.
        editAssistWidth.set(clampRideElevatorAssistSize(Math.abs(localX) / visualScale));
        editAssistHeight.set(clampRideElevatorAssistSize(Math.abs(localY) / visualScale));
      })
      .onFinalize(() => {
        const held = grip.get();
        if (isDragged.get() && held && held.part !== 'body') endDrag(held.point.pointId);
      });

    return [movePanGesture, handlePanGesture];
  }, [
    enabled,
    isEditMode,
    allowSwitchSelection,
    view,
    touch,
    dragHold,
    pointEditMutables,
    selectedPointIdSV,
    pointSupportedFeatures,
    onSelectPoint,
    onEditPointEnd,
    points,
    grip,
    isDragged,
    finger,
    rotateOffset,
  ]);
}
