/*
 * Starts or cancels a robot's search for its position, and reports on it to the user who holds
 * that robot. The handler puts a count of 0 in `world.locating` or deletes it; the report only
 * reads that count.
 */
import { randomUUID } from 'node:crypto';
import type { Family } from '../family';
import { ok, refuse } from '../wire';
import type { User } from '../world/people';
import { LOCATING_TIME } from '../world/relocalisation';

export const relocalisation: Family<User> = {
  signedIn: {
    // `type` 1 begins, 0 cancels. The robot's result comes over the websocket, unless cancelled.
    'POST /device/mapinit': ({ world, form }) => {
      const { id = '', type } = form;
      if (!world.robots.some((robot) => robot.id === id)) return refuse(400, 'No such robot');
      if (type === '1') world.locating.set(id, 0);
      else if (!world.locating.delete(id)) return refuse(400, 'The robot is not locating itself');
      return ok();
    },
  },
  reports: [
    {
      every: 1000,
      frame({ robots, locating }, { openid }) {
        const robot = robots.find(({ userOpenid }) => userOpenid && userOpenid === openid);
        // Undefined both for a user without a robot and for a robot that is not locating, so one
        // test covers both. A count of 0, just begun, still sends a frame.
        const passed = robot && locating.get(robot.id);
        if (passed === undefined) return;
        const status = passed < LOCATING_TIME ? 2 : 1;
        return { type: 'location_result', uuid: randomUUID(), content: { status } };
      },
    },
  ],
};
