import { Skia, type SkPath, type SkPathBuilder } from '@shopify/react-native-skia';
import { distanceToSegment } from '../geometry/points';
import type { ScenePoint } from '../graphics/types';

/** A path of several parts. */
export function buildPath(draw: (path: SkPathBuilder) => void): SkPath {
  'worklet';
  const builder = Skia.PathBuilder.Make();
  draw(builder);
  const path = builder.detach();
  builder.dispose(); // A browser never collects it.
  return path;
}

/** An open path through the points in order; empty for none. */
export function buildPolylinePath(points: ScenePoint[]): SkPath {
  'worklet';
  return Skia.Path.Polygon(points, false);
}

/** Scene units: what lies nearer to a straight line belongs to it. */
const BEND = 0.05;

/** Robots report a point every few centimetres, also on a straight lane. */
function keepBends(line: ScenePoint[]) {
  let from = 0;
  return line.filter((point, index) => {
    const next = line[index + 1];
    // On a wide bend each point lies near the way from the last one to the next: the middle tells.
    const middle = line[(from + index + 1) >> 1]!;
    const isNear = (place: ScenePoint) => distanceToSegment(place, line[from]!, next!) < BEND;
    if (index > 0 && next && isNear(point) && isNear(middle)) return false;
    from = index;
    return true;
  });
}

/** One path of all lines: drawing them one by one takes several times as long. */
export const buildPolylinesPath = (lines: ScenePoint[][]) =>
  buildPath((path) => {
    for (const line of lines) if (line.length > 1) path.addPoly(keepBends(line), false);
  });

export function buildClosedPolygonPath(points: ScenePoint[]): SkPath {
  'worklet';
  return Skia.Path.Polygon(points, true);
}

const ARROW_LENGTH = 2;
const ARROW_HALF_WIDTH = 1;

/** The head of the arrow in which a route ends; none for points that lie on each other. */
function addArrowhead(path: SkPathBuilder, from: ScenePoint, to: ScenePoint) {
  'worklet';
  const length = Math.hypot(to.x - from.x, to.y - from.y);
  if (length <= 0.001) return;
  const x = (to.x - from.x) / length;
  const y = (to.y - from.y) / length;
  const base = { x: to.x - x * ARROW_LENGTH, y: to.y - y * ARROW_LENGTH };
  const side = { x: -y * ARROW_HALF_WIDTH, y: x * ARROW_HALF_WIDTH };
  path.addPoly(
    [{ x: base.x + side.x, y: base.y + side.y }, to, { x: base.x - side.x, y: base.y - side.y }],
    true,
  );
}

/** An outline, or a route with its arrowhead. */
export function buildGraphicPath(points: ScenePoint[], isClosed: boolean, isRoute: boolean) {
  'worklet';
  return buildPath((path) => {
    if (points.length === 0) return;
    path.addPoly(points, isClosed);
    if (isRoute && points.length > 1) {
      addArrowhead(path, points[points.length - 2]!, points[points.length - 1]!);
    }
  });
}

/** The outline of what is being edited. */
export function buildEditablePath(points: ScenePoint[], shouldClose: boolean): SkPath {
  'worklet';
  return Skia.Path.Polygon(points, shouldClose && points.length > 2);
}
