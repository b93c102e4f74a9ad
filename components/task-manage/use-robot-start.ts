/*
 * Starts a task on the robot that `robotStart` gives, as a chain in which each step can end the
 * rest: the idle check, the reachability check, the user's yes and the submit. The result of the
 * last submit, good or bad, goes to `tellStart`. The work runs inside the hand-over, which
 * supplies `ask` and tells whether a start is under way.
 */
import { useState } from 'react';
import { tellFailure } from '@/components/page/answers';
import { useHandOver } from '@/components/shell/use-hand-over';
import { resolveAlertMessageLines } from '@/components/task-start/confirm-message';
import { isIdle } from '@/components/task-start/is-idle';
import { robotStart } from '@/components/task-start/start';
import { checkPlanReachabilityBeforeStart } from '@/components/task-start/steps';
import { tellStart } from '@/components/task-start/tell-start';
import { useSubmitStart } from '@/components/task-start/use-submit-start';
import { textOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import type { TaskItem } from './robot-task';

/**
 * Starts a task at once, or ends the one that runs, after asking the user. Also gives the id of the
 * task that waits for this, or "".
 */
export function useRobotStart() {
  const { t } = useAppTranslation();
  const [handOver, isStarting] = useHandOver();
  const [startingId, setStartingId] = useState('');
  const [submitStart] = useSubmitStart();

  const start = ({ taskId, taskMode, jobList }: TaskItem) =>
    handOver(async (ask): Promise<undefined> => {
      setStartingId(taskId);
      const robot = robotStart();
      if (!(await isIdle(robot, ask))) return;

      const job = { taskId };
      // The map name comes from the first job alone. With no jobs, `textOf` is given undefined.
      const check = await checkPlanReachabilityBeforeStart(robot, job, {
        taskMode,
        mapName: textOf(jobList[0]?.mapName),
        robotType: robot.model,
        fallbackMessageKey: 't_is_start_task',
      });
      // Here a plan that fails the check cannot be started after a further question: the failure
      // is told and nothing is submitted.
      if (!check.allowed) return void tellFailure(check.failure, 't_common_try_again_later');
      const messageLines = resolveAlertMessageLines(check.messageLines, t);
      if (!(await ask({ title: 't_task_manage_start_task', messageLines, onceSeen: true }))) return;

      let result = await submitStart(ask, robot, job);
      // Asked once at most: if the second submit wants the confirmation too, its result is told as
      // it is.
      if (!result.started && result.requireReachChargePointConfirm) {
        const message = result.message || 't_task_manage_charge_point_required_confirm';
        if (!(await ask({ title: 't_tip', message, onceSeen: true }))) return;
        result = await submitStart(ask, robot, job, true);
      }
      tellStart(result);
    });
  return [start, isStarting ? startingId : ''] as const;
}
