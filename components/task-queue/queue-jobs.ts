import {
  type CleanParameter,
  inRunOrder,
  type StoredTaskJob,
  type TaskJob,
  type TaskQueueSaveRequest,
  type TaskRecord,
} from '@/api/task';
import { type ListItem, mergeLists } from '@/components/map-edit/merge-lists';
import { TASK_MODE } from '@/config/robot-states';
import { logFailure } from '@/lib/log';
import { numberOr, textOf, wordsOf } from '@/lib/values';
import type { TextKey } from '@/locales';
import type { PlanningDto } from '@/src/skiav1/converters/types';
import { createClientId } from '@/src/skiav1/graphics/ids';
import { isRecord } from '@/stores/locale/readers';

/** One job of the queue while it is edited. */
export interface QueueJobDraft {
  /** Unique within the queue. */
  jobId: string;
  /** "" while the task has never been saved. */
  taskId: string;
  /** Place in the whole queue, from 1. */
  serialNum: number;
  planId: string;
  planName: string;
  /** A `PLAN_TYPE`. */
  planType: number;
  mapId: string;
  mapName: string;
  repetition: number;
  cleanParameterVo: CleanParameter;
  /** As it was stored; nothing for a new one. */
  sourceJob: StoredTaskJob | undefined;
}

/** What jobs take from their task, unless they have their own. */
export interface QueueTask {
  taskId: string;
  taskMode: number;
  taskLevel: number;
  /** The highest speed of a job, m/s. */
  maxSpeed: number;
}

export const queueTaskOf = (
  record: TaskRecord | null,
  taskId: string,
  maxSpeed: number,
): QueueTask => ({
  taskId,
  taskMode: numberOr(record?.taskMode, 1),
  taskLevel: numberOr(record?.cleanIntensity, 1),
  maxSpeed,
});

/** Where the stored jobs of a mode have what the other mode names differently. */
export interface JobSpelling {
  planTypeOf(job: StoredTaskJob): unknown;
  parametersOf(job: StoredTaskJob): unknown;
}

export const robotJobs: JobSpelling = {
  planTypeOf: ({ planType }) => planType,
  parametersOf: ({ cleanParameterVo }) => cleanParameterVo,
};

export const cloudJobs: JobSpelling = {
  planTypeOf: ({ type }) => type,
  parametersOf: ({ cleanParameter, cleanParameterVo }) =>
    readJson(textOf(cleanParameter)) || cleanParameterVo,
};

function readJson(text: string): unknown {
  if (!text) return null;
  try {
    return JSON.parse(text);
  } catch (error) {
    logFailure('[task-queue] unreadable parameters of a job', error);
    return null;
  }
}

/** The queue of a stored task. */
export function readQueue(jobs: unknown, task: QueueTask, spelling: JobSpelling): QueueJobDraft[] {
  const stored = inRunOrder(jobs).filter(isRecord);
  return syncQueueSerialNumbers(stored.map((job) => readJob(job, task, spelling)));
}

/**
 * The queue of a new task whose timing has changed since. What its jobs had from the task, they take
 * anew; in a custom task they keep their modes.
 */
export const readLeftQueue = (left: TaskRecord, task: QueueTask, spelling: JobSpelling) =>
  readQueue(left.jobList, task, spelling).map((job): QueueJobDraft => {
    const { jobMode, jobIntensity } = job.cleanParameterVo;
    const isOther = jobMode !== task.taskMode;
    if (isOther && canEditJobMode(task.taskMode)) return job;
    const follows = isOther || jobIntensity === numberOr(left.cleanIntensity, 1);
    const gear = { jobMode: task.taskMode, ...(follows && { jobIntensity: task.taskLevel }) };
    return { ...job, cleanParameterVo: { ...job.cleanParameterVo, ...gear } };
  });

function readJob(job: StoredTaskJob, task: QueueTask, spelling: JobSpelling): QueueJobDraft {
  const text = (value: unknown) => wordsOf(value).trim();
  const planId = text(job.planId);
  const jobId = text(job.jobId) || createClientId(`${planId}_`);
  const parameters = spelling.parametersOf(job);
  const stored: Record<string, unknown> = isRecord(parameters) ? parameters : {};
  return {
    jobId,
    taskId: task.taskId,
    serialNum: 0,
    planId,
    planName: text(job.planName),
    planType: numberOr(spelling.planTypeOf(job), numberOr(job.jobType, 0)),
    mapId: text(job.mapId),
    mapName: text(job.mapName),
    repetition: Math.max(1, numberOr(job.repetition, 1)),
    cleanParameterVo: {
      ...stored,
      jobMode: numberOr(stored.jobMode, task.taskMode),
      jobIntensity: numberOr(stored.jobIntensity, task.taskLevel),
      maxVelocity: numberOr(stored.maxVelocity, task.maxSpeed),
      jobId,
    },
    sourceJob: job,
  };
}

/** The plans of a map, with their ids as jobs have them. One without an id can be no job. */
export const readPlans = (plans: readonly PlanningDto[]): PlanningDto[] =>
  plans
    .map((plan) => ({ ...plan, planId: wordsOf(plan.planId), mapId: wordsOf(plan.mapId) }))
    .filter(({ planId }) => planId);

/** A new job; it gets its number with its place in the queue. */
export function createQueueJobDraftFromPlan(
  plan: Pick<PlanningDto, 'planId' | 'planName' | 'planType' | 'mapId' | 'mapInfo'> & {
    mapName?: string;
  },
  { taskId, taskMode, taskLevel, maxSpeed }: QueueTask,
): QueueJobDraft {
  const { planId, planName, planType, mapId } = plan;
  const mapName = plan.mapName || plan.mapInfo?.name || '';
  const jobId = createClientId(`draft_job_${planId}_`);
  return {
    jobId,
    taskId,
    serialNum: 0,
    planId,
    planName,
    planType,
    mapId,
    mapName,
    repetition: 1,
    cleanParameterVo: { jobMode: taskMode, jobIntensity: taskLevel, maxVelocity: maxSpeed, jobId },
    sourceJob: undefined,
  };
}

/** A job that keeps its number stays the same record: its row is not drawn anew. */
export const syncQueueSerialNumbers = (queue: readonly QueueJobDraft[]): QueueJobDraft[] =>
  queue.map((job, i) => (job.serialNum === i + 1 ? job : { ...job, serialNum: i + 1 }));

export function moveArrayItem<T>(list: readonly T[], from: number, to: number): T[] {
  const moved = [...list];
  moved.splice(to, 0, ...moved.splice(from, 1));
  return moved;
}

/** "" when neither the maps nor the jobs have a name for it. */
export const resolveCurrentMapName = (
  mapId: string,
  maps: readonly { id: string; name?: string }[],
  queue: readonly QueueJobDraft[],
): string =>
  (mapId &&
    (maps.find(({ id }) => id === mapId)?.name ||
      queue.find((job) => job.mapId === mapId)?.mapName)) ||
  '';

/** m/s */
const [SPEED_MIN, SPEED_STEP, DEFAULT_SPEED_MAX] = [0.3, 0.1, 0.8];

/** The highest speed of a job, from the robot's own highest one (0 or nothing when it tells none). */
export const resolveSpeedUpperBound = (robotMaximum?: number) =>
  Math.max(SPEED_MIN, robotMaximum || DEFAULT_SPEED_MAX);

export function stepSpeed(speed: number, step: 'increase' | 'decrease', maxSpeed: number) {
  const next = speed + (step === 'increase' ? SPEED_STEP : -SPEED_STEP);
  return Math.min(maxSpeed, Math.max(SPEED_MIN, Math.round(next * 10) / 10));
}

/** Only in a custom task each job has a mode of its own. */
export const canEditJobMode = (taskMode: number) => taskMode === TASK_MODE.CUSTOMIZATION;

const SCRUBBING_MODES: readonly number[] = [TASK_MODE.SCRUBBING, TASK_MODE.SCRUB_AND_VACUUM];
const JOB_MODES: readonly number[] = [...SCRUBBING_MODES, TASK_MODE.VACUUMING, TASK_MODE.DUST_MOP];

/** What keeps a queue from being saved: the first thing in its order, or nothing. */
export function findQueueProblem(
  taskMode: number,
  queue: readonly QueueJobDraft[],
): TextKey | undefined {
  if (!canEditJobMode(taskMode)) return;
  let [scrubs, mops] = [false, false];
  for (const { jobMode, jobIntensity } of queue.map((job) => job.cleanParameterVo)) {
    if (!JOB_MODES.includes(jobMode) || ![1, 2].includes(jobIntensity)) {
      return 't_please_select_task_mode_and_clean_intensity';
    }
    scrubs ||= SCRUBBING_MODES.includes(jobMode);
    mops ||= jobMode === TASK_MODE.DUST_MOP;
    if (scrubs && mops) return 't_task_cant_use_wash_floor_and_dust_push';
  }
}

/** The whole task, as the robot stores it. */
export const buildTaskQueueSavePayload = (record: TaskRecord, queue: readonly QueueJobDraft[]) => ({
  ...record,
  jobList: syncQueueSerialNumbers(queue).map(writeJob),
});

/** Known by its plan: a backend may give a job another id with each save. */
const named = (queue: readonly QueueJobDraft[]) =>
  queue.map((job, i) => {
    const earlier = queue.slice(0, i).filter(({ planId }) => planId === job.planId);
    return { ...job, serialNum: 0, id: `${job.planId} ${earlier.length}` };
  });

/**
 * The queue as it is saved: as it is `stored` by now, with what its user has changed. `former`: as he
 * opened it, and each time that it went out without an answer. `stored` is empty for a new task.
 */
export function updateQueue(
  queue: readonly QueueJobDraft[],
  former: readonly (readonly QueueJobDraft[])[],
  stored: readonly QueueJobDraft[],
): readonly QueueJobDraft[] {
  if (stored.length === 0) return queue;
  const mine = named(queue);
  const before = former.map(named);
  const order = mine.map(({ id }) => id);
  const { kept } = mergeLists({
    theirs: named(stored),
    mine,
    former: before,
    deleted: before.flat().filter(({ id }) => !order.includes(id)),
  });
  const merged = named(kept).map((job) => ({
    ...job,
    cleanParameterVo: { ...job.cleanParameterVo, jobId: job.jobId },
  }));
  const isMoved = before.some((list) => {
    const ids = list.map(({ id }) => id);
    const unmoved = ids.filter((id) => order.includes(id));
    return `${unmoved.concat(order.filter((id) => !ids.includes(id)))}` !== `${order}`;
  });
  if (!isMoved) return merged;
  const placeOf = ({ id }: ListItem) => (order.includes(id) ? order.indexOf(id) : order.length);
  return merged.sort((a, b) => placeOf(a) - placeOf(b));
}

function writeJob(job: QueueJobDraft): Omit<TaskJob, 'cleanParameter'> {
  const source = job.sourceJob ?? {};
  const kept = <T>(value: unknown) => (value ?? null) as T | null;
  return {
    ...source,
    jobId: job.jobId,
    jobCode: textOf(source.jobCode).trim(),
    reportId: kept(source.reportId),
    taskId: job.taskId,
    serialNum: job.serialNum,
    planId: job.planId,
    planName: job.planName,
    mapId: job.mapId,
    mapName: job.mapName,
    robotId: kept(source.robotId),
    jobType: job.planType,
    issuedBy: textOf(source.issuedBy).trim(),
    startTime: kept(source.startTime),
    endTime: kept(source.endTime),
    repetition: job.repetition,
    finishedCycles: kept(source.finishedCycles),
    jobPoints: textOf(source.jobPoints).trim(),
    jobDesc: kept(source.jobDesc),
    status: numberOr(source.status, 0),
    deleted: numberOr(source.deleted, 0),
    listJobPoint: Array.isArray(source.listJobPoint) ? source.listJobPoint : [],
    remainingRegion: kept(source.remainingRegion),
    remainingRegionPoints: kept(source.remainingRegionPoints),
    jobArea: numberOr(source.jobArea, 0),
    coverArea: numberOr(source.coverArea, 0),
    uncoveredArea: numberOr(source.uncoveredArea, 0),
    percentCoverArea: numberOr(source.percentCoverArea, 0),
    percentComplete: numberOr(source.percentComplete, 0),
    reservedField: kept(source.reservedField),
    jobReport: kept(source.jobReport),
    cleanParameterVo: job.cleanParameterVo,
    patrolJob: Boolean(source.patrolJob),
    regionalJob: Boolean(source.regionalJob),
    routeJob: Boolean(source.routeJob),
  };
}

/** What the fleet server takes; without a task's id it makes a new one. */
export const buildTaskQueueSaveRequest = (
  record: TaskRecord,
  queue: readonly QueueJobDraft[],
  { taskId, robotId }: { taskId?: string; robotId: string },
): TaskQueueSaveRequest => ({
  ...(taskId && { taskId }),
  arrangeCode: record.arrangeCode,
  arrangeTime: record.arrangeTime,
  cleanIntensity: record.cleanIntensity,
  endTime: record.endTime,
  repetition: record.repetition,
  startTime: record.startTime,
  taskCode: record.taskCode,
  taskMode: record.taskMode,
  daySpan: record.daySpan ?? null,
  carpetType: record.carpetType ?? null,
  robotId,
  jobList: queue.map(({ planId, repetition, cleanParameterVo }) => ({
    planId,
    repetition,
    cleanParameterVo,
  })),
});
