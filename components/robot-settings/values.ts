import { withoutRest } from '@/lib/values';

/** A fraction as a robot reports it, in whole percent; 0 for what is no number. */
export const decimalToPercent = (value: unknown) =>
  typeof value === 'number' && !Number.isNaN(value) ? Math.round(value * 100) : 0;

export const percentToDecimal = (percent: number) => Math.round(percent) / 100;

export const clampNumber = (value: number, min: number, max: number) =>
  Math.min(max, Math.max(min, value));

export const metresToCentimetres = (metres: number) => withoutRest(metres * 100);
export const centimetresToMetres = (centimetres: number) => withoutRest(centimetres / 100);

export const secondsToMinutes = (seconds: number) => withoutRest(seconds / 60);
export const minutesToSeconds = (minutes: number) => minutes * 60;

/** "05:30" as a robot keeps it: "05:30:00". */
export const withSeconds = (time: string) => `${time}:00`;
export const withoutSeconds = (time: string) => time.slice(0, 5);

export interface Range {
  min: number;
  max: number;
  step: number;
}

/** The step that is nearest to a value, within the range. */
export const nearestStep = (value: number, { min, max, step }: Range) =>
  clampNumber(withoutRest(min + Math.round((value - min) / step) * step), min, max);

/** All steps of a range, both ends included. */
export const stepsOf = ({ min, max, step }: Range) =>
  Array.from({ length: Math.round((max - min) / step) + 1 }, (_, index) =>
    withoutRest(min + index * step),
  );

export const sanitizePhoneNumber = (text: string) => text.replace(/[\s()]/g, '');

/** 7 to 15 digits, perhaps after a "+"; or an area code, "-" and the local number. */
export const isValidPhoneNumber = (text: string) =>
  /^(\+?\d{7,15}|0\d{2,3}-\d{7,8})$/.test(sanitizePhoneNumber(text));
