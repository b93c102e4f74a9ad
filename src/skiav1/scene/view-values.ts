import type { Transforms3d } from '@shopify/react-native-skia';
import { makeMutable, type SharedValue } from 'react-native-reanimated';

/** The view of the scene, as UI-thread values: gestures change it without any other thread. */
export interface ViewValues {
  /** Screen points. */
  translateX: SharedValue<number>;
  translateY: SharedValue<number>;
  /** Screen points a scene unit. */
  scale: SharedValue<number>;
  rotation: SharedValue<number>;
  /** The scale at which the whole map fits into the view. */
  fittedScale: SharedValue<number>;
  /** The view for the canvas: the first for the outer group, the second for the inner. */
  translateTransform: SharedValue<Transforms3d>;
  scaleRotateTransform: SharedValue<Transforms3d>;
}

/** Whether the scene is shown: a new map stays hidden until the view has been fitted to it. */
interface FitValues {
  initialFitReady: SharedValue<boolean>;
  /** Counts the map images that the scene was given. */
  imageNumber: SharedValue<number>;
}

/** The view of a scene without a map. */
export const START_VIEW = { translateX: 100, translateY: 0, scale: 1, rotation: 0 } as const;

export function createViewValues(): ViewValues {
  const { translateX, translateY, scale, rotation } = START_VIEW;
  return {
    translateX: makeMutable<number>(translateX),
    translateY: makeMutable<number>(translateY),
    scale: makeMutable<number>(scale),
    rotation: makeMutable<number>(rotation),
    fittedScale: makeMutable<number>(scale),
    translateTransform: makeMutable<Transforms3d>([{ translateX }, { translateY }]),
    scaleRotateTransform: makeMutable<Transforms3d>([{ rotate: rotation }, { scale }]),
  };
}

export const createFitValues = (): FitValues => ({
  initialFitReady: makeMutable(true),
  imageNumber: makeMutable(0),
});

/** Writes a whole view in one step, so that no frame shows half of it. For the UI thread. */
export function writeView(
  view: ViewValues,
  translateX: number,
  translateY: number,
  scale: number,
  rotation: number,
) {
  'worklet';
  view.translateX.set(translateX);
  view.translateY.set(translateY);
  view.scale.set(scale);
  view.rotation.set(rotation);
  view.translateTransform.set([{ translateX }, { translateY }]);
  view.scaleRotateTransform.set([{ rotate: rotation }, { scale }]);
}

/**
 * The same, and with the number of a map image the end of the wait for it: a fit that comes late
 * must not show a newer image, which has its own to come. For the UI thread.
 */
export function commitView(
  view: ViewValues,
  fit: FitValues,
  translateX: number,
  translateY: number,
  scale: number,
  rotation: number,
  fittedImage: number | null,
) {
  'worklet';
  writeView(view, translateX, translateY, scale, rotation);
  if (fittedImage === fit.imageNumber.get()) fit.initialFitReady.set(true);
}
