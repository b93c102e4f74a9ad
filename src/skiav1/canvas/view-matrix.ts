import type { RasterSceneMetrics, SceneTransform } from '../graphics/types';

/** Moves a picture that was drawn for one view to where another view shows it, about its corner. */
export function getPictureShift(drawn: SceneTransform, now: SceneTransform): SceneTransform {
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

/** The view in which a picture of `width` pixels holds the whole map. */
export const getOverviewView = (map: RasterSceneMetrics, width: number): SceneTransform => {
  const scale = width / map.width;
  return {
    translateX: -map.offsetX * scale,
    translateY: -map.offsetY * scale,
    scale,
    rotation: 0,
  };
};

export const toCss = ({ translateX, translateY, scale, rotation }: SceneTransform) =>
  `translate(${translateX}px, ${translateY}px) rotate(${rotation}rad) scale(${scale})`;
