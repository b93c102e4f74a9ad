import { getFrame, rotatePoint } from '../geometry/points';
import { getGraphicFrame, isVertexGraphic } from '../graphics/graphics';
import type { GraphicTransform, SceneGraphic, ScenePoint } from '../graphics/types';
import type { BackendPosition } from './types';

/* Backends store a turned box as its corners, in either winding; the scene as box and rotation. */

interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Centre and size of the frame around the points, for a graphic that does not turn. */
export const frameTransform = (points: ScenePoint[]): GraphicTransform => ({
  ...getFrame(points),
  rotation: 0,
  scaleX: 1,
  scaleY: 1,
});

/** The box whose first edge runs from the first corner to the second. Needs two corners. */
export function cornersToBox(corners: ScenePoint[]): Box & { transform: GraphicTransform } {
  const frame = frameTransform(corners);
  const [first, second, third] = corners as [ScenePoint, ScenePoint, ScenePoint?];
  const edge = { x: second.x - first.x, y: second.y - first.y };
  const width = Math.hypot(edge.x, edge.y);
  const height = third ? Math.hypot(third.x - second.x, third.y - second.y) : frame.height;
  return {
    x: frame.x - width / 2,
    y: frame.y - height / 2,
    width,
    height,
    transform: { ...frame, rotation: Math.atan2(edge.y, edge.x) },
  };
}

const boxCentre = ({ x, y, width, height }: Box): ScenePoint => ({
  x: x + width / 2,
  y: y + height / 2,
});

/** From the corner that is top-left before turning, clockwise on the screen. */
export const boxToCorners = (box: Box, rotation: number, centre = boxCentre(box)): ScenePoint[] =>
  [
    { x: box.x, y: box.y },
    { x: box.x + box.width, y: box.y },
    { x: box.x + box.width, y: box.y + box.height },
    { x: box.x, y: box.y + box.height },
  ].map((corner) => rotatePoint(corner, centre, rotation));

/** The corners of a box, of the box around a circle, or the vertices. */
export function outlineOf(graphic: SceneGraphic): ScenePoint[] {
  if (isVertexGraphic(graphic)) return graphic.points;
  const { minX: x, minY: y, width, height } = getGraphicFrame(graphic);
  return boxToCorners({ x, y, width, height }, graphic.transform?.rotation ?? 0);
}

/** Three numbers a point, all joined by commas; some backends tell no height. */
export const coordinateText = (points: BackendPosition[]) =>
  points.flatMap(({ x, y, z = 0 }) => [x, y, z]).join(',');
