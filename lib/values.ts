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

/** The records of a list that a peer sent; none in the place of anything else. */
export const recordsOf = <T>(list: readonly T[] | null | undefined): T[] =>
  Array.isArray(list) ? list.filter((record) => record !== null && record !== undefined) : [];

/** A text that a peer sent, or a number in its place, as the user reads it; "" for anything else. */
export const wordsOf = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : '';

/** "68%"; "-" without a value. */
export const withUnit = (value: unknown, unit: string): string =>
  wordsOf(value) ? `${value}${unit}` : '-';
