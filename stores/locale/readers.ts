import type { LocalMessageHandler, LocalSocketEnvelope } from '@/api-locale/realtime';

/*
 * Readers for what a robot sends. A key whose value is missing, or of another kind, is passed over:
 * the first readable one of `keys` counts. Without any, the result is `fallback`.
 */

export type RobotRecord = Record<string, unknown>;

export const isRecord = (value: unknown): value is RobotRecord =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

export const isFiniteNumber = (value: unknown): value is number =>
  typeof value === 'number' && Number.isFinite(value);

export const ensureRecordArray = (value: unknown): RobotRecord[] => {
  if (Array.isArray(value)) return value.filter(isRecord);
  return isRecord(value) ? [value] : [];
};

type Keys = string | readonly string[];

function firstOf<T>(record: RobotRecord, keys: Keys, read: (value: unknown) => T | undefined) {
  for (const key of typeof keys === 'string' ? [keys] : keys) {
    const value = read(record[key]);
    if (value !== undefined) return value;
  }
  return undefined;
}

const isFilled = (value: unknown): value is string => typeof value === 'string' && !!value.trim();

const textOf = (value: unknown) => (isFilled(value) ? value : undefined);

const DECIMAL = /^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?$/i;

export function numberOf(value: unknown): number | undefined {
  if (isFiniteNumber(value)) return value;
  const text = isFilled(value) ? value.trim() : '';
  const number = DECIMAL.test(text) ? Number(text) : Number.NaN;
  return Number.isFinite(number) ? number : undefined;
}

const FLAGS: Readonly<Record<string, boolean>> = { true: true, 1: true, false: false, 0: false };

function flagOf(value: unknown): boolean | undefined {
  if (typeof value === 'boolean') return value;
  if (isFiniteNumber(value)) return value !== 0;
  return typeof value === 'string' ? FLAGS[value.trim().toLowerCase()] : undefined;
}

interface Reader<T> {
  (record: RobotRecord, keys: Keys): T | undefined;
  (record: RobotRecord, keys: Keys, fallback: T): T;
}

const reader = <T>(read: (value: unknown) => T | undefined) =>
  ((record: RobotRecord, keys: Keys, fallback?: T) =>
    firstOf(record, keys, read) ?? fallback) as Reader<T>;

/** A text that is not blank, as it was sent. */
export const readString = reader(textOf);

/** A number, or a text that is one. */
export const readNumber = reader(numberOf);

/** A flag, also as a number or as "true", "false", "1", "0". */
export const readBoolean = reader(flagOf);

export const readRecord = (record: RobotRecord, key: string): RobotRecord | null => {
  const value = record[key];
  return isRecord(value) ? value : null;
};

export const readOptionalNumber = (record: RobotRecord, keys: Keys) => readNumber(record, keys);

export const readOptionalString = (record: RobotRecord, keys: Keys) =>
  readString(record, keys)?.trim();

/** As it was sent, an empty text and NaN too. */
export const readPrimitive = (record: RobotRecord, keys: Keys) =>
  firstOf(record, keys, (value) =>
    typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean'
      ? value
      : undefined,
  );

/** The record that a frame is about: one inside its content, or the content itself. */
export function extractNestedMessageRecord(content: unknown, keys: Keys): RobotRecord | null {
  if (!isRecord(content)) return null;
  return firstOf(content, keys, (value) => (isRecord(value) ? value : undefined)) ?? content;
}

/** A frame without a record is dropped. */
export const createRecordMessageHandler = (
  keys: Keys,
  apply: (record: RobotRecord, frame: LocalSocketEnvelope) => void,
): LocalMessageHandler => ({
  execute(frame) {
    const record = extractNestedMessageRecord(frame.content, keys);
    if (record) apply(record, frame);
  },
});

/** What a frame brings beside the fields that the app knows. */
export const fieldsBeside = (known: ReadonlySet<string>, record: RobotRecord): RobotRecord =>
  Object.fromEntries(Object.entries(record).filter(([key]) => !known.has(key)));
