import { useRef } from 'react';
import { isTask, type TaskRecord } from '@/api/task';
import { activeTaskQueue, getTaskDetail, saveTask } from '@/api-locale/task';
import { dataOf, tellFailure } from '@/components/page/answers';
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
  if (!isTask(task)) throw new Error('no such task');
  return { ...task, taskId };
}

/** Gives whether the schedule is on. */
async function switchOnAgain(taskId: string) {
  try {
    const task = await dataOf(getTaskDetail({ taskId }));
    if (task?.activated !== 1) await dataOf(activeTaskQueue({ taskId }));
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
  /** It was on before a save, and nobody has seen it on since. */
  const mayBeOff = useRef(false);
  return useSave(async (opened: StoredTask, form: TaskEditorForm) => {
    const { taskId } = opened;
    tries.current.push(form);
    let isSaved = false;
    try {
      const stored = await loadTask(taskId);
      mayBeOff.current ||= stored.activated === 1;
      await dataOf(saveTask(changeTask(stored, opened, tries.current)));
      isSaved = true;
    } catch (error) {
      tellFailure(error, 't_common_try_again_later');
    }
    mayBeOff.current &&= !(await switchOnAgain(taskId));
    if (!isSaved) return false;
    showAppSuccessToastV2(t(mayBeOff.current ? 't_task_saved_switched_off' : 't_save_success'));
    return true;
  });
}
