import { router } from 'expo-router';
import { useState } from 'react';
import type { TaskRecord } from '@/api/task';
import { dataOf, tellFailure } from '@/components/page/answers';
import { useInFront } from '@/components/shell/use-in-front';
import { useLeaveGuard } from '@/components/shell/use-leave-guard';
import { submitPlanStartTask } from '@/components/task-start/steps';
import { logFailure } from '@/lib/log';
import { useSingleFlight } from '@/lib/use-single-flight';
import { textOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { confirmAppAlert } from '@/stores/feedback/alert';
import {
  showAppErrorToastV2,
  showAppSuccessToastV2,
  showAppWarningToastV2,
} from '@/stores/feedback/toasts';
import { isRecord } from '@/stores/locale/readers';
import type { QueueMode, QueueRobot } from './mode';
import { findQueueProblem, type QueueJobDraft, queueTaskOf } from './queue-jobs';

/** The id of a new task, or "" when the answer names none. */
function savedIdOf(answer: unknown): string {
  if (!isRecord(answer)) return textOf(answer).trim();
  return textOf(answer.taskId).trim() || textOf(answer.id).trim();
}

/**
 * Saves the task with its queue and leads back to the list of tasks. A new one may start at once. Should
 * it not, the editor stays and saves it under its id from then on: it must not be added again, so no way
 * back leads to its timing editor any more.
 */
export function useFinish(
  mode: QueueMode,
  robot: QueueRobot,
  record: TaskRecord,
  storedId: string,
) {
  const { t } = useAppTranslation();
  const inFront = useInFront();
  const isNew = storedId === '';
  const [taskId, setTaskId] = useState(storedId);
  const [isLeaving, setLeaving] = useState(false);

  async function leave() {
    setLeaving(true);
    if (await inFront()) router.dismissTo(mode.list);
  }

  /** Whether the robot has begun. */
  async function start(taskId: string) {
    const robotTask = mode.start(robot);
    let result = await submitPlanStartTask(robotTask, { taskId });
    if (!result.started && result.requireReachChargePointConfirm) {
      if (!mode.offersChargingPoint || !(await inFront())) return false;
      if (!(await confirmAppAlert({ message: result.message }))) return false;
      result = await submitPlanStartTask(robotTask, { taskId }, true);
    }
    if (result.started) return true;
    if (result.requireReachChargePointConfirm) {
      showAppErrorToastV2(result.message || t('t_common_try_again_later'));
    } else tellFailure(result.failure, 't_common_try_again_later');
    return false;
  }

  const [finish, isBusy] = useSingleFlight(async (queue: readonly QueueJobDraft[]) => {
    if (queue.length === 0) return void showAppWarningToastV2(t('t_add_plan'));
    const problem = findQueueProblem(queueTaskOf(record, taskId, 0).taskMode, queue);
    if (problem) return void showAppWarningToastV2(t(problem));

    let savedId = taskId;
    try {
      const jobs = queue.map((job) => ({ ...job, taskId }));
      const answer = await dataOf(mode.save(record, jobs, { taskId, robot }));
      savedId ||= savedIdOf(answer);
    } catch (error) {
      logFailure('[task-queue]', error);
      return tellFailure(error, 't_task_queue_save_failed');
    }
    showAppSuccessToastV2(t('t_save_success'));
    if (!isNew) return leave();

    const { draftTaskInfo, clearDraftTaskInfo } = mode.drafts.getState();
    if (draftTaskInfo === record) clearDraftTaskInfo();
    setTaskId(savedId);
    if (!savedId) return leave();
    if (!(await inFront())) return;
    const starts = await confirmAppAlert({ title: 't_is_start_task' });
    if (!starts || (await start(savedId))) await leave();
  });

  useLeaveGuard(isNew && !isLeaving && (isBusy || taskId !== ''), async () => {
    leave();
    return false;
  });
  return { finish, isBusy, taskId };
}
