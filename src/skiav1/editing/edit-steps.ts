import { getEdgeIndex, RESIZE_DIRECTIONS } from '../geometry/handles';
import { getFrame, rotatePoint, rotatePointInverse } from '../geometry/points';
import { getGraphicHandler } from '../geometry/resize';
import { isBoxGraphic, isCircleGraphic } from '../graphics/graphics';
import type {
  BoxGraphic,
  CircleGraphic,
  ControlPointId,
  GraphicPatch,
  SceneGraphic,
  ScenePoint,
  VertexGraphic,
} from '../graphics/types';
import type { EditMutables } from '../scene/edit-values';

/* The steps of a drag, on the UI thread. What is a list or a record is replaced, never changed. */

const ORIGIN: ScenePoint = { x: 0, y: 0 };

/** A copy for the UI thread that shares no geometry with the store. */
export function cloneGraphicForSharedValue<T extends SceneGraphic>(graphic: T): T {
  'worklet';
  const copy = { ...graphic };
  if (copy.transform) copy.transform = { ...copy.transform };
  if ('points' in copy) copy.points = copy.points.map(({ x, y }) => ({ x, y }));
  return copy;
}

/** The graphic as it looks in the middle of a drag, but for a move in progress. */
export function buildTempGraphicFromMutables(
  mutables: EditMutables,
  graphic: SceneGraphic,
): SceneGraphic {
  'worklet';
  const transform = {
    ...graphic.transform,
    x: mutables.editTransformX.get(),
    y: mutables.editTransformY.get(),
    rotation: mutables.editTransformRotation.get(),
  } as SceneGraphic['transform'];
  switch (graphic.type) {
    case 'rect':
    case 'ellipse':
      return {
        ...graphic,
        transform,
        x: mutables.editX.get(),
        y: mutables.editY.get(),
        width: mutables.editWidth.get(),
        height: mutables.editHeight.get(),
      };
    case 'circle':
      return {
        ...graphic,
        transform,
        cx: mutables.editCx.get(),
        cy: mutables.editCy.get(),
        r: mutables.editR.get(),
      };
    default:
      return { ...graphic, transform, points: mutables.editPoints.get() };
  }
}

/** What drags have made of the graphic under edit, for the store. */
export function getEditedGeometry(mutables: EditMutables, graphic: SceneGraphic): GraphicPatch {
  'worklet';
  const edited = buildTempGraphicFromMutables(mutables, graphic);
  const turned = {
    rotation: mutables.editTransformRotation.get(),
    scaleX: graphic.transform?.scaleX ?? 1,
    scaleY: graphic.transform?.scaleY ?? 1,
  };
  if (isBoxGraphic(edited)) {
    const { x, y, width, height } = edited;
    const centre = { x: x + width / 2, y: y + height / 2 };
    return { x, y, width, height, transform: { ...turned, ...centre, width, height } };
  }
  if (isCircleGraphic(edited)) {
    const { cx, cy, r } = edited;
    return { cx, cy, r, transform: { ...turned, x: cx, y: cy, width: 2 * r, height: 2 * r } };
  }
  const { points } = edited;
  return { points, transform: { ...turned, ...getFrame(points) } };
}

/** The vertices with one more in the middle of an edge, which has the index of its first vertex. */
export function splitEdge(points: ScenePoint[], edge: number): ScenePoint[] {
  'worklet';
  const a = points[edge];
  const b = points[(edge + 1) % points.length];
  if (!a || !b) return points;
  const middle = { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 };
  return [...points.slice(0, edge + 1), middle, ...points.slice(edge + 1)];
}

/** What a drag holds of a zone or plan. */
export interface ShapeGrip {
  /** As it was selected. */
  shape: SceneGraphic;
  handle: ControlPointId;
  /** The index of the vertex that the drag has added; 0 without one, as that is never the first. */
  added: number;
  /** How many vertices the shape has. Once a button has added or removed one, the drag is over. */
  vertices: number;
}

/** Takes hold of a handle. Out of the middle of an edge comes a vertex. */
export function holdShape(
  mutables: EditMutables,
  shape: SceneGraphic,
  handle: ControlPointId,
): ShapeGrip {
  'worklet';
  const edge = getEdgeIndex(handle);
  const points = splitEdge(mutables.editPoints.get(), edge);
  mutables.editPoints.set(points);
  return {
    shape,
    handle: edge < 0 ? handle : `point_${edge + 1}`,
    added: edge + 1,
    vertices: points.length,
  };
}

/** Shifts the graphic under edit, by scene units, until the move is folded in. */
export function applyMovePreviewInWorklet(mutables: EditMutables, dx: number, dy: number) {
  'worklet';
  mutables.movePreviewX.set(mutables.movePreviewX.get() + dx);
  mutables.movePreviewY.set(mutables.movePreviewY.get() + dy);
  mutables.movePreviewActive.set(true);
}

export function resetMovePreviewInWorklet(mutables: EditMutables) {
  'worklet';
  mutables.movePreviewX.set(0);
  mutables.movePreviewY.set(0);
  mutables.movePreviewActive.set(false);
}

/** Folds the move into the geometry. */
export function commitMovePreviewInWorklet(mutables: EditMutables, kind: SceneGraphic['type']) {
  'worklet';
  const dx = mutables.movePreviewX.get();
  const dy = mutables.movePreviewY.get();
  if (mutables.movePreviewActive.get() && (dx !== 0 || dy !== 0)) {
    if (kind === 'rect' || kind === 'ellipse') {
      mutables.editX.set(mutables.editX.get() + dx);
      mutables.editY.set(mutables.editY.get() + dy);
    } else if (kind === 'circle') {
      mutables.editCx.set(mutables.editCx.get() + dx);
      mutables.editCy.set(mutables.editCy.get() + dy);
    } else if (kind === 'polygon' || kind === 'line') {
      mutables.editPoints.set(
        mutables.editPoints.get().map(({ x, y }) => ({ x: x + dx, y: y + dy })),
      );
    }
    mutables.editTransformX.set(mutables.editTransformX.get() + dx);
    mutables.editTransformY.set(mutables.editTransformY.get() + dy);
  }
  resetMovePreviewInWorklet(mutables);
}

function shiftTransform(mutables: EditMutables, { x, y }: ScenePoint) {
  'worklet';
  mutables.editTransformX.set(mutables.editTransformX.get() + x);
  mutables.editTransformY.set(mutables.editTransformY.get() + y);
}

/**
 * One step of a drag at a handle, by scene units. Gives what is left of it, for a box or circle gets
 * only so small: added to the next step, it keeps the handle under the finger.
 */
export function applyResizeInWorklet(
  mutables: EditMutables,
  graphic: SceneGraphic,
  handle: ControlPointId,
  dx: number,
  dy: number,
): ScenePoint {
  'worklet';
  const handler = getGraphicHandler(graphic.type);
  if (!handler) return ORIGIN;
  const edited = buildTempGraphicFromMutables(mutables, graphic);
  const delta = { x: dx, y: dy };

  if (graphic.type === 'polygon' || graphic.type === 'line') {
    const change = handler.calculateResize(edited, handle, delta, graphic.transform);
    const points = (change as Partial<VertexGraphic> | null)?.points;
    if (points) mutables.editPoints.set([...points]);
    return ORIGIN;
  }

  const angle = mutables.editTransformRotation.get();
  const localDelta = rotatePointInverse(delta, ORIGIN, angle);
  const change = handler.calculateResize(edited, handle, localDelta, graphic.transform);
  if (!change) return ORIGIN;

  if (graphic.type === 'circle') {
    const old = edited as CircleGraphic;
    const { cx = old.cx, cy = old.cy, r = old.r } = change as Partial<CircleGraphic>;
    mutables.editCx.set(cx);
    mutables.editCy.set(cy);
    mutables.editR.set(r);
    shiftTransform(mutables, rotatePoint({ x: cx - old.cx, y: cy - old.cy }, ORIGIN, angle));
    const [x, y] = RESIZE_DIRECTIONS[handle] ?? [0, 0];
    const followed = rotatePoint({ x: x * (r - old.r), y: y * (r - old.r) }, ORIGIN, angle);
    return { x: dx - followed.x, y: dy - followed.y };
  }

  const old = edited as BoxGraphic;
  const {
    x = old.x,
    y = old.y,
    width = old.width,
    height = old.height,
  } = change as Partial<BoxGraphic>;
  const centre = { x: old.x + old.width / 2, y: old.y + old.height / 2 };
  // The box turns about its centre. So that the side opposite the finger stays where it is, the
  // centre moves along the turned axes.
  const shift = rotatePoint(
    { x: x + width / 2 - centre.x, y: y + height / 2 - centre.y },
    ORIGIN,
    angle,
  );
  mutables.editX.set(centre.x + shift.x - width / 2);
  mutables.editY.set(centre.y + shift.y - height / 2);
  mutables.editWidth.set(width);
  mutables.editHeight.set(height);
  shiftTransform(mutables, shift);
  return { x: dx - 2 * shift.x, y: dy - 2 * shift.y };
}

/** Turns the graphic to an angle, radians. */
export function applyRotationInWorklet(mutables: EditMutables, angle: number) {
  'worklet';
  mutables.editTransformRotation.set(angle);
}
