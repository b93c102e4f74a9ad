import { keepItem } from './items';
import type { Part, World } from './part';
import { driveThrough } from './plans';
import { type Gear, type Robot, TASK_SECONDS, taskIdOf } from './robots';

export interface TaskJob {
  id: string;
  planId: string;
  repetition: number;
  gear: Gear;
  /** The highest, m/s. */
  speed: number;
}

/** Cleans plans one after the other, at times of its own. */
export interface Task {
  id: string;
  robotId: string;
  name: string;
  /** "HH:MM:SS" */
  start: string;
  end: string;
  /** 1: it ends on the day after its start. */
  daySpan: number;
  repetition: number;
  /** 0 once, 1 every day, 2 on dates, 3 on workdays, 4 on weekdays. */
  schedule: number;
  /** The dates or weekdays, joined by commas. */
  days: string;
  gear: Gear;
  /** What is cleaned: 0 hard ground, 1 and 2 carpets. */
  carpet: number;
  /** Its schedule is switched on. */
  isOn: boolean;
  jobs: TaskJob[];
}

interface Tasks {
  tasks: Task[];
  /** The robot keeps `activated` as it is sent it, and both servers list the last job of a task first. */
  hasLooseTasks: boolean;
}

declare module './part' {
  interface World extends Tasks {}
}

const SCRUB: Gear = { mode: 3, level: 1 };

const task = (id: string, robotId: string, name: string, start: string, planIds: string[]) => ({
  id,
  robotId,
  name,
  start: `${start}:00`,
  end: '23:00:00',
  daySpan: 0,
  repetition: 1,
  schedule: 1,
  days: '',
  gear: SCRUB,
  carpet: 0,
  isOn: true,
  jobs: planIds.map((planId, i) => ({
    id: `${id}-${i + 1}`,
    planId,
    repetition: 1,
    gear: SCRUB,
    speed: 0.6,
  })),
});

/** How a robot's time is shared out among the plans of a task, in order. */
const roundsOf = ({ jobs, repetition }: Task) =>
  Array.from({ length: repetition }, () =>
    jobs.flatMap((job) => Array.from({ length: job.repetition }, () => job)),
  ).flat();

export const tasks: Part<Tasks> = {
  begin: () => ({
    hasLooseTasks: false,
    tasks: [
      {
        ...task('T2', '101', 'Evening round', '18:30', ['501', '502']),
        end: '02:00:00',
        daySpan: 1,
        schedule: 4,
        days: '1,7',
        isOn: false,
      },
      task('T1', '101', 'Morning round', '07:30', ['501']),
      task('T3', '102', 'Morning round', '08:00', ['503']),
    ],
  }),

  scenes: {
    'loose-tasks': (world) => {
      world.hasLooseTasks = true;
    },
  },

  pass(world) {
    for (const robot of world.robots) {
      const { taskSeconds, job } = robot;
      const task = taskSeconds !== undefined && job && runningTask(world, robot);
      if (!task) continue;
      const rounds = roundsOf(task);
      const next = rounds[Math.floor((taskSeconds / TASK_SECONDS) * rounds.length)];
      const plan = world.plans.find(({ id }) => id === next?.planId);
      if (next && plan && plan.id !== job.planId) {
        driveThrough(world, robot, plan, next.gear.mode);
      }
    }
  },
};

export const runningTask = (world: World, robot: Robot) =>
  robot.taskSeconds === undefined
    ? undefined
    : world.tasks.find(({ id }) => id === taskIdOf(robot));

export const isRunning = (world: World, task: Task) =>
  world.robots.some((robot) => runningTask(world, robot) === task);

export const tasksOf = (world: World, robot: Robot) =>
  world.tasks.filter(({ robotId }) => robotId === robot.id);

/** A new one, whose id is "", is switched off; what is stored stays on or off. Gives why not, or the task. */
export function keepTask(world: World, task: Omit<Task, 'isOn'>): Task | string {
  const stored = world.tasks.find(({ id }) => id === task.id);
  if (task.id && !stored) return 'No such task';
  if (stored && isRunning(world, stored)) return 'The task is running';
  if (task.jobs.length === 0) return 'A task needs a plan';
  const isKnown = ({ planId }: TaskJob) => world.plans.some(({ id }) => id === planId);
  if (!task.jobs.every(isKnown)) return 'No such plan';
  const numbers = world.tasks.map(({ id }) => Number(id.slice(1)));
  const id = task.id || `T${Math.max(0, ...numbers) + 1}`;
  return keepItem(world.tasks, { ...task, id, isOn: stored?.isOn ?? false });
}

/** Gives why not, or nothing. */
export function removeTasks(world: World, ids: string[]) {
  const gone = world.tasks.filter(({ id }) => ids.includes(id));
  if (gone.length === 0) return 'No such task';
  if (gone.some((task) => isRunning(world, task))) return 'The task is running';
  world.tasks = world.tasks.filter((task) => !gone.includes(task));
}
