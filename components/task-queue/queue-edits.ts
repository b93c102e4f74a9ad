import type { CleanParameter } from '@/api/task';
import type { PlanningDto } from '@/src/skiav1/converters/types';
import {
  createQueueJobDraftFromPlan,
  moveArrayItem,
  type QueueJobDraft,
  type QueueTask,
  syncQueueSerialNumbers,
} from './queue-jobs';

/** What the user has before him. */
export interface QueueEdit {
  /** Numbered. */
  queue: QueueJobDraft[];
  /** The map that shows, "" for none. */
  mapId: string;
  /** The selected job, and the selected plan of the map; "" for none. */
  jobId: string;
  planId: string;
  /** The plans among which the user wants none selected. */
  withoutPlan?: readonly PlanningDto[];
}

/** A number sets how often the job runs its plan. */
export type RepetitionChange = 'less' | 'more' | number;

const findJob = ({ queue }: QueueEdit, jobId: string) => queue.find((job) => job.jobId === jobId);

const withRepetition = (edit: QueueEdit, jobId: string, repetition: number): QueueEdit => ({
  ...edit,
  queue:
    repetition > 0
      ? edit.queue.map((job) => (job.jobId === jobId ? { ...job, repetition } : job))
      : syncQueueSerialNumbers(edit.queue.filter((job) => job.jobId !== jobId)),
});

/** A job that runs no more leaves the queue. One that runs less hands its selection on. */
export function repeatJob(edit: QueueEdit, jobId: string, change: RepetitionChange): QueueEdit {
  const job = findJob(edit, jobId);
  if (!job) return edit;
  const repetition =
    typeof change === 'number' ? change : job.repetition + (change === 'more' ? 1 : -1);
  const next = withRepetition(edit, jobId, repetition);
  const losesSelection = jobId === edit.jobId && (change === 'less' || repetition <= 0);
  if (!losesSelection) return next;
  const other = edit.queue.find((each) => each.jobId !== jobId);
  return { ...next, jobId: other?.jobId ?? '' };
}

/** A plan that is in the queue already runs once more. */
export function addPlan(edit: QueueEdit, plan: PlanningDto, task: QueueTask): QueueEdit {
  const { planId } = plan;
  const queued = edit.queue.find((job) => job.planId === planId);
  if (queued) return { ...repeatJob(edit, queued.jobId, 'more'), jobId: queued.jobId, planId };
  const job = createQueueJobDraftFromPlan(plan, task);
  const queue = syncQueueSerialNumbers([...edit.queue, job]);
  return { ...edit, queue, jobId: job.jobId, planId };
}

export const moveJob = (edit: QueueEdit, from: number, to: number): QueueEdit => ({
  ...edit,
  queue: syncQueueSerialNumbers(moveArrayItem(edit.queue, from, to)),
});

export const setUpJob = (edit: QueueEdit, parameters: CleanParameter): QueueEdit => ({
  ...edit,
  queue: edit.queue.map((job) =>
    job.jobId === parameters.jobId ? { ...job, cleanParameterVo: parameters } : job,
  ),
});

export const selectPlan = (edit: QueueEdit, { planId }: PlanningDto): QueueEdit => ({
  ...edit,
  planId,
  jobId: edit.queue.find((job) => job.planId === planId)?.jobId ?? edit.jobId,
});

export const selectNothing = (edit: QueueEdit, plans: readonly PlanningDto[]): QueueEdit => ({
  ...edit,
  jobId: '',
  planId: '',
  withoutPlan: plans,
});

/** A press on the selected job takes the selection back. Else its map shows. */
export const pressJob = (
  edit: QueueEdit,
  { jobId, planId, mapId }: QueueJobDraft,
  plans: readonly PlanningDto[],
): QueueEdit =>
  jobId === edit.jobId
    ? selectNothing(edit, plans)
    : { ...edit, jobId, planId, mapId: mapId || edit.mapId };

export const chooseMap = (edit: QueueEdit, mapId: string): QueueEdit => ({
  ...edit,
  mapId,
  jobId: edit.queue.find((job) => job.mapId === mapId)?.jobId ?? edit.jobId,
});

/**
 * The selected one of the map's plans. One that the map lacks gives way to that of the selected job,
 * or to the first. `choosesFirst`: so does none, unless the user wants none of these.
 */
export function selectedPlanOf(
  edit: QueueEdit,
  plans: readonly PlanningDto[],
  choosesFirst: boolean,
): PlanningDto | undefined {
  const find = (id: string) => plans.find(({ planId }) => planId === id);
  const chosen = find(edit.planId);
  if (chosen) return chosen;
  if (!edit.planId && (!choosesFirst || edit.withoutPlan === plans)) return;
  const job = findJob(edit, edit.jobId);
  return job?.mapId === edit.mapId ? find(job.planId) : plans[0];
}
