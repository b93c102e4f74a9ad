import { useState } from 'react';
import { useAppCover } from '@/components/page/use-app-cover';
import { DrivenByOther } from '@/components/robot/command';
import type { Ask } from '@/components/shell/use-hand-over';
import type { StartJob, StartOptions, TaskStart } from './start';
import { type PlanStartResult, submitPlanStartTask } from './steps';

const QUESTION = {
  title: 't_tip',
  message: 't_robot_is_driven',
  danger: true,
  onceSeen: true,
} as const;

/**
 * `submitPlanStartTask` for a screen, and whether it runs: nobody leaves it before the robot begins, or asks
 * one thing more. Somebody else's drive ends only if the user agrees.
 */
export function useSubmitStart() {
  const [isSending, setSending] = useState(false);
  useAppCover(isSending);
  async function submit(robot: TaskStart, job: StartJob, options: StartOptions) {
    setSending(true);
    const result = await submitPlanStartTask(robot, job, options);
    setSending(false);
    return result;
  }
  async function submitStart(
    ask: Ask,
    robot: TaskStart,
    job: StartJob,
    reachChargePoint = false,
  ): Promise<PlanStartResult> {
    const result = await submit(robot, job, { reachChargePoint });
    const isDriven = 'failure' in result && result.failure instanceof DrivenByOther;
    if (!isDriven || !(await ask(QUESTION))) return result;
    return submit(robot, job, { reachChargePoint, endsDrive: true });
  }
  return [submitStart, isSending] as const;
}
