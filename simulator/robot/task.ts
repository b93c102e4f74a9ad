import type { Family } from '../family';
import { startPlan, whetherReachable } from '../plan-start';
import { ok, refuse } from '../wire';
import { itself, type RobotUser } from '../world/local-robot';
import { runningPlan } from '../world/plans';
import { TASK_ID } from '../world/robots';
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

    'GET /task/plan/reachable': ({ world, query }) =>
      whetherReachable(world, itself(world), query.planId),
    'POST /task/planIssued': ({ world, json }) => startPlan(world, itself(world), json),

    // The running task names the plan that the robot is working on.
    'GET /task/taskDetail': ({ world, query }) => {
      const running = query.taskId === TASK_ID && runningPlan(world, itself(world));
      const planIds = running
        ? [running.id]
        : world.tasks.find(({ id }) => id === query.taskId)?.planIds;
      if (!planIds) return refuse(400, 'No such task');
      return ok({ taskId: query.taskId, jobList: planIds.map((planId) => ({ planId })) });
    },

    // How many tasks use one of the plans.
    'PUT /task/editInfluenceTask': ({ world, json }) => {
      const asked = (json as { planId: string }[]).map(({ planId }) => planId);
      return ok(
        world.tasks.filter(({ planIds }) => planIds.some((id) => asked.includes(id))).length,
      );
    },
  },
};
