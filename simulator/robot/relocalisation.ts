/*
 * Starts the robot's search for its position and reports how it goes. The request sets the time
 * passed in `world.locating` to 0, and the report turns that time into a notice for as long as the
 * entry exists.
 */
import type { Family } from '../family';
import { ok, refuse } from '../wire';
import { itself, type RobotUser } from '../world/local-robot';
import { LOCATING_TIME } from '../world/relocalisation';

const NOTICE = { begun: 3005, found: 3001 };

export const relocalisation: Family<RobotUser> = {
  signedIn: {
    'POST /robot/initPoint': ({ world, json }) => {
      if (!json?.position || !json.orientation) return refuse(400, 'Say where to look');
      // A second request during a search starts it again from 0.
      world.locating.set(itself(world).id, 0);
      return ok();
    },
  },
  reports: [
    {
      every: 1000,
      frame(world) {
        const passed = world.locating.get(itself(world).id);
        // Compared with undefined because 0 is a search that has just begun.
        if (passed === undefined) return;
        const code = passed < LOCATING_TIME ? NOTICE.begun : NOTICE.found;
        return { type: 'NOTICE', content: { code } };
      },
    },
  ],
};
