import { tellFailure } from '@/components/page/answers';
import { canBeTold } from '@/components/robot/command';
import type { Ask } from '@/components/shell/use-hand-over';
import { i18n } from '@/locales';
import type { ConfirmRequest } from '@/stores/feedback/alert';
import { showAppSuccessToastV2 } from '@/stores/feedback/toasts';
import type { TaskStart } from './start';
import { ensureTaskStartEntry } from './steps';

const QUESTION: ConfirmRequest = {
  title: 't_tip',
  message: 't_task_start_stop_running_task_message',
  danger: true,
};

/**
 * Whether the robot can be told to start, and no task runs. One that does ends if the user agrees; he
 * presses again once the robot has reported that.
 */
export async function isIdle(robot: TaskStart, ask: Ask, question = QUESTION): Promise<boolean> {
  if (!canBeTold(robot.to.scope, 'start')) return false;
  const entry = await ensureTaskStartEntry(robot, () => ask(question));
  if (entry.status === 'stop_failed') tellFailure(entry.failure, 't_common_try_again_later');
  if (entry.status === 'stop_requested') {
    showAppSuccessToastV2(i18n.t('t_task_start_wait_robot_idle'));
  }
  return entry.status === 'ready';
}
