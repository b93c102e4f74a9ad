import type { TextKey } from '@/locales';

interface TaskWeekdayOption {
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

/** Only weekdays, each once, from Monday on. */
export const validWeekdays = (days: readonly string[]) =>
  [...new Set(days.filter((day) => /^[1-7]$/.test(day)))].sort();

/** Names for weekdays, in their order; anything else stays as it is. */
export const weekdayNames = (days: readonly string[], t: (key: TextKey) => string) =>
  days.map((day) => {
    const option = TASK_WEEKDAY_OPTIONS.find(({ value }) => value === day);
    return option ? t(option.labelKey) : day;
  });
