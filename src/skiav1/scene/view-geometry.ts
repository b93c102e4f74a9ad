import { DEFAULT_MAP_ORIGIN, RASTER_IMAGE_DISPLAY_SCALE } from '../constants';
import { outlineOf } from '../converters/outlines';
import { clampInverseScale } from '../geometry/coordinates';
import { getFrame, rotatePoint } from '../geometry/points';
import { metresToScene } from '../geometry/units';
import type {
  FollowTarget,
  MapOrigin,
  RasterSceneMetrics,
  SceneGraphic,
  ScenePoint,
  SceneTransform,
  Size,
} from '../graphics/types';

/** Scene units. */
const CONTENT_MARGIN = 20;

const MIN_VISUAL_SCALE = 0.2;
const MAX_VISUAL_SCALE = 2;

/** Where a map image lies: its lower-left corner is the map's origin. */
export function getRasterSceneMetrics(
  pixelWidth: number,
  pixelHeight: number,
  origin: MapOrigin = DEFAULT_MAP_ORIGIN,
): RasterSceneMetrics {
  const height = pixelHeight * RASTER_IMAGE_DISPLAY_SCALE;
  const corner = metresToScene(origin);
  return {
    width: pixelWidth * RASTER_IMAGE_DISPLAY_SCALE,
    height,
    offsetX: corner.x,
    offsetY: corner.y - height,
  };
}

/** Where all that is drawn lies, with a margin; null when that is nothing. */
export function getContentMetrics(
  graphics: SceneGraphic[],
  points: ScenePoint[],
): RasterSceneMetrics | null {
  const outlines = [...points.map((point) => [point]), ...graphics.map(outlineOf)];
  const frames = outlines
    .filter(({ length }) => length > 0)
    .map(getFrame)
    // What lacks a coordinate lies nowhere.
    .filter(({ x, y, width, height }) => Number.isFinite(x + y + width + height));
  if (frames.length === 0) return null;
  const [left, right, top, bottom] = [
    Math.min(...frames.map(({ x, width }) => x - width / 2)) - CONTENT_MARGIN,
    Math.max(...frames.map(({ x, width }) => x + width / 2)) + CONTENT_MARGIN,
    Math.min(...frames.map(({ y, height }) => y - height / 2)) - CONTENT_MARGIN,
    Math.max(...frames.map(({ y, height }) => y + height / 2)) + CONTENT_MARGIN,
  ];
  return { offsetX: left, offsetY: top, width: right - left, height: bottom - top };
}

export const contains = (outer: RasterSceneMetrics, inner: RasterSceneMetrics) =>
  outer.offsetX <= inner.offsetX &&
  outer.offsetY <= inner.offsetY &&
  outer.offsetX + outer.width >= inner.offsetX + inner.width &&
  outer.offsetY + outer.height >= inner.offsetY + inner.height;

/** The view in which a scene point, turned and scaled, stands at the centre of the container. */
function centredOn(
  container: Size,
  point: ScenePoint,
  scale: number,
  rotation: number,
): SceneTransform {
  const turned = rotatePoint(point, { x: 0, y: 0 }, rotation);
  return {
    translateX: container.width / 2 - turned.x * scale,
    translateY: container.height / 2 - turned.y * scale,
    scale,
    rotation,
  };
}

/** The whole image, centred and unturned. */
export function getFitToRasterTransform(
  container: Size,
  metrics: RasterSceneMetrics,
): SceneTransform {
  if (Math.min(container.width, container.height, metrics.width, metrics.height) <= 0) {
    return { translateX: 0, translateY: 0, scale: 1, rotation: 0 };
  }
  const scale = Math.min(container.width / metrics.width, container.height / metrics.height);
  const centre = {
    x: metrics.offsetX + metrics.width / 2,
    y: metrics.offsetY + metrics.height / 2,
  };
  return centredOn(container, centre, scale, 0);
}

export function getFollowTransform(
  container: Size,
  target: FollowTarget,
  current: SceneTransform,
): SceneTransform {
  const rotation = target.lockRotation === false ? current.rotation : 0 - target.angle;
  return centredOn(container, target, target.scale ?? current.scale, rotation);
}

/**
 * The factor that keeps a mark of the scene at its size on the screen; beyond the bounds it grows
 * and shrinks with the map.
 */
export function clampVisualScale(scale: number): number {
  'worklet';
  return clampInverseScale(scale, MIN_VISUAL_SCALE, MAX_VISUAL_SCALE);
}
