import type { Family } from '../family';
import { ok, refuse } from '../wire';
import { itself, type RobotUser } from '../world/local-robot';
import { actOnTask } from '../world/task-actions';

const END = 2;

export const task: Family<RobotUser> = {
  signedIn: {
    'GET /task/action': ({ world, query }) => {
      const why = query.type === `${END}` ? 'Unknown action' : actOnTask(itself(world), query.type);
      return why ? refuse(400, why) : ok();
    },
    'GET /task/quit': ({ world }) => {
      const why = actOnTask(itself(world), END);
      return why ? refuse(400, why) : ok();
    },
  },
};
