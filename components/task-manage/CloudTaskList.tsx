/*
 * Shows the cleaning tasks of one robot and lets the user create, edit, start, switch on or off,
 * and delete them. `useLoad` holds the robot's id together with its tasks, and the actions use
 * that id, so the page stays with its robot when another becomes the current one. Actions that
 * open a screen or ask a question go through `useHandOver`. After a deletion, a lost or refused
 * switch, or a task that turned out to be gone, the list is loaded again instead of being patched.
 */
import { useRef, useState } from 'react';
import { type CleanTaskItem, cleanRemoveApi, cleanUpdateApi } from '@/api/clean';
import { getDeviceUseStatusApi } from '@/api/device';
import { dataOf, isAccepted, tellFailure } from '@/components/page/answers';
import { useAppCover } from '@/components/page/use-app-cover';
import { type Load, useLoad } from '@/components/page/use-load';
import { useLoadSelection } from '@/components/page/use-selection';
import { usePageRobotId } from '@/components/shell/use-first-robot-id';
import { useHandOver } from '@/components/shell/use-hand-over';
import { OptionsDialog, type OptionsDialogHandle } from '@/components/widgets/OptionsDialog';
import { getAutoName } from '@/lib/auto-name';
import { logFailure } from '@/lib/log';
import { writeRecordParam } from '@/lib/route-record';
import { useSingleFlight } from '@/lib/use-single-flight';
import { useAppTranslation } from '@/locales';
import { showAppErrorToastV2, showAppInfoToastV2 } from '@/stores/feedback/toasts';
import { useTaskStatusStorage } from '@/stores/task-status-store';
import type { CloudTaskRouteItem } from './cloud-form';
import { taskModeObj, taskScheTypeObj } from './cloud-tables';
import { findTask, tasksOf } from './cloud-tasks';
import { createDefaultTimeRange } from './schedule';
import { TaskListPage } from './TaskListPage';
import { TaskRow } from './TaskRow';
import { useCloudStart } from './use-cloud-start';

interface CloudTasks {
  /** "" while the user has none. */
  robotId: string;
  /** Those that start early in the day come first. */
  tasks: CleanTaskItem[];
}

const ACTIONS = [
  { value: 'timing', label: 't_timing_setting' },
  { value: 'queue', label: 't_queue_edit' },
  { value: 'delete', label: 't_delete', danger: true },
] as const;

const LOG = '[task-manage]';

/** Of the robot that the list is about already, or else of the current one. */
async function loadTasks(knownId?: string): Promise<CloudTasks> {
  // `||` also passes over "", so a user who had no robot at the last load is looked up again at
  // the next one.
  const robotId = knownId || ((await dataOf(getDeviceUseStatusApi()))?.id ?? '');
  return { robotId, tasks: robotId ? (await tasksOf(robotId)).sort(byStart) : [] };
}

/**
 * The whole record travels in the route's `item` param. The editor unpacks it with
 * `readRecordParam`, so both sides have to keep to the same shape.
 */
const timingOf = (task: CloudTaskRouteItem) =>
  ({
    pathname: '/task-manage/add-edit-task',
    params: { item: writeRecordParam(task) },
  }) as const;

/**
 * Compares the times as text, which follows the clock only while hours have two digits: "07:30"
 * against "18:30" gives 0 - 1 = -1, so the morning comes first. Equal starts give 0 and keep their
 * order.
 */
const byStart = (a: CleanTaskItem, b: CleanTaskItem) =>
  Number(a.start > b.start) - Number(a.start < b.start);

/** The tasks that a robot runs at times of their own. */
export function CloudTaskList() {
  const { t } = useAppTranslation();
  const [handOver] = useHandOver();
  const [start, startingId] = useCloudStart();
  // The loader reads `list` itself, to keep to the robot it found first. That is why the type is
  // written out, and why neither callback may run before this render has gone past `selection`,
  // which is declared further down.
  const list: Load<CloudTasks> = useLoad(() => loadTasks(list.data?.robotId), [], {
    isEmpty: ({ tasks }) => tasks.length === 0,
    onReturn: true,
    isHeld: () => selection.hasTicks,
    log: LOG,
  });
  const { robotId = '', tasks = [] } = list.data ?? {};
  // Gives the list's robot to the screens opened from here, which read it with `useFirstRobotId`.
  usePageRobotId(robotId);

  const [turn, isTurning] = useSingleFlight(async ({ id }: CleanTaskItem, on: boolean) => {
    const status = on ? 1 : 0;
    // Without an answer it may have turned. The user need not wait for the list.
    if (!(await isAccepted(cleanUpdateApi({ status, id }, robotId)))) return void list.reload();
    // After a good answer only the one row changes, and no load is needed. The updater works on
    // the data held at that moment, so a change to another row is not overwritten.
    list.change(({ tasks, ...rest }) => ({
      ...rest,
      tasks: tasks.map((task) => (task.id === id ? { ...task, status } : task)),
    }));
  });

  const selection = useLoadSelection(
    list.data,
    tasks.map(({ id }) => id),
  );

  // A hand-over of its own, apart from the one above, so that its busy flag covers the app during
  // the read before editing but not while a deletion waits for its question.
  const [readFirst, isReading] = useHandOver();
  useAppCover(isTurning || isReading);
  /** The editor begins with the task as it is by now, not as the list has it. */
  const editTiming = (id: string) =>
    readFirst(async () => {
      try {
        const task = await findTask(robotId, id);
        // `isEdit` makes the editor save to this task; without it the same record would open as a
        // new one. When nothing is returned, as in the cases below, the user stays on the list.
        if (task) return timingOf({ ...task, isEdit: true });
        showAppInfoToastV2(t('t_task_is_gone'));
        list.reload();
      } catch (error) {
        logFailure(LOG, error);
        tellFailure(error, 't_message_alert_load_failed');
      }
    });

  function create() {
    const names = tasks.map(({ name }) => ({ name }));
    const { startTime, endTime } = createDefaultTimeRange();
    // Cuts off the seconds, so "22:30:00" becomes "22:30", the form in which the editor takes its
    // times.
    const [from, to] = [startTime.slice(0, 5), endTime.slice(0, 5)];
    const name = getAutoName(t('t_task'), names, 'name');
    // A start later than the end means that the range crosses midnight. From 22:30 to 00:30, say,
    // becomes 22:30 to 23:59, which agrees with the `daySpan` of 0 below.
    const end = from > to ? '23:59' : to;
    return handOver(timingOf({ name, start: from, end, repeat: 1, daySpan: 0 }));
  }

  const remove = (ids: string[]) =>
    handOver(async (ask) => {
      if (ids.length === 0) return;
      const { taskId } = useTaskStatusStorage.getState().baseInfo;
      // Compares whole ids: a running "T" does not block "T1" or "T2". One running task blocks the
      // whole batch, and "" means that none is known.
      if (taskId && ids.includes(taskId)) {
        return void showAppInfoToastV2(t('t_the_current_task_is_working_can_not_operate'));
      }
      const question =
        ids.length > 1
          ? {
              title: `${t('t_batch_delete')} (${ids.length})`,
              message: 't_task_manage_delete_current_task_confirm',
            }
          : { title: 't_sure_to_delete_the_task' };
      if (!(await ask({ ...question, danger: true }))) return;
      // The result makes no difference here: after a refusal or a lost answer the server's list
      // may also differ from the one shown, so it is loaded in each case.
      await isAccepted(cleanRemoveApi({ id: ids.join() }));
      list.reload();
    });

  const dialog = useRef<OptionsDialogHandle>(null);
  /** What the dialog is about. A load may bring a newer record of it meanwhile. */
  const [chosenId, setChosenId] = useState('');
  // Undefined once a load no longer brings the task; `act` then does nothing, even if the dialog
  // is still open.
  const chosen = tasks.find(({ id }) => id === chosenId);
  function act(action: (typeof ACTIONS)[number]['value']) {
    if (!chosen) return;
    if (action === 'timing') editTiming(chosen.id);
    else if (action === 'queue') {
      handOver({ pathname: '/task-queue', params: { taskId: chosen.id } });
    } else remove([chosen.id]);
  }

  return (
    <TaskListPage
      list={list}
      selection={selection}
      deleteTitle={t('t_delete')}
      onDelete={() => remove(tasks.map(({ id }) => id).filter((id) => selection.ids.includes(id)))}
      onCreate={create}
      data={tasks}
      keyExtractor={({ id }) => id}
      renderItem={({ item: task }) => (
        <TaskRow
          name={task.name}
          time={task.time}
          endsNextDay={task.daySpan === 1}
          details={[taskScheTypeObj[task.scheType], taskModeObj[task.mode]].flatMap((label) =>
            label ? t(label) : [],
          )}
          isTicked={selection.isOn ? selection.ids.includes(task.id) : undefined}
          isOn={task.status !== 0}
          isStarting={startingId !== '' && task.id === startingId}
          onPress={() => {
            // While several tasks are being selected, a press ticks the row and must not open the
            // dialog.
            if (selection.isOn) return selection.toggle(task.id);
            // Without an id none of the dialog's actions could name the task, so it is not opened
            // at all.
            if (!task.id) return showAppErrorToastV2(t('t_message_alert_load_failed'));
            setChosenId(task.id);
            dialog.current?.open();
          }}
          onTurn={(on) => turn(task, on)}
          onStart={() => start(task, robotId)}
        />
      )}
    >
      <OptionsDialog
        ref={dialog}
        showT
        optionsList={ACTIONS}
        onChoose={({ value }) => act(value)}
      />
    </TaskListPage>
  );
}
