/*
 * Gives the same fixed version numbers for each robot of the world and refuses an id that no robot
 * has; only `robotId` differs between the answers.
 */
import type { Family } from '../family';
import { ok, refuse } from '../wire';
import type { User } from '../world/people';

export const version: Family<User> = {
  signedIn: {
    'GET /version/partial': ({ world, query }) =>
      world.robots.some(({ id }) => id === query.robotId)
        ? ok({
            robotId: query.robotId,
            onboardVersion: '3.4.1',
            backendVersion: '3.4.0',
            autorsVersion: '2.9.17',
            plcCurrentVersion: '1.12',
          })
        : refuse(400, 'No such robot'),
  },
};
