/*
 * Records the live plan's areas, walls and routes into Skia pictures. Each builder returns null
 * for an empty list, else passes a drawing step to recordOverlayPicture, which gives it a canvas
 * and the own function. Tools wrapped in own are disposed of once the recording is over, so they
 * must not be used outside of the drawing step; the picture outlives them and is returned.
 */
import { type SkCanvas, Skia, type SkPicture } from '@shopify/react-native-skia';
import {
  buildPlanningDirectionTrianglesPath,
  buildPlanningFirstDirectionTrianglePath,
  buildPlanningFirstVertexPath,
  buildPlanningVertexPath,
} from '../drawing/direction-markers';
import { buildClosedPolygonPath, buildPolylinePath, buildPolylinesPath } from '../drawing/paths';
import { recordPicture } from '../drawing/record';
import { createPaint } from '../drawing/static-drawing';
import type {
  LiveAreaItem,
  LiveAreaPathItem,
  LiveLineItem,
  LiveWallItem,
} from '../scene/live-overlay-store';
import {
  DEFAULT_STROKE_WIDTH,
  getLivePlanningTypeStyle,
  PICTURE_LINE_DIRECTION_VISUAL_SCALE as MARK_SCALE,
  PICTURE_LINE_DIRECTION_VISUAL_CONFIG as MARKS,
  PICTURE_LINE_VERTEX_STROKE_WIDTH,
  WALL_FILL_COLOR,
  WALL_STROKE_COLOR,
} from './constants';

/* The running plan, recorded in scene units. Each picture belongs to the caller. */

type Own = <T extends { dispose(): void }>(tool: T) => T;

/** The paints and paths that the drawing step owns are released after it, also when it fails. */
function recordOverlayPicture(draw: (canvas: SkCanvas, own: Own) => void): SkPicture {
  const owned: { dispose(): void }[] = [];
  // Gives the tool back, so that it can be made and registered within the draw call itself.
  const own: Own = (tool) => {
    owned.push(tool);
    return tool;
  };
  try {
    return recordPicture((canvas) => draw(canvas, own));
  } finally {
    for (const tool of owned) tool.dispose();
  }
}

/** The plan's areas, each with its coverage paths. */
export function buildPlanningAreaPicture(
  areas: LiveAreaItem[],
  areaPathsByPlanId: ReadonlyMap<string, LiveAreaPathItem>,
): SkPicture | null {
  // Null stands for an empty list; a list of hidden areas still gives a picture, though a blank
  // one.
  if (areas.length === 0) return null;
  return recordOverlayPicture((canvas, own) => {
    for (const { visible, points, planType, planId } of areas) {
      // Skipping the area here also skips its coverage paths below.
      if (!visible || points.length < 3) continue;
      const style = getLivePlanningTypeStyle(planType);
      const outline = own(buildClosedPolygonPath(points));
      canvas.drawPath(outline, own(createPaint(style.areaFillColor)));
      canvas.drawPath(outline, own(createPaint(style.areaStrokeColor, DEFAULT_STROKE_WIDTH)));

      const coverage = areaPathsByPlanId.get(planId);
      // The area is already drawn, so hidden or missing coverage leaves it standing alone.
      if (!coverage || coverage.visible === false) continue;
      canvas.drawPath(
        own(buildPolylinesPath(coverage.paths)),
        own(createPaint(style.areaPathColor, DEFAULT_STROKE_WIDTH)),
      );
    }
  });
}

export function buildPlanningWallPicture(walls: LiveWallItem[]): SkPicture | null {
  if (walls.length === 0) return null;
  return recordOverlayPicture((canvas, own) => {
    // The colours are the same for all walls, so one pair of paints serves the whole loop.
    const fill = own(createPaint(WALL_FILL_COLOR));
    const stroke = own(createPaint(WALL_STROKE_COLOR, DEFAULT_STROKE_WIDTH));
    for (const { visible, x, y, width, height, rotation } of walls) {
      if (!visible) continue;
      const rect = Skia.XYWHRect(x, y, width, height);
      canvas.save();
      // The canvas takes degrees: π / 2 becomes 90. The pivot is the centre, (30, 30) for a wall
      // of 40 × 10 at (10, 25). Without save and restore, each turn would add to those of the
      // walls before.
      canvas.rotate((rotation * 180) / Math.PI, x + width / 2, y + height / 2);
      canvas.drawRect(rect, fill);
      canvas.drawRect(rect, stroke);
      canvas.restore();
    }
  });
}

/** The plan's routes, with marks that don't follow the zoom. */
export function buildPlanningLinePicture(lines: LiveLineItem[]): SkPicture | null {
  if (lines.length === 0) return null;
  return recordOverlayPicture((canvas, own) => {
    for (const { visible, points, vertexAngles: angles, planType } of lines) {
      if (!visible || points.length < 2) continue;
      const style = getLivePlanningTypeStyle(planType);
      const width = style.lineStrokeWidth;
      const triangles = buildPlanningDirectionTrianglesPath(points, angles, MARK_SCALE, MARKS);
      const first = buildPlanningFirstDirectionTrianglePath(points, angles, MARK_SCALE, MARKS);
      const circles = own(buildPlanningVertexPath(points, MARKS.pointRadius));
      const start = own(buildPlanningFirstVertexPath(points, MARKS.firstPointRadius));

      // Later calls paint over earlier ones: line, triangles, circles, then the start circle on
      // top.
      canvas.drawPath(
        own(buildPolylinePath(points)),
        own(createPaint(style.lineStrokeColor, width)),
      );
      canvas.drawPath(own(triangles), own(createPaint(style.directionTriangleColor)));
      canvas.drawPath(own(first), own(createPaint(style.firstDirectionTriangleColor)));
      canvas.drawPath(circles, own(createPaint(style.vertexFillColor)));
      // The outline is centred on the circle's edge: with radius 2 and width 1 it covers 1.5 to
      // 2.5 from the centre. Stroked before the fill, its inner half would be hidden.
      canvas.drawPath(circles, own(createPaint(style.vertexStrokeColor, width)));
      canvas.drawPath(start, own(createPaint(style.firstVertexFillColor)));
      canvas.drawPath(
        start,
        own(createPaint(style.firstVertexStrokeColor, PICTURE_LINE_VERTEX_STROKE_WIDTH)),
      );
    }
  });
}
