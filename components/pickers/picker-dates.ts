import { parseDateText } from '@/lib/date-text';

/** YYYY-MM-DD, a day of the phone's own calendar. As texts they sort by date. */
export type PickerDate = string;
export type SelectionMode = 'single' | 'range' | 'multiple';

/** Counted from the year 0, so that the next month is always one more. */
export type MonthNumber = number;

const two = (value: number) => String(value).padStart(2, '0');

export const validDates = (dates: readonly string[]): PickerDate[] =>
  [...new Set(dates.filter((date) => /^\d{4}-\d\d-\d\d$/.test(date)))].sort();

/** What a mode makes of a list of dates, at the opening and at the end. */
export function datesForMode(dates: readonly string[], mode: SelectionMode): PickerDate[] {
  if (mode === 'single') return validDates(dates).slice(0, 1);
  return mode === 'range' ? dates.slice(0, 2).sort() : [...dates];
}

export function pressDay(
  dates: readonly PickerDate[],
  day: PickerDate,
  mode: SelectionMode,
): PickerDate[] {
  if (mode === 'single') return dates[0] === day ? [] : [day];
  if (mode === 'range') return dates.length === 1 ? [...dates, day].sort() : [day];
  return dates.includes(day) ? dates.filter((date) => date !== day) : validDates([...dates, day]);
}

/** `single` stands alone; a range has a `start`, days `between` and an `end`. */
export type DayMark = 'single' | 'start' | 'between' | 'end';

export function dayMark(
  day: PickerDate,
  dates: readonly PickerDate[],
  mode: SelectionMode,
): DayMark | undefined {
  const [start = '', end = start] = dates;
  if (mode !== 'range' || start === end) return dates.includes(day) ? 'single' : undefined;
  if (!parseDateText(start) || !parseDateText(end) || day < start || day > end) return;
  if (day === start) return 'start';
  return day === end ? 'end' : 'between';
}

export const monthNumber = (year: number, month: number): MonthNumber => year * 12 + month - 1;

export const yearOf = (month: MonthNumber): number => Math.floor(month / 12);

/** 1 to 12. */
export const monthOfYear = (month: MonthNumber): number => (month % 12) + 1;

/** Where clocks change at midnight, phones take that for the day before. The month counts from 0. */
export const noonOf = (year: number, month: number, day: number) => new Date(year, month, day, 12);

/** The month of a date; of today when the text is none. */
export function monthOfDate(text = ''): MonthNumber {
  const date = parseDateText(`${text} 12:00`) ?? new Date();
  return monthNumber(date.getFullYear(), date.getMonth() + 1);
}

export const dateIn = (month: MonthNumber, day: number): PickerDate =>
  `${String(yearOf(month)).padStart(4, '0')}-${two(monthOfYear(month))}-${two(day)}`;

export const today = (): PickerDate => dateIn(monthOfDate(), new Date().getDate());

/** The days of a month in weeks from Sunday to Saturday; 0 where a week reaches into another month. */
export function weeksOf(month: MonthNumber): number[][] {
  const before = noonOf(yearOf(month), month % 12, 1).getDay();
  const days = noonOf(yearOf(month), (month % 12) + 1, 0).getDate();
  return Array.from({ length: Math.ceil((before + days) / 7) }, (_, week) =>
    Array.from({ length: 7 }, (_, weekday) => {
      const day = week * 7 + weekday - before + 1;
      return day >= 1 && day <= days ? day : 0;
    }),
  );
}

/** How many of the dates lie in each month, in the order of the months. */
export function countByMonth(
  dates: readonly PickerDate[],
): { month: MonthNumber; count: number }[] {
  const counts = new Map<string, number>();
  for (const date of dates) {
    const key = date.slice(0, 7);
    counts.set(key, (counts.get(key) ?? 0) + 1);
  }
  return [...counts]
    .sort(([a], [b]) => (a < b ? -1 : 1))
    .map(([key, count]) => ({ month: monthOfDate(`${key}-01`), count }));
}
