/*
 * Generates a scene that fills the grid of the drawn floor, so that zones, plans and points fall
 * into its rooms. The corner of each of the 50 rooms is worked out first; the builders then take
 * that corner and the room's index, and put the index into their ids to keep them unique.
 * Everything is computed from indices, without chance, so each call gives the same scene.
 */
import { PointType } from '@/config/point-types';
import { RASTER_IMAGE_DISPLAY_SCALE } from '@/src/skiav1/constants';
import { createTestAreaPathGroupsFromPlanningGraphics } from '@/src/skiav1/dev/test-scenes';
import { PLAN_TYPE } from '@/src/skiav1/graphics/plan-types';
import { PLANNING_STYLE, SHAPE_STYLE } from '@/src/skiav1/graphics/styles';
import type { PointViewModel, SceneGraphic, ScenePoint } from '@/src/skiav1/graphics/types';
import { FLOOR } from './floor-image';

const ZONE_TYPES = [1, 2, 3, 5, 6, 7];
const POINT_TYPES = [PointType.CHARGING, PointType.WATER_SUPPLY, PointType.START];
const PLAN_VERTICES = 200;

/** Scene units. */
const room = {
  width: (FLOOR.width * RASTER_IMAGE_DISPLAY_SCALE) / FLOOR.columns,
  height: (FLOOR.height * RASTER_IMAGE_DISPLAY_SCALE) / FLOOR.rows,
};

/**
 * Counts along a row first. The y is the room's smallest, and rows go towards negative y: room 0
 * starts at minus one room height, room 10, the first of the second row, at minus two.
 */
const rooms: ScenePoint[] = Array.from({ length: FLOOR.columns * FLOOR.rows }, (_, i) => ({
  x: (i % FLOOR.columns) * room.width,
  y: -room.height * (1 + Math.floor(i / FLOOR.columns)),
}));

const base = { visible: true, locked: false, deletable: true };

/**
 * Bit by bit, the corner number picks the side: its remainder by 2 the column, its half the row.
 * With the zone's size of 50 by 40, the 78 and 68 leave a margin of 14 at the far sides as well.
 */
const zonesOf = ({ x, y }: ScenePoint, index: number): SceneGraphic[] =>
  [0, 1, 2, 3].map((corner) => {
    // Shifts by one type from room to room: room 0 gets 1, 2, 3, 5 and room 1 gets 2, 3, 5, 6.
    const shapeType = ZONE_TYPES[(index + corner) % ZONE_TYPES.length]!;
    const box = {
      x: x + 14 + (corner % 2) * (room.width - 78),
      y: y + 14 + Math.floor(corner / 2) * (room.height - 68),
      width: 50,
      height: 40,
    };
    const rotation = corner === 3 ? 0.3 : 0;
    return {
      ...base,
      ...box,
      id: `zone-${index}-${corner}`,
      type: corner === 2 ? 'ellipse' : 'rect',
      layer: 1,
      style: SHAPE_STYLE[shapeType]!,
      transform: { ...box, rotation, scaleX: 1, scaleY: 1 },
      data: { shapeType },
    };
  });

/** An area with the ragged outline that a robot records. */
const planOf = ({ x, y }: ScenePoint, index: number): SceneGraphic => ({
  ...base,
  id: `plan-${index}`,
  type: 'polygon',
  layer: 2,
  style: PLANNING_STYLE,
  closed: true,
  points: Array.from({ length: PLAN_VERTICES }, (_, i) => {
    const angle = (2 * Math.PI * i) / PLAN_VERTICES;
    // Between 0.94 and 1. Steps of 2.4 in the sine make neighbouring vertices differ, which gives
    // the ragged edge: the first three reach about 1, 0.96 and 0.94.
    const reach = 1 - 0.06 * Math.abs(Math.sin(i * 2.4));
    return {
      x: x + room.width / 2 + Math.cos(angle) * reach * room.width * 0.4,
      y: y + room.height / 2 + Math.sin(angle) * reach * room.height * 0.4,
    };
  }),
  data: { entityType: 'plan', planType: PLAN_TYPE.RECORD_AREA, planId: `plan-${index}` },
});

/**
 * Names run on through the rooms, two for each: P1 and P2 in room 0, P99 and P100 in room 49.
 */
const pointsOf = ({ x, y }: ScenePoint, index: number): PointViewModel[] =>
  [0.3, 0.6].map((part, i) => ({
    ...base,
    pointId: `point-${index}-${i}`,
    pointName: `P${index * 2 + i + 1}`,
    pointType: POINT_TYPES[(index + i) % POINT_TYPES.length]!,
    x: x + room.width * part,
    y: y + room.height / 2,
    angle: index + i,
  }));

/** A building as large as they come: 200 zones, 50 plans with their coverage paths, 100 points. */
export function createLargeScene() {
  const plans = rooms.map(planOf);
  return {
    zones: rooms.flatMap(zonesOf),
    plans,
    areaPathGroups: createTestAreaPathGroupsFromPlanningGraphics(plans),
    points: rooms.flatMap(pointsOf),
  };
}
