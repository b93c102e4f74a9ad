import { parseDateText } from './date-text';

type TimeValue = Date | number | string | null | undefined;

/**
 * Reads a moment as the servers write it: seconds (ten digits) or milliseconds, as a number or a
 * text, or a date text. Null for nothing, 0, and what can't be read.
 */
export function readTime(value: TimeValue): Date | null {
  const date = value ? toDate(value) : null;
  return date && !Number.isNaN(date.getTime()) ? date : null;
}

/**
 * Formats such a moment in the phone's time zone: `parseTime(value, '{m}/{d} {h}:{i}')`. What can't
 * be read gives "".
 */
export function parseTime(value: TimeValue, format = '{y}-{m}-{d} {h}:{i}:{s}'): string {
  const date = readTime(value);
  if (!date) return '';
  const fields = {
    y: date.getFullYear(),
    m: date.getMonth() + 1,
    d: date.getDate(),
    h: date.getHours(),
    i: date.getMinutes(),
    s: date.getSeconds(),
  };
  return Object.entries(fields).reduce(
    (text, [name, field]) => text.replace(`{${name}}`, String(field).padStart(2, '0')),
    format,
  );
}

function toDate(value: Date | number | string): Date | null {
  if (value instanceof Date) return value;
  if (typeof value === 'string' && !/^\d+$/.test(value)) return parseDateText(value);
  const time = Number(value);
  return new Date(String(time).length === 10 ? time * 1000 : time);
}
