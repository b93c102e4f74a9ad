/*
 * Shows the tasks kept on the connected robot and lets the user create, edit, switch, start and
 * delete them. After a turned switch, a confirmed deletion or a refused edit the list is loaded
 * again, so that the rows show the robot's own state and not a guess made here. The selection
 * takes its ids from the loaded tasks and in turn tells the loader whether there are ticks.
 * Pressing a row first asks the robot whether the task can be edited, then opens a sheet that
 * leads to one of two editors.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import {
  activeTaskQueue,
  canEditTask,
  delTaskQueue,
  getAllTasks,
  inActiveTaskQueue,
} from '@/api-locale/task';
import { dataOf, isAccepted, Refusal, tellFailure } from '@/components/page/answers';
import { useAppCover } from '@/components/page/use-app-cover';
import { useLoad } from '@/components/page/use-load';
import { useVisitSelection } from '@/components/page/use-selection';
import { SwipeBack } from '@/components/shell/SwipeBack';
import { useHandOver } from '@/components/shell/use-hand-over';
import { colors } from '@/components/theme/colors';
import { BottomSheetModal } from '@/components/widgets/BottomSheetModal';
import { ValueRow } from '@/components/widgets/ListRow';
import { SheetTitle } from '@/components/widgets/SheetHead';
import { SwipeActionItem } from '@/components/widgets/SwipeActionItem';
import { logFailure } from '@/lib/log';
import { writeTextParam } from '@/lib/route-record';
import { useSingleFlight } from '@/lib/use-single-flight';
import { useAppTranslation } from '@/locales';
import { generateNextSerialName } from '@/src/skiav1/names/serial-names';
import {
  showAppErrorToastV2,
  showAppSuccessToastV2,
  showAppWarningToastV2,
} from '@/stores/feedback/toasts';
import { useLocaleRobotStore } from '@/stores/locale';
import { normalizeTaskListPayload, type TaskItem, taskDetails } from './robot-task';
import { TaskListPage } from './TaskListPage';
import { TaskRow } from './TaskRow';
import { useRobotStart } from './use-robot-start';
import { useTaskModes } from './use-task-modes';

const LOG = '[task-manage]';
const loadTasks = async () => normalizeTaskListPayload(await dataOf(getAllTasks()));

/** The tasks that the robot on whose own network the phone is runs at times of their own. */
export function RobotTaskList() {
  const { t, currentLanguage } = useAppTranslation();
  const [handOver] = useHandOver();
  const [start, startingId] = useRobotStart();
  const modes = useTaskModes();
  const robotBatch = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotBatch);
  const list = useLoad(loadTasks, [robotBatch], {
    onReturn: true,
    // Must not be called while useLoad itself runs: `selection` is declared further down, because
    // it needs the loaded ids, and reading it earlier would fail.
    isHeld: () => selection.hasTicks,
    log: LOG,
  });
  const tasks = list.data ?? [];

  const selection = useVisitSelection(tasks.map(({ taskId }) => taskId));

  const [turn, isTurning] = useSingleFlight(async ({ taskId }: TaskItem, on: boolean) => {
    // The promise is kept because it is awaited twice: once for the verdict, once for the message.
    // The second await reads the same answer and sends no further request.
    const request = on ? activeTaskQueue({ taskId }) : inActiveTaskQueue({ taskId });
    if (await isAccepted(request, 't_common_try_again_later')) {
      showAppSuccessToastV2((await request).message || t('t_operation_success'));
    }
    // The switch follows the robot, whose answer may have been lost. The user need not wait for it.
    list.reload();
  });

  const remove = (ids: readonly string[]) =>
    handOver(async (ask): Promise<undefined> => {
      // The button of the page can be pressed without ticks, as `Delete (0)`. Then nothing is
      // asked, sent or reloaded.
      if (ids.length === 0) return;
      // Rows cannot be swiped while selecting, so `isOn` tells a batch from the deletion of a
      // single row, even if the batch has one task.
      const title = selection.isOn ? 't_batch_delete' : 't_delete';
      if (!(await ask({ title, message: 't_task_manage_delete_current_task_confirm' }))) return;
      // After a lost answer the selection stays on, so the user can try the rest again. The reload
      // follows either way, as some tasks may be gone.
      if (await deleteAll(ids)) selection.end();
      list.reload();
    });

  /** The sheet with its two editors is open. */
  const [edited, setEdited] = useState<TaskItem>();
  // Separate from the first hand-over, so that its busy flag covers the app during the edit check
  // alone, and not while a deletion waits for the user.
  const [askFirst, isAsking] = useHandOver();
  useAppCover(isTurning || isAsking);
  const edit = (task: TaskItem) =>
    askFirst(async () => {
      const { taskId } = task;
      if (!taskId) return void showAppErrorToastV2(t('t_message_alert_load_failed'));
      try {
        // The opening of the sheet is returned as a function for the hand-over, not done here.
        // This return also skips the reload below, which is for refusals and failures.
        if (await dataOf(canEditTask({ taskId }))) return () => setEdited(task);
        showAppWarningToastV2(t('t_task_manage_task_not_editable'));
      } catch (error) {
        logFailure(LOG, error);
        tellFailure(error, 't_task_manage_task_not_editable');
      }
      // It may be gone.
      list.reload();
    });
  const openEditor = (
    pathname: '/pages-locale/task-manage/add-or-edit-task' | '/pages-locale/task-queue',
  ) => {
    // `edited` in this closure still holds the task after this call, so the id can be read in the
    // next line although the sheet is closing.
    setEdited(undefined);
    handOver({ pathname, params: { taskId: edited?.taskId } });
  };

  async function create() {
    const series = { prefix: t('t_task'), digits: 3, language: currentLanguage };
    // With Task007 in the list, this gives Task008. The editor decodes the name with
    // readTextParam, so writing and reading must change together.
    const name = writeTextParam(generateNextSerialName(tasks, series, 'taskCode'));
    await handOver({ pathname: '/pages-locale/task-manage/add-or-edit-task', params: { name } });
  }

  return (
    <TaskListPage
      list={list}
      selection={selection}
      deleteTitle={`${t('t_delete')} (${selection.ids.length})`}
      onDelete={() => remove(selection.ids)}
      onCreate={create}
      data={tasks}
      keyExtractor={({ taskId }) => taskId}
      renderItem={({ item: task }) => (
        <SwipeActionItem
          actions={[
            {
              key: 'delete',
              label: t('t_delete'),
              iconName: 'trash-outline',
              backgroundColor: '#FF6B6B',
              onPress: () => remove([task.taskId]),
            },
          ]}
          disabled={selection.isOn}
          onPress={() => (selection.isOn ? selection.toggle(task.taskId) : edit(task))}
          wrapperStyle={styles.row}
        >
          {(press) => (
            <TaskRow
              name={task.taskCode || t('t_clean_report_unnamed_task')}
              time={`${task.startTime.slice(0, 5)}-${task.endTime.slice(0, 5)}`}
              endsNextDay={task.daySpan > 0}
              details={taskDetails(task, modes, t)}
              isTicked={selection.isOn ? selection.ids.includes(task.taskId) : undefined}
              isOn={task.activated === 1}
              isStarting={startingId !== '' && task.taskId === startingId}
              onPress={press}
              onTurn={(on) => turn(task, on)}
              onStart={() => start(task)}
            />
          )}
        </SwipeActionItem>
      )}
    >
      {/* Else a row that is swiped takes the page with it. */}
      <SwipeBack enabled={false} />
      <BottomSheetModal
        visible={edited !== undefined}
        onClose={() => setEdited(undefined)}
        header={<SheetTitle title={edited?.taskCode} />}
        contentStyle={styles.menu}
      >
        <ValueRow
          label={t('t_timing_setting')}
          onPress={() => openEditor('/pages-locale/task-manage/add-or-edit-task')}
        />
        <ValueRow
          label={t('t_queue_edit')}
          onPress={() => openEditor('/pages-locale/task-queue')}
        />
      </BottomSheetModal>
    </TaskListPage>
  );
}

/** One after the other; gives whether the robot has answered to each. */
async function deleteAll(ids: readonly string[]) {
  // Holds the message of the last accepted deletion, so a whole batch ends with one toast, or with
  // none if each was refused.
  let message = '';
  for (const taskId of ids) {
    const request = delTaskQueue({ taskId });
    try {
      await dataOf(request);
      message = (await request).message;
    } catch (error) {
      logFailure(LOG, error);
      tellFailure(error, 't_common_try_again_later');
      // A Refusal is an answer, so the next id is tried. After any other failure the outcome is
      // unknown and the rest is not sent: with three ids and no answer to the first, two stay
      // untouched.
      if (!(error instanceof Refusal)) return false;
    }
  }
  if (message) showAppSuccessToastV2(message);
  return true;
}

const styles = StyleSheet.create({
  row: { borderRadius: 12 },
  menu: { gap: 1, backgroundColor: colors.line },
});
