/*
 * Tells the kinds of scene graphics apart by their `type` tag and derives a common frame from
 * their differing geometry. The guards narrow the union for TypeScript, singly or for the two
 * pairs that share a geometry. As worklets, they can run on the UI thread as well as in React
 * code.
 */
import type {
  BoxGraphic,
  CircleGraphic,
  EllipseGraphic,
  GraphicFrame,
  LineGraphic,
  PolygonGraphic,
  RectGraphic,
  SceneGraphic,
  VertexGraphic,
} from './types';

export function isRectGraphic(graphic: SceneGraphic): graphic is RectGraphic {
  'worklet';
  return graphic.type === 'rect';
}

export function isEllipseGraphic(graphic: SceneGraphic): graphic is EllipseGraphic {
  'worklet';
  return graphic.type === 'ellipse';
}

export function isCircleGraphic(graphic: SceneGraphic): graphic is CircleGraphic {
  'worklet';
  return graphic.type === 'circle';
}

export function isPolygonGraphic(graphic: SceneGraphic): graphic is PolygonGraphic {
  'worklet';
  return graphic.type === 'polygon';
}

export function isLineGraphic(graphic: SceneGraphic): graphic is LineGraphic {
  'worklet';
  return graphic.type === 'line';
}

/**
 * Both kinds store x, y, width and height, so box code can treat them alike.
 */
export function isBoxGraphic(graphic: SceneGraphic): graphic is BoxGraphic {
  'worklet';
  return graphic.type === 'rect' || graphic.type === 'ellipse';
}

export function isVertexGraphic(graphic: SceneGraphic): graphic is VertexGraphic {
  'worklet';
  return graphic.type === 'polygon' || graphic.type === 'line';
}

/** The unturned frame of a box or circle; zeros for lines and polygons. */
export function getGraphicFrame(graphic: SceneGraphic): GraphicFrame {
  'worklet';
  if (graphic.type === 'rect' || graphic.type === 'ellipse') {
    return { minX: graphic.x, minY: graphic.y, width: graphic.width, height: graphic.height };
  }
  if (graphic.type === 'circle') {
    const { cx, cy, r } = graphic;
    // A centre of (50, 40) with r 10 gives a corner of (40, 30) and a size of 20 by 20.
    return { minX: cx - r, minY: cy - r, width: 2 * r, height: 2 * r };
  }
  return { minX: 0, minY: 0, width: 0, height: 0 };
}
