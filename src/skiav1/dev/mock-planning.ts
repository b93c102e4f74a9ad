/*
 * Builds constant DTOs on import, with positions in metres. The helpers `at` and `wall` fill in
 * what entries share, so that an entry shows just what sets it apart. The cloud variant is spread
 * from the robot one and adds its own fields, so an edit to a corner here reaches both. The
 * spreads are shallow: both variants hold the same `points` arrays, and code that changed one in
 * place would change the other.
 */
import { coordinateText } from '../converters/outlines';
import type { PlanningDto, WallDto } from '../converters/types';

/* A fixed plan and its walls as the robot gives them, and the same as the fleet server does. */

export const MOCK_MAP_ID = '5f0c2f6e8b7d4a1c9e3b6d2a7c4f1e08';
/**
 * Differs from the plan's own `planId`, so matching these walls to the plan by id finds none.
 */
const WALL_PLAN_ID = 'b3a9d1c47e604f2f8a5c0e9d6b217f43';
const CREATOR_ID = '0d8e7a6b5c4f43e2a1b0c9d8e7f6a5b4';
const ROBOT_ID = '7c1e5a9f3b2d4c6e8f0a1b3c5d7e9f20';

const at = (x: number, y: number, z = 0) => ({ x, y, z });

const vertices = [
  { pointId: '1a7f3c5e9b2d4f608c1e3a5b7d9f0214', position: at(-6.4, 6.2) },
  { pointId: '2b8a4d6f0c3e4a719d2f4b6c8e0a1325', position: at(-1.2, 6) },
  { pointId: '3c9b5e7a1d4f4b82ae305c7d9f1b2436', position: at(-1.6, 1.8) },
  { pointId: '4d0c6f8b2e5a4c93bf416d8e0a2c3547', position: at(-6.7, 2.2) },
];

export const mockPlanningPlan: PlanningDto = {
  planId: '9e2d7c1b5a4f4e30b8d6c3f1a7092e5b',
  mapId: MOCK_MAP_ID,
  mapName: '30',
  planName: '区域规划001',
  planType: 6,
  planDesc: null,
  lastUpdated: '2026-04-28 18:50:18',
  createdBy: null,
  deleted: 0,
  points: vertices.map((vertex) => ({
    ...vertex,
    mapId: MOCK_MAP_ID,
    pointName: '自由点',
    pointType: 0,
    orientation: { x: 0, y: 0, z: 0, w: 1 },
    robotId: null,
  })),
};

/**
 * `stored` falls back to `points`, so the corner text agrees with the corners unless a fourth
 * argument sets them apart.
 */
const wall = (
  wallId: string,
  wallName: string | null,
  points: WallDto['points'],
  stored = points,
): WallDto => ({
  wallId,
  planId: WALL_PLAN_ID,
  wallName,
  createdBy: CREATOR_ID,
  pointSeq: coordinateText(stored),
  wallDesc: null,
  expansion: 0.5,
  lastUpdated: '2026-05-09 10:47:07',
  points,
  deleted: 0,
});

/**
 * The first wall is a turned one: its sides measure about 0.5 m and 4 m, and the long one climbs
 * 0.98 m over 3.88 m, some 14 degrees.
 */
export const mockPlanningWalls: WallDto[] = [
  wall('a1f4c7e0b3d64958ac7f2e5b8d1a4063', null, [
    at(-6.45, 2.41, 1.23),
    at(-6.33, 1.92, 1.23),
    at(-2.45, 2.9, 1.23),
    at(-2.57, 3.39, 1.23),
  ]),
  wall('b2a5d8f1c4e74a69bd803f6c9e2b5174', '虚拟墙002', [
    at(-5.2, 4.8),
    at(-4.4, 4.8),
    at(-4.4, 4.3),
    at(-5.2, 4.3),
  ]),
  // Its corners and its corner text disagree, and the corners are no rectangle: the corners count.
  wall(
    'c3b6e9a2d5f84b7ace914a7d0f3c6285',
    '虚拟墙003',
    [at(5, 5), at(0, 5), at(0, 0), at(0, 5)],
    [at(-2.8, 3.7), at(-2.2, 3.5), at(-2.4, 2.9), at(-3, 3.1)],
  ),
];

export const cloudMockPlanning: { mockPlanningPlan: PlanningDto; mockPlanningWalls: WallDto[] } = {
  mockPlanningPlan: {
    ...mockPlanningPlan,
    mapInfo: {
      id: MOCK_MAP_ID,
      name: '30',
      avatar: '/maps/30.png',
      floor: '0',
      is_add: false,
      is_navback: false,
      is_use: false,
      resolution: 0.5,
      original: at(0, 0),
    },
    robotId: ROBOT_ID,
    global: '',
    virtualWalls: [],
  },
  mockPlanningWalls: mockPlanningWalls.map((mock) => ({ ...mock, robotId: ROBOT_ID })),
};
