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

export interface TaskWeekdayOption {
  labelKey: TextKey;
  /** "1" Monday to "7" Sunday. */
  value: string;
}

export const TASK_WEEKDAY_OPTIONS: readonly TaskWeekdayOption[] = [
  { labelKey: 't_weekday_mon_short', value: '1' },
  { labelKey: 't_weekday_tue_short', value: '2' },
  { labelKey: 't_weekday_wed_short', value: '3' },
  { labelKey: 't_weekday_thu_short', value: '4' },
  { labelKey: 't_weekday_fri_short', value: '5' },
  { labelKey: 't_weekday_sat_short', value: '6' },
  { labelKey: 't_weekday_sun_short', value: '7' },
];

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

/** Only weekdays, each once, from Monday on. */
export const validWeekdays = (days: readonly string[]) =>
  [...new Set(days.filter((day) => /^[1-7]$/.test(day)))].sort();

export const readWeekdays = (text?: string) => validWeekdays(splitDays(text));

/** Names for weekdays, in their order; anything else stays as it is. */
export const weekdayNames = (days: readonly string[], t: (key: TextKey) => string) =>
  days.map((day) => {
    const option = TASK_WEEKDAY_OPTIONS.find(({ value }) => value === day);
    return option ? t(option.labelKey) : day;
  });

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
