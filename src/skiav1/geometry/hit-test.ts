import type { SceneGraphic, ScenePoint } from '../graphics/types';
import { countEdges, getTurnedFrame } from './handles';
import { distanceToSegment, isInsidePolygon, rotatePointInverse } from './points';

// Screen points: how far beside a graphic a finger still reaches it.
const LINE_REACH = 12;
const AREA_REACH = 8;

/** Whether the point lies on the body of the graphic. `scale` is the view's. */
export function hitTestGraphic(graphic: SceneGraphic, point: ScenePoint, scale: number): boolean {
  'worklet';
  if (graphic.type === 'polygon' || graphic.type === 'line') {
    const { points } = graphic;
    const edges = countEdges(graphic);
    const isArea = graphic.type === 'polygon' && edges === points.length;
    if (isArea && isInsidePolygon(point, points)) return true;
    const reach = (isArea ? AREA_REACH : LINE_REACH) / scale;
    for (let i = 0; i < edges; i++) {
      const next = points[(i + 1) % points.length]!;
      if (distanceToSegment(point, points[i]!, next) <= reach) return true;
    }
    return false;
  }

  const { centre, halfWidth, halfHeight, rotation } = getTurnedFrame(graphic);
  const local = rotatePointInverse(point, centre, rotation);
  const x = Math.abs(local.x - centre.x);
  const y = Math.abs(local.y - centre.y);
  const reach = AREA_REACH / scale;
  if (graphic.type === 'rect') return x <= halfWidth + reach && y <= halfHeight + reach;
  return (x / (halfWidth + reach)) ** 2 + (y / (halfHeight + reach)) ** 2 <= 1;
}

/** The graphic that is seen under the point: the one drawn last. */
export function hitTestAllGraphics(
  graphics: SceneGraphic[],
  point: ScenePoint,
  scale: number,
): SceneGraphic | null {
  'worklet';
  let hit: SceneGraphic | null = null;
  for (const graphic of graphics) {
    if (graphic.visible === false) continue;
    if (hit && (graphic.style?.order ?? 0) < (hit.style?.order ?? 0)) continue;
    if (hitTestGraphic(graphic, point, scale)) hit = graphic;
  }
  return hit;
}
