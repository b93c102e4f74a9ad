import { tellFailure } from '@/components/page/answers';
import type { Ask } from '@/components/shell/use-hand-over';
import type { TaskStart } from '@/components/task-start/start';
import { ensureTaskStartEntry } from '@/components/task-start/steps';
import { i18n } from '@/locales';
import { showAppSuccessToastV2 } from '@/stores/feedback/toasts';

/**
 * Whether no task runs. One that does ends if the user agrees; he presses again once the robot has
 * reported that.
 */
export async function isIdle(robot: TaskStart, ask: Ask): Promise<boolean> {
  const message = 't_task_start_stop_running_task_message';
  const entry = await ensureTaskStartEntry(robot, () =>
    ask({ title: 't_tip', message, danger: true }),
  );
  if (entry.status === 'stop_failed') tellFailure(entry.failure, 't_common_try_again_later');
  if (entry.status === 'stop_requested') {
    showAppSuccessToastV2(i18n.t('t_task_start_wait_robot_idle'));
  }
  return entry.status === 'ready';
}
