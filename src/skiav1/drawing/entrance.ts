import type { RectGraphic, SceneGraphic } from '../graphics/types';

/** The zone type of an entrance: a doorway, drawn with a bar at either side. */
export const ENTRANCE_SHAPE_TYPE = 5;

export const isEntranceRectGraphic = (graphic?: SceneGraphic | null): graphic is RectGraphic =>
  graphic?.type === 'rect' && graphic.data?.shapeType === ENTRANCE_SHAPE_TYPE;

export const getEntranceFrameStrokeWidth = (strokeWidth = 0) => Math.max(strokeWidth, 2);

type Box = Pick<RectGraphic, 'x' | 'y' | 'width' | 'height'>;

/** The left edge, then the right one. */
export function getEntranceFrameSegments({ x, y, width, height }: Box) {
  'worklet';
  return [x, x + width].map((edge) => ({
    start: { x: edge, y },
    end: { x: edge, y: y + height },
  }));
}
