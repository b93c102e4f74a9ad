/*
 * Builds a small fixed scene of zones, plans with a wall, and points, with coverage paths derived
 * from the plans. Heights run from -500 at one edge to 0 at the other, so each y here is negative.
 * Zones are on layer 1 and plans on layer 2. The arrays are made once, when the module loads, and
 * each call of the factory at the end hands out those same arrays.
 */
import { PointType } from '@/config/point-types';
import { createTestAreaPathGroupsFromPlanningGraphics } from '@/src/skiav1/dev/test-scenes';
import { PLAN_TYPE } from '@/src/skiav1/graphics/plan-types';
import { CLOUD_WALL_STYLE, PLANNING_STYLE, SHAPE_STYLE } from '@/src/skiav1/graphics/styles';
import type { PointViewModel, SceneGraphic, ScenePoint } from '@/src/skiav1/graphics/types';

/* One of everything that can be edited, on a map of 400 by 500 scene units. */

export const EDIT_FLOOR = { width: 800, height: 1000, columns: 2, rows: 2 };

const base = { visible: true, locked: false, deletable: true };
const at = (x: number, y: number): ScenePoint => ({ x, y });

/**
 * Takes a corner and a size, while the transform holds the middle: the wall at 240, -200 that
 * measures 80 by 50 gets its transform at 280, -175.
 */
const box = (id: string, x: number, y: number, width: number, height: number, rotation = 0) => ({
  ...base,
  id,
  x,
  y,
  width,
  height,
  transform: {
    x: x + width / 2,
    y: y + height / 2,
    width,
    height,
    rotation,
    scaleX: 1,
    scaleY: 1,
  },
});

const zones: SceneGraphic[] = [
  { ...box('zone-rect', 40, -460, 90, 60, 0.4), type: 'rect', layer: 1, style: SHAPE_STYLE[1]! },
  { ...box('zone-ellipse', 250, -460, 90, 60), type: 'ellipse', layer: 1, style: SHAPE_STYLE[2]! },
  {
    ...base,
    id: 'zone-polygon',
    type: 'polygon',
    closed: true,
    layer: 1,
    style: SHAPE_STYLE[6]!,
    points: [at(30, -360), at(130, -370), at(110, -290), at(50, -280)],
  },
];

/**
 * Shared by the route's points and its vertexMeta, so that both have one entry per vertex in the
 * same order. The names come from the letters of 'ABC', which suffice for three vertices; a fourth
 * would need another letter.
 */
const routePoints = [at(230, -360), at(340, -340), at(300, -270)];

const plans: SceneGraphic[] = [
  {
    ...base,
    id: 'plan-area',
    type: 'polygon',
    closed: true,
    layer: 2,
    style: PLANNING_STYLE,
    points: [at(40, -210), at(160, -215), at(150, -100), at(50, -110)],
    data: { entityType: 'plan', planType: PLAN_TYPE.DRAW_AREA, planId: 'plan-area' },
  },
  {
    ...base,
    id: 'plan-route',
    type: 'line',
    layer: 2,
    style: PLANNING_STYLE,
    points: routePoints,
    data: {
      entityType: 'plan',
      planType: PLAN_TYPE.PATROL_PLAN,
      planId: 'plan-route',
      vertexMeta: routePoints.map((_, i) => ({
        pointId: `vertex-${'ABC'[i]}`,
        pointName: 'ABC'[i]!,
        pointType: 0,
        angle: i,
        robotId: null,
      })),
    },
  },
  {
    ...box('wall', 240, -200, 80, 50, 0.3),
    type: 'rect',
    layer: 2,
    style: CLOUD_WALL_STYLE,
    data: { entityType: 'wall', planId: 'plan-route' },
  },
];

const point = (pointId: string, pointType: number, x: number, y: number): PointViewModel => ({
  ...base,
  pointId,
  pointName: pointId,
  pointType,
  x,
  y,
  angle: 0.5,
});

const points = [
  point('charging', PointType.CHARGING, 40, -50),
  point('start', PointType.START, 110, -50),
  point('water', PointType.WATER_SUPPLY, 180, -50),
  point('elevator-wait', PointType.WAIT_ELEVATOR, 260, -50),
  point('elevator-ride', PointType.RIDE_ELEVATOR, 340, -70),
];

/**
 * The path groups are worked out anew by each call, from the same plans that are returned beside
 * them.
 */
export const createEditScene = () => ({
  zones,
  plans,
  areaPathGroups: createTestAreaPathGroupsFromPlanningGraphics(plans),
  points,
});
