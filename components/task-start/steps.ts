import { START_CONFIRMATION_CODES } from '@/api/clean';
import { dataOf } from '@/components/page/answers';
import { hasNoAnswer } from '@/lib/http';
import { logFailure } from '@/lib/log';
import { pause } from '@/lib/pause';
import {
  buildReachabilityConfirmMessage,
  type MessageLineDescriptor,
  type ReachabilityQuestion,
} from './confirm-message';
import type { StartJob, StartOptions, TaskStart } from './start';

/*
 * The steps from a press on "start" to a robot that works. Each screen puts them together and asks
 * what it has to ask between them; they show nothing themselves and never throw. A `failure` is for
 * `tellFailure`, which knows whether the user has heard of it.
 */

const LOG = '[task-start]';

export type TaskStartEntryResult =
  | { status: 'ready' | 'cancelled' }
  /** The robot ends its task. The user presses start again once it has. */
  | { status: 'stop_requested' }
  | { status: 'stop_failed'; failure: unknown };

/** A running task ends first, if the user agrees. */
export async function ensureTaskStartEntry(
  start: TaskStart,
  confirm: () => Promise<boolean>,
): Promise<TaskStartEntryResult> {
  if (!start.isBusy()) return { status: 'ready' };
  try {
    if (!(await confirm())) return { status: 'cancelled' };
    await dataOf(start.endTask());
    return { status: 'stop_requested' };
  } catch (failure) {
    logFailure(LOG, failure);
    return { status: 'stop_failed', failure };
  }
}

export type ReachabilityCheckResult =
  /** The lines are what the user is asked before the start. */
  { allowed: true; messageLines: MessageLineDescriptor[] } | { allowed: false; failure: unknown };

/** Whether the robot can get to the job. */
export async function checkPlanReachabilityBeforeStart(
  start: TaskStart,
  job: StartJob,
  question: Omit<ReachabilityQuestion, 'message'>,
): Promise<ReachabilityCheckResult> {
  try {
    const request = start.reach(job);
    await dataOf(request);
    const { message } = await request;
    return {
      allowed: true,
      messageLines: buildReachabilityConfirmMessage({ ...question, message }),
    };
  } catch (failure) {
    logFailure(LOG, failure);
    return { allowed: false, failure };
  }
}

export type PlanStartResult =
  /** With the backend's words, or "". */
  | { started: true; message: string }
  /** The robot has to reach its charging point first: the message asks whether it shall. */
  | { started: false; requireReachChargePointConfirm: true; message: string }
  | { started: false; requireReachChargePointConfirm: false; failure: unknown };

/** Within this time a robot reports a task that it has begun, in ms. */
const REPORT_TIME = 5000;
const LOOK_INTERVAL = 250;
/** Its reports may be missing, and the app is covered while it drives. */
const ASK_INTERVAL = 3000;

/** Whether the robot, or its server, tells of a task before `end` comes. */
async function begins(start: TaskStart, end: Promise<unknown>) {
  let isOver = false;
  end.then(() => {
    isOver = true;
  });
  const timer = setInterval(start.renew, ASK_INTERVAL);
  while (!isOver && !start.isBusy()) await Promise.race([end, pause(LOOK_INTERVAL)]);
  clearInterval(timer);
  return !isOver;
}

async function send(
  start: TaskStart,
  job: StartJob,
  options: StartOptions,
): Promise<PlanStartResult> {
  try {
    const request = start.start(job, options);
    const data = await dataOf(request);
    const message = (await request).message || '';
    if (!START_CONFIRMATION_CODES.includes(data)) return { started: true, message };
    return { started: false, requireReachChargePointConfirm: true, message };
  } catch (failure) {
    logFailure(LOG, failure);
    // Only the answer may have been lost.
    if (hasNoAnswer(failure) && (await begins(start, pause(REPORT_TIME)))) {
      return { started: true, message: '' };
    }
    return { started: false, requireReachChargePointConfirm: false, failure };
  }
}

export async function submitPlanStartTask(
  start: TaskStart,
  job: StartJob,
  options: StartOptions = {},
): Promise<PlanStartResult> {
  const wasBusy = start.isBusy();
  const answer = send(start, job, options);
  // Whoever sees the robot set off may want to stop it, however late it answers.
  if (!wasBusy && (await begins(start, answer))) return { started: true, message: '' };
  return answer;
}
