import type { ScenePoint } from '../graphics/types';

/*
 * Here and in the neighbouring files helpers stand before their callers: a function that runs on
 * the UI thread captures what it calls when it is defined.
 */

/** Turns clockwise on the screen, where y points down. */
export function rotatePoint(point: ScenePoint, origin: ScenePoint, angle: number): ScenePoint {
  'worklet';
  const cos = Math.cos(angle);
  const sin = Math.sin(angle);
  const x = point.x - origin.x;
  const y = point.y - origin.y;
  return { x: origin.x + x * cos - y * sin, y: origin.y + x * sin + y * cos };
}

/** Undoes `rotatePoint` of the same angle. */
export function rotatePointInverse(
  point: ScenePoint,
  origin: ScenePoint,
  angle: number,
): ScenePoint {
  'worklet';
  return rotatePoint(point, origin, -angle);
}

export function distanceToSegment(point: ScenePoint, a: ScenePoint, b: ScenePoint): number {
  'worklet';
  const dx = b.x - a.x;
  const dy = b.y - a.y;
  const lengthSquared = dx * dx + dy * dy;
  const along =
    lengthSquared === 0 ? 0 : ((point.x - a.x) * dx + (point.y - a.y) * dy) / lengthSquared;
  const t = Math.min(1, Math.max(0, along));
  return Math.hypot(point.x - a.x - t * dx, point.y - a.y - t * dy);
}

/** By the even-odd rule, as the outline closes by itself. */
export function isInsidePolygon(point: ScenePoint, points: ScenePoint[]): boolean {
  'worklet';
  let inside = false;
  let a = points[points.length - 1];
  for (const b of points) {
    if (
      a &&
      a.y > point.y !== b.y > point.y &&
      point.x < a.x + ((point.y - a.y) / (b.y - a.y)) * (b.x - a.x)
    ) {
      inside = !inside;
    }
    a = b;
  }
  return inside;
}

/** The middle and size of the upright frame around points; zeros when there are none. */
export function getFrame(points: ScenePoint[]) {
  'worklet';
  if (points.length === 0) return { x: 0, y: 0, width: 0, height: 0 };
  const xs = points.map(({ x }) => x);
  const ys = points.map(({ y }) => y);
  const [left, right] = [Math.min(...xs), Math.max(...xs)];
  const [top, bottom] = [Math.min(...ys), Math.max(...ys)];
  return {
    x: (left + right) / 2,
    y: (top + bottom) / 2,
    width: right - left,
    height: bottom - top,
  };
}
