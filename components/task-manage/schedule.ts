import { validWeekdays } from '@/components/pickers/weekdays';
import { parseTime } from '@/lib/parse-time';
import type { TextKey } from '@/locales';

/** On which days a task runs. */
export const ARRANGE_CODE = {
  ONCE: 0,
  DAILY: 1,
  /** The day list holds dates. */
  DATES: 2,
  /** Only shown: nobody can choose it. */
  WORKDAYS: 3,
  /** The day list holds weekdays. */
  WEEKDAYS: 4,
} as const;

/** Whether a schedule needs a day list. */
export const hasDayList = (code: number) =>
  code === ARRANGE_CODE.DATES || code === ARRANGE_CODE.WEEKDAYS;

/** What is said to whoever has chosen no days for such a schedule. */
export function findDaysProblem(code: number, days: string): TextKey | undefined {
  if (!hasDayList(code) || days.trim()) return;
  return code === ARRANGE_CODE.WEEKDAYS ? 't_please_select_weeks' : 't_select_date';
}

/** The entries of a day list, whatever they are. */
export const splitDays = (text = '') =>
  text
    .split(',')
    .map((entry) => entry.trim())
    .filter(Boolean);

export const readDates = (text?: string) =>
  splitDays(text)
    .filter((entry) => /^\d{4}-\d\d-\d\d$/.test(entry))
    .sort();

export const readWeekdays = (text?: string) => validWeekdays(splitDays(text));

/** "HH:MM:SS" from a time of day with or without seconds; "" for anything else. */
export function normalizeTimeText(text: string) {
  const time = text.trim();
  if (/^\d\d:\d\d$/.test(time)) return `${time}:00`;
  return /^\d\d:\d\d:\d\d$/.test(time) ? time : '';
}

const HOUR = 3_600_000;

/** When a new task runs: in two to seven hours, which may end after midnight. */
export function createDefaultTimeRange() {
  const now = Date.now();
  const timeIn = (hours: number) => parseTime(now + hours * HOUR, '{h}:{i}:{s}');
  return { startTime: timeIn(2), endTime: timeIn(7) };
}
