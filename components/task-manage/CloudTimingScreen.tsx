/*
 * Edits the timing and cleaning mode of a cloud task in one local form, which the two groups of
 * fields below change through updater functions. For a new task, Next checks the form, puts it
 * into the draft store and opens the queue. For a stored one, Save checks the form and the running
 * task, reads the task afresh, sends the changes and returns to the list, or offers the queue if
 * the task has just become customized. Both ways begin with the same check, and neither leaves the
 * screen while the form has a problem.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { type CleanTaskItem, cleanUpdateApi } from '@/api/clean';
import { getDeviceUseStatusApi } from '@/api/device';
import { FormButton } from '@/components/form/FormButton';
import { FormItem, FormValue } from '@/components/form/FormItem';
import { FormPage } from '@/components/form/FormPage';
import { MyInput } from '@/components/form/MyInput';
import { isAccepted, tellFailure } from '@/components/page/answers';
import { BarButton } from '@/components/page/BarButton';
import { NavBar } from '@/components/page/NavBar';
import { MultiDateCalendarPickerSheet } from '@/components/pickers/MultiDateCalendarPickerSheet';
import { TaskWeekdayPickerSheet } from '@/components/pickers/TaskWeekdayPickerSheet';
import { TimeField } from '@/components/pickers/TimeField';
import { weekdayNames } from '@/components/pickers/weekdays';
import { useFirstRobotId } from '@/components/shell/use-first-robot-id';
import { useHandOver } from '@/components/shell/use-hand-over';
import { useInFront } from '@/components/shell/use-in-front';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { BottomOptions } from '@/components/widgets/BottomOptions';
import { Pressable } from '@/components/widgets/Pressable';
import { TASK_MODE } from '@/config/robot-states';
import { logFailure } from '@/lib/log';
import { readRecordParam } from '@/lib/route-record';
import { useSingleFlight } from '@/lib/use-single-flight';
import { resolveI18nText, useAppTranslation } from '@/locales';
import { dismissKeyboard } from '@/platform/keyboard';
import { useUserStore } from '@/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { showAppInfoToastV2, showAppWarningToastV2 } from '@/stores/feedback/toasts';
import { useRobotFeature, useRobotModel } from '@/stores/robot-store';
import { useTaskQueueDraftStore } from '@/stores/task-queue-draft';
import { useTaskStatusStorage } from '@/stores/task-status-store';
import {
  buildCloudForm,
  type CloudTaskForm,
  type CloudTaskRouteItem,
  changeTiming,
  chooseMode,
  chooseSchedule,
  findFormProblem,
  offeredLevels,
  toTaskTiming,
} from './cloud-form';
import {
  findTaskMode,
  getTaskScheTypeObj,
  groundMaterialList,
  offeredTaskModes,
  taskModeObj,
  taskScheTypeList,
} from './cloud-tables';
import { findTask } from './cloud-tasks';
import { ARRANGE_CODE, hasDayList, readDates, readWeekdays, splitDays } from './schedule';
import { useSave } from './use-save';

/** When and how a task runs. A stored one is saved here; a new one goes on to its queue of plans. */
export function CloudTimingScreen() {
  const { t } = useAppTranslation();
  const isLarge = useLargeLetters();
  const param = useLocalSearchParams<{ item: string }>().item;
  // Read once, at the first render. The form starts from it too, so a later change of the param
  // has no effect on what is being edited.
  const [item] = useState(() => readRecordParam<CloudTaskRouteItem>(param));
  // The task as it was when the editor opened. `send` compares against it, so it must not be
  // replaced by a newer record.
  const stored = item?.isEdit ? item : undefined;
  const [form, setForm] = useState(() => buildCloudForm(item));
  // Merges into the form held at that moment, not the one of this render, so two changes in quick
  // succession both survive.
  const change = (patch: Partial<CloudTaskForm>) => setForm((held) => ({ ...held, ...patch }));
  // Whoever is here has given up the last new task.
  useEffect(() => useTaskQueueDraftStore.getState().clearDraftTaskInfo(), []);

  const [handOver] = useHandOver();
  // Leaves through the function it returns. When the form has a problem nothing is returned, and
  // the user stays. The draft is stored before the push, so the queue finds it when it opens.
  const next = () =>
    handOver(async () => {
      dismissKeyboard();
      if (!isComplete()) return;
      return () => {
        useTaskQueueDraftStore.getState().setDraftTaskInfo(toTaskTiming(form));
        router.push('/task-queue');
      };
    });

  // The robot of the list below this screen, which may differ from the current one in the store.
  const robotId = useFirstRobotId();
  const inFront = useInFront();
  // Every form that was about to be sent since the screen opened. If an answer is lost, the server
  // may hold the values of any of them, so the next save has to know them all. A ref is enough, as
  // nothing on the screen shows them.
  const tries = useRef<CloudTaskForm[]>([]);
  // Gives false for each case that stops the save, after the user has been told why; otherwise
  // whether the server accepted it. The caller leaves the screen only on true.
  const send = useSave(async (opened: CleanTaskItem, robotId: string) => {
    const { id } = opened;
    // Taken before the first wait, so the request goes out for the user who pressed Save.
    const who = useUserStore.getState().getOpenidAndToken();
    const running = await findRunningTask(robotId);
    // Nothing means that the state is unknown, and an unknown state must stop the save. "" means
    // idle and goes on, so a plain falsy check would not do here.
    if (running === undefined) return false;
    if (running === id) {
      showAppInfoToastV2(t('t_the_current_task_is_working_can_not_operate'));
      return false;
    }
    try {
      // Read again right before the update: somebody else may have changed or deleted the task
      // since the editor opened.
      const task = await findTask(robotId, id);
      if (!task) {
        showAppInfoToastV2(t('t_task_is_gone'));
        return false;
      }
      // Recorded before the request, because a lost answer is the very case in which it is needed.
      // If the count goes from 1 to 3, the answer is lost and the user returns to 1, the form
      // equals `opened` again, and only this record tells of the 3.
      tries.current.push(form);
      const timing = changeTiming(task, opened, tries.current);
      // `id` stands last, so no field of the same name in the spread objects can replace it.
      return isAccepted(cleanUpdateApi({ ...who, ...timing, id }, robotId));
    } catch (error) {
      tellFailure(error, 't_request_failed');
      return false;
    }
  });
  const [save, isSaving] = useSingleFlight(async (task: CleanTaskItem) => {
    dismissKeyboard();
    if (!isComplete()) return;
    if (!robotId) return void showAppWarningToastV2(t('t_please_select_device'));
    // The order matters: a save that failed stays here with its input, and only after a good one
    // does it count whether this screen is in front. Without that second check the late answer
    // would move a user who is already elsewhere.
    if (!(await send(task, robotId)) || !(await inFront())) return;

    // Compares with the task as opened. One that was customized already has been asked about
    // before or has its modes, so only the change to customized leads to the question.
    const needsModes =
      form.mode === TASK_MODE.CUSTOMIZATION && task.mode !== TASK_MODE.CUSTOMIZATION;
    if (needsModes) {
      const message = 't_task_custom_set_mode_and_intensity_reminder';
      const goesOn = await confirmAppAlert({ message });
      // Agreeing opens the queue of the stored task by its id, with no draft involved. Declining
      // goes on to `router.back()` below, as the task itself is saved.
      if (goesOn) return void router.push({ pathname: '/task-queue', params: { taskId: task.id } });
      // Another screen may have taken the question away.
      if (!(await inFront())) return;
    }
    router.back();
  });

  // Shared by Next and Save. It tells the problem that `findFormProblem` names and gives true only
  // when there is none.
  function isComplete() {
    const problem = findFormProblem(form);
    if (problem) showAppInfoToastV2(t(problem));
    return !problem;
  }

  // The count is held as a number: "07" becomes 7, while an empty field parses to NaN and is held
  // as 0, which the check then refuses. Save stands in the header for a stored task and Next below
  // the fields for a new one, so there is only ever one way on.
  return (
    <FormPage
      header={
        <NavBar
          title={t('t_timing_setting')}
          headerRight={
            stored && <BarButton title={t('t_save')} busy={isSaving} onPress={() => save(stored)} />
          }
        />
      }
    >
      <MyInput
        boxed
        label={t('t_task_name')}
        value={form.name}
        onChangeText={(name) => change({ name })}
        keyboardType="name"
        placeholder={t('t_please_input_task_name')}
        maxLength={20}
      />
      <FormItem label={t('t_execution_time')}>
        <View style={[styles.times, isLarge && styles.stacked]}>
          <View style={[styles.time, isLarge && styles.ownLine]}>
            <ThemedText style={styles.caption}>{t('t_begin_time')}</ThemedText>
            <TimeField
              title={t('t_begin_time')}
              value={form.start}
              onChange={(start) => change({ start })}
            />
          </View>
          {!isLarge && <ThemedText style={styles.dash}>–</ThemedText>}
          <View style={[styles.time, isLarge && styles.ownLine]}>
            <ThemedText style={styles.caption}>{t('t_end_time')}</ThemedText>
            <TimeField
              title={t('t_end_time')}
              value={form.end}
              onChange={(end) => change({ end })}
            />
          </View>
          <NextDayBox
            isTicked={form.daySpan === 1}
            onTick={(isTicked) => change({ daySpan: isTicked ? 1 : 0 })}
          />
        </View>
      </FormItem>
      <MyInput
        boxed
        label={t('t_execute_numbers')}
        value={String(form.repeat)}
        onChangeText={(text) => change({ repeat: Number.parseInt(text, 10) || 0 })}
        placeholder={t('t_please_input_cycle_num')}
        keyboardType="number-pad"
        maxLength={2}
      />
      <ScheduleFields form={form} setForm={setForm} />
      <ModeFields form={form} setForm={setForm} />
      {!stored && <FormButton title={t('t_next')} onPress={next} />}
    </FormPage>
  );
}

/** Its id, or "" when the robot is idle; nothing when there was no answer, which the user knows. */
async function findRunningTask(robotId: string) {
  try {
    // The answer says only whether a task is running; which one comes from the status store. An
    // answer without data counts as idle.
    const { data } = await getDeviceUseStatusApi({ robotId });
    return data?.haveTaskRunning ? useTaskStatusStorage.getState().baseInfo.taskId : '';
  } catch (error) {
    // Ends without a value on purpose: the caller takes undefined for "not known" and "" for
    // "idle".
    logFailure('[task-manage]', error);
  }
}

/**
 * `setForm` takes a function and not a finished form, so the groups of fields can't overwrite each
 * other's changes with an older copy.
 */
interface FieldsProps {
  form: CloudTaskForm;
  setForm: (change: (form: CloudTaskForm) => CloudTaskForm) => void;
}

/**
 * Chooses the kind of schedule and, for kinds that have a list of days, the days themselves.
 * `days` is what is shown, while the sheets open with `lastDays`.
 */
function ScheduleFields({ form, setForm }: FieldsProps) {
  const { t } = useAppTranslation();
  const [isChoosing, setChoosing] = useState(false);
  const { scheType, days, lastDays } = form;
  const isWeekly = scheType === ARRANGE_CODE.WEEKDAYS;
  // Writes both lists, so a sheet that is opened again begins with what was last confirmed.
  // Closing it without confirming changes neither.
  const confirm = (list: string[]) =>
    setForm((held) => ({ ...held, days: list.join(), lastDays: list.join() }));
  const title = t(isWeekly ? 't_weekday_execution_days' : 't_task_manage_execute_date');
  const chosen = splitDays(days);
  // Weekdays are stored as numbers and shown by name: "1,7" becomes "Monday, Sunday". Dates are
  // shown as they are stored.
  const shownDays = (isWeekly ? weekdayNames(chosen, t) : chosen).join(', ');
  // Both sheets share these handlers and the one `isChoosing` flag. `isWeekly` decides which of
  // them is visible, so they are never open together.
  const sheet = { onConfirm: confirm, onClose: () => setChoosing(false) };
  return (
    <>
      <FormItem label={t('t_task_schedule')}>
        <BottomOptions
          label={t('t_task_schedule')}
          optionsList={taskScheTypeList}
          showT
          showLabel={resolveI18nText(getTaskScheTypeObj(scheType).label, t)}
          placeholder={t('t_please_select')}
          onGetData={({ value }) => setForm((held) => chooseSchedule(held, value))}
        />
        {hasDayList(scheType) && (
          <FormValue
            label={title}
            value={shownDays}
            placeholder={t(isWeekly ? 't_please_select_weeks' : 't_select_date')}
            onPress={() => setChoosing(true)}
          />
        )}
      </FormItem>
      <TaskWeekdayPickerSheet
        {...sheet}
        visible={isChoosing && isWeekly}
        title="t_task_manage_select_execute_weekday"
        value={readWeekdays(lastDays)}
      />
      <MultiDateCalendarPickerSheet
        {...sheet}
        visible={isChoosing && !isWeekly}
        title="t_task_manage_select_execute_date"
        value={readDates(lastDays)}
      />
    </>
  );
}

/**
 * Chooses the mode, then its level, and for vacuuming the ground. The later fields depend on the
 * mode, so they come and go with it.
 */
function ModeFields({ form, setForm }: FieldsProps) {
  const { t } = useAppTranslation();
  const model = useRobotModel();
  // Compared with true, because a feature may also be unknown. An option then stays hidden until
  // the robot is known to support it.
  const hasMopLevels = useRobotFeature('dustMopVacuumParamsSupport') === true;
  const knowsGrounds = useRobotFeature('taskCanSetCarpetSupport') === true;
  const { mode, modeType, carpetType } = form;
  // Undefined for a mode that the table does not list. The label then comes from `taskModeObj`, so
  // a stored task can still show its mode though it may not be offered.
  const row = findTaskMode(mode);
  // An empty list, as for the customized mode, removes the whole field.
  const levels = offeredLevels(mode, hasMopLevels);
  const level = row?.children?.find(({ value }) => value === modeType);
  // A value that matches no entry shows the label of hard ground. That is display only: the form
  // keeps its value until the user chooses.
  const ground = groundMaterialList.find(({ value }) => value === carpetType);
  return (
    <>
      <FormItem label={t('t_task_mode')}>
        <BottomOptions
          label={t('t_task_mode')}
          optionsList={offeredTaskModes(model)}
          showT
          showLabel={resolveI18nText(row?.label ?? taskModeObj[mode], t)}
          placeholder={t('t_please_select')}
          onGetData={({ value }) => setForm((held) => chooseMode(held, value))}
        />
      </FormItem>
      {levels.length > 0 && (
        <FormItem label={t('t_tap_position')}>
          <BottomOptions
            label={t('t_tap_position')}
            optionsList={levels}
            showT
            showLabel={resolveI18nText(level?.label, t)}
            placeholder={t('t_please_select')}
            onGetData={({ value }) => setForm((held) => ({ ...held, modeType: value }))}
          />
        </FormItem>
      )}
      {knowsGrounds && mode === TASK_MODE.VACUUMING && (
        <FormItem label={t('t_ground_material')}>
          <BottomOptions
            label={t('t_ground_material')}
            optionsList={groundMaterialList}
            showT
            showLabel={t(ground?.label ?? 't_hard_ground')}
            onGetData={({ value }) => setForm((held) => ({ ...held, carpetType: value }))}
          />
        </FormItem>
      )}
    </>
  );
}

/**
 * The box keeps no state of its own. The form holds the tick as a `daySpan` of 1 or 0, and a press
 * asks for the opposite of what is shown.
 */
interface NextDayBoxProps {
  isTicked: boolean;
  onTick: (isTicked: boolean) => void;
}

/** Whether the end is on the day after the start. */
const NextDayBox = ({ isTicked, onTick }: NextDayBoxProps) => (
  <Pressable
    accessibilityRole="checkbox"
    accessibilityLabel="+1"
    aria-checked={isTicked}
    onPress={() => onTick(!isTicked)}
    style={[styles.nextDay, isTicked && styles.ticked]}
  >
    <ThemedText style={[styles.nextDayText, isTicked && styles.tickedText]}>
      {isTicked ? '✓ +1' : '+1'}
    </ThemedText>
  </Pressable>
);

/**
 * With large letters `stacked` lets the row wrap and `ownLine` gives each time field the full
 * width, so start, end and the next-day box stand below each other. The dash is left out then. Its
 * line height equals the least height of the next-day box, which lines them up at the bottom of
 * the row.
 */
const styles = StyleSheet.create({
  times: { gap: 8, flexDirection: 'row', alignItems: 'flex-end' },
  time: { flex: 1, gap: 4 },
  stacked: { flexWrap: 'wrap' },
  ownLine: { flexBasis: '100%' },
  caption: { ...designTokens.HELPER_TEXT_STYLE, color: designTokens.TEXT_COLOR_SECONDARY },
  dash: { lineHeight: 48, color: designTokens.TEXT_COLOR_MUTED },
  nextDay: {
    minWidth: 48,
    minHeight: 48,
    paddingHorizontal: 6,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: 8,
    borderColor: colors.border,
  },
  ticked: { borderColor: colors.tint, backgroundColor: '#EFF6FF' },
  nextDayText: { fontSize: 14, lineHeight: 20, color: designTokens.TEXT_COLOR_SECONDARY },
  tickedText: { fontWeight: '600', color: colors.tint },
});
