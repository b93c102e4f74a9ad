import { ok, refuse } from './wire';
import { findMap } from './world/maps';
import type { World } from './world/part';
import { wayThrough } from './world/plans';
import { isAtChargingPoint, placeOf, type Robot, STATE } from './world/robots';

/* How both the fleet server and the robot start a plan. */

/** The robot has to reach its charging point first: the user is asked. */
const CHARGING_POINT_FIRST = 1146;

/** Whether a robot can get to a plan; with what the user is asked before it starts. */
export function whetherReachable(world: World, robot: Robot, planId: unknown) {
  const plan = world.plans.find(({ id }) => id === planId);
  if (!plan) return refuse(400, 'No such plan');
  if (robot.state === STATE.offline) return refuse(400, 'The robot is out of reach');
  const map = findMap(world, plan.mapId)!;
  if (plan.mapId !== robot.mapId) return refuse(400, `The robot can't get to ${map.name}`);
  return ok(null, `The robot is on ${map.name}. Start the task there now?`);
}

interface StartRequest {
  planId: string;
  taskMode: number;
  reachChargePoint: boolean;
}

export function startPlan(world: World, robot: Robot, request: StartRequest) {
  const plan = world.plans.find(({ id }) => id === request.planId);
  if (!plan || plan.vertices.length < 2) return refuse(400, 'There is nothing to clean');
  if (robot.taskSeconds !== undefined) return refuse(400, 'The robot is working');
  if (!isAtChargingPoint(robot) && !request.reachChargePoint) {
    return ok(CHARGING_POINT_FIRST, 'The robot goes to its charging point first. Start anyway?');
  }
  // It drives straight to where the plan begins.
  Object.assign(robot, {
    place: placeOf(world, robot),
    job: { planId: plan.id, way: wayThrough(plan, request.taskMode) },
    gear: undefined,
    state: STATE.working,
    driven: 0,
    taskSeconds: 0,
  });
  return ok();
}
