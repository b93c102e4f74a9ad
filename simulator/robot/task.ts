/*
 * Starts, steers and ends the robot's work, and keeps its stored tasks. `findTask` looks among the
 * tasks of this robot, and `record` gives them the form that the list and the detail share. What
 * runs now is tracked apart from the stored tasks, so `/task/taskDetail` looks in both places. The
 * world functions that can refuse return the reason as text, and the handlers turn it into a
 * refusal.
 */
import type { TaskRecord } from '@/api/task';
import type { Family } from '../family';
import { jobList, jobRecord, readTask, taskRecord } from '../task-record';
import { startPlan, startTask, whetherReachable } from '../task-start';
import { ok, refuse } from '../wire';
import { itself, type RobotUser } from '../world/local-robot';
import type { World } from '../world/part';
import { runningPlan } from '../world/plans';
import { taskIdOf } from '../world/robots';
import { actOnTask } from '../world/task-actions';
import { isRunning, keepTask, removeTasks, type Task, tasksOf } from '../world/tasks';

/**
 * The action that ends a task. `/task/action` refuses it, which leaves `/task/quit` as the request
 * for it.
 */
const END = 2;

/**
 * Adds the jobs to the common task record. Each job's fields are laid out flat beside the type of
 * its plan, which is undefined when the job has no plan.
 */
const record = (world: World, task: Task): TaskRecord => ({
  ...taskRecord(task),
  jobList: jobList(world, task, (job) => {
    const { fields, plan, parameters } = jobRecord(world, task, job);
    return { ...fields, planType: plan?.type, cleanParameterVo: parameters };
  }),
});

/**
 * The comparison is strict, so an id sent as a number does not find a task whose id is text.
 */
const findTask = (world: World, taskId: unknown) =>
  tasksOf(world, itself(world)).find(({ id }) => id === taskId);

/**
 * Changes only whether the schedule is on; a run in progress is not touched. Setting the same
 * value again is harmless and gives the same answer.
 */
function turn(world: World, taskId: unknown, isOn: boolean) {
  const task = findTask(world, taskId);
  if (!task) return refuse(400, 'No such task');
  task.isOn = isOn;
  return ok(null, isOn ? 'The schedule is on' : 'The schedule is off');
}

export const task: Family<RobotUser> = {
  signedIn: {
    'GET /task/action': ({ world, query }) => {
      // The query gives text, so END is made text for the comparison: '2' is refused before
      // `actOnTask` sees it.
      const why = query.type === `${END}` ? 'Unknown action' : actOnTask(itself(world), query.type);
      return why ? refuse(400, why) : ok();
    },
    'GET /task/quit': ({ world }) => {
      const why = actOnTask(itself(world), END);
      return why ? refuse(400, why) : ok();
    },

    'GET /task/plan/reachable': ({ world, query }) => whetherReachable(world, itself(world), query),
    'POST /task/planIssued': ({ world, json }) => startPlan(world, itself(world), json),
    'GET /task/defaultTask': ({ world, query }) => startTask(world, itself(world), query),

    'GET /task/tasks': ({ world }) =>
      ok(tasksOf(world, itself(world)).map((task) => record(world, task))),

    'GET /task/taskDetail': ({ world, query }) => {
      const task = findTask(world, query.taskId);
      if (task) return ok(record(world, task));
      // A plan that was started by itself is a task, too.
      const plan = taskIdOf(itself(world)) === query.taskId && runningPlan(world, itself(world));
      // `plan` is false when the id is not that of the running task, and empty when no plan is
      // running, so both end in this refusal.
      if (!plan) return refuse(400, 'No such task');
      // There is no stored task to make a record from, so the answer holds just the two ids.
      return ok({ taskId: query.taskId, jobList: [{ planId: plan.id }] });
    },

    'POST /task/setTask': ({ world, json }) => {
      const task = keepTask(world, readTask(json, itself(world).id));
      // `keepTask` gives back either the kept task or the reason for refusing it, and only the
      // type tells them apart.
      if (typeof task === 'string') return refuse(400, task);
      // With `hasLooseTasks` the schedule is on only if `activated` is the number 1. Otherwise
      // this handler leaves `isOn` as `keepTask` gave it.
      if (world.hasLooseTasks) task.isOn = json.activated === 1;
      return ok(task.id);
    },

    'PUT /task/canEdit': ({ world, json }) => {
      const task = findTask(world, json.taskId);
      // A running task gives ok with false, which is an answer and not a refusal; only an unknown
      // id is refused.
      return task ? ok(!isRunning(world, task)) : refuse(400, 'No such task');
    },

    'POST /task/activeTask': ({ world, json }) => turn(world, json.taskId, true),
    'PUT /task/inActiveTask': ({ world, json }) => turn(world, json.taskId, false),

    'DELETE /task/delTask': ({ world, json }) => {
      const why = removeTasks(world, [json.taskId]);
      return why ? refuse(400, why) : ok(null, 'The task is deleted');
    },

    // How many tasks use one of the plans.
    'PUT /task/editInfluenceTask': ({ world, json }) => {
      // Tasks are counted, not jobs: one with two jobs on the asked plans counts once. An empty
      // list gives 0.
      const asked = (json as { planId: string }[]).map(({ planId }) => planId);
      return ok(
        tasksOf(world, itself(world)).filter(({ jobs }) =>
          jobs.some(({ planId }) => asked.includes(planId)),
        ).length,
      );
    },
  },
};
