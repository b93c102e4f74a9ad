/*
 * Serves cleaning plans: their coverage paths, their records for a map, adding, removing and
 * editing them, and starting one on a robot. Handlers look up the plan, map or robot by id and
 * refuse with 400 when it is missing. Vertices and walls arrive as JSON text inside form fields
 * and are turned into the world's own shapes before they are stored. Starting a plan and testing
 * whether it can be reached are left to the task-start module once the robot is found.
 */
import type { PlanningDto } from '@/src/skiav1/converters/types';
import type { Family } from '../family';
import { planRecord, wallRecord } from '../plan-record';
import { startPlan, whetherReachable } from '../task-start';
import { ok, refuse } from '../wire';
import { allMaps } from '../world/imports';
import { findMap } from '../world/maps';
import type { User } from '../world/people';
import {
  addPlan,
  areaOf,
  coverage,
  keepWall,
  PATH_WIDTH,
  type Plan,
  removePlans,
  removeWalls,
} from '../world/plans';
import { mapRecord } from './map';

/**
 * Points are x,y,0 joined by commas, and paths are joined by #. A path from (0,0) to (1,0)
 * followed by one from (0,1) to (1,1) reads "0,0,0,1,0,0#0,1,0,1,1,0".
 */
const pathText = (plan: Plan, mode?: string) =>
  coverage(plan, mode)
    .map((path) => path.map(({ x, y }) => `${x},${y},0`).join(','))
    .join('#');

export const plans: Family<User> = {
  signedIn: {
    'GET /map/plan/path': ({ world, query }) => {
      const plan = world.plans.find(({ id }) => id === query.planId);
      if (!plan) return refuse(400, 'No such plan');
      const path = pathText(plan, query.modeType);
      return ok({ planId: plan.id, path, pathWidth: PATH_WIDTH, planArea: areaOf(plan) });
    },

    // With what the robot is asked for one by one: virtual walls, and the coverage, unless the plans
    // are for one task mode.
    'POST /maps/plan/list': (call) => {
      const { world, form } = call;
      const robot = world.robots.find(({ id }) => id === form.robotId);
      const map = allMaps(world).find(({ id }) => id === form.id);
      if (!robot || !map) return refuse(400, 'No such robot or map');
      // The map record is made for the robot of the request, so the same plan can carry different
      // flags for another robot. The global key is left out altogether, not set to undefined, when
      // a mode is given.
      return ok(
        world.plans
          .filter(({ mapId }) => mapId === map.id)
          .map(
            (plan): PlanningDto => ({
              ...planRecord(plan, map.name),
              robotId: robot.id,
              mapInfo: mapRecord(map, robot, call),
              ...(form.modeType === undefined && { global: pathText(plan) }),
              planArea: areaOf(plan),
              virtualWalls: plan.walls.map((wall) => wallRecord(wall, plan)),
            }),
          ),
      );
    },

    'POST /maps/plan/add': ({ world, query }) => {
      const { id: mapId, name = '', type } = query;
      if (!findMap(world, mapId)) return refuse(400, 'No such map');
      // mapId is certain to be there, since a map was found by it.
      return ok({ planId: addPlan(world, mapId!, name, type).id });
    },

    'POST /maps/plan/remove': ({ world, query }) => {
      if (!world.plans.some(({ id }) => id === query.id)) return refuse(400, 'No such plan');
      removePlans(world, [query.id]);
      return ok();
    },

    // All vertices, and the walls by their ids.
    'POST /maps/plan/point/updateall': ({ world, form }) => {
      const plan = world.plans.find(({ id }) => id === form.planId);
      if (!plan) return refuse(400, 'No such plan');
      // The list replaces the old vertices, so one that is neither sent nor kept is gone. The
      // heading comes from the quaternion as twice the half angle: oz and ow both 0.7071 give 2 *
      // 45 degrees, a quarter turn, in radians.
      plan.vertices = (JSON.parse(form.points!) as SavedVertex[])
        .filter(({ deleted }) => !deleted)
        .map(({ x, y, oz, ow }) => ({ x, y, heading: 2 * Math.atan2(oz, ow) }));
      // Walls differ from vertices: they are changed one by one, and a wall that the request does
      // not mention stays.
      for (const { wallId, deleted, points } of JSON.parse(form.walls!) as SavedWall[]) {
        if (deleted) removeWalls(world, [wallId]);
        else keepWall(world, plan, wallId, cornersOf(points));
      }
      plan.changed = Date.now();
      return ok();
    },

    'GET /task/plan/reachable': ({ world, query }) => {
      const robot = world.robots.find(({ id }) => id === query.robotId);
      return robot ? whetherReachable(world, robot, query) : refuse(400, 'No such robot');
    },

    'POST /task/planIssued': ({ world, json }) => {
      const robot = world.robots.find(({ id }) => id === json?.toRobotId);
      return robot ? startPlan(world, robot, json) : refuse(400, 'No such robot');
    },
  },
};

/**
 * A vertex as the editor sends it; a deleted other than 0 leaves it out of the plan.
 */
interface SavedVertex {
  deleted: number;
  /** Metres, as all of the walls. */
  x: number;
  y: number;
  /** The heading, as two parts of a quaternion. */
  oz: number;
  ow: number;
}

interface SavedWall {
  /** "" for a new one. */
  wallId: string;
  deleted: number;
  /** x, y and 0 of each corner, joined by commas. */
  points: string;
}

/**
 * Takes exactly four corners, so twelve numbers are needed. "0,0,0,4,0,0,4,1,0,0,1,0" is read at
 * 0, 3, 6 and 9 and gives (0,0), (4,0), (4,1) and (0,1); the third number of each corner is
 * skipped.
 */
function cornersOf(text: string) {
  const numbers = text.split(',').map(Number);
  return [0, 3, 6, 9].map((at) => ({ x: numbers[at]!, y: numbers[at + 1]! }));
}
