import { clampNumber } from '@/components/robot-settings/values';

/** In the pixels of the map's image, from its upper left corner. */
export interface SketchPoint {
  x: number;
  y: number;
}

export type SketchpadTool = 'move' | 'brush' | 'eraser' | 'line';

/** One finished or growing stroke. Whoever keeps one keeps a copy of its own. */
export interface SketchpadStroke {
  id: string;
  tool: SketchpadTool;
  /** That of an eraser is never seen. */
  color: string;
  /** Width, in pixels of the image. */
  size: number;
  opacity: number;
  /** In drawing order, at least one; of a line the first and the last count. */
  points: SketchPoint[];
}

/** A larger image may be shrunk until it is seen whole. */
export const SKETCHPAD_MIN_SCALE = 0.2;
export const SKETCHPAD_MAX_SCALE = 8;
/** Free on each side of a fitted image. */
export const SKETCHPAD_FIT_PADDING = 24;
export const SKETCHPAD_MIN_STROKE_SIZE = 2;
export const SKETCHPAD_MAX_STROKE_SIZE = 36;
export const SKETCHPAD_DEFAULT_STROKE_SIZE = 2;
export const SKETCHPAD_COLOR_PALETTE = ['#000000', '#FFFFFF'] as const;
export const SKETCHPAD_DEFAULT_COLOR = '#000000';
const SKETCHPAD_DEFAULT_OPACITY = 1;
export const SKETCHPAD_TOOLS: readonly SketchpadTool[] = ['move', 'brush', 'eraser', 'line'];

export const clampStrokeSize = (size: number) =>
  clampNumber(size, SKETCHPAD_MIN_STROKE_SIZE, SKETCHPAD_MAX_STROKE_SIZE);

export const createInitialStroke = (
  tool: SketchpadTool,
  color: string,
  size: number,
  point: SketchPoint,
): SketchpadStroke => ({
  id: `${tool}_${Date.now()}_${Math.random().toString(36).slice(2, 8)}`,
  tool,
  color,
  size: clampStrokeSize(size || SKETCHPAD_DEFAULT_STROKE_SIZE),
  opacity: SKETCHPAD_DEFAULT_OPACITY,
  points: [{ ...point }],
});

export const cloneStroke = (stroke: SketchpadStroke): SketchpadStroke => ({
  ...stroke,
  points: stroke.points.map((point) => ({ ...point })),
});
