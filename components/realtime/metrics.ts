/*
 * Turns raw levels and task progress into captioned items that can be shown as they are. Each
 * water level becomes a word with a tone by its own thresholds, the battery a percentage, and the
 * task figures formatted text. Nothing known at all shows as NO_VALUE, whereas a single unreadable
 * level within a report gets a fallback from its own summary.
 */
import { formatAreaText } from '@/lib/format-area-text';
import type { TextKey } from '@/locales';

/** A value with its caption. */
export interface RealtimeMetricItem {
  key: string;
  labelKey: TextKey;
  /** Shown as it is. */
  value?: string;
  /** Is shown in place of `value`. */
  valueKey?: TextKey;
  tone?: 'warning' | 'danger';
  emphasize?: boolean;
}

type Level = Pick<RealtimeMetricItem, 'value' | 'valueKey' | 'tone' | 'emphasize'>;

/** Percent, as the robot has sent them. */
export interface DeviceLevels {
  freshWater: unknown;
  sewageWater: unknown;
  battery: unknown;
}

/** Null where nothing is known. */
export interface TaskProgress {
  /** Square metres. */
  cleanArea: number | null;
  percentage: number | null;
  /** Seconds. */
  workingTime: number | null;
}

export const NO_VALUE = '--';

/**
 * Number.isFinite converts nothing, so a string such as "50" is not a number here, nor are NaN and
 * null.
 */
const isNumber = (value: unknown): value is number => Number.isFinite(value);

/**
 * Rounds first, then limits: 104.6 becomes 105 and then 100. What is no number counts as 0.
 */
const toPercent = (value: unknown) =>
  isNumber(value) ? Math.min(Math.max(Math.round(value), 0), 100) : 0;

/**
 * Up to 1 is a warning, up to 24 low, from 74 high and medium between: 24.5 is already medium. An
 * unreadable level is treated like an empty tank.
 */
function getFreshWaterSummary(level: unknown): Level {
  if (!isNumber(level) || level <= 1) {
    return { valueKey: 't_low_warning', tone: 'danger', emphasize: true };
  }
  if (level <= 24) return { valueKey: 't_low', tone: 'warning' };
  return { valueKey: level >= 74 ? 't_high' : 't_medium' };
}

/**
 * The other way round, as a full tank is the trouble here: up to 36 low, below 72 medium, from 72
 * high, from 99 a warning. An unreadable level is medium and raises no alarm.
 */
function getSewageWaterSummary(level: unknown): Level {
  if (!isNumber(level)) return { valueKey: 't_medium' };
  if (level >= 99) return { valueKey: 't_high_warning', tone: 'danger', emphasize: true };
  if (level >= 72) return { valueKey: 't_high', tone: 'warning' };
  return { valueKey: level <= 36 ? 't_low' : 't_medium' };
}

/** "25:00:00" for 90000 seconds. */
function formatDuration(seconds: number) {
  // Fractions are cut off and negative values become 0. For 3725.9 this gives 3725, then 1 hour,
  // 62 % 60 = 2 minutes and 5 seconds: "01:02:05". Hours are not limited to 24.
  const whole = Number.isFinite(seconds) ? Math.max(Math.floor(seconds), 0) : 0;
  return [Math.floor(whole / 3600), Math.floor(whole / 60) % 60, whole % 60]
    .map((part) => String(part).padStart(2, '0'))
    .join(':');
}

function getBatterySummary(level: unknown): Level {
  // An unreadable level shows as "0%" and is emphasized, like each value up to 10.
  const battery = toPercent(level);
  return { value: `${battery}%`, emphasize: battery <= 10 };
}

/** Null: the robot has not reported yet. */
export function buildRealtimeDeviceMetrics(levels: DeviceLevels | null): RealtimeMetricItem[] {
  // Without a report the summaries are not asked, since they would turn the missing levels into
  // warnings.
  const show = (summary: (level: unknown) => Level, level: keyof DeviceLevels) =>
    levels ? summary(levels[level]) : { value: NO_VALUE };
  return [
    {
      key: 'freshWater',
      labelKey: 't_clean_water_amount',
      ...show(getFreshWaterSummary, 'freshWater'),
    },
    {
      key: 'sewageWater',
      labelKey: 't_dirty_water_amount',
      ...show(getSewageWaterSummary, 'sewageWater'),
    },
    { key: 'battery', labelKey: 't_electricity', ...show(getBatterySummary, 'battery') },
  ];
}

export function buildRealtimeTaskMetrics(progress: TaskProgress): RealtimeMetricItem[] {
  // Only null means unknown. A 0 is a real figure and shows as "0%" or "00:00:00".
  const { cleanArea, percentage, workingTime } = progress;
  return [
    {
      key: 'cleanArea',
      labelKey: 't_cleaning_area',
      value: cleanArea === null ? NO_VALUE : formatAreaText(cleanArea),
    },
    {
      key: 'percentage',
      labelKey: 't_task_progress',
      value: percentage === null ? NO_VALUE : `${toPercent(percentage)}%`,
    },
    {
      key: 'workingTime',
      labelKey: 't_clean_duration',
      value: workingTime === null ? NO_VALUE : formatDuration(workingTime),
    },
  ];
}
