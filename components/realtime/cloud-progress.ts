import { toSafeNumber } from '@/lib/values';
import { isRecord, type RobotRecord } from '@/stores/locale/readers';
import type { TaskProgress } from './metrics';

/** The names that fleet servers give the same figure: the first readable one counts. */
const KEYS = {
  cleanArea: ['cleanArea', 'area', 'cleanedArea', 'coveredArea', 'currentCleanArea'],
  percentage: ['percent', 'percentage', 'progress', 'process', 'cleanPercent', 'taskPercent'],
  workingTime: ['workingTime', 'workTime', 'cleanTime', 'duration', 'durationSeconds'],
  isReclean: ['additionalTask', 'reclean', 'reClean', 'isReclean', 'isReClean'],
};

/** Null, "" and false are a 0 here, not a missing value. */
const readNumber = (fields: RobotRecord, keys: string[]) =>
  keys.map((key) => toSafeNumber(fields[key], Number.NaN)).find(Number.isFinite) ?? null;

const FLAGS = new Map([
  ['true', true],
  ['1', true],
  ['false', false],
  ['0', false],
]);

const readFlag = (value: unknown) =>
  typeof value === 'number' ? value > 0 : FLAGS.get(String(value).trim().toLowerCase());

/** What the fleet server's record of the running task says of its progress. */
export function readCloudProgress(clean: unknown): TaskProgress & { isReclean: boolean } {
  const task = isRecord(clean) ? clean : {};
  const flags = KEYS.isReclean.map((key) => readFlag(task[key]));
  return {
    cleanArea: readNumber(task, KEYS.cleanArea),
    percentage: readNumber(task, KEYS.percentage),
    workingTime: readNumber(task, KEYS.workingTime),
    isReclean: flags.find((flag) => flag !== undefined) ?? false,
  };
}
