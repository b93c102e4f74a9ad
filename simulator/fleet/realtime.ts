import { randomUUID } from 'node:crypto';
import type { Connection } from '../exchange';
import type { Family } from '../family';
import type { World } from '../world';
import type { User } from '../world/people';
import { poseOf, type Robot, STATE } from '../world/robots';
import { robotRecord } from './device';

/** Tells a user about the robot that he has chosen, as long as that one can be reached. */
const ofChosenRobot =
  (tell: (robot: Robot, world: World) => object) => (world: World, client: Connection) => {
    const robot = world.robots.find(({ userOpenid }) => userOpenid && userOpenid === client.openid);
    if (robot && robot.state !== STATE.offline) return tell(robot, world);
  };

export const realtime: Family<User> = {
  frames: { ping: () => ({ type: 'ping' }) },
  reports: [
    {
      every: 200,
      frame: ofChosenRobot((robot, world) => ({
        type: 'device_position',
        msg: JSON.stringify({ ...poseOf(world, robot), serial: robot.serial }),
      })),
    },
    {
      every: 2000,
      frame: ofChosenRobot((robot, world) => ({
        type: 'devicestatus',
        uuid: randomUUID(),
        data: robotRecord(robot, world),
      })),
    },
  ],
};
