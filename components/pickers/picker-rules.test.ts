/*
 * Checks the rules behind the date and time pickers as plain functions, without rendering
 * anything. Most cases run as tables of input and expected result. One test swaps the global
 * `Date` for a while and has to put it back, as the tests after it use the same global.
 */
import { calendarNames } from './calendar-names';
import {
  countByMonth,
  datesForMode,
  dayMark,
  monthNumber,
  pressDay,
  weeksOf,
} from './picker-dates';
import { pickerTimeText, readPickerTime } from './time-wheel';

// "7:30" lacks a digit, so the whole text is dropped for 08:00, with the default second 59.
// "25:10" passes, because the shape of the text is checked and not its range.
test.each([
  ['', false, '08:00'],
  ['7:30', true, '08:00:59'],
  ['10:20:30', false, '10:20'],
  ['10:20', true, '10:20:59'],
  ['10:20:30', true, '10:20:30'],
  ['25:10', false, '25:10'],
])('the time "%s" (seconds: %s) is confirmed as %s', (value, showSecond, confirmed) => {
  expect(pickerTimeText(readPickerTime(value, '59'), showSecond)).toBe(confirmed);
});

const day = (number: number) => `2026-03-${String(number).padStart(2, '0')}`;

// Days are pressed from left to right. A second press on 3 takes it out of `multiple`, the third
// press of a `range` begins a new one, and pressing 10 twice makes a range of one day but empties
// `single`.
test.each([
  ['multiple', [20, 3, 11], [3, 11, 20]],
  ['multiple', [20, 3, 11, 3], [11, 20]],
  ['range', [10, 5], [5, 10]],
  ['range', [10, 5, 12], [12]],
  ['range', [10, 10], [10, 10]],
  ['single', [10, 5], [5]],
  ['single', [10, 10], []],
] as const)('%s: pressing the days %j leaves %j', (mode, pressed, left) => {
  const dates = pressed.reduce<string[]>((held, each) => pressDay(held, day(each), mode), []);
  expect(dates).toEqual(left.map(day));
});

test('a sheet opens on the dates that its mode can hold', () => {
  const dates = ['2026-05-02', 'soon', '2026-05-01', '2026-04-30'];
  expect(datesForMode(dates, 'single')).toEqual(['2026-04-30']);
  expect(datesForMode(dates.slice(2), 'range')).toEqual(['2026-04-30', '2026-05-01']);
  // `multiple` keeps the list as it came, with its order and even "soon"; sorting and filtering
  // wait until a day is added by a press.
  expect(datesForMode(dates, 'multiple')).toEqual(dates);
});

test('a range is one band across the end of a month', () => {
  const marks = (days: string[], range: string[]) =>
    days.map((each) => dayMark(each, range, 'range'));
  const days = ['2026-02-26', '2026-02-27', '2026-02-28', '2026-03-01', '2026-03-02'];
  expect(marks(days, ['2026-02-27', '2026-03-01'])).toEqual([
    undefined,
    'start',
    'between',
    'end',
    undefined,
  ]);
  expect(marks(['2026-03-01'], ['2026-03-01', '2026-03-01'])).toEqual(['single']);
  // The end has the shape of a date but February has no 31st day, so nothing is marked, not even
  // the valid start.
  expect(marks(days, ['2026-02-27', '2026-02-31'])).toEqual(days.map(() => undefined));
});

test('dates are counted by month, also over the turn of a year', () => {
  // A date that occurs twice counts twice. December 2026 is 2026 * 12 + 11 = 24323, and January
  // 2027 is the next number.
  expect(countByMonth(['2027-01-02', '2026-12-31', '2027-01-02'])).toEqual([
    { month: monthNumber(2026, 12), count: 1 },
    { month: monthNumber(2026, 12) + 1, count: 2 },
  ]);
});

test('weeks begin on Sunday and hold every day of their month', () => {
  const february = weeksOf(monthNumber(2028, 2));
  // February 2028 begins on a Tuesday, so two zeros stand before the 1st.
  expect(february[0]).toEqual([0, 0, 1, 2, 3, 4, 5]);
  expect(february.flat().filter(Boolean)).toHaveLength(29);
});

test('a calendar is whole where clocks change at midnight, which a phone takes for the day before', () => {
  const { Date: Real } = globalThis;
  class PhoneDate extends Real {
    constructor(...parts: [number, number, ...number[]]) {
      super(...parts);
      // A date made from parts without an hour, or with hour 0, lands at 23:00 of the day before.
      // Dates made at noon are left alone, which is what the code under test relies on.
      if (parts.length > 2 && !parts[3]) this.setHours(-1);
    }
  }
  globalThis.Date = PhoneDate as never;
  try {
    const march = weeksOf(monthNumber(2024, 3));
    expect([march[0], Math.max(...march.flat())]).toEqual([[0, 0, 0, 0, 0, 1, 2], 31]);
    expect(countByMonth(['2024-03-01'])).toEqual([{ month: monthNumber(2024, 3), count: 1 }]);
    expect(calendarNames('en_US').day('2024-03-31')).toBe('Sunday, March 31, 2024');
  } finally {
    // Has to run even when a check fails, or later tests would go on with the shifted dates.
    globalThis.Date = Real;
  }
});

test.each([
  ['en_US', 'Sun', 'March 2026'],
  ['zh_TW', '日', '2026年3月'],
  ['ja_JP', '日', '2026年3月'],
  ['ru_RU', 'вс', 'март 2026 г.'],
])('the calendar speaks %s', (language, sunday, title) => {
  const names = calendarNames(language);
  expect(names.weekdays[0]).toBe(sunday);
  expect(names.title(monthNumber(2026, 3))).toBe(title);
  // 7 weekdays and 12 months make 19 names; fewer would mean that two of them read the same.
  expect(new Set([...names.weekdays, ...names.months]).size).toBe(19);
});
