import { distanceToSegment } from '@/src/skiav1/geometry/points';
import type { SceneTransform, Size } from '@/src/skiav1/graphics/types';
import { SKETCHPAD_FIT_PADDING, SKETCHPAD_MAX_SCALE, type SketchPoint } from './sketch';

/** Screen points: how far beside a line a finger still reaches it. */
const END_REACH = 18;
const BODY_REACH = 12;
/** Pixels of the image: the least distance between two points of a stroke. */
const MIN_STEP = 0.75;

/** The whole image upright in the middle of the view, with some room around it. */
export function fitSketch(view: Size, image: Size): SceneTransform {
  const width = Math.max(1, image.width);
  const height = Math.max(1, image.height);
  const fitting = Math.min(
    Math.max(1, view.width - 2 * SKETCHPAD_FIT_PADDING) / width,
    Math.max(1, view.height - 2 * SKETCHPAD_FIT_PADDING) / height,
  );
  const scale = Math.min(fitting, SKETCHPAD_MAX_SCALE);
  return {
    translateX: (view.width - width * scale) / 2,
    translateY: (view.height - height * scale) / 2,
    scale,
    rotation: 0,
  };
}

/** What a finger holds of a line. */
export type LineGrip = 'start' | 'end' | 'body';

/** `size` is the line's width; null when the point is out of reach. */
export function findLineGrip(
  [start, end]: SketchPoint[],
  size: number,
  point: SketchPoint,
  scale: number,
): LineGrip | null {
  'worklet';
  if (!start || !end) return null;
  const reach = Math.max(size, END_REACH / scale);
  if (Math.hypot(point.x - start.x, point.y - start.y) <= reach) return 'start';
  if (Math.hypot(point.x - end.x, point.y - end.y) <= reach) return 'end';
  const isNear = distanceToSegment(point, start, end) <= Math.max(size / 2, BODY_REACH / scale);
  return isNear ? 'body' : null;
}

/** A line after a finger that holds it has moved from one point to another. */
export function dragLine(
  [start, end]: SketchPoint[],
  grip: LineGrip,
  from: SketchPoint,
  to: SketchPoint,
): SketchPoint[] {
  'worklet';
  if (!start || !end) return [];
  if (grip === 'start') return [to, end];
  if (grip === 'end') return [start, to];
  const dx = to.x - from.x;
  const dy = to.y - from.y;
  return [
    { x: start.x + dx, y: start.y + dy },
    { x: end.x + dx, y: end.y + dy },
  ];
}

/** Whether a finger has moved on far enough for another point of the stroke. */
export function isNextPoint(last: SketchPoint, point: SketchPoint, size: number, scale: number) {
  'worklet';
  const step = Math.max(MIN_STEP, size / scale / 3);
  return Math.hypot(point.x - last.x, point.y - last.y) >= step;
}
