import { ok, refuse } from './wire';
import { findMap } from './world/maps';
import type { World } from './world/part';
import { driveThrough, type Plan } from './world/plans';
import { isAtChargingPoint, type Robot, STATE } from './world/robots';

/* How both the fleet server and the robot start a plan by itself, or a task. */

/** The robot has to reach its charging point first: the user is asked. */
const CHARGING_POINT_FIRST = 1146;

/** A plan, or a task by its first one. Queries may hold either id, or an empty one. */
interface Aim {
  planId?: unknown;
  taskId?: unknown;
}

function firstPlan(world: World, { planId, taskId }: Aim) {
  const task = taskId ? world.tasks.find(({ id }) => id === taskId) : undefined;
  const first = taskId ? task?.jobs[0]?.planId : planId;
  return { task, plan: world.plans.find(({ id }) => id === first) };
}

/** Whether a robot can get there; with what the user is asked before it starts. */
export function whetherReachable(world: World, robot: Robot, aim: Aim) {
  const { plan } = firstPlan(world, aim);
  if (!plan) return refuse(400, 'There is nothing to clean');
  if (robot.state === STATE.offline) return refuse(400, 'The robot is out of reach');
  const map = findMap(world, plan.mapId)!;
  if (plan.mapId !== robot.mapId) return refuse(400, `The robot can't get to ${map.name}`);
  return ok(null, `The robot is on ${map.name}. Start the task there now?`);
}

/** `goesHome`: the user lets it reach the charging point first. */
function start(
  world: World,
  robot: Robot,
  taskId: string,
  plan: Plan | undefined,
  mode: unknown,
  goesHome: boolean,
) {
  if (!plan || plan.vertices.length < 2) return refuse(400, 'There is nothing to clean');
  if (robot.taskSeconds !== undefined) return refuse(400, 'The robot is working');
  if (!isAtChargingPoint(robot) && !goesHome) {
    return ok(CHARGING_POINT_FIRST, 'The robot goes to its charging point first. Start anyway?');
  }
  driveThrough(world, robot, plan, mode);
  Object.assign(robot, { gear: undefined, taskSeconds: 0, taskId });
  return ok();
}

interface PlanStart {
  planId: string;
  taskMode: number;
  reachChargePoint: boolean;
}

export const startPlan = (world: World, robot: Robot, request: PlanStart) =>
  start(
    world,
    robot,
    `plan-${request.planId}`,
    firstPlan(world, request).plan,
    request.taskMode,
    request.reachChargePoint,
  );

/** `reachChargePoint` as text, as it comes in queries and forms. */
export function startTask(
  world: World,
  robot: Robot,
  { taskId = '', reachChargePoint }: Record<string, string>,
) {
  const { task, plan } = firstPlan(world, { taskId });
  if (task?.robotId !== robot.id) return refuse(400, 'No such task');
  return start(world, robot, taskId, plan, task.jobs[0]?.gear.mode, reachChargePoint === 'true');
}
