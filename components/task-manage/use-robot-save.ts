import { useRef } from 'react';
import type { TaskRecord } from '@/api/task';
import { activeTaskQueue, getTaskDetail, saveTask } from '@/api-locale/task';
import { dataOf, Refusal, tellFailure } from '@/components/page/answers';
import { logFailure } from '@/lib/log';
import { useAppTranslation } from '@/locales';
import { showAppSuccessToastV2 } from '@/stores/feedback/toasts';
import { changeTask, type TaskEditorForm } from './robot-task';
import { useSave } from './use-save';

const LOG = '[task-manage]';

/** As the robot keeps it. Without its id it would be saved as a new one. */
export type StoredTask = TaskRecord & { taskId: string };

export async function loadTask(taskId: string): Promise<StoredTask> {
  const task = await dataOf(getTaskDetail({ taskId }));
  if (!task) throw new Error('no such task');
  return { ...task, taskId };
}

/** Gives whether the schedule is on. */
async function switchOnAgain(taskId: string) {
  try {
    const { activated } = await loadTask(taskId);
    if (activated !== 1) await dataOf(activeTaskQueue({ taskId }));
    return true;
  } catch (error) {
    logFailure(LOG, error);
    return false;
  }
}

/**
 * Saves the times of a stored task, which somebody else may have changed meanwhile, and tells the user.
 * Some robots switch the schedule off with each save, also with one whose answer gets lost.
 */
export function useRobotSave() {
  const { t } = useAppTranslation();
  const tries = useRef<TaskEditorForm[]>([]);
  const wasOn = useRef(false);
  return useSave(async (opened: StoredTask, form: TaskEditorForm) => {
    const { taskId } = opened;
    tries.current.push(form);
    const wasOnBefore = wasOn.current;
    try {
      const stored = await loadTask(taskId);
      wasOn.current ||= stored.activated === 1;
      await dataOf(saveTask(changeTask(stored, opened, tries.current)));
    } catch (error) {
      if (error instanceof Refusal) wasOn.current = wasOnBefore;
      tellFailure(error, 't_common_try_again_later');
      return false;
    }
    const isOff = wasOn.current && !(await switchOnAgain(taskId));
    showAppSuccessToastV2(t(isOff ? 't_task_saved_switched_off' : 't_save_success'));
    return true;
  });
}
