/*
 * Keeps a record for each robot this phone has used, under one storage key. Reading repairs and
 * filters what is stored, and a change reads all records, alters one and writes the whole set
 * back. Old records leave storage when a robot is touched, not when records are read.
 */
import { wordsOf } from '@/lib/values';
import { readStorageJson, writeStorageJson } from '@/stores/storage';

export interface RobotUsageRecord {
  /** When this phone first and last used the robot, in milliseconds. */
  firstTime: number;
  nextTime: number;
  /** The user wants to hear no more that the robot has no internet. */
  hasPromptedNetworkConnect?: boolean;
}

/** By the robot's serial number. */
export type RobotUsageRecords = Record<string, RobotUsageRecord>;

const KEY = 'locale-robot-usage-storage';
const KEPT_MS = 60 * 24 * 60 * 60 * 1000;

export async function readRobotUsageRecords(): Promise<RobotUsageRecords> {
  const stored = await readStorageJson<Record<string, Partial<RobotUsageRecord> | null>>(KEY);
  const records: RobotUsageRecords = {};
  for (const [key, record] of Object.entries(stored ?? {})) {
    // A null entry becomes an empty object, so its times are undefined and fail the finite check
    // below.
    const { firstTime, nextTime, hasPromptedNetworkConnect } = record ?? {};
    // If two stored keys differ only in outer blanks, the later one wins.
    const serial = key.trim();
    if (!serial || !Number.isFinite(firstTime) || !Number.isFinite(nextTime)) continue;
    records[serial] = {
      firstTime: firstTime as number,
      nextTime: nextTime as number,
      hasPromptedNetworkConnect,
    };
  }
  return records;
}

export const saveRobotUsageRecords = (records: RobotUsageRecords): Promise<void> =>
  writeStorageJson(KEY, records);

export function cleanupStaleRobotUsageRecords(records: RobotUsageRecords): RobotUsageRecords {
  // Exactly 60 days passes and one millisecond more does not. A time in the future gives a
  // negative age and is kept.
  const now = Date.now();
  return Object.fromEntries(
    Object.entries(records).filter(([, { nextTime }]) => now - nextTime <= KEPT_MS),
  );
}

/** Notes that the robot is in use now; gives all records. */
export async function touchRobotUsageRecord(serialNumber: string): Promise<RobotUsageRecords> {
  const serial = wordsOf(serialNumber).trim();
  const records = await readRobotUsageRecords();
  if (!serial) return cleanupStaleRobotUsageRecords(records);
  const now = Date.now();
  // The order of the spread matters: a stored firstTime overrides the current time, while nextTime
  // is always set anew. A record first used at 1 keeps the 1 and its prompt flag.
  const touched = { firstTime: now, ...records[serial], nextTime: now };
  // The touched record has an age of 0, so the clean-up can't remove it.
  const kept = cleanupStaleRobotUsageRecords({ ...records, [serial]: touched });
  await saveRobotUsageRecords(kept);
  return kept;
}

/** Changes a record that is there. */
export async function patchRobotUsageRecord(
  serialNumber: string,
  patch: Partial<RobotUsageRecord>,
): Promise<void> {
  const serial = wordsOf(serialNumber).trim();
  const records = await readRobotUsageRecords();
  const record = records[serial];
  // For an unknown serial nothing is written, so the robot must have been touched before.
  if (record) await saveRobotUsageRecords({ ...records, [serial]: { ...record, ...patch } });
}

export const markNetworkPromptShown = (serialNumber: string): Promise<void> =>
  patchRobotUsageRecord(serialNumber, { hasPromptedNetworkConnect: true });
