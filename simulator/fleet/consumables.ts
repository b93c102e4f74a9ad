/*
 * Lists the wearing parts of a robot with what is left of their life, and starts their usage time
 * anew once they are replaced. Both calls look the robot up by id and leave the bookkeeping to the
 * world.
 */
import type { Family } from '../family';
import { ok, refuse } from '../wire';
import { isUsage, partsOf, replacePart } from '../world/consumables';
import type { User } from '../world/people';
import { pictureOf } from './pictures';

const noRobot = () => refuse(400, 'No such robot');

export const consumables: Family<User> = {
  signedIn: {
    'POST /device/material/get': ({ world, form, origin }) => {
      const robot = world.robots.find(({ id }) => id === form.id);
      if (!robot) return noRobot();
      const size = Number(form.pageSize);
      // Pages count from 1: page 2 with a size of 10 starts at 10 and gives the parts 10 to 19.
      const start = (Number(form.page) - 1) * size;
      // The percentage is what remains: 150 of 600 hours worked gives 75. A part used beyond its
      // life stays at 0 and does not go negative.
      return ok(
        partsOf(robot, world)
          .slice(start, start + size)
          .map(({ type, name, life, worked, job }) => ({
            id: robot.id,
            type,
            name,
            percent: Math.max(0, Math.round((1 - worked / life) * 100)),
            work: worked,
            icon: pictureOf(name, origin),
            title: `What the ${name.toLowerCase()} does`,
            info: job,
            suggest: `Replace it after ${life} hours of work.`,
          })),
      );
    },

    // The usage time that was sent as -1 begins anew, the others go on.
    'PUT /robot/consumables/reset': ({ world, json }) => {
      const robot = world.robots.find(({ id }) => id === json?.robotId);
      if (!robot) return noRobot();
      for (const [name, time] of Object.entries(json.consumablesConfig ?? {})) {
        // Only the number -1 resets, and only under a name that isUsage accepts; other entries are
        // passed over silently.
        if (time === -1 && isUsage(name)) replacePart(robot, name, world);
      }
      return ok();
    },
  },
};
