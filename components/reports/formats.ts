/*
 * Turns raw report values into the texts and figures that reports show. Numbers pass through
 * `toSafeNumber` first, and times that can't be read become "-". The `format...` functions return
 * finished text; the `...Figure` ones return value and unit apart, and round through
 * `shortFigure`.
 */
import { parseDateText } from '@/lib/date-text';
import { toSafeNumber, withoutRest } from '@/lib/values';

/** "12㎡", "12.50㎡". */
export const formatArea = (squareMetres: unknown) =>
  `${toSafeNumber(squareMetres).toFixed(2).replace(/\.00$/, '')}㎡`;

export const formatPercent = (value: unknown, decimals = 0) =>
  `${toSafeNumber(value).toFixed(decimals)}%`;

/** "45min", "2h 15min". */
export function formatMinutesDuration(value: unknown): string {
  const minutes = withoutRest(toSafeNumber(value));
  if (minutes < 60) return `${minutes}min`;
  // The rest is left out when it is 0: 135 gives "2h 15min", 120 gives "2h".
  const rest = withoutRest(minutes % 60);
  return `${Math.floor(minutes / 60)}h${rest > 0 ? ` ${rest}min` : ''}`;
}

/** Between two times as the robot writes them: "45.5min", "1.50h". */
export function formatTaskDuration(start?: string | null, end?: string | null): string {
  const [from, to] = [start, end].map((text) => parseDateText(String(text ?? ''))?.getTime());
  if (from === undefined || to === undefined) return '-';
  // An end before the start counts as no time: "0.0min".
  const minutes = Math.max(0, to - from) / 60_000;
  return minutes < 60 ? `${minutes.toFixed(1)}min` : `${(minutes / 60).toFixed(2)}h`;
}

/** "2026-04-28 08:00:00-09:30:00". */
export function formatReportTimeRange(start?: string | null, end?: string | null): string {
  if (!start) return '-';
  // A start without a time of day gives the day alone, whatever the end is. The end's own day is
  // not shown, and a missing end time becomes "--:--:--".
  const [day, from] = String(start).split(' ');
  return from === undefined
    ? day!
    : `${day} ${from}-${String(end ?? '').split(' ')[1] || '--:--:--'}`;
}

const withUnits = (value: unknown, small: string, large: string) => {
  const amount = toSafeNumber(value);
  // 999 stays "999Wh", 1000 becomes "1.00kWh".
  return amount < 1000 ? `${amount}${small}` : `${(amount / 1000).toFixed(2)}${large}`;
};

export const formatPowerUsage = (wattHours: unknown) => withUnits(wattHours, 'Wh', 'kWh');

export const formatWaterUsage = (millilitres: unknown) => withUnits(millilitres, 'mL', 'L');

/** A value and its unit, which reports of the fleet server show apart. */
export interface Figure {
  value: string;
  unit?: string;
}

/** At most two decimals: "1.5", "1.67", "2". */
export const shortFigure = (value: unknown, unit?: string): Figure => ({
  value: String(Number(toSafeNumber(value).toFixed(2))),
  unit,
});

export const hoursFigure = (minutes: unknown) => shortFigure(toSafeNumber(minutes) / 60, 'h');

export function energyFigure(kilowattHours: unknown): Figure {
  // Takes kilowatt hours, unlike `formatPowerUsage`: 0.5 gives "500" and "wh", 1 gives "1" and
  // "KWh".
  const energy = toSafeNumber(kilowattHours);
  return energy < 1 ? shortFigure(energy * 1000, 'wh') : shortFigure(energy, 'KWh');
}

export function waterFigure(millilitres: unknown): Figure {
  const water = toSafeNumber(millilitres);
  // Exactly 1000 stays in mL here, while `formatWaterUsage` already writes "1.00L".
  return water > 1000 ? shortFigure(water / 1000, 'L') : shortFigure(water, 'mL');
}
