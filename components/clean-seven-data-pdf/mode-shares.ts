import type { SevenDayModeTotal } from '@/api/clean';
import { modeColorObj } from '@/components/reports/report-tables';
import { toSafeNumber } from '@/lib/values';
import type { TextKey } from '@/locales';

type Field = Exclude<keyof SevenDayModeTotal, 'mode'>;

/** Stands for all modes together. */
const ALL = 100;

interface ShareTitle {
  key: Field;
  label: TextKey;
  /** Shown as it is, but "t_cishu", which is a text key. */
  unit: string;
}

export const ringTitles: readonly ShareTitle[] = [
  { key: 'area', label: 't_cleaning_area', unit: '㎡' },
  { key: 'hour', label: 't_clean_duration', unit: 'h' },
];

export const barTitles: readonly ShareTitle[] = [
  { key: 'battery', label: 't_electricity', unit: 'Wh/㎡' },
  { key: 'count', label: 't_clean_time', unit: 't_cishu' },
  { key: 'effect', label: 't_cleaning_efficiency', unit: '㎡/h' },
  { key: 'water', label: 't_water_volume', unit: 'mL/㎡' },
];

const colorOf = (mode: number) => modeColorObj[mode] ?? '#ccc';

/** The totals of all modes together, and those of each one. */
export const splitTotals = (total: readonly SevenDayModeTotal[]) => ({
  all: total.findLast(({ mode }) => mode === ALL) ?? {},
  modes: total.filter(({ mode }) => mode !== ALL),
});

export interface Share {
  mode: number;
  value: number;
  color: string;
}

export const sharesOf = (modes: readonly SevenDayModeTotal[], key: Field): Share[] =>
  modes.map((entry) => ({
    mode: entry.mode,
    value: toSafeNumber(entry[key]),
    color: colorOf(entry.mode),
  }));

/** Parts of a bar, with their widths and the places of their texts in percent of it. */
export function layOutBar(shares: readonly Share[]) {
  const sum = shares.reduce((total, { value }) => total + value, 0);
  let before = 0;
  const parts = shares
    .filter(({ value }) => value > 0)
    .map(({ mode, value, color }) => {
      const width = (value / sum) * 100;
      const middle = before + width / 2;
      before += width;
      return { mode, value, color, width, middle };
    });
  return { sum, parts };
}
