import { isVertexGraphic } from '../graphics/graphics';
import { createClientId } from '../graphics/ids';
import type {
  GraphicData,
  PlanVertexMeta,
  SceneGraphic,
  ScenePoint,
  VertexGraphic,
} from '../graphics/types';

/** Scene units: a second tap on the same spot adds no second vertex. */
const SAME_SPOT = 0.1;

/** The vertices with one more at the end; null when there is nothing to add or to add to. */
export function appendVertex(graphic: SceneGraphic | undefined, { x, y }: ScenePoint) {
  if (!graphic || !isVertexGraphic(graphic)) return null;
  const last = graphic.points.at(-1);
  const isRepeated = last && Math.abs(x - last.x) < SAME_SPOT && Math.abs(y - last.y) < SAME_SPOT;
  return isRepeated ? null : [...graphic.points, { x, y }];
}

export const without = <T>(list: readonly T[], index: number) =>
  list.filter((_, other) => other !== index);

/** The data of a plan whose vertices have changed. */
const planData = (graphic: SceneGraphic, vertexMeta: PlanVertexMeta[]): GraphicData => ({
  source: 'planning',
  entityType: 'plan',
  ...graphic.data,
  vertexMeta,
});

/** Takes the vertex's own record along, so that the others keep their names and headings. */
export const removePlanVertex = (graphic: VertexGraphic, index: number) => ({
  points: without(graphic.points, index),
  data: planData(graphic, without(graphic.data?.vertexMeta ?? [], index)),
});

/** For the next vertex without a record. Deleted ones leave gaps, so its number may be taken. */
function createVertexMeta(known: PlanVertexMeta[]): PlanVertexMeta {
  const ids = new Set(known.map(({ pointId }) => pointId));
  let index = known.length;
  while (ids.has(`planning_vertex_${index}`)) index += 1;
  return {
    pointId: `planning_vertex_${index}`,
    pointName: `planning_point${index + 1}`,
    pointType: 0,
    angle: 0,
    robotId: null,
  };
}

/** Gives a vertex that has come between others a record of its own, so that they keep theirs. */
export function insertPlanVertex(graphic: VertexGraphic, index: number) {
  const known = graphic.data?.vertexMeta ?? [];
  // The last vertices may be without records: one among them needs none either.
  if (index >= known.length) return {};
  const added = { ...createVertexMeta(known), pointId: createClientId('planning_vertex_') };
  return { data: planData(graphic, [...known.slice(0, index), added, ...known.slice(index)]) };
}

export function turnPlanVertex(graphic: VertexGraphic, index: number, angle: number) {
  const vertexMeta = [...(graphic.data?.vertexMeta ?? [])];
  while (vertexMeta.length < graphic.points.length) vertexMeta.push(createVertexMeta(vertexMeta));
  vertexMeta[index] = { ...vertexMeta[index]!, angle };
  return { data: planData(graphic, vertexMeta) };
}
