import { isVertexGraphic } from '../graphics/graphics';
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

/** For a vertex that was added since the plan was loaded. */
export function createVertexMeta(index: number): PlanVertexMeta {
  'worklet';
  return {
    pointId: `planning_vertex_${index}`,
    pointName: `planning_point${index + 1}`,
    pointType: 0,
    angle: 0,
    robotId: null,
  };
}

export function turnPlanVertex(graphic: VertexGraphic, index: number, angle: number) {
  const known = graphic.data?.vertexMeta ?? [];
  const vertexMeta = graphic.points.map((_, i) => {
    const vertex = known[i] ?? createVertexMeta(i);
    return i === index ? { ...vertex, angle } : vertex;
  });
  return { data: planData(graphic, vertexMeta) };
}
