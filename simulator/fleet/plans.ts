import type { PlanningDto } from '@/src/skiav1/converters/types';
import type { Family } from '../family';
import { planRecord, wallRecord } from '../plan-record';
import { ok, refuse } from '../wire';
import { allMaps } from '../world/imports';
import type { User } from '../world/people';
import { areaOf, coverage, PATH_WIDTH, type Plan } from '../world/plans';
import { mapRecord } from './map';

const pathText = (plan: Plan) =>
  coverage(plan)
    .map((path) => path.map(({ x, y }) => `${x},${y},0`).join(','))
    .join('#');

export const plans: Family<User> = {
  signedIn: {
    'GET /map/plan/path': ({ world, query }) => {
      const plan = world.plans.find(({ id }) => id === query.planId);
      if (!plan) return refuse(400, 'No such plan');
      const [planId, path, planArea] = [plan.id, pathText(plan), areaOf(plan)];
      return ok({ planId, path, pathWidth: PATH_WIDTH, planArea });
    },

    // With what the robot is asked for one by one: coverage and virtual walls.
    'POST /maps/plan/list': (call) => {
      const { world, form } = call;
      const robot = world.robots.find(({ id }) => id === form.robotId);
      const map = allMaps(world).find(({ id }) => id === form.id);
      if (!robot || !map) return refuse(400, 'No such robot or map');
      return ok(
        world.plans
          .filter(({ mapId }) => mapId === map.id)
          .map(
            (plan): PlanningDto => ({
              ...planRecord(plan, map.name),
              robotId: robot.id,
              mapInfo: mapRecord(map, robot, call),
              global: pathText(plan),
              planArea: areaOf(plan),
              virtualWalls: plan.walls.map((wall) => wallRecord(wall, plan)),
            }),
          ),
      );
    },
  },
};
