import type { Transforms3d } from '@shopify/react-native-skia';
import type { RasterSceneMetrics, SceneTransform, Size } from '../graphics/types';

/** Pixels: the longer side of the small picture of the whole map. */
const OVERVIEW_SIDE = 1024;

export const isSameView = (a: SceneTransform, b: SceneTransform) => {
  'worklet';
  return (
    a.translateX === b.translateX &&
    a.translateY === b.translateY &&
    a.scale === b.scale &&
    a.rotation === b.rotation
  );
};

/** Moves a picture that was drawn for one view to where another view shows it, about its corner. */
export function getPictureShift(drawn: SceneTransform, now: SceneTransform): SceneTransform {
  'worklet';
  const scale = now.scale / drawn.scale;
  const rotation = now.rotation - drawn.rotation;
  const cos = Math.cos(rotation) * scale;
  const sin = Math.sin(rotation) * scale;
  return {
    translateX: now.translateX - cos * drawn.translateX + sin * drawn.translateY,
    translateY: now.translateY - sin * drawn.translateX - cos * drawn.translateY,
    scale,
    rotation,
  };
}

/** The small picture that holds the whole map: its size in pixels, and the view in which it is drawn. */
export function getOverview(map: RasterSceneMetrics): { size: Size; view: SceneTransform } {
  const scale = OVERVIEW_SIDE / Math.max(map.width, map.height);
  return {
    size: { width: Math.ceil(map.width * scale), height: Math.ceil(map.height * scale) },
    view: {
      translateX: -map.offsetX * scale,
      translateY: -map.offsetY * scale,
      scale,
      rotation: 0,
    },
  };
}

export const toCss = ({ translateX, translateY, scale, rotation }: SceneTransform) =>
  `translate(${translateX}px, ${translateY}px) rotate(${rotation}rad) scale(${scale})`;

export const toTransforms = (view: SceneTransform): Transforms3d => {
  'worklet';
  const { translateX, translateY, scale, rotation } = view;
  return [{ translateX }, { translateY }, { rotate: rotation }, { scale }];
};
