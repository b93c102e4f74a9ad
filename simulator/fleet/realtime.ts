/*
 * Sends users live frames about the robot they watch: its position at short intervals, its state
 * and its task at longer ones. Each report goes through ofRobot, which finds the robot for the
 * client and stays silent while it is offline.
 */
import { randomUUID } from 'node:crypto';
import type { Connection } from '../exchange';
import type { Family } from '../family';
import type { World } from '../world';
import type { User } from '../world/people';
import { runningPlan, taskName } from '../world/plans';
import { poseOf, type Robot, STATE, taskIdOf } from '../world/robots';
import { robotFor } from '../world/watching';
import { robotRecord } from './device';

/** Tells a user about his robot, as long as that one can be reached. */
export const ofRobot =
  (tell: (robot: Robot, world: World, client: Connection) => object | undefined) =>
  (world: World, client: Connection) => {
    const robot = robotFor(world, client.openid);
    if (robot && robot.state !== STATE.offline) return tell(robot, world, client);
  };

/** Clients that know of a running task: they hear of its end, too. */
const knowTask = new WeakSet<Connection>();

function taskStatus(robot: Robot, world: World, client: Connection) {
  const frame = { type: 'devicestasktatus', uuid: randomUUID(), robotid: robot.id };
  if (robot.taskSeconds === undefined) {
    // delete is true only if the client was in the set, so the empty taskId goes out once and
    // later rounds send nothing. A client that saw no task hears of no end.
    return knowTask.delete(client) ? { ...frame, taskId: '' } : undefined;
  }
  knowTask.add(client);
  const planId = runningPlan(world, robot)?.id;
  // hour has two decimals: 5400 seconds give 150 / 100 = 1.5, and 1000 seconds give 28 / 100 =
  // 0.28.
  return {
    ...frame,
    taskId: taskIdOf(robot),
    name: taskName(world, robot),
    hour: Math.round(robot.taskSeconds / 36) / 100,
    taskStatus: robot.state === STATE.paused ? 2 : 1,
    msg: JSON.stringify({ taskId: taskIdOf(robot), planId, robotId: robot.id }),
  };
}

export const realtime: Family<User> = {
  frames: { ping: () => ({ type: 'ping' }) },
  reports: [
    {
      every: 200,
      frame: ofRobot((robot, world) => ({
        type: 'device_position',
        msg: JSON.stringify({ ...poseOf(world, robot), serial: robot.serial }),
      })),
    },
    {
      every: 2000,
      frame: ofRobot((robot, world) => ({
        type: 'devicestatus',
        uuid: randomUUID(),
        data: robotRecord(robot, world),
      })),
    },
    { every: 2000, frame: ofRobot(taskStatus) },
  ],
};
