/*
 * Tests every pair of edges of an outline once and reports whether two of them meet where they
 * shouldn't. crossesItself turns the points into edges, then doCross decides each pair from the
 * side tests, with isOnEdge catching mere touches. Edges that follow each other, or that end at
 * the same vertex, are let through.
 */
import type { ScenePoint } from '../graphics/types';

type Edge = [from: ScenePoint, to: ScenePoint];

/** For coordinates and cross products alike. */
const TOLERANCE = 1e-6;

const isSame = (a: ScenePoint, b: ScenePoint) =>
  Math.abs(a.x - b.x) < TOLERANCE && Math.abs(a.y - b.y) < TOLERANCE;

/** Its sign tells on which side of the edge the point lies. */
const sideOf = ([from, to]: Edge, point: ScenePoint) =>
  (to.x - from.x) * (point.y - from.y) - (to.y - from.y) * (point.x - from.x);

/**
 * sideOf is near zero along the whole endless line, so the range check on both axes confines the
 * match to the edge itself.
 */
const isOnEdge = (edge: Edge, point: ScenePoint) => {
  const isBetween = (axis: 'x' | 'y') =>
    point[axis] >= Math.min(edge[0][axis], edge[1][axis]) - TOLERANCE &&
    point[axis] <= Math.max(edge[0][axis], edge[1][axis]) + TOLERANCE;
  return Math.abs(sideOf(edge, point)) < TOLERANCE && isBetween('x') && isBetween('y');
};

/**
 * A product of 0 means an end lies on the line; that isn't apart, and isOnEdge settles it.
 */
const areApart = (edge: Edge, [from, to]: Edge) =>
  Math.sign(sideOf(edge, from)) * Math.sign(sideOf(edge, to)) < 0;

const doCross = (a: Edge, b: Edge) =>
  (areApart(a, b) && areApart(b, a)) ||
  b.some((point) => isOnEdge(a, point)) ||
  a.some((point) => isOnEdge(b, point));

const shareAnEnd = (a: Edge, b: Edge) => a.some((end) => b.some((other) => isSame(end, other)));

/** Whether an outline crosses or touches itself elsewhere than at a common vertex. */
export function crossesItself(points: ScenePoint[], isClosed: boolean): boolean {
  const edges = points.slice(1).map((point, index): Edge => [points[index]!, point]);
  const isRing = isClosed && points.length > 2;
  if (isRing) edges.push([points.at(-1)!, points[0]!]);
  return edges.some((a, i) =>
    edges.some((b, j) => {
      // In a ring of four edges, 0 and 3 meet at the first point, so they are neighbours as well.
      const areNeighbours = j === i + 1 || (isRing && i === 0 && j === edges.length - 1);
      return j > i && !areNeighbours && doCross(a, b) && !shareAnEnd(a, b);
    }),
  );
}
