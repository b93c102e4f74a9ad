/*
 * Lists, edits, removes and starts cleaning tasks, and keeps new ones. The form requests work on
 * the flat fields of `item`, while `/task/task` goes through the records of `task-record`.
 * Refusals made by the task helpers are passed on as the reason they give.
 */
import type { CleanTaskItem } from '@/api/clean';
import type { Family } from '../family';
import { jobList, jobRecord, readTask, taskRecord } from '../task-record';
import { startTask } from '../task-start';
import { ok, refuse } from '../wire';
import type { User } from '../world/people';
import { isRunning, keepTask, removeTasks, type Task, tasksOf } from '../world/tasks';

/**
 * Times are cut to hours and minutes: 08:30:00 becomes 08:30, and with an end of 09:15:00 `time`
 * reads 08:30-09:15.
 */
const item = (task: Task): CleanTaskItem => {
  const [start, end] = [task.start.slice(0, 5), task.end.slice(0, 5)];
  return {
    id: task.id,
    name: task.name,
    start,
    end,
    time: `${start}-${end}`,
    daySpan: task.daySpan,
    status: task.isOn ? 1 : 0,
    scheType: task.schedule,
    scheDate: task.days,
    mode: task.gear.mode,
    modeType: task.gear.level,
    carpetType: task.carpet,
    repeat: task.repetition,
  };
};

export const tasks: Family<User> = {
  signedIn: {
    // All tasks, whatever page is asked for.
    'POST /clean/list': ({ world, form }) => {
      const robot = world.robots.find(({ id }) => id === form.id);
      return robot ? ok(tasksOf(world, robot).map(item)) : refuse(400, 'No such robot');
    },

    // The switch alone, or all but the switch.
    'POST /clean/update': ({ world, form, headers }) => {
      const task = world.tasks.find(({ id }) => id === form.id);
      // The headers name the robot: another robot's task is refused just like an unknown one.
      if (!task || task.robotId !== headers['robot-id']) return refuse(400, 'No such task');
      // This comes before the check for a running task, so the switch can be turned at any time
      // while the other fields cannot be changed during a run. Every value but '0' turns the task
      // on.
      if (form.status !== undefined) {
        task.isOn = form.status !== '0';
        return ok();
      }
      if (isRunning(world, task)) return refuse(400, 'The task is running');
      // Changed in place, so the id, the robot and the switch stay. Form values are text, hence
      // the `Number` calls. The carpet alone falls back on its stored value; the form has to carry
      // the other fields.
      Object.assign(task, {
        name: form.name,
        start: form.start,
        end: form.end,
        daySpan: Number(form.daySpan),
        repetition: Number(form.repet),
        schedule: Number(form.sche_type),
        days: form.sche_date,
        gear: { mode: Number(form.mode), level: Number(form.mode_type) },
        carpet: Number(form.carpetType ?? task.carpet),
      });
      return ok();
    },

    'POST /clean/remove': ({ world, form }) => {
      // Several ids come in one field, parted by commas. What comes back is the reason for a
      // refusal, or nothing when the tasks are gone.
      const why = removeTasks(world, form.id?.split(',') ?? []);
      return why ? refuse(400, why) : ok();
    },

    'POST /clean/default/start': ({ world, form }) => {
      const robot = world.robots.find(({ id }) => id === form.id);
      // `startTask` makes the whole answer itself, so it is not wrapped in `ok`.
      return robot ? startTask(world, robot, form) : refuse(400, 'No such robot');
    },

    'GET /task/task': ({ world, query }) => {
      const task = world.tasks.find(({ id }) => id === query.taskId);
      if (!task) return refuse(400, 'No such task');
      return ok({
        ...taskRecord(task),
        carpetType: task.carpet,
        jobList: jobList(world, task, (job) => {
          // `cleanParameter` is JSON text inside the JSON answer, so the reader has to parse it a
          // second time.
          const { fields, plan, parameters } = jobRecord(world, task, job);
          return { ...fields, type: plan?.type, cleanParameter: JSON.stringify(parameters) };
        }),
      });
    },

    // With an id in place of the stored one.
    'POST /task/task': ({ world, json }) => {
      // A string is the reason why the task was not kept; otherwise it is the task, whose id is
      // the answer.
      const task = keepTask(world, readTask(json, json.robotId));
      return typeof task === 'string' ? refuse(400, task) : ok(task.id);
    },
  },
};
