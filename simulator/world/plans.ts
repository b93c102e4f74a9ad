import { keepItem } from './items';
import type { Point, Rectangle } from './maps';
import { newId } from './new-id';
import type { Part, World } from './part';
import { placeOf, type Robot, STATE, taskIdOf } from './robots';

export interface Wall {
  id: string;
  name: string;
  /** Four corners, in order around the rectangle. */
  corners: Point[];
  /** Metres. */
  expansion: number;
}

export interface Plan {
  id: string;
  mapId: string;
  name: string;
  /** 0 drawn line, 1 recorded line, 2 drawn area, 3 recorded area, 6 patrol, 7 inspection. */
  type: number;
  /** Metres, with the heading at each vertex in radians, anticlockwise. */
  vertices: (Point & { heading: number })[];
  walls: Wall[];
  /** Milliseconds. */
  changed: number;
}

interface Plans {
  plans: Plan[];
}

declare module './part' {
  interface World extends Plans {}
}

/** Metres from one lane of an area's coverage to the next. */
export const PATH_WIDTH = 0.5;

const corners = ([x, y, width, height]: Rectangle): Point[] => [
  { x, y },
  { x: x + width, y },
  { x: x + width, y: y + height },
  { x, y: y + height },
];

export const isArea = ({ type }: Plan) => type === 2 || type === 3;

export const areaPlan = (
  id: string,
  mapId: string,
  name: string,
  box: Rectangle,
  wall?: Rectangle,
): Plan => ({
  id,
  mapId,
  name,
  type: 2,
  vertices: corners(box).map((corner) => ({ ...corner, heading: 0 })),
  walls: wall ? [{ id: `${id}1`, name: 'Wall 1', corners: corners(wall), expansion: wall[2] }] : [],
  changed: Date.now(),
});

export const linePlan = (id: string, mapId: string, name: string, points: Point[]): Plan => ({
  id,
  mapId,
  name,
  type: 0,
  vertices: points.map((point, i) => {
    const next = points[i + 1] ?? point;
    return { ...point, heading: Math.atan2(next.y - point.y, next.x - point.x) };
  }),
  walls: [],
  changed: Date.now(),
});

export const plans: Part<Plans> = {
  begin: () => ({
    plans: [
      areaPlan('501', '11', 'Entrance hall', [-9, -5, 12, 7], [-3, 0, 2, 0.4]),
      linePlan('502', '11', 'Along the windows', [
        { x: -9, y: -5.4 },
        { x: 2, y: -5.4 },
        { x: 13, y: -5.4 },
        { x: 13, y: 1 },
      ]),
      areaPlan('503', '12', 'Corridor', [6, 1.3, 18, 1.8]),
      areaPlan('504', '13', 'Lower deck', [-17, -11, 30, 8], [-12, -7, 3, 0.5]),
      areaPlan('505', '14', 'Playing field', [-8, -6, 18, 14], [-4, 0, 6, 0.5]),
      linePlan('506', '14', 'Round the field', [
        { x: -8.5, y: -6.5 },
        { x: 10.5, y: -6.5 },
        { x: 10.5, y: 8.5 },
        { x: -8.5, y: 8.5 },
      ]),
    ],
  }),
};

/** Without any vertex yet. */
export function addPlan({ plans }: World, mapId: string, name: string, type: unknown): Plan {
  const plan = { id: '', mapId, name, type: Number(type), vertices: [], walls: [] };
  return keepItem(plans, { ...plan, changed: Date.now() });
}

/** `id` is "" for a new wall. */
export function keepWall(world: World, plan: Plan, id: string, corners: Point[], expansion = 0.5) {
  const former = plan.walls.find((wall) => wall.id === id);
  const wall: Wall = {
    id: id || newId(world.plans.flatMap(({ walls }) => walls)),
    name: former?.name ?? `Wall ${plan.walls.length + 1}`,
    corners,
    expansion,
  };
  keepItem(plan.walls, wall);
}

export function removeWalls({ plans }: World, wallIds: unknown[]) {
  for (const plan of plans) plan.walls = plan.walls.filter(({ id }) => !wallIds.includes(id));
}

/** Tasks no longer hold it either. */
export function removePlans(world: World, planIds: unknown[]) {
  world.plans = world.plans.filter(({ id }) => !planIds.includes(id));
  for (const task of world.tasks) {
    task.jobs = task.jobs.filter(({ planId }) => !planIds.includes(planId));
  }
}

/** The plan that the robot's task is working on. */
export const runningPlan = (world: World, { taskSeconds, job, mapId }: Robot) =>
  taskSeconds === undefined
    ? undefined
    : world.plans.find((plan) => (job ? plan.id === job.planId : plan.mapId === mapId));

/** A plan that was started by itself gives the running task its name. */
export const taskName = (world: World, robot: Robot) =>
  world.tasks.find(({ id }) => id === taskIdOf(robot))?.name ?? runningPlan(world, robot)?.name;

/** Scrubbing takes other lanes than the other task modes. */
const SCRUBBING = 3;

/**
 * The lanes by which a robot covers an area in a task mode: up and down its bounding box, or from side
 * to side.
 */
export function coverage(plan: Plan, mode?: unknown): Point[][] {
  if (!isArea(plan) || plan.vertices.length < 3) return [];
  const turn = ({ x, y }: Point) => (Number(mode) === SCRUBBING ? { x: y, y: x } : { x, y });
  const vertices = plan.vertices.map(turn);
  const xs = vertices.map(({ x }) => x);
  const ys = vertices.map(({ y }) => y);
  const [left, right] = [Math.min(...xs), Math.max(...xs)];
  const [bottom, top] = [Math.min(...ys), Math.max(...ys)];
  const lanes: Point[] = [];
  for (let i = 0, x = left + PATH_WIDTH; x < right; i++, x += PATH_WIDTH) {
    const ends = [
      { x, y: bottom + PATH_WIDTH },
      { x, y: top - PATH_WIDTH },
    ];
    lanes.push(...(i % 2 ? ends.reverse() : ends));
  }
  return [lanes.map(turn)];
}

/** Along what a robot drives that cleans it. */
function wayThrough(plan: Plan, mode?: unknown): Point[] {
  const lanes = coverage(plan, mode).flat();
  return lanes.length > 0 ? lanes : plan.vertices;
}

/** Square metres. */
export function areaOf({ vertices }: Plan) {
  const double = vertices.reduce((sum, { x, y }, i) => {
    const next = vertices[(i + 1) % vertices.length]!;
    return sum + x * next.y - next.x * y;
  }, 0);
  return Math.abs(double) / 2;
}

/** Sends a robot straight to where a plan begins, and then along it. */
export function driveThrough(world: World, robot: Robot, plan: Plan, mode: unknown) {
  const place = plan.mapId === robot.mapId ? placeOf(world, robot) : undefined;
  const job = { planId: plan.id, way: wayThrough(plan, mode) };
  Object.assign(robot, { mapId: plan.mapId, place, job, driven: 0, state: STATE.working });
}
