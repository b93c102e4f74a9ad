import { router } from 'expo-router';
import { useRef, useState } from 'react';
import { inRunOrder, type TaskRecord } from '@/api/task';
import { dataOf, Refusal, tellFailure } from '@/components/page/answers';
import { useAppCover } from '@/components/page/use-app-cover';
import type { Ask } from '@/components/shell/use-hand-over';
import { useInFront } from '@/components/shell/use-in-front';
import { useLeaveGuard } from '@/components/shell/use-leave-guard';
import { useRobotTaken } from '@/components/shell/use-robot-taken';
import { tellStart } from '@/components/task-start/tell-start';
import { useSubmitStart } from '@/components/task-start/use-submit-start';
import { logFailure } from '@/lib/log';
import { useSingleFlight } from '@/lib/use-single-flight';
import { numberOr, textOf, toSafeNumber, wordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { showAppSuccessToastV2, showAppWarningToastV2 } from '@/stores/feedback/toasts';
import { isRecord } from '@/stores/locale/readers';
import type { QueueMode, QueueRobot } from './mode';
import {
  findQueueProblem,
  type QueueJobDraft,
  queueTaskOf,
  readQueue,
  updateQueue,
} from './queue-jobs';
import { getTask, type LoadedQueue } from './use-queue-task';

type Queue = readonly QueueJobDraft[];

/** The id of a new task, or "" when the answer names none. */
const savedIdOf = (answer: unknown): string =>
  isRecord(answer)
    ? wordsOf(answer.taskId).trim() || wordsOf(answer.id).trim()
    : wordsOf(answer).trim();

/** What tells two tasks of one name apart. */
const marksOf = (
  { startTime, endTime, arrangeCode, arrangeTime }: TaskRecord,
  jobs: readonly { planId?: unknown }[] | null | undefined,
) => {
  const times = [startTime, endTime].map((time) => textOf(time).slice(0, 5));
  const plans = inRunOrder(jobs).map(({ planId }) => wordsOf(planId));
  return JSON.stringify([times, toSafeNumber(arrangeCode), textOf(arrangeTime), plans]);
};

/** A new task that was kept though its answer was lost, if any. May reject. */
async function findAdded(mode: QueueMode, robot: QueueRobot, record: TaskRecord, queue: Queue) {
  for (const taskId of await mode.findTasks(record.taskCode ?? '', robot)) {
    const task = await dataOf(mode.getTask(taskId));
    if (task && marksOf(task, task.jobList) === marksOf(record, queue)) return { ...task, taskId };
  }
}

/**
 * Saves the task with its queue and leads back to the list of tasks. A new one may start at once. Should
 * it not, the editor stays and saves it under its id from then on: it must not be added again, so no way
 * back leads to its timing editor any more.
 */
export function useFinish(
  mode: QueueMode,
  robot: QueueRobot,
  { record, maxSpeed }: LoadedQueue,
  storedId: string,
) {
  const { t } = useAppTranslation();
  const inFront = useInFront();
  const isNew = storedId === '';
  const [taskId, setTaskId] = useState(storedId);
  /** What was sent for a new task without an answer: it may be stored. */
  const [unanswered, setUnanswered] = useState<Queue>();
  /** Queues that the user knows, or may know, to be stored; at first the one that he has opened. */
  const former = useRef<Queue[]>([]);
  const [isLeaving, setLeaving] = useState(false);
  const [isSaving, setSaving] = useState(false);
  useAppCover(isSaving);
  const [submitStart, isStarting] = useSubmitStart();
  const isSending = isSaving || isStarting;

  async function leave() {
    setLeaving(true);
    if (await inFront()) router.dismissTo(mode.list);
  }

  /** Whether the robot has begun. */
  async function start(taskId: string) {
    const robotTask = mode.start(robot);
    const ask: Ask = async (question) => (await inFront()) && confirmAppAlert(question);
    let result = await submitStart(ask, robotTask, { taskId });
    if (!result.started && result.requireReachChargePointConfirm) {
      const message = result.message || 't_task_manage_charge_point_required_confirm';
      if (!(await ask({ message, onceSeen: true }))) return false;
      result = await submitStart(ask, robotTask, { taskId }, true);
    }
    tellStart(result);
    return result.started;
  }

  /** Whether the task can't be saved with the queue: then the user knows why. */
  function isWrong({ taskMode }: TaskRecord, queue: Queue) {
    const isEmpty = queue.length === 0;
    const problem = isEmpty ? 't_add_plan' : findQueueProblem(numberOr(taskMode, 1), queue);
    if (problem) showAppWarningToastV2(t(problem));
    return problem !== undefined;
  }

  const [finish, isBusy] = useSingleFlight(async (queue: Queue, opened: Queue) => {
    if (isWrong(record, queue)) return;
    if (!isNew && former.current.length === 0) former.current = [opened];
    let savedId = taskId;
    let isSent = false;
    setSaving(true);
    try {
      const added = unanswered && (await findAdded(mode, robot, record, unanswered));
      savedId ||= added?.taskId ?? '';
      // Somebody else may have changed it meanwhile.
      const task = added ?? (savedId ? await getTask(mode, savedId) : record);
      const of = queueTaskOf(task, savedId, maxSpeed);
      const stored = readQueue(task.jobList, of, mode.spelling);
      const jobs = updateQueue(queue, former.current, stored);
      if (isWrong(task, jobs)) return;
      isSent = true;
      const answer = await dataOf(
        mode.save(
          task,
          jobs.map((job) => ({ ...job, taskId: savedId })),
          { taskId: savedId, robot },
        ),
      );
      savedId ||= savedIdOf(answer);
      former.current = [queue];
      setUnanswered(undefined);
    } catch (error) {
      logFailure('[task-queue]', error);
      const isLost = isSent && !(error instanceof Refusal);
      if (isLost) former.current.push(queue);
      if (isSent) setUnanswered(isLost && !savedId ? queue : undefined);
      if (savedId) setTaskId(savedId);
      return tellFailure(error, 't_task_queue_save_failed');
    } finally {
      setSaving(false);
    }
    if (!isNew) {
      showAppSuccessToastV2(t('t_save_success'));
      return leave();
    }
    const { draftTaskInfo, clearDraftTaskInfo } = mode.drafts.getState();
    if (draftTaskInfo === record) clearDraftTaskInfo();
    setTaskId(savedId);
    const message = 't_task_saved_switched_off';
    if (!savedId) {
      showAppSuccessToastV2(t(message));
      return leave();
    }
    if (!(await inFront())) return;
    const starts = await confirmAppAlert({ title: 't_is_start_task', message, onceSeen: true });
    if (!starts || (await start(savedId))) await leave();
  });

  const isKept = isNew && (isBusy || taskId !== '' || unanswered !== undefined);
  const isTaken = useRobotTaken();
  useLeaveGuard(isSending || (isKept && !isLeaving), async () => {
    if (isTaken.current) return true;
    if (!isSending) leave();
    return false;
  });
  return { finish, isBusy, taskId };
}
