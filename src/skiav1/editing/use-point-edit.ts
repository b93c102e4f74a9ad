import { useLayoutEffect, useMemo } from 'react';
import { Gesture, type PanGesture } from 'react-native-gesture-handler';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { hitTestPoint, scenePointToLocalRect } from '../geometry/coordinates';
import type { PointSupportedFeatures, PointViewModel } from '../graphics/types';
import { getTouched, noteTouch, takeChange } from '../scene/touch-start';
import type { ViewValues } from '../scene/view-values';
import { getSceneDelta, getScenePoint, panView } from '../scene/viewport';
import { beginDrag, type DragHold, dropDrag, isDragHeld } from './drag-hold';
import { clampRideElevatorAssistSize, getPointVisualScale } from './point-edit-config';
import { type PointEditMutables, syncPointToMutables } from './point-edit-values';
import { hitTestEditedPoint, isFixedPoint, type PointHandle } from './point-handles';

/** Screen points after which a handle follows: earlier than a point or the map. */
const HANDLE_MIN_DISTANCE = 6;

interface PointEditOptions {
  enabled?: boolean;
  isEditMode: boolean;
  /** Whether a drag may take up a point that isn't selected; otherwise it moves the map there. */
  allowSwitchSelection: boolean;
  view: ViewValues;
  dragHold: DragHold;
  pointEditMutables: PointEditMutables;
  pointViewModels: PointViewModel[];
  selectedPointIdSV: SharedValue<string | null>;
  pointSupportedFeatures: PointSupportedFeatures;
  onSelectPoint(pointId: string): void;
  /** Takes the edit values over; once for every drag that changed the point. */
  onEditPointEnd(): void;
}

/** What a finger went down on. */
interface Grip {
  point: PointViewModel;
  /** Null for a locked point: neither it nor the map moves. */
  part: PointHandle | 'body' | null;
}

/** The direction in which a point of the screen lies from the point under edit, scene radians. */
function getDirection(mutables: PointEditMutables, view: ViewValues, x: number, y: number) {
  'worklet';
  const finger = getScenePoint(view, x, y);
  return Math.atan2(finger.y - mutables.editY.get(), finger.x - mutables.editX.get());
}

/** Drags business points and their handles; anywhere else it moves the map. */
export function usePointEdit({
  enabled = true,
  isEditMode,
  allowSwitchSelection,
  view,
  dragHold,
  pointEditMutables,
  pointViewModels,
  selectedPointIdSV,
  pointSupportedFeatures,
  onSelectPoint,
  onEditPointEnd,
}: PointEditOptions): {
  backgroundPanGesture: PanGesture;
  movePointGesture: PanGesture;
  handlePanGesture: PanGesture;
} {
  const points = useSharedValue(pointViewModels);
  useLayoutEffect(() => points.set(pointViewModels), [points, pointViewModels]);

  /** Null: the map moves. */
  const grip = useSharedValue<Grip | null>(null);
  const dragged = useSharedValue<Grip['part']>(null);
  const mapTouch = useSharedValue<{ x: number; y: number } | null>(null);
  const pointTouch = useSharedValue<{ x: number; y: number } | null>(null);
  const handleTouch = useSharedValue<{ x: number; y: number } | null>(null);
  /** From the direction of the finger to the point's heading. */
  const rotateOffset = useSharedValue(0);

  return useMemo(() => {
    const { editX, editY, editAngle, movePreviewX, movePreviewY, movePreviewActive } =
      pointEditMutables;

    function findGrip(x: number, y: number): Grip | null {
      'worklet';
      const touched = getScenePoint(view, x, y);
      const scale = view.scale.get();
      const selectedId = selectedPointIdSV.get();
      const selected = points.get().find(({ pointId }) => pointId === selectedId);
      const part =
        selected &&
        hitTestEditedPoint(selected, touched, scale, pointEditMutables, pointSupportedFeatures);
      if (selected && part && !selected.locked) return { point: selected, part };

      // The edit values may still hold a drag that the store waits for.
      if (allowSwitchSelection && !isDragHeld(dragHold)) {
        const hitId = hitTestPoint(points.get(), touched, scale)?.pointId;
        const other = points.get().find(({ pointId }) => pointId === hitId);
        if (other && other !== selected && !other.locked) return { point: other, part: 'body' };
      }
      return selected && part ? { point: selected, part: null } : null;
    }

    const backgroundPanGesture = Gesture.Pan()
      .enabled(enabled)
      .averageTouches(true)
      .onTouchesDown((event) => {
        noteTouch(mapTouch, event);
        // All three go by what the first finger went down on, whichever starts first.
        const start = mapTouch.get();
        if (start) grip.set(isEditMode ? findGrip(start.x, start.y) : null);
        else if (!dragged.get()) grip.set(null);
      })
      .onChange((event) => {
        const { dx, dy } = takeChange(mapTouch, event);
        if (!grip.get()) panView(view, dx, dy);
      });

    const movePointGesture = Gesture.Pan()
      .enabled(enabled && isEditMode)
      .averageTouches(true)
      .onTouchesDown((event) => noteTouch(pointTouch, event))
      .onStart(() => {
        const held = grip.get();
        if (held?.part !== 'body') return;
        const { pointId, pointType, x, y, angle, assistWidth, assistHeight } = held.point;
        if (pointId !== selectedPointIdSV.get()) {
          selectedPointIdSV.set(pointId);
          syncPointToMutables(pointEditMutables, pointId, x, y, angle, assistWidth, assistHeight);
          scheduleOnRN(onSelectPoint, pointId);
        }
        if (isFixedPoint(pointType, pointSupportedFeatures)) return;
        beginDrag(dragHold);
        dragged.set('body');
      })
      .onChange((event) => {
        const { dx, dy } = takeChange(pointTouch, event);
        if (dragged.get() !== 'body' || event.numberOfPointers > 1) return;
        const step = getSceneDelta(view, dx, dy);
        movePreviewX.set(movePreviewX.get() + step.x);
        movePreviewY.set(movePreviewY.get() + step.y);
        movePreviewActive.set(true);
      })
      .onFinalize(() => {
        if (dragged.get() !== 'body') return;
        dragged.set(null);
        if (!movePreviewActive.get()) {
          dropDrag(dragHold);
          return;
        }
        editX.set(editX.get() + movePreviewX.get());
        editY.set(editY.get() + movePreviewY.get());
        movePreviewX.set(0);
        movePreviewY.set(0);
        movePreviewActive.set(false);
        scheduleOnRN(onEditPointEnd);
      });

    const handlePanGesture = Gesture.Pan()
      .enabled(enabled && isEditMode)
      .minDistance(HANDLE_MIN_DISTANCE)
      .averageTouches(true)
      .onTouchesDown((event) => noteTouch(handleTouch, event))
      .onStart((event) => {
        const part = grip.get()?.part;
        if (part !== 'rotate' && part !== 'scale') return;
        const { x, y } = getTouched(handleTouch, event);
        rotateOffset.set(editAngle.get() - getDirection(pointEditMutables, view, x, y));
        beginDrag(dragHold);
        dragged.set(part);
      })
      .onChange(({ x, y, numberOfPointers }) => {
        if (numberOfPointers > 1) return;
        if (dragged.get() === 'rotate') {
          editAngle.set(getDirection(pointEditMutables, view, x, y) + rotateOffset.get());
        } else if (dragged.get() === 'scale') {
          const finger = getScenePoint(view, x, y);
          const { localX, localY } = scenePointToLocalRect(
            finger.x,
            finger.y,
            editX.get(),
            editY.get(),
            editAngle.get(),
          );
          const visualScale = getPointVisualScale(view.scale.get());
          const { editAssistWidth, editAssistHeight } = pointEditMutables;
          editAssistWidth.set(clampRideElevatorAssistSize(Math.abs(localX) / visualScale));
          editAssistHeight.set(clampRideElevatorAssistSize(Math.abs(localY) / visualScale));
        }
      })
      .onFinalize(() => {
        if (!dragged.get() || dragged.get() === 'body') return;
        dragged.set(null);
        scheduleOnRN(onEditPointEnd);
      });

    return { backgroundPanGesture, movePointGesture, handlePanGesture };
  }, [
    enabled,
    isEditMode,
    allowSwitchSelection,
    view,
    dragHold,
    pointEditMutables,
    selectedPointIdSV,
    pointSupportedFeatures,
    onSelectPoint,
    onEditPointEnd,
    points,
    grip,
    dragged,
    mapTouch,
    pointTouch,
    handleTouch,
    rotateOffset,
  ]);
}
