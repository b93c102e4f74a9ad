import { TASK_MODE } from '@/config/robot-states';
import { lengthOf } from './maps';
import type { Part, World } from './part';
import { areaOf, isArea, PATH_WIDTH, type Plan, plans, runningPlan, taskName } from './plans';
import { type Robot, STATE, TASK_SECONDS } from './robots';
import { runningTask } from './tasks';

type Outcome = 'finished' | 'canceled' | 'failed';

export interface RunJob {
  id: string;
  /** As it was then. */
  plan: Plan;
  outcome: Outcome;
  /** Completed cycles. */
  cycles: number;
  /** Part of the plan that was covered, 0 to 1. */
  covered: number;
}

/** A task that a robot has worked on. Both servers make their reports from it. */
export interface Run {
  id: string;
  robotId: string;
  /** The task's. */
  name: string;
  operator: string;
  /** A `TASK_MODE`. */
  mode: number;
  /** Milliseconds. */
  start: number;
  end: number;
  outcome: Outcome;
  /** Planned cycles. */
  cycles: number;
  jobs: RunJob[];
}

interface Runs {
  /** The newest first. */
  runs: Run[];
  /** What robots are working on, as it last was. */
  work: Map<Robot, Omit<EndedTask, 'outcome'>>;
}

declare module './part' {
  interface World extends Runs {}
}

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const AREA_PER_MINUTE = 8; // m²

/** What a m² takes, by the task mode. */
const ENERGY: Record<number, number> = { 2: 6, 3: 9, 4: 3, 5: 12 }; // Wh
const WATER: Record<number, number> = { 3: 25, 5: 30 }; // mL

const PAST_TASKS = [
  { name: 'Morning round', planIds: ['501', '502', '503'] },
  { name: 'Evening round', planIds: ['501', '502'] },
  { name: '50% Büro & Co + 1', planIds: ['503'] },
];

const outcomeOf = (i: number): Outcome => {
  if (i % 7 === 3) return 'canceled';
  return i % 11 === 5 ? 'failed' : 'finished';
};

/** Jobs of a run that didn't finish are done up to the last one. */
const jobsOf = (runId: string, done: Plan[], outcome: Outcome, cycles: number): RunJob[] =>
  done.map((plan, i) => {
    const isLast = i === done.length - 1 && outcome !== 'finished';
    return {
      id: `${runId}+${i + 1}`,
      plan,
      outcome: isLast ? outcome : 'finished',
      cycles: isLast ? cycles - 1 : cycles,
      covered: isLast ? 0.4 : 0.96 - 0.07 * (i % 3),
    };
  });

/** So many runs of a robot up to today, in the given modes by turns. */
function pastRuns(robotId: string, count: number, modes: number[]): Run[] {
  const known = plans.begin().plans;
  return Array.from({ length: count }, (_, i) => {
    const id = String(Number(robotId) * 10_000 + count - i);
    const { name, planIds } = PAST_TASKS[i % PAST_TASKS.length]!;
    const done = planIds.map((planId) => known.find((plan) => plan.id === planId)!);
    const outcome = outcomeOf(i);
    const cycles = i % 4 === 1 ? 2 : 1;
    const jobs = jobsOf(id, done, outcome, cycles);
    const start = Date.now() - (2 + 17 * i) * HOUR;
    const run = { id, robotId, name, operator: 'demo', mode: modes[i % modes.length]!, start };
    const minutes = areasOf({ jobs, cycles }).cleaned / AREA_PER_MINUTE;
    return { ...run, end: start + Math.ceil(minutes * 1.2) * MINUTE, outcome, cycles, jobs };
  });
}

/**
 * Gives a run twelve jobs, two of them with the same id, as robots do. The last one was canceled in its
 * third cycle: no two figures of the run are the same.
 */
function lengthen(run: Run) {
  const done = Array.from({ length: 12 }, (_, i) => run.jobs[i % run.jobs.length]!.plan);
  Object.assign(run, { outcome: 'canceled', cycles: 3 });
  run.jobs = jobsOf(run.id, done, run.outcome, run.cycles);
  run.jobs[5]!.id = run.jobs[4]!.id;
}

const { VACUUMING, SCRUBBING, DUST_MOP, SCRUB_AND_VACUUM } = TASK_MODE;

export const runs: Part<Runs> = {
  begin: () => ({
    runs: [
      ...pastRuns('101', 45, [SCRUBBING, SCRUBBING, VACUUMING, DUST_MOP]),
      ...pastRuns('102', 20, [SCRUB_AND_VACUUM, SCRUBBING, VACUUMING, DUST_MOP]),
    ],
    work: new Map(),
  }),
  scenes: {
    /** The last task of the robot of "demo" had twelve jobs, and was canceled. */
    'long-run': ({ runs }) => lengthen(runs[0]!),
    /** The same, and before it the robot has worked on 999 others. */
    'many-runs': (world) => {
      world.runs = pastRuns('101', 1000, [SCRUBBING]);
      lengthen(world.runs[0]!);
    },
  },
  pass(world) {
    for (const robot of world.robots) {
      const work = workOf(world, robot);
      const last = world.work.get(robot);
      if (work) world.work.set(robot, work);
      else if (last) {
        world.work.delete(robot);
        // Only a task that was done sends the robot home by itself.
        const isDone = robot.state === STATE.returning;
        const seconds = isDone ? TASK_SECONDS : last.seconds;
        addRun(world, robot, { ...last, seconds, outcome: isDone ? 'finished' : 'canceled' });
      }
    }
  },
};

/** The plans of the running task up to the one that the robot is at; nothing without a task. */
function workOf(world: World, robot: Robot): Omit<EndedTask, 'outcome'> | undefined {
  const { taskSeconds: seconds, gear } = robot;
  const plan = runningPlan(world, robot);
  if (seconds === undefined || !plan) return;
  const task = runningTask(world, robot);
  const planIds = task?.jobs.map(({ planId }) => planId) ?? [];
  const done = planIds.slice(0, planIds.indexOf(plan.id));
  return {
    name: taskName(world, robot) ?? plan.name,
    plans: [...world.plans.filter(({ id }) => done.includes(id)), plan],
    mode: gear?.mode ?? task?.gear.mode ?? SCRUBBING,
    seconds,
  };
}

interface EndedTask {
  /** The task's. */
  name: string;
  plans: Plan[];
  mode: number;
  /** How long it took. */
  seconds: number;
  outcome: Outcome;
}

/** Puts a task that has just ended among the robot's past runs. */
function addRun(world: World, robot: Robot, task: EndedTask) {
  const { seconds, outcome, plans: done, ...rest } = task;
  const id = String(Math.max(0, ...world.runs.map((run) => Number(run.id))) + 1);
  const end = Date.now();
  const operator = world.users.find(({ openid }) => openid === robot.userOpenid)?.username ?? '';
  const jobs = jobsOf(id, structuredClone(done), outcome, 1);
  const start = end - seconds * 1000;
  world.runs.unshift({
    id,
    robotId: robot.id,
    operator,
    ...rest,
    start,
    end,
    outcome,
    cycles: 1,
    jobs,
  });
}

/** m². */
export const plannedAreaOf = ({ plan }: Pick<RunJob, 'plan'>) =>
  // A line is not closed: its way back doesn't count.
  isArea(plan) ? areaOf(plan) : lineLength(plan) * PATH_WIDTH;

function lineLength({ vertices }: Plan) {
  const [first, last] = [vertices[0], vertices.at(-1)];
  return first && last ? lengthOf(vertices) - Math.hypot(first.x - last.x, first.y - last.y) : 0;
}

const sum = (jobs: RunJob[], of: (job: RunJob) => number) =>
  jobs.reduce((total, job) => total + of(job), 0);

const coveredAreaOf = (job: RunJob) => plannedAreaOf(job) * job.covered;

function areasOf({ jobs, cycles }: Pick<Run, 'jobs' | 'cycles'>) {
  return {
    /** All cycles together, as `cleaned`. */
    planned: sum(jobs, plannedAreaOf) * cycles,
    cleaned: sum(jobs, (job) => coveredAreaOf(job) * Math.max(1, job.cycles)),
    covered: sum(jobs, coveredAreaOf),
    uncovered: sum(jobs, (job) => plannedAreaOf(job) - coveredAreaOf(job)),
  };
}

/** Both servers send their figures with two decimals. */
export const rounded = (value: number) => Math.round(value * 100) / 100;

/** What both servers tell of a run: m², minutes, Wh and mL. */
export function figuresOf(run: Run) {
  const { planned, cleaned, covered, uncovered } = areasOf(run);
  const minutes = (run.end - run.start) / MINUTE;
  const cleaningMinutes = minutes / 1.2;
  return {
    planned: rounded(planned),
    cleaned: rounded(cleaned),
    covered: rounded(covered),
    uncovered: rounded(uncovered),
    minutes: rounded(minutes),
    cleaningMinutes: rounded(cleaningMinutes),
    /** Completed cycles of the whole task. */
    cycles: Math.min(run.cycles, ...run.jobs.map((job) => job.cycles)),
    /** With all its digits. */
    percent: (cleaned / planned) * 100 || 0,
    /** m² an hour. */
    efficiency: rounded(cleaningMinutes && cleaned / (cleaningMinutes / 60)),
    energy: rounded(cleaned * (ENERGY[run.mode] ?? 0)),
    water: rounded(cleaned * (WATER[run.mode] ?? 0)),
  };
}

export const runsOf = ({ runs }: World, robotId?: string) =>
  runs.filter((run) => run.robotId === robotId);
