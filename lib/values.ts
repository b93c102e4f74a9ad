/** A number out of what a peer sent: texts and flags are read as numbers, anything else is `fallback`. */
export function toSafeNumber(value: unknown, fallback = 0): number {
  if (typeof value === 'object' && value !== null) return fallback;
  const number = Number(value);
  return Number.isFinite(number) ? number : fallback;
}

/** A route parameter as one text; the router hands out a list when a name was given twice. */
export function normalizeRouteParam(value: string | string[] | undefined): string {
  return (Array.isArray(value) ? value[0] : value) || '';
}

/** The number itself; unlike `toSafeNumber`, one given as text counts as missing. */
export const numberOr = (value: unknown, fallback: number): number =>
  Number.isFinite(value) ? (value as number) : fallback;

/** The text itself, or "" for anything else. */
export const textOf = (value: unknown): string => (typeof value === 'string' ? value : '');

export const isObject = (value: unknown): value is object =>
  typeof value === 'object' && value !== null;

/** Whether all these fields of a record are numbers. */
export const areNumbers = (
  record: unknown,
  ...fields: string[]
): record is Record<string, unknown> =>
  isObject(record) &&
  fields.every((field) => Number.isFinite((record as Record<string, unknown>)[field]));

/** Without what binary fractions leave behind: 0.6 for 0.6000000000000001. */
export const withoutRest = (value: number) => Number(value.toPrecision(12));

/** The records of a list that a peer sent; none in the place of anything else. */
export const recordsOf = <T>(list: readonly T[] | null | undefined): T[] =>
  Array.isArray(list) ? list.filter((record) => record !== null && record !== undefined) : [];

/** A text that a peer sent, or a number in its place, as the user reads it; "" for anything else. */
export const wordsOf = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : '';

/** "68%"; "-" without a value. */
export const withUnit = (value: unknown, unit: string): string =>
  wordsOf(value) ? `${value}${unit}` : '-';
