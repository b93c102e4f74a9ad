/*
 * Lets a signed-in client of the robot read and change plans, their vertices and their virtual
 * walls. Each route finds its plan or map in the world, refuses with a 400 if a needed one is
 * missing, and otherwise answers with records or passes the change on to the world. Plans belong
 * to maps and walls to plans, so walls are reached through their plan.
 */
import type { PlanningDto, WallDto } from '@/src/skiav1/converters/types';
import type { Call, Family } from '../family';
import { planRecord, wallRecord } from '../plan-record';
import { ok, refuse } from '../wire';
import type { RobotUser } from '../world/local-robot';
import { findMap } from '../world/maps';
import {
  addPlan,
  areaOf,
  coverage,
  keepWall,
  PATH_WIDTH,
  removePlans,
  removeWalls,
} from '../world/plans';

/**
 * A missing id matches no plan, so callers get undefined and answer with noPlan.
 */
const find = ({ world }: Call, id?: string) => world.plans.find((plan) => plan.id === id);
const noPlan = () => refuse(400, 'No such plan');
const noMap = () => refuse(400, 'No such map');

export const map: Family<RobotUser> = {
  signedIn: {
    'GET /map/planDetail': (call) => {
      const plan = find(call, call.query.planId);
      const name = call.world.maps.find(({ id }) => id === plan?.mapId)?.name ?? '';
      return plan ? ok(planRecord(plan, name)) : noPlan();
    },
    'GET /map/virtualWall': (call) => {
      const plan = find(call, call.query.planId);
      return plan ? ok(plan.walls.map((wall) => wallRecord(wall, plan))) : noPlan();
    },
    'GET /map/plan/path': (call) => {
      const plan = find(call, call.query.planId);
      if (!plan) return noPlan();
      // The path depends on the mode asked for; the area depends on the plan alone.
      return ok({
        planId: plan.id,
        pathPositions: coverage(plan, call.query.modeType).map((path) =>
          path.map(({ x, y }) => ({ x, y, z: 0 })),
        ),
        pathWidth: PATH_WIDTH,
        planArea: areaOf(plan),
      });
    },

    'GET /map/plans': ({ world, query }) => {
      const map = findMap(world, query.mapId);
      if (!map) return noMap();
      const plans = world.plans.filter(({ mapId }) => mapId === map.id);
      return ok(plans.map((plan) => planRecord(plan, map.name)));
    },
    'POST /map/plan': ({ world, json }) => {
      // Without a body there is no mapId, and the request ends as an unknown map.
      const { mapId, planName, planType } = json ?? {};
      if (!findMap(world, mapId)) return noMap();
      return ok({ planId: addPlan(world, mapId, planName, planType).id });
    },
    'PUT /map/plan': (call) => {
      const plan = find(call, call.json?.planId);
      if (!plan) return noPlan();
      // A plan was found, so the body with its id is there.
      plan.name = call.json.planName;
      return ok();
    },
    'DELETE /map/plan': ({ world, json }) => {
      const planIds = (json as { planId: string }[]).map(({ planId }) => planId);
      // One known plan is enough; the list may hold unknown ids besides.
      if (!world.plans.some(({ id }) => planIds.includes(id))) return noPlan();
      removePlans(world, planIds);
      return ok();
    },

    // The plan's vertices, in place of the former ones.
    'POST /map/structuredPoint': (call) => {
      // An empty body has no planId, so it is refused before its points are read.
      const saved: PlanningDto = call.json ?? {};
      const plan = find(call, saved.planId);
      if (!plan) return noPlan();
      // Turns the quaternion back into the heading that planRecord wrote. A heading of π/2 is sent
      // as z = w = 0.707; atan2 gives π/4, and doubled that is π/2 again.
      plan.vertices = saved.points.map(({ position: { x, y }, orientation: { z, w } }) => ({
        x,
        y,
        heading: 2 * Math.atan2(z, w),
      }));
      // The plan's records, and those of its walls, take their lastUpdated from this.
      plan.changed = Date.now();
      return ok();
    },

    'POST /map/virtualWall': (call) => {
      const walls: WallDto[] = call.json ?? [];
      // Every wall is checked before the first is kept, so a list with one unknown plan changes
      // nothing. An empty list is accepted.
      if (!walls.every(({ planId }) => find(call, planId))) return noPlan();
      for (const { wallId, planId, points, expansion } of walls) {
        // Walls are flat: the height is dropped here and sent as 0 again.
        const corners = points.map(({ x, y }) => ({ x, y }));
        keepWall(call.world, find(call, planId)!, wallId, corners, expansion);
      }
      return ok();
    },
    'DELETE /map/virtualWall': ({ world, json }) => {
      // The ids aren't checked against any plan, and the answer is a success either way.
      removeWalls(
        world,
        (json as { wallId: string }[]).map(({ wallId }) => wallId),
      );
      return ok();
    },
  },
};
