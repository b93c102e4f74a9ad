import { type MonthNumber, monthOfYear, noonOf, type PickerDate, yearOf } from './picker-dates';

export interface CalendarNames {
  /** Short, from Sunday on. */
  weekdays: readonly string[];
  /** In full, from January on. */
  months: readonly string[];
  /** Month and year. */
  title(month: MonthNumber): string;
  /** For screen readers. */
  day(date: PickerDate): string;
}

/** The formatter's short Chinese names are two signs long. */
const CHINESE_WEEKDAYS = ['日', '一', '二', '三', '四', '五', '六'];

/** Makes formatters, which is slow on phones: keep the result for as long as the language stays. */
export function calendarNames(language: string): CalendarNames {
  const tag = (language || 'zh_CN').replace('_', '-');
  const format = (options: Intl.DateTimeFormatOptions) => {
    const formatter = new Intl.DateTimeFormat(tag, options);
    return (year: number, month: number, day: number) =>
      formatter.format(noonOf(year, month - 1, day));
  };
  const weekday = format({ weekday: 'short' });
  const month = format({ month: 'long' });
  const title = format({ year: 'numeric', month: 'long' });
  const day = format({ weekday: 'long', year: 'numeric', month: 'long', day: 'numeric' });
  return {
    weekdays: tag.startsWith('zh')
      ? CHINESE_WEEKDAYS
      : // The first of October 2023 was a Sunday.
        CHINESE_WEEKDAYS.map((_, index) => weekday(2023, 10, 1 + index)),
    months: Array.from({ length: 12 }, (_, index) => month(2023, index + 1, 1)),
    title: (shown) => title(yearOf(shown), monthOfYear(shown), 1),
    day: (date) => {
      const [y, m, d] = date.split('-').map(Number);
      return day(y!, m!, d!);
    },
  };
}
