/*
 * Makes the pan, pinch and rotation that write to the shared view values. The pan takes its steps
 * from `touch`, while the other two act around a centre shifted by a common origin. That origin is
 * set when fingers come down on the pinch, so the rotation depends on the pinch being in use as
 * well.
 */
import { useMemo } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { useSharedValue } from 'react-native-reanimated';
import { getTwoFingerOrigin } from '@/platform/two-finger-origin';
import { noteTouch, type TouchStart, takeChange } from '../scene/touch-start';
import type { ViewValues } from '../scene/view-values';
import { panView, pinchView, turnView } from '../scene/viewport';

export const MIN_SCALE = 0.1;
export const MAX_SCALE = 10;

interface SceneTransformOptions {
  view: ViewValues;
  touch: TouchStart;
  minScale?: number;
  maxScale?: number;
  enableRotation?: boolean;
  /**
   * Turns off the pan alone: the pinch still works, and the rotation has its own flag.
   */
  enablePan?: boolean;
  /** How many fingers it takes at least to move the map; with one of them others may draw. */
  panFingers?: 1 | 2;
}

/** What moves the map under the fingers. */
export function useSceneTransform({
  view,
  touch,
  minScale = MIN_SCALE,
  maxScale = MAX_SCALE,
  enableRotation = true,
  enablePan = true,
  panFingers = 1,
}: SceneTransformOptions) {
  // Added to the centre of both pinch and rotation. It stays at (0, 0) until the first touch.
  const origin = useSharedValue({ x: 0, y: 0 });

  const panGesture = useMemo(
    () =>
      Gesture.Pan()
        .enabled(enablePan)
        .minPointers(panFingers)
        .maxPointers(2)
        .averageTouches(true)
        .onTouchesDown((event) => noteTouch(touch, event))
        .onChange((event) => {
          const { dx, dy } = takeChange(touch, event);
          panView(view, dx, dy);
        }),
    [enablePan, panFingers, touch, view],
  );
  const pinchGesture = useMemo(
    () =>
      Gesture.Pinch()
        .onTouchesDown(({ allTouches }) => origin.set(getTwoFingerOrigin(allTouches[0])))
        .onChange(({ focalX, focalY, scaleChange }) => {
          const { x, y } = origin.get();
          pinchView(view, focalX + x, focalY + y, scaleChange, minScale, maxScale);
        }),
    [view, origin, minScale, maxScale],
  );
  const rotationGesture = useMemo(
    () =>
      Gesture.Rotation()
        .enabled(enableRotation)
        .onChange(({ anchorX, anchorY, rotationChange }) => {
          const { x, y } = origin.get();
          turnView(view, anchorX + x, anchorY + y, rotationChange);
        }),
    [view, origin, enableRotation],
  );
  // All three are returned even when disabled, so the caller's list of gestures keeps its length.
  return [panGesture, pinchGesture, rotationGesture];
}
