import type { CleanTaskItem, CleanUpdate } from '@/api/clean';
import type { TaskRecord } from '@/api/task';
import { TASK_MODE } from '@/config/robot-states';
import { changesOf } from '@/lib/changes';
import { textOf, toSafeNumber, wordsOf } from '@/lib/values';
import type { TextKey } from '@/locales';

import { findTaskMode } from './cloud-tables';
import { ARRANGE_CODE, findDaysProblem, hasDayList } from './schedule';

/* The timing of a task of the fleet server while it is edited. */

/** `item` of "/task-manage/add-edit-task": a stored task, or what is proposed for a new one. */
export type CloudTaskRouteItem =
  | (CleanTaskItem & { isEdit: true })
  | (Pick<CleanTaskItem, 'name' | 'start' | 'end' | 'repeat' | 'daySpan'> & { isEdit?: false });

export type CloudTaskForm = Pick<
  CleanTaskItem,
  'name' | 'start' | 'end' | 'daySpan' | 'repeat' | 'scheType' | 'mode' | 'modeType'
> & {
  carpetType?: number | null;
  /** The chosen dates or weekdays, joined by commas; "" for a schedule without any. */
  days: string;
  /** The days that were confirmed last: their sheet opens with them, also after another schedule. */
  lastDays: string;
};

export function buildCloudForm(item: CloudTaskRouteItem | null): CloudTaskForm {
  const stored = item?.isEdit ? item : undefined;
  // Some servers send it as text.
  const scheType = toSafeNumber(stored?.scheType, ARRANGE_CODE.ONCE);
  const days = hasDayList(scheType) ? wordsOf(stored?.scheDate) : '';
  return {
    name: wordsOf(item?.name),
    start: textOf(item?.start) || '00:00',
    end: textOf(item?.end) || '23:59',
    daySpan: item?.daySpan || 0,
    repeat: item?.repeat ?? 1,
    scheType,
    days,
    lastDays: days,
    // As they came, also those that nobody can choose: a new time alone must not change what is cleaned.
    mode: stored ? stored.mode : TASK_MODE.SCRUBBING,
    modeType: stored ? stored.modeType : 1,
    carpetType: stored?.carpetType,
  };
}

/** Each change of the schedule drops its days. */
export const chooseSchedule = (form: CloudTaskForm, scheType: number): CloudTaskForm =>
  scheType === form.scheType ? form : { ...form, scheType, days: '' };

/** A mode without levels keeps the level that was chosen before. */
export const chooseMode = (form: CloudTaskForm, mode: number): CloudTaskForm => ({
  ...form,
  mode,
  modeType: findTaskMode(mode)?.children?.[0]?.value ?? form.modeType,
});

/** The levels that a mode offers; some robots mop at one alone. */
export function offeredLevels(mode: number, hasMopLevels: boolean) {
  const levels = findTaskMode(mode)?.children ?? [];
  return mode === TASK_MODE.DUST_MOP && !hasMopLevels ? levels.slice(0, 1) : levels;
}

const withSeconds = (time: string) => (time.length <= 5 ? `${time}:00` : time);

/** The first thing that keeps the form from being sent. */
export function findFormProblem(form: CloudTaskForm): TextKey | undefined {
  if (!form.name.trim()) return 't_please_input_task_name';
  if (!form.daySpan && withSeconds(form.start) >= withSeconds(form.end)) {
    return 't_execute_end_time_must_be_greater_than_begin_time';
  }
  if (form.repeat < 1) return 't_task_cycle_is_at_least_once';
  return findDaysProblem(form.scheType, form.days);
}

/** What changes a stored task. */
export const toCleanUpdate = (form: CloudTaskForm) =>
  ({
    mode: form.mode,
    mode_type: form.modeType,
    start: withSeconds(form.start),
    end: withSeconds(form.end),
    repet: form.repeat,
    name: form.name,
    daySpan: form.daySpan,
    carpetType: form.carpetType,
    sche_type: form.scheType,
    sche_date: form.days,
  }) satisfies Partial<CleanUpdate>;

/**
 * What a save sends of a stored task: what its user has changed since he opened it, and all else as it is
 * stored by now. `tries`: his form at each save, this one last.
 */
export function changeTiming(
  stored: CleanTaskItem,
  opened: CleanTaskItem,
  tries: readonly CloudTaskForm[],
) {
  const read = (task: CleanTaskItem) => buildCloudForm({ ...task, isEdit: true });
  const forms = [read(opened), ...tries].map(toCleanUpdate);
  const changes = changesOf(forms.at(-1)!, forms, [
    ['name'],
    ['start', 'end', 'daySpan'],
    ['repet'],
    ['sche_type', 'sche_date'],
    ['mode', 'mode_type'],
    ['carpetType'],
  ]);
  return { ...toCleanUpdate(read(stored)), ...changes };
}

/** What the queue editor makes a new task of. */
export const toTaskTiming = (form: CloudTaskForm): TaskRecord => ({
  arrangeCode: form.scheType,
  arrangeTime: form.days,
  cleanIntensity: form.modeType ?? 1,
  endTime: withSeconds(form.end),
  repetition: form.repeat,
  startTime: withSeconds(form.start),
  taskCode: form.name,
  taskMode: form.mode,
  daySpan: form.daySpan,
  carpetType: form.carpetType,
});
