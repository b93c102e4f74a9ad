/*
 * Answers which job a cleaning task is working on, from the state of the robot and its running
 * plan.
 */
import type { Family } from '../family';
import { ok, refuse } from '../wire';
import type { User } from '../world/people';
import { runningPlan } from '../world/plans';
import { mapOf, taskIdOf } from '../world/robots';
import { mapRecord } from './map';

export const clean: Family<User> = {
  signedIn: {
    // The jobs of a task: the running one has a single job, on the robot's map.
    'POST /clean/queue/list': (call) => {
      const { world, form } = call;
      const robot = world.robots.find(({ id }) => id === form.id);
      if (!robot) return refuse(400, 'No such robot');
      const map = mapOf(world, robot);
      const isRunning = robot.taskSeconds !== undefined && form.taskid === taskIdOf(robot);
      const plan = runningPlan(world, robot);
      // A task that is not the running one, or a robot without a map, gives an empty list and no
      // refusal; only an unknown robot is refused.
      return ok(
        map && isRunning
          ? [{ mapinfo: mapRecord(map, robot, call), planId: plan?.id, planName: plan?.name }]
          : [],
      );
    },
  },
};
