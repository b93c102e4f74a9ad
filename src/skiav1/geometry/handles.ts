import { getGraphicFrame } from '../graphics/graphics';
import type { ControlPointId, SceneGraphic, ScenePoint, VertexGraphic } from '../graphics/types';
import { rotatePoint, rotatePointInverse } from './points';

// Screen points; divided by the view's scale they are scene units.
const TOUCH_RADIUS = 22;
export const ROTATION_HANDLE_GAP = 32;
/** Below this a box shows its corners alone: more handles would leave no body to grab. */
const MIN_SIDE_FOR_EDGE_HANDLES = 88;
/** Shorter edges (recorded outlines have hundreds) get no handle between their vertices. */
const MIN_EDGE_FOR_MIDPOINT = 20;

export interface ControlPoint extends ScenePoint {
  id: ControlPointId;
}

/** Which way a resize handle lies from the centre: also the sides that it drags. */
export const RESIZE_DIRECTIONS: Readonly<Record<string, readonly [x: number, y: number]>> = {
  nw: [-1, -1],
  ne: [1, -1],
  se: [1, 1],
  sw: [-1, 1],
  n: [0, -1],
  e: [1, 0],
  s: [0, 1],
  w: [-1, 0],
};

function readIndex(handle: ControlPointId | null | undefined, prefix: string): number {
  'worklet';
  const index = handle?.startsWith(prefix) ? Number.parseInt(handle.slice(prefix.length), 10) : -1;
  return Number.isNaN(index) ? -1 : index;
}

/** −1 for a handle that is no vertex. */
export function getVertexIndex(handle?: ControlPointId | null): number {
  'worklet';
  return readIndex(handle, 'point_');
}

/** Of the edge in whose middle the handle stands; −1 for any other. */
export function getEdgeIndex(handle?: ControlPointId | null): number {
  'worklet';
  return readIndex(handle, 'midpoint_');
}

/** How many edges of an outline are drawn: a polygon's last one closes it. */
export function countEdges(graphic: VertexGraphic): number {
  'worklet';
  const count = graphic.points.length;
  const closes = graphic.type === 'polygon' && graphic.closed !== false && count > 2;
  return closes ? count : Math.max(0, count - 1);
}

/** The centre and half sizes of a box or circle, and how it is turned. */
export function getTurnedFrame(graphic: SceneGraphic) {
  'worklet';
  const { minX, minY, width, height } = getGraphicFrame(graphic);
  return {
    centre: { x: minX + width / 2, y: minY + height / 2 },
    halfWidth: width / 2,
    halfHeight: height / 2,
    rotation: graphic.transform?.rotation ?? 0,
  };
}

/**
 * The handles of a graphic under edit, where they stand in the scene. `scale` is the view's: what
 * hangs beside the graphic keeps its distance on the screen.
 */
export function getControlPoints(graphic: SceneGraphic, scale: number): ControlPoint[] {
  'worklet';
  const handles: ControlPoint[] = [];

  if (graphic.type === 'polygon' || graphic.type === 'line') {
    const { points } = graphic;
    points.forEach((point, i) => {
      handles.push({ id: `point_${i}`, x: point.x, y: point.y });
    });
    const edges = countEdges(graphic);
    for (let i = 0; i < edges; i++) {
      const a = points[i]!;
      const b = points[(i + 1) % points.length]!;
      if (Math.hypot(b.x - a.x, b.y - a.y) * scale >= MIN_EDGE_FOR_MIDPOINT) {
        handles.push({ id: `midpoint_${i}`, x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 });
      }
    }
    return handles;
  }

  const { centre, halfWidth, halfHeight, rotation } = getTurnedFrame(graphic);
  const place = (id: ControlPointId, x: number, y: number) => {
    handles.push({
      id,
      ...rotatePoint({ x: centre.x + x, y: centre.y + y }, centre, rotation),
    });
  };
  const hasEdges = Math.min(halfWidth, halfHeight) * 2 * scale >= MIN_SIDE_FOR_EDGE_HANDLES;
  for (const id in RESIZE_DIRECTIONS) {
    const [x, y] = RESIZE_DIRECTIONS[id]!;
    const isCorner = x !== 0 && y !== 0;
    // A circle has no corners: its four handles stand on the line.
    if (graphic.type === 'circle' ? !isCorner : isCorner || hasEdges)
      place(id, x * halfWidth, y * halfHeight);
  }
  place('rotation', 0, -halfHeight - ROTATION_HANDLE_GAP / scale);
  return handles;
}

/** The nearest handle under a finger; the selected one counts as half as far. */
export function hitTestControlPoint(
  graphic: SceneGraphic,
  point: ScenePoint,
  scale: number,
  selected?: ControlPointId | null,
): ControlPointId | null {
  'worklet';
  const { centre, halfWidth, halfHeight, rotation } = getTurnedFrame(graphic);
  const local = rotatePointInverse(point, centre, rotation);
  const isInMiddle =
    Math.abs(local.x - centre.x) < halfWidth / 2 && Math.abs(local.y - centre.y) < halfHeight / 2;
  // The middle of a box or circle stays free for moving it, however small it is.
  if (isInMiddle) return null;

  let hit: ControlPointId | null = null;
  let nearest = Number.POSITIVE_INFINITY;
  for (const handle of getControlPoints(graphic, scale)) {
    const distance = Math.hypot(handle.x - point.x, handle.y - point.y) * scale;
    const weighed = handle.id === selected ? distance / 2 : distance;
    if (distance <= TOUCH_RADIUS && weighed < nearest) {
      hit = handle.id;
      nearest = weighed;
    }
  }
  return hit;
}
