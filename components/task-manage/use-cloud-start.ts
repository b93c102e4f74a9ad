/*
 * Takes a task from a tap to a start on a cloud robot, in a fixed order inside one hand-over. It
 * first settles whatever the robot is doing, then checks whether the plan can be reached, asks the
 * user, submits, and finally looks for a map to show. A no at one of the questions ends the chain
 * without a message, while a failed submit is told. The only state kept here is the id of the task
 * last begun.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import type { CleanTaskItem } from '@/api/clean';
import { getDeviceUsemapApi } from '@/api/device';
import { endsSession } from '@/api/request';
import { dataOf, Refusal, tellFailure } from '@/components/page/answers';
import { useHandOver } from '@/components/shell/use-hand-over';
import {
  buildReachabilityConfirmMessage,
  resolveAlertMessageLines,
} from '@/components/task-start/confirm-message';
import { isIdle } from '@/components/task-start/is-idle';
import { cloudStart, type TaskStart } from '@/components/task-start/start';
import { checkPlanReachabilityBeforeStart } from '@/components/task-start/steps';
import { useSubmitStart } from '@/components/task-start/use-submit-start';
import { logFailure } from '@/lib/log';
import { useAppTranslation } from '@/locales';
import { showAppInfoToastV2 } from '@/stores/feedback/toasts';

const LOG = '[task-manage]';

/**
 * Starts a task at once, or ends the one that runs, after asking the user. Also gives the id of the
 * task that waits for this, or "".
 */
export function useCloudStart() {
  const { t } = useAppTranslation();
  const [handOver, isStarting] = useHandOver();
  const [startingId, setStartingId] = useState('');
  const [submitStart] = useSubmitStart();

  const start = (task: CleanTaskItem, robotId: string) =>
    handOver(async (ask) => {
      setStartingId(task.id);
      const robot = cloudStart(robotId);
      const message = 't_whether_to_terminate_a_task_that_is_being_executed';
      if (!(await isIdle(robot, ask, { message }))) return;

      const question = await questionBefore(robot, task);
      if (!question) return;
      if (!(await ask({ messageLines: resolveAlertMessageLines(question, t), onceSeen: true })))
        return;

      const job = { taskId: task.id };
      let result = await submitStart(ask, robot, job);
      // Each round needs a new yes and sends the start again with `true` as last argument. An
      // answer that still wants the confirmation leads to another round.
      while (!result.started && result.requireReachChargePointConfirm) {
        if (!(await ask({ message: result.message, onceSeen: true }))) return;
        result = await submitStart(ask, robot, job, true);
      }
      if (!result.started) return void tellFailure(result.failure, 't_common_try_again_later');
      showAppInfoToastV2(result.message || t('t_operation_success'));
      if (await isOnMap(robotId)) return () => router.dismissTo('/realtime');
    });
  // `startingId` is not cleared at the end, so `isStarting` decides whether it still counts.
  return [start, isStarting ? startingId : ''] as const;
}

/** The user may start a task that seems out of reach, once he has read why. */
async function questionBefore(robot: TaskStart, { id, mode }: CleanTaskItem) {
  const question = {
    taskMode: mode,
    robotType: robot.model,
    fallbackMessageKey: 't_is_start_task',
  } as const;
  const check = await checkPlanReachabilityBeforeStart(robot, { taskId: id }, question);
  if (check.allowed) return check.messageLines;
  const { failure } = check;
  // Only a refusal that leaves the session alive becomes a question. After other failures nothing
  // is returned, and the start stops before the user is asked.
  if (!(failure instanceof Refusal) || endsSession(failure.code)) return;
  return buildReachabilityConfirmMessage({ ...question, message: failure.message });
}

async function isOnMap(id: string) {
  // The task has started by now, so a failed look-up goes to the log and counts as no map: the
  // user then stays where he is.
  try {
    return !!(await dataOf(getDeviceUsemapApi({ id })))?.mapinfo;
  } catch (error) {
    logFailure(LOG, error);
    return false;
  }
}
