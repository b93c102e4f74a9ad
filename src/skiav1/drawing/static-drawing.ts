/*
 * Draws scene graphics straight onto a Skia canvas. The list is sorted into a copy by order, then
 * each graphic gets its own fill and stroke paints, which are disposed of once it is drawn. Lines
 * and polygons go through a path in scene coordinates, and their transform isn't applied here.
 * Other graphics are drawn in their frame, with the transform set between save and restore so that
 * it doesn't reach the next graphic.
 */
import { PaintStyle, type SkCanvas, Skia } from '@shopify/react-native-skia';
import { getGraphicFrame, isVertexGraphic } from '../graphics/graphics';
import { isLinePlanType } from '../graphics/plan-types';
import type { GraphicTransform, SceneGraphic, ScenePoint } from '../graphics/types';
import {
  getEntranceFrameSegments,
  getEntranceFrameStrokeWidth,
  isEntranceRectGraphic,
} from './entrance';
import { buildGraphicPath } from './paths';

/*
 * Graphics that rest, for a recorded picture. It differs on purpose from how GraphicRenderer draws
 * the selected one: narrow outlines of rects and polygons are left out, and a transform also scales.
 */

/** Without a width, it fills. */
export const createPaint = (color: string, strokeWidth?: number) => {
  'worklet';
  const paint = Skia.Paint();
  paint.setAntiAlias(true);
  paint.setColor(Skia.Color(color));
  if (strokeWidth !== undefined) {
    paint.setStyle(PaintStyle.Stroke);
    paint.setStrokeWidth(strokeWidth);
  }
  return paint;
};

function applyTransform(canvas: SkCanvas, transform: GraphicTransform, pivot: ScenePoint) {
  // The calls act on a point in reverse: it is moved so that the pivot is the origin, scaled,
  // turned, and moved back. Another order would shift the graphic or scale it along the wrong
  // axes.
  canvas.translate(pivot.x, pivot.y);
  // The canvas takes degrees, the transform holds radians.
  canvas.rotate((transform.rotation * 180) / Math.PI, 0, 0);
  // A scale of 0 counts as 1, like a missing one.
  canvas.scale(transform.scaleX || 1, transform.scaleY || 1);
  canvas.translate(-pivot.x, -pivot.y);
}

export function drawGraphicToCanvas(canvas: SkCanvas, graphic: SceneGraphic) {
  // A graphic without the field is drawn; one that has it as undefined is not.
  if ('visible' in graphic && !graphic.visible) return;
  const { style, data } = graphic;
  const strokeWidth = style.strokeWidth ?? 0;
  const fill = style.fillColor ? createPaint(style.fillColor) : null;
  // Opacity multiplies the alpha of the colour itself, so 0.5 on a half transparent fill gives
  // 0.25. The outline keeps its own alpha.
  fill?.setAlphaf(fill.getAlphaf() * (style.opacity ?? 1));
  const stroke = style.strokeColor ? createPaint(style.strokeColor, strokeWidth) : null;

  if (isVertexGraphic(graphic)) {
    const { points } = graphic;
    if (points.length > 1) {
      const isPolygon = graphic.type === 'polygon';
      const isClosed = isPolygon && graphic.closed !== false;
      const path = buildGraphicPath(points, isClosed, !isPolygon && isLinePlanType(data?.planType));
      if (isPolygon && fill) canvas.drawPath(path, fill);
      // Lines are stroked at any width, as they have nothing else to show.
      if (stroke && (!isPolygon || strokeWidth >= 1)) canvas.drawPath(path, stroke);
      path.dispose();
    }
  } else {
    const { minX, minY, width, height } = getGraphicFrame(graphic);
    const box = Skia.XYWHRect(minX, minY, width, height);
    canvas.save();
    if (graphic.transform) {
      applyTransform(canvas, graphic.transform, { x: minX + width / 2, y: minY + height / 2 });
    }
    if (graphic.type === 'rect') {
      if (fill) canvas.drawRect(box, fill);
      if (stroke && isEntranceRectGraphic(graphic)) {
        // An entrance gets its bars even when the style's width is below 1.
        stroke.setStrokeWidth(getEntranceFrameStrokeWidth(strokeWidth));
        for (const { start, end } of getEntranceFrameSegments(graphic)) {
          canvas.drawLine(start.x, start.y, end.x, end.y, stroke);
        }
      } else if (stroke && strokeWidth >= 1) canvas.drawRect(box, stroke);
    } else if (graphic.type === 'ellipse' || graphic.type === 'circle') {
      if (fill) canvas.drawOval(box, fill);
      if (stroke) canvas.drawOval(box, stroke);
    }
    canvas.restore();
  }
  fill?.dispose();
  stroke?.dispose();
}

/** The lower `style.order` lies underneath; equal ones keep their order. */
export function sortByOrder(graphics: SceneGraphic[]) {
  const order = (graphic: SceneGraphic) => graphic.style?.order ?? 0;
  // Sorting works in place, so a copy keeps the caller's list as it was.
  return [...graphics].sort((a, b) => order(a) - order(b));
}

export function drawStaticGraphics(canvas: SkCanvas, graphics: SceneGraphic[]) {
  for (const graphic of sortByOrder(graphics)) drawGraphicToCanvas(canvas, graphic);
}
