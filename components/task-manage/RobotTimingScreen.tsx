/*
 * Edits the name, times, repetitions, schedule and mode of a task. With a `taskId` in the route
 * the stored task is loaded before the form appears; without one the form starts from defaults and
 * the name given in the route. The fields patch one shared form object, which is validated when
 * the user finishes. A stored task is then saved on the robot and the page closes, while a new one
 * is put into the draft store and the queue page opens.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { FormButton } from '@/components/form/FormButton';
import { FormItem, FormValue } from '@/components/form/FormItem';
import { FormPage } from '@/components/form/FormPage';
import { fieldStyles } from '@/components/form/field-styles';
import { MyInput } from '@/components/form/MyInput';
import { NavBar } from '@/components/page/NavBar';
import { StatePanel } from '@/components/page/StatePanel';
import { useLoad } from '@/components/page/use-load';
import { MultiDateCalendarPickerSheet } from '@/components/pickers/MultiDateCalendarPickerSheet';
import { TaskWeekdayPickerSheet } from '@/components/pickers/TaskWeekdayPickerSheet';
import { TimeField } from '@/components/pickers/TimeField';
import { weekdayNames } from '@/components/pickers/weekdays';
import { SwipeBack } from '@/components/shell/SwipeBack';
import { useHandOver } from '@/components/shell/use-hand-over';
import { useInFront } from '@/components/shell/use-in-front';
import { ThemedText } from '@/components/theme/ThemedText';
import { AppSwitch } from '@/components/widgets/AppSwitch';
import { ChoiceField } from '@/components/widgets/ChoiceField';
import { Pressable } from '@/components/widgets/Pressable';
import { readTextParam } from '@/lib/route-record';
import { normalizeRouteParam } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { dismissKeyboard } from '@/platform/keyboard';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';
import { useTaskQueueDraftStore } from '@/stores/locale/task-queue-draft';
import {
  buildTaskEditorForm,
  buildTaskSavePayload,
  chooseArrangeCode,
  chooseTaskMode,
  cleanRepetition,
  createDefaultTaskEditorForm,
  datesSummary,
  NO_TASK_FORM_ERRORS,
  TASK_SCHEDULE_OPTIONS,
  type TaskEditorForm,
  validateTaskForm,
  withOfferedLevel,
} from './robot-task';
import { ARRANGE_CODE, hasDayList, readDates, readWeekdays } from './schedule';
import { loadTask, type StoredTask, useRobotSave } from './use-robot-save';
import { useTaskModes } from './use-task-modes';

/** When and how a robot's own task runs. A stored one is saved here; a new one goes on to its queue. */
export function RobotTimingScreen() {
  const { t } = useAppTranslation();
  const params = useLocalSearchParams<{ taskId?: string; name?: string }>();
  const taskId = normalizeRouteParam(params.taskId);
  // A new task has nothing to load, so null is passed and the form is shown at once.
  const task = useLoad(taskId ? () => loadTask(taskId) : null, [taskId], { log: '[task-manage]' });
  // Whoever is here has given up the last new task.
  useEffect(() => useTaskQueueDraftStore.getState().clearDraftTaskInfo(), []);
  return (
    <FormPage header={<NavBar title={t('t_timing_setting')} />}>
      <SwipeBack enabled={false} />
      {taskId && !task.data ? (
        <StatePanel of={task} />
      ) : (
        <TimingForm key={taskId} opened={task.data} serialName={readTextParam(params.name)} />
      )}
    </FormPage>
  );
}

interface TimingFormProps {
  /** A stored task, as the user has opened it. */
  opened?: StoredTask;
  /** A new task has it as long as the user gives it no other name. */
  serialName: string;
}

/**
 * Serves new and stored tasks alike. Whether `opened` is there decides on the starting values, the
 * fallback for the name, the title of the button and what finishing does.
 */
function TimingForm({ opened, serialName }: TimingFormProps) {
  const { t } = useAppTranslation();
  const modes = useTaskModes();
  // For a new task an empty or blank name turns back into the serial name at once. A stored task
  // keeps what was typed, so an emptied name reaches the validation.
  const named = (name: string) => (opened || name.trim() ? name : serialName);
  // `opened` is read on the first render only, so loading the same task again does not overwrite
  // what the user has typed. Another `taskId` changes the key of this component and so starts a
  // fresh form.
  const [held, setForm] = useState(() =>
    opened
      ? buildTaskEditorForm(opened)
      : { ...createDefaultTaskEditorForm(), taskCode: serialName },
  );
  // `held` may contain a level that its mode does not offer, such as level 3 in mode 3, which
  // becomes 1 here. Display, validation and saving must all use `form`; with `held` the user could
  // save a level that was never shown.
  const form = withOfferedLevel(held, modes);
  // Builds on the latest state and not on that of this render, so two patches in a row both
  // survive. The fields for schedule and mode call setForm themselves, because their helpers
  // return a whole form.
  const change = (patch: Partial<TaskEditorForm>) => setForm((before) => ({ ...before, ...patch }));
  const [errors, setErrors] = useState(NO_TASK_FORM_ERRORS);
  // Undefined if the task's mode is not among those on offer; the field for the level is then left
  // out.
  const mode = modes.find(({ value }) => value === form.taskMode);

  const [handOver] = useHandOver();
  const inFront = useInFront();
  const save = useRobotSave();
  async function finish() {
    dismissKeyboard();
    // These `errors` hide the state of the same name, which in this run still has the messages of
    // the previous attempt.
    const { errors, isValid } = validateTaskForm(form, t);
    setErrors(errors);
    if (!isValid) {
      // On a small phone its own place may be out of sight.
      const first = Object.values(errors).find(Boolean);
      // The `!` relies on an invalid form having at least one message that is not empty. With
      // several, the order of the keys in `errors` decides which one is told.
      return void showAppWarningToastV2(first!);
    }
    if (!opened) {
      return handOver(async () => () => {
        // Must come before the push, so that the draft is in the store when the queue page opens.
        // Both steps sit in the function that the hand-over receives as its result.
        useTaskQueueDraftStore.getState().setDraftTaskInfo(buildTaskSavePayload(form));
        router.push('/pages-locale/task-queue');
      });
    }
    // A save without success leaves the form open with its entries, ready for another try. The
    // user may also have left while the save was running, and going back then would close a
    // different page.
    if ((await save(opened, form)) && (await inFront())) router.back();
  }

  return (
    <>
      <MyInput
        boxed
        label={t('t_task_name')}
        required
        error={errors.taskCode}
        value={form.taskCode}
        onChangeText={(name) => change({ taskCode: named(name) })}
        keyboardType="name"
        placeholder={t('t_please_input_task_name')}
        maxLength={20}
      />
      <FormItem label={t('t_begin_time')} required error={errors.startTime}>
        <TimeField
          title={t('t_begin_time')}
          value={form.startTime}
          showSecond
          onChange={(startTime) => change({ startTime })}
        />
      </FormItem>
      <FormItem label={t('t_end_time')} required error={errors.endTime}>
        <TimeField
          title={t('t_end_time')}
          value={form.endTime}
          showSecond
          onChange={(endTime) => change({ endTime })}
        />
      </FormItem>
      <Pressable
        accessibilityRole="switch"
        accessibilityLabel={t('t_daySpan')}
        aria-checked={form.daySpan}
        onPress={() => change({ daySpan: !form.daySpan })}
        style={styles.nextDay}
      >
        <ThemedText style={[fieldStyles.label, styles.nextDayLabel]}>{t('t_daySpan')}</ThemedText>
        <View aria-hidden style={styles.switch}>
          <AppSwitch value={form.daySpan} />
        </View>
      </Pressable>
      <MyInput
        boxed
        label={t('t_execute_numbers')}
        required
        error={errors.repetition}
        value={form.repetition}
        onChangeText={(text) => change({ repetition: cleanRepetition(text) })}
        placeholder={t('t_please_input_cycle_num')}
        keyboardType="number-pad"
      />
      <ChoiceField
        label={t('t_task_schedule')}
        required
        choices={TASK_SCHEDULE_OPTIONS.map(({ labelKey, value }) => ({ label: labelKey, value }))}
        chosen={form.arrangeCode}
        onChoose={(code) => setForm((before) => chooseArrangeCode(before, code))}
      />
      <DayFields
        form={form}
        error={errors.arrangeTime}
        onChange={(days) => change({ arrangeTime: days.join() })}
      />
      <ChoiceField
        label={t('t_task_mode')}
        required
        choices={modes}
        chosen={form.taskMode}
        onChoose={(taskMode) => setForm((before) => chooseTaskMode(before, taskMode, modes))}
      />
      {!!mode?.children.length && (
        <ChoiceField
          label={t('t_tap_position')}
          required
          choices={mode.children}
          chosen={form.cleanIntensity}
          onChoose={(cleanIntensity) => change({ cleanIntensity })}
        />
      )}
      <FormButton title={t(opened ? 't_save' : 't_next')} onPress={finish} />
    </>
  );
}

interface DayFieldsProps {
  form: TaskEditorForm;
  error: string;
  /**
   * Gets the complete new choice, not a single change. The form joins it with commas, so `['1',
   * '7']` is kept as `1,7`.
   */
  onChange: (days: string[]) => void;
}

/** The dates or the weekdays, for a schedule that has any. */
function DayFields({ form: { arrangeCode, arrangeTime }, error, onChange }: DayFieldsProps) {
  const { t } = useAppTranslation();
  const [isOpen, setOpen] = useState(false);
  // Has to stay below the hooks: the schedule can change between renders, and React needs the same
  // hooks to run in each of them.
  if (!hasDayList(arrangeCode)) return null;

  const isWeekly = arrangeCode === ARRANGE_CODE.WEEKDAYS;
  // One string holds either kind of day, so the schedule decides how it is read. For weekdays,
  // `1,7` means Monday and Sunday.
  const days = isWeekly ? readWeekdays(arrangeTime) : readDates(arrangeTime);
  const label = t(isWeekly ? 't_weekday_execution_days' : 't_task_manage_execute_date');
  // Shared by both sheets, which are always rendered together. `isWeekly` enters their `visible`
  // with opposite signs, so at most one of them is open.
  const sheet = { value: days, onConfirm: onChange, onClose: () => setOpen(false) };
  return (
    <FormItem label={label} required error={error}>
      <FormValue
        label={label}
        value={isWeekly ? weekdayNames(days, t).join('、') : datesSummary(days)}
        placeholder={t(isWeekly ? 't_please_select_weeks' : 't_select_date')}
        icon={isWeekly ? 'repeat-outline' : 'calendar-outline'}
        onPress={() => setOpen(true)}
      />
      <TaskWeekdayPickerSheet
        {...sheet}
        visible={isOpen && isWeekly}
        title="t_task_manage_select_execute_weekday"
      />
      <MultiDateCalendarPickerSheet
        {...sheet}
        visible={isOpen && !isWeekly}
        title="t_task_manage_select_execute_date"
      />
    </FormItem>
  );
}

const styles = StyleSheet.create({
  nextDay: { minHeight: 44, gap: 12, flexDirection: 'row', alignItems: 'center' },
  nextDayLabel: { flex: 1 },
  // The whole row is pressed.
  switch: { pointerEvents: 'none' },
});
