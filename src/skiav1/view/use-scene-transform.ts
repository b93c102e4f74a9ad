import { useMemo } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { useSharedValue } from 'react-native-reanimated';
import type { ViewValues } from '../scene/view-values';
import { noteTouch, takeChange } from './touch-start';
import { panView, pinchView, turnView } from './viewport';

export const MIN_SCALE = 0.1;
export const MAX_SCALE = 10;

export interface SceneTransformOptions {
  view: ViewValues;
  minScale?: number;
  maxScale?: number;
  enableRotation?: boolean;
  enablePan?: boolean;
}

/** What moves the map under the fingers. */
export function useSceneTransform({
  view,
  minScale = MIN_SCALE,
  maxScale = MAX_SCALE,
  enableRotation = true,
  enablePan = true,
}: SceneTransformOptions) {
  const touch = useSharedValue<{ x: number; y: number } | null>(null);

  const panGesture = useMemo(
    () =>
      Gesture.Pan()
        .enabled(enablePan)
        .maxPointers(2)
        .averageTouches(true)
        .onTouchesDown((event) => noteTouch(touch, event))
        .onChange((event) => {
          const { dx, dy } = takeChange(touch, event);
          panView(view, dx, dy);
        }),
    [enablePan, touch, view],
  );
  const pinchGesture = useMemo(
    () =>
      Gesture.Pinch().onChange(({ focalX, focalY, scaleChange }) =>
        pinchView(view, focalX, focalY, scaleChange, minScale, maxScale),
      ),
    [view, minScale, maxScale],
  );
  const rotationGesture = useMemo(
    () =>
      Gesture.Rotation()
        .enabled(enableRotation)
        .onChange(({ anchorX, anchorY, rotationChange }) =>
          turnView(view, anchorX, anchorY, rotationChange),
        ),
    [view, enableRotation],
  );
  return { panGesture, pinchGesture, rotationGesture };
}
