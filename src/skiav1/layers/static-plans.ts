/*
 * Prepares plans for display: it picks out a plan's walls, works out the size, text and position
 * of its order label, and draws plans with their route marks onto a canvas. The parts are
 * independent of each other and keep no state between calls; what they share is the SceneGraphic
 * they read. Drawing goes plan by plan, each graphic followed at once by its own marks, so a later
 * plan can cover the marks of an earlier one.
 */
import type { SkCanvas } from '@shopify/react-native-skia';
import {
  buildPlanningDirectionTrianglesPath,
  buildPlanningFirstDirectionTrianglePath,
  buildPlanningFirstVertexPath,
  buildPlanningVertexPath,
} from '../drawing/direction-markers';
import { ROUTE_COLOR, ROUTE_DOT_COLOR, ROUTE_START_COLOR } from '../drawing/route-colors';
import { createPaint, drawGraphicToCanvas, sortByOrder } from '../drawing/static-drawing';
import { getFrame } from '../geometry/points';
import { getGraphicFrame, isVertexGraphic } from '../graphics/graphics';
import { isRoutePlanType } from '../graphics/plan-types';
import { getPlanKey, getVertexAngles, isWallGraphic } from '../graphics/plans';
import type { SceneGraphic, ScenePoint } from '../graphics/types';
import {
  PICTURE_LINE_VERTEX_STROKE_WIDTH as LINE_WIDTH,
  PICTURE_LINE_DIRECTION_VISUAL_SCALE as MARK_SCALE,
  PICTURE_LINE_DIRECTION_VISUAL_CONFIG as MARKS,
} from '../overlay/constants';
import { clampVisualScale } from '../scene/view-geometry';
import type { PlanningWallDetailLoader } from '../scene/wall-details';

/* The plans to choose from: what is drawn of them, and where. */

// Walls

export const filterWallGraphicsByPlanId = (graphics: SceneGraphic[], planId: string) =>
  graphics.filter((graphic) => isWallGraphic(graphic) && getPlanKey(graphic) === planId);

interface WallRequest {
  planGraphic: SceneGraphic;
  wallDetailLoader: PlanningWallDetailLoader;
}

/**
 * An answer without graphics gives an empty list, while a failing loader rejects this call too.
 * The answer may hold walls of other plans, so they are filtered by the plan's key.
 */
export async function loadSelectedPlanningWalls({ planGraphic, wallDetailLoader }: WallRequest) {
  const { graphics } = await wallDetailLoader(planGraphic);
  const walls = filterWallGraphicsByPlanId(graphics ?? [], getPlanKey(planGraphic));
  // Deleted ones are still in the answer.
  return walls.filter(({ visible }) => visible !== false);
}

// Order labels

/** Scene units at label scale 1. */
export const LABEL_RADIUS = 10;
/** Screen points: on a large map, a label keeps this width. */
const MIN_LABEL_WIDTH = 12;

/** `scale` is the view's. */
export function getLabelScale(scale: number): number {
  'worklet';
  // The second value is the scale at which a label is 12 screen points wide. At view scale 0.1 it
  // is 12 / (20 * 0.1) = 6, and 20 * 6 * 0.1 = 12. The view's scale must be above 0.
  return Math.max(clampVisualScale(scale), MIN_LABEL_WIDTH / (2 * LABEL_RADIUS * scale));
}

/** The place in the task queue, or else in the list. */
export function getOrderText({ data }: SceneGraphic, index: number) {
  const serial = data?.queueSerialNum;
  // Only a finite number counts as a serial: 0 is shown as 0, but the string "3" is passed over
  // for the list place, which starts at 1.
  return String(Number.isFinite(serial) ? serial : index + 1);
}

/**
 * Needs at least one point, since 0 / 0 would give NaN; getLabelCenter sends only polygons that
 * have points down this way.
 */
function getMiddle(points: ScenePoint[]): ScenePoint {
  const sum = points.reduce((a, b) => ({ x: a.x + b.x, y: a.y + b.y }), { x: 0, y: 0 });
  return { x: sum.x / points.length, y: sum.y / points.length };
}

/** The centre of gravity of the area; for points on one line their middle. */
function getCentroid(points: ScenePoint[]): ScenePoint {
  let doubleArea = 0;
  let x = 0;
  let y = 0;
  // Sums the cross products of the edges; the modulo closes the outline. For the square (0,0),
  // (2,0), (2,2), (0,2) doubleArea is 8 and x and y are both 24, which gives the centre (1, 1).
  // The opposite winding flips all the signs, and they cancel in the division.
  points.forEach((a, i) => {
    const b = points[(i + 1) % points.length]!;
    const cross = a.x * b.y - b.x * a.y;
    doubleArea += cross;
    x += (a.x + b.x) * cross;
    y += (a.y + b.y) * cross;
  });
  // Without area the division below would be by zero or nearly so.
  if (Math.abs(doubleArea) < 0.000001) return getMiddle(points);
  return { x: x / (3 * doubleArea), y: y / (3 * doubleArea) };
}

/** Where the label of a plan stands. */
export function getLabelCenter(graphic: SceneGraphic): ScenePoint {
  if (!isVertexGraphic(graphic)) {
    const { minX, minY, width, height } = getGraphicFrame(graphic);
    return { x: minX + width / 2, y: minY + height / 2 };
  }
  const { points } = graphic;
  if (graphic.type === 'polygon' && points.length > 0) return getCentroid(points);
  const { x, y } = getFrame(points);
  return { x, y };
}

// The recorded picture

/** The marks of a route, of a fixed size on the map. */
function drawRouteMarks(canvas: SkCanvas, points: ScenePoint[], angles: number[]) {
  const triangles = buildPlanningDirectionTrianglesPath(points, angles, MARK_SCALE, MARKS);
  const first = buildPlanningFirstDirectionTrianglePath(points, angles, MARK_SCALE, MARKS);
  const dots = buildPlanningVertexPath(points, MARKS.pointRadius);
  const start = buildPlanningFirstVertexPath(points, MARKS.firstPointRadius);
  // The order is the stacking: dots cover the triangles, each outline lies over its fill, and the
  // start mark comes last so that it stays on top of the first vertex's dot.
  for (const [path, paint] of [
    [triangles, createPaint(ROUTE_COLOR)],
    [first, createPaint(ROUTE_START_COLOR)],
    [dots, createPaint(ROUTE_DOT_COLOR)],
    [dots, createPaint(ROUTE_COLOR, LINE_WIDTH)],
    [start, createPaint(ROUTE_DOT_COLOR)],
    [start, createPaint(ROUTE_START_COLOR, LINE_WIDTH)],
  ] as const) {
    canvas.drawPath(path, paint);
    paint.dispose();
  }
  // Released only after the loop, because dots and start are each drawn twice; a paint serves one
  // draw and goes at once.
  for (const path of [triangles, first, dots, start]) path.dispose();
}

export function drawStaticPlannings(
  canvas: SkCanvas,
  graphics: SceneGraphic[],
  showRouteMarkers = true,
) {
  for (const graphic of sortByOrder(graphics)) {
    drawGraphicToCanvas(canvas, graphic);
    const isRoute = graphic.type === 'line' && isRoutePlanType(graphic.data?.planType);
    // Marks need two points to have a direction, and a hidden route must not leave its marks
    // behind.
    if (showRouteMarkers && isRoute && graphic.visible !== false && graphic.points.length > 1) {
      drawRouteMarks(canvas, graphic.points, getVertexAngles(graphic));
    }
  }
}
