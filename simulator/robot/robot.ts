import type { Family } from '../routes';
import { ok } from '../wire';
import type { RobotState, RobotUser } from '../world';

const info = (robot: RobotState) => ({
  robotId: robot.id,
  robotBatch: robot.sn,
  robotName: robot.name,
  robotAlias: robot.name,
  robotType: 1,
  identifyTriangle: false,
});

export const robot: Family<RobotUser> = {
  // The phone looks for a robot with this one, before anyone has signed in on it.
  open: { 'GET /robot/robotInfo': ({ world }) => ok(info(world.robots[0]!)) },
  signedIn: {
    'GET /robot/hwConf': ({ world }) => ok({ productCode: world.robots[0]!.sn.slice(9, 11) }),
  },
};
