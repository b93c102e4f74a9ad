/*
 * Checks how moments are read and formatted, and how a label is joined against line breaks.
 */
import { parseTime } from './parse-time';
import { preventAutoLineBreak } from './prevent-auto-line-break';

/**
 * Month 2 is March. The date is built in local time, as it is formatted, so the expected texts
 * hold in every time zone.
 */
const moment = new Date(2024, 2, 5, 14, 7, 9);
const seconds = moment.getTime() / 1000;

test.each([
  ['a date', moment, undefined, '2024-03-05 14:07:09'],
  ['seconds', seconds, '{m}/{d} {h}:{i}', '03/05 14:07'],
  ['seconds as a text', String(seconds), '{h}:{i}:{s}', '14:07:09'],
  ['milliseconds', seconds * 1000, '{h}:{i}:{s}', '14:07:09'],
  ['nine digits are milliseconds', 123456789, '{y}', '1970'],
  ['a date text is local time', '2024-03-05 14:07:09', '{h}:{i}', '14:07'],
  ['with slashes and single digits', '2024/3/5 8:07', undefined, '2024-03-05 08:07:00'],
  ['a placeholder is filled once', moment, '{y}{m}{d}-{d}', '20240305-{d}'],
  ['nothing', null, undefined, ''],
  ['zero', 0, undefined, ''],
  ['an unreadable text', 'soon', undefined, ''],
])('%s', (_, value, format, text) => expect(parseTime(value, format)).toBe(text));

// The broom is two UTF-16 units; a joiner between them would break it.
test('a label is joined between whole characters', () => {
  expect(['', 'a', 'm²🧹'].map(preventAutoLineBreak)).toEqual(['', 'a', 'm\u2060²\u2060🧹']);
});
