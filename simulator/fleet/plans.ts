import type { PlanningDto } from '@/src/skiav1/converters/types';
import type { Family } from '../family';
import { planRecord, wallRecord } from '../plan-record';
import { ok, refuse } from '../wire';
import { allMaps } from '../world/imports';
import type { User } from '../world/people';
import { areaOf, coverage } from '../world/plans';
import { mapRecord } from './map';

export const plans: Family<User> = {
  signedIn: {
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
              global: coverage(plan)
                .map((path) => path.map(({ x, y }) => `${x},${y},0`).join(','))
                .join('#'),
              planArea: areaOf(plan),
              virtualWalls: plan.walls.map((wall) => wallRecord(wall, plan)),
            }),
          ),
      );
    },
  },
};
