/** One row of a wheel. */
export interface WheelOption {
  label: string;
  value: string;
}

/** HH:mm or HH:mm:ss. */
export type PickerTime = string;

export interface TimeParts {
  hour: string;
  minute: string;
  second: string;
}

/** In points. */
export const ROW_HEIGHT = 40;

/** Which option stands in the middle when the wheel is scrolled so far. */
export const rowAt = (offset: number, count: number): number =>
  Math.max(0, Math.min(count - 1, Math.round(offset / ROW_HEIGHT)));

/** Options whose label is their value. */
export const wheelOptions = (values: readonly string[]): WheelOption[] =>
  values.map((value) => ({ label: value, value }));

/** "00", "01" and on. */
export const twoDigits = (count: number, first = 0): string[] =>
  Array.from({ length: count }, (_, index) => String(first + index).padStart(2, '0'));

export function readPickerTime(text: string, defaultSecond: string): TimeParts {
  const [, hour = '08', minute = '00', second = defaultSecond] =
    /^(\d\d):(\d\d)(?::(\d\d))?$/.exec(text) ?? [];
  return { hour, minute, second };
}

export const pickerTimeText = (
  { hour, minute, second }: TimeParts,
  showSecond: boolean,
): PickerTime => [hour, minute, ...(showSecond ? [second] : [])].join(':');
