import { parseDateText } from './date-text';

type TimeValue = Date | number | string | null | undefined;

/**
 * Formats a moment in the phone's time zone: `parseTime(value, '{m}/{d} {h}:{i}')`. Takes seconds
 * (ten digits) or milliseconds, as a number or a text, and date texts; what can't be read gives "".
 */
export function parseTime(value: TimeValue, format = '{y}-{m}-{d} {h}:{i}:{s}'): string {
  const date = value ? toDate(value) : null;
  if (!date || Number.isNaN(date.getTime())) return '';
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
