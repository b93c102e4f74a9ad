/*
 * Translates tasks between the world's form and the records that travel to and from the servers.
 * On the way out, taskRecord, jobList and jobRecord give the common parts, from which a server can
 * put together its own answer. On the way in, readTask makes a world task of a record with its
 * jobs. It leaves out isOn, so the caller has to settle whether the task is on.
 */
import type { StoredTaskJob, TaskRecord } from '@/api/task';
import { findMap } from './world/maps';
import type { World } from './world/part';
import type { Task, TaskJob } from './world/tasks';

/** The fields of a task that both the fleet server and the robot send. */
export const taskRecord = (task: Task) => ({
  taskId: task.id,
  taskCode: task.name,
  repetition: task.repetition,
  arrangeCode: task.schedule,
  arrangeTime: task.days,
  taskMode: task.gear.mode,
  cleanIntensity: task.gear.level,
  startTime: task.start,
  endTime: task.end,
  daySpan: task.daySpan,
  activated: task.isOn ? 1 : 0,
  robotId: task.robotId,
});

/** The jobs of a task, each as `write` makes it. */
export function jobList<T>(world: World, { jobs }: Task, write: (job: TaskJob) => T): T[] {
  // map makes a new array, so reversing it leaves the task's own order alone. A client can still
  // restore the order by serialNum, which jobRecord takes from task.jobs; for that the job must be
  // the very object in the task, not a copy.
  const list = jobs.map(write);
  return world.hasLooseTasks ? list.reverse() : list;
}

/** The fields of a job that both send, and its parameters. */
export function jobRecord(world: World, task: Task, job: TaskJob) {
  // When no plan has this id, the plan's name, map and type are undefined, and JSON leaves them
  // out.
  const plan = world.plans.find(({ id }) => id === job.planId);
  return {
    plan,
    parameters: {
      jobMode: job.gear.mode,
      jobIntensity: job.gear.level,
      maxVelocity: job.speed,
      jobId: job.id,
    },
    fields: {
      jobId: job.id,
      taskId: task.id,
      serialNum: task.jobs.indexOf(job) + 1,
      planId: job.planId,
      planName: plan?.name,
      mapId: plan?.mapId,
      mapName: plan && findMap(world, plan.mapId)?.name,
      jobType: plan?.type,
      repetition: job.repetition,
    },
  };
}

/** A task as both are sent it. */
export function readTask(record: TaskRecord, robotId: string): Omit<Task, 'isOn'> {
  const gear = { mode: Number(record.taskMode), level: Number(record.cleanIntensity) };
  return {
    id: record.taskId ?? '',
    robotId,
    name: record.taskCode ?? '',
    start: record.startTime ?? '',
    end: record.endTime ?? '',
    daySpan: record.daySpan ?? 0,
    repetition: record.repetition ?? 1,
    schedule: record.arrangeCode ?? 0,
    days: record.arrangeTime ?? '',
    gear,
    carpet: record.carpetType ?? 0,
    jobs: (record.jobList ?? []).map((job) => readJob(job, gear)),
  };
}

function readJob(
  { jobId, planId, repetition, cleanParameterVo }: StoredTaskJob,
  gear: Task['gear'],
) {
  // A job's own parameters win over the task's gear, one by one: with mode 2 and level 2 on the
  // task, a job that holds only jobMode 4 gets mode 4 and level 2.
  const own = cleanParameterVo as Partial<Record<string, number>> | null | undefined;
  return {
    id: String(jobId ?? own?.jobId ?? ''),
    planId: String(planId),
    repetition: Number(repetition),
    gear: { mode: own?.jobMode ?? gear.mode, level: own?.jobIntensity ?? gear.level },
    speed: own?.maxVelocity ?? 0.6,
  };
}
