import { inRunOrder, type StoredTaskJob, type TaskRecord } from '@/api/task';
import { weekdayNames } from '@/components/pickers/weekdays';
import type { TaskModeOption } from '@/config/robot-features';
import { TASK_MODE } from '@/config/robot-states';
import { changesOf } from '@/lib/changes';
import { numberOr, textOf, toSafeNumber, wordsOf } from '@/lib/values';
import type { TextKey } from '@/locales';
import { isRecord } from '@/stores/locale/readers';

import {
  ARRANGE_CODE,
  createDefaultTimeRange,
  findDaysProblem,
  hasDayList,
  normalizeTimeText,
  splitDays,
} from './schedule';

/* A task as the robot itself keeps it: a row of its list, and what its timing form edits. */

export const TASK_SCHEDULE_OPTIONS: readonly { labelKey: TextKey; value: number }[] = [
  { labelKey: 't_execute_once', value: ARRANGE_CODE.ONCE },
  { labelKey: 't_everyday', value: ARRANGE_CODE.DAILY },
  { labelKey: 't_custom', value: ARRANGE_CODE.DATES },
  { labelKey: 't_repeat', value: ARRANGE_CODE.WEEKDAYS },
];

export interface TaskItem {
  taskId: string;
  /** The name. */
  taskCode: string;
  startTime: string;
  endTime: string;
  repetition: number;
  arrangeCode: number;
  arrangeTime: string;
  taskMode: number;
  cleanIntensity: number;
  daySpan: number;
  /** 1: the schedule is switched on. */
  activated: number;
  jobList: StoredTaskJob[];
}

export const backendTaskToTaskItem = (record: TaskRecord): TaskItem => ({
  taskId: wordsOf(record.taskId),
  taskCode: wordsOf(record.taskCode),
  startTime: textOf(record.startTime),
  endTime: textOf(record.endTime),
  repetition: numberOr(record.repetition, 1),
  // Some robots send it as text.
  arrangeCode: toSafeNumber(record.arrangeCode, ARRANGE_CODE.ONCE),
  arrangeTime: textOf(record.arrangeTime),
  taskMode: numberOr(record.taskMode, TASK_MODE.MOVING),
  cleanIntensity: numberOr(record.cleanIntensity, 1),
  daySpan: numberOr(record.daySpan, 0),
  activated: numberOr(record.activated, 0),
  jobList: inRunOrder(record.jobList),
});

/** The robot answers with the list, or with a record that holds it as `tasks`. */
export function normalizeTaskListPayload(data: unknown): TaskItem[] {
  const tasks = isRecord(data) ? data.tasks : data;
  return Array.isArray(tasks) ? tasks.filter(isRecord).map(backendTaskToTaskItem) : [];
}

export interface TaskEditorForm extends Omit<TaskItem, 'repetition' | 'daySpan' | 'activated'> {
  /** As typed. */
  repetition: string;
  /** The task ends on the day after its start. */
  daySpan: boolean;
}

export const createDefaultTaskEditorForm = (): TaskEditorForm => ({
  taskId: '',
  taskCode: '',
  ...createDefaultTimeRange(),
  repetition: '1',
  arrangeCode: ARRANGE_CODE.ONCE,
  arrangeTime: '',
  taskMode: TASK_MODE.SCRUBBING,
  cleanIntensity: 1,
  daySpan: false,
  jobList: [],
});

export function buildTaskEditorForm(record: TaskRecord): TaskEditorForm {
  const { activated: _, ...task } = backendTaskToTaskItem(record);
  const range = createDefaultTimeRange();
  return {
    ...task,
    startTime: normalizeTimeText(task.startTime) || range.startTime,
    endTime: normalizeTimeText(task.endTime) || range.endTime,
    repetition: String(task.repetition),
    daySpan: task.daySpan > 0,
  };
}

/** Only chosen dates or weekdays stay, and only when they are chosen once more. */
export const chooseArrangeCode = (form: TaskEditorForm, arrangeCode: number): TaskEditorForm => ({
  ...form,
  arrangeCode,
  arrangeTime: arrangeCode === form.arrangeCode && hasDayList(arrangeCode) ? form.arrangeTime : '',
});

export const chooseTaskMode = (
  form: TaskEditorForm,
  taskMode: number,
  modes: readonly TaskModeOption[],
): TaskEditorForm => ({
  ...form,
  taskMode,
  cleanIntensity: modes.find(({ value }) => value === taskMode)?.children[0]?.value ?? 1,
});

/** A level that the mode doesn't have gives way to its first one. */
export function withOfferedLevel(form: TaskEditorForm, modes: readonly TaskModeOption[]) {
  const levels = modes.find(({ value }) => value === form.taskMode)?.children ?? [];
  if (!levels[0] || levels.some(({ value }) => value === form.cleanIntensity)) return form;
  return { ...form, cleanIntensity: levels[0].value };
}

/** How often a task runs, as it may stand in its field: from 1 to 99, or nothing yet. */
export function cleanRepetition(text: string) {
  const digits = text.replace(/\D/g, '');
  return digits && String(Math.min(99, Math.max(1, Number(digits))));
}

/** The first dates, and how many there are. */
export const datesSummary = (dates: readonly string[]) =>
  dates.length > 2 ? `${dates.slice(0, 2)} (\u00a0${dates.length}\u00a0)` : dates.join('、');

/** What a row of the list tells of a task: its schedule, its mode, its days. */
export function taskDetails(
  { arrangeCode, arrangeTime, taskMode }: TaskItem,
  modes: readonly TaskModeOption[],
  t: (key: TextKey) => string,
): string[] {
  const schedule = TASK_SCHEDULE_OPTIONS.find(({ value }) => value === arrangeCode);
  const mode = modes.find(({ value }) => value === taskMode);
  const days = {
    [ARRANGE_CODE.WEEKDAYS]: weekdayNames(splitDays(arrangeTime), t).join('、'),
    [ARRANGE_CODE.DATES]: arrangeTime.trim(),
  }[arrangeCode];
  return [
    t(schedule?.labelKey ?? 't_no_data'),
    mode ? t(mode.label) : `模式 ${taskMode}`,
    ...(days ? [days] : []),
  ];
}

/**
 * A new task as the robot stores it. Only requests of their own switch its schedule on and off; the other
 * fixed fields are the robot's, which it expects nevertheless.
 */
export const buildTaskSavePayload = (form: TaskEditorForm) =>
  ({
    taskId: form.taskId,
    taskCode: form.taskCode.trim(),
    repetition: Number(form.repetition),
    arrangeCode: form.arrangeCode,
    taskMode: form.taskMode,
    autoContinue: 0,
    autoReturn: 0,
    createdTime: '',
    createdBy: '',
    scheduleStatus: 0,
    taskDesc: null,
    deleted: 0,
    projectId: '',
    activated: 0,
    defaultTask: false,
    robotId: '',
    startTime: normalizeTimeText(form.startTime),
    endTime: normalizeTimeText(form.endTime),
    arrangeTime: form.arrangeTime.trim(),
    cleanIntensity: form.cleanIntensity,
    daySpan: form.daySpan ? 1 : 0,
    jobList: form.jobList,
  }) satisfies TaskRecord;

/**
 * What a save sends of a stored task: what its user has changed since he opened it, and all else as the
 * robot has it by now. `tries`: his form at each save, this one last.
 */
export function changeTask(
  stored: TaskRecord,
  opened: TaskRecord,
  tries: readonly TaskEditorForm[],
): TaskRecord {
  // In the place of a time that is none, the user saw another one.
  const { startTime, endTime } = opened;
  const times = { startTime: textOf(startTime), endTime: textOf(endTime) };
  const payloads = [{ ...buildTaskEditorForm(opened), ...times }, ...tries].map(
    buildTaskSavePayload,
  );
  const now = payloads.at(-1)!;
  const changes = changesOf(now, payloads, [
    ['taskCode'],
    ['startTime', 'endTime', 'daySpan'],
    ['repetition'],
    ['arrangeCode', 'arrangeTime'],
    ['taskMode', 'cleanIntensity'],
  ]);
  // An answer without any is no news of them.
  const jobList = inRunOrder(stored.jobList ?? opened.jobList);
  return { ...now, ...stored, ...changes, jobList, activated: 0 };
}

/** What is wrong with each field; "" for nothing. */
export interface TaskFormErrors {
  taskCode: string;
  startTime: string;
  endTime: string;
  repetition: string;
  arrangeTime: string;
}

export const NO_TASK_FORM_ERRORS: TaskFormErrors = {
  taskCode: '',
  startTime: '',
  endTime: '',
  repetition: '',
  arrangeTime: '',
};

export function validateTaskForm(form: TaskEditorForm, t: (key: TextKey) => string) {
  const errors = { ...NO_TASK_FORM_ERRORS };
  if (!form.taskCode.trim()) errors.taskCode = t('t_please_input_task_name');

  const repetition = Number.parseInt(form.repetition, 10);
  if (!(repetition >= 1)) errors.repetition = t('t_task_manage_repetition_min');
  else if (repetition > 99) errors.repetition = t('t_task_manage_repetition_max');

  const [start, end] = [normalizeTimeText(form.startTime), normalizeTimeText(form.endTime)];
  if (start && end && start >= end && !form.daySpan) {
    errors.endTime = t('t_task_manage_end_time_day_span_error');
  }
  const daysProblem = findDaysProblem(form.arrangeCode, form.arrangeTime);
  if (daysProblem) errors.arrangeTime = t(daysProblem);
  return { errors, isValid: Object.values(errors).every((error) => !error) };
}
