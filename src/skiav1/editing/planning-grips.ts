import { sceneDeltaToLocal, scenePointToLocalRect } from '../geometry/coordinates';
import { getVertexIndex } from '../geometry/handles';
import { rotatePoint } from '../geometry/points';
import type { ControlPointId, SceneGraphic, ScenePoint } from '../graphics/types';
import type { PlanningEditMutables } from '../scene/edit-values';
import {
  getPlanningVertexHandleMetrics,
  getPlanningWallHandleMetrics,
  hitTestPlanningVertexActionHandle,
  hitTestPlanningWallActionHandle,
} from './planning-handles';

/* What a finger finds on the plan or wall under edit, and what it changes there. */

/** Scene units that a wall keeps each way. */
const MIN_WALL_SIZE = 2;
/** Screen points beside a wall from which a drag still moves it. */
const MOVE_REGION_PADDING_PX = 8;

const ORIGIN: ScenePoint = { x: 0, y: 0 };

export function findSelectedVertex(
  { editPoints, editVertexAngles, editVertexAngle }: PlanningEditMutables,
  selected: ControlPointId | null,
) {
  'worklet';
  const index = getVertexIndex(selected);
  const point = editPoints.get()[index];
  return point && { index, point, angle: editVertexAngles.get()[index] ?? editVertexAngle.get() };
}

/** A route keeps two vertices: then it has no handle that deletes one. */
export function canLoseVertex(route: ScenePoint[]) {
  'worklet';
  return route.length > 2;
}

/** The handle at the ring around the selected vertex of a route. `scale` is the view's. */
export function hitTestVertexHandles(
  values: PlanningEditMutables,
  selected: ControlPointId | null,
  { x, y }: ScenePoint,
  scale: number,
) {
  'worklet';
  const vertex = findSelectedVertex(values, selected);
  if (!vertex) return null;
  const { ringRadiusScene, hitRadiusScene } = getPlanningVertexHandleMetrics(scale);
  const { point, angle } = vertex;
  const { localX, localY } = sceneDeltaToLocal(x - point.x, y - point.y, angle);
  const handle = hitTestPlanningVertexActionHandle(localX, localY, ringRadiusScene, hitRadiusScene);
  return handle === 'close' && !canLoseVertex(values.editPoints.get()) ? null : handle;
}

export function getWallCentre({
  editX,
  editY,
  editWidth,
  editHeight,
}: PlanningEditMutables): ScenePoint {
  'worklet';
  return { x: editX.get() + editWidth.get() / 2, y: editY.get() + editHeight.get() / 2 };
}

/** The handle of the wall under a point, or else whether the point takes hold of its body. */
export function hitTestWall(values: PlanningEditMutables, { x, y }: ScenePoint, scale: number) {
  'worklet';
  const halfWidth = values.editWidth.get() / 2;
  const halfHeight = values.editHeight.get() / 2;
  const centre = getWallCentre(values);
  const { localX, localY } = scenePointToLocalRect(
    x,
    y,
    centre.x,
    centre.y,
    values.editTransformRotation.get(),
  );
  const { hitRadiusScene } = getPlanningWallHandleMetrics(scale, halfWidth, halfHeight);
  const handle = hitTestPlanningWallActionHandle(
    localX,
    localY,
    halfWidth,
    halfHeight,
    hitRadiusScene,
  );
  if (handle) return handle;
  const padding = MOVE_REGION_PADDING_PX / scale;
  const isOnBody =
    Math.abs(localX) <= halfWidth + padding && Math.abs(localY) <= halfHeight + padding;
  return isOnBody ? 'body' : null;
}

/** Brings the lower left corner of the wall to a point; the upper right one stays in its place. */
export function resizeWall(values: PlanningEditMutables, { x, y }: ScenePoint) {
  'worklet';
  const centre = getWallCentre(values);
  const angle = values.editTransformRotation.get();
  const right = values.editWidth.get() / 2;
  const top = -values.editHeight.get() / 2;
  const { localX, localY } = scenePointToLocalRect(x, y, centre.x, centre.y, angle);
  const left = Math.min(localX, right - MIN_WALL_SIZE);
  const bottom = Math.max(localY, top + MIN_WALL_SIZE);

  const shift = rotatePoint({ x: (left + right) / 2, y: (top + bottom) / 2 }, ORIGIN, angle);
  const width = right - left;
  const height = bottom - top;
  values.editWidth.set(width);
  values.editHeight.set(height);
  values.editX.set(centre.x + shift.x - width / 2);
  values.editY.set(centre.y + shift.y - height / 2);
  values.editTransformX.set(centre.x + shift.x);
  values.editTransformY.set(centre.y + shift.y);
}

/** Turns the selected vertex of a route to a heading, scene radians. */
export function turnVertex(values: PlanningEditMutables, index: number, heading: number) {
  'worklet';
  const angles = values.editVertexAngles.get();
  // Vertices added since the plan was loaded have no heading yet.
  const turned = values.editPoints.get().map((_, i) => (i === index ? heading : (angles[i] ?? 0)));
  values.editVertexAngles.set(turned);
  values.editVertexAngle.set(heading);
}

/** For a vertex that a drag has put between others: they keep their headings. */
export function selectAddedVertex(values: PlanningEditMutables, plan: SceneGraphic, index: number) {
  'worklet';
  const angles = values.editVertexAngles.get();
  // The last vertices may be without headings: one among them needs none either.
  if (index < angles.length) {
    values.editVertexAngles.set([...angles.slice(0, index), 0, ...angles.slice(index)]);
  }
  values.selectedVertexIndex.set(plan.type === 'line' ? index : -1);
  values.editVertexAngle.set(0);
}
