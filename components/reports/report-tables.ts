import type { SevenDayCleanData, SevenDayModeTotal, SevenDaySeries } from '@/api/clean';
import type { TextKey } from '@/locales';
import { reportImages } from './report-images';

/* What the reports of the last seven days show, in this order. Modes are `TASK_MODE` codes; 100 is all of them. */

interface TotalKey {
  key: Exclude<keyof SevenDayModeTotal, 'mode'>;
  label: TextKey;
  /** Shown as it is, but "t_cishu", which is a text key. */
  unit: string;
  icon: string;
}

export const totalKeyList: readonly TotalKey[] = [
  { key: 'area', label: 't_total_clean_area', unit: '㎡', icon: reportImages.img_report_1 },
  { key: 'hour', label: 't_total_clean_hour', unit: 'h', icon: reportImages.img_report_2 },
  { key: 'count', label: 't_total_clean_cycle', unit: 't_cishu', icon: reportImages.img_report_3 },
  { key: 'effect', label: 't_cleaning_efficiency', unit: '㎡/h', icon: reportImages.img_report_4 },
  {
    key: 'battery',
    label: 't_total_electricity_consumption',
    unit: 'Wh/㎡',
    icon: reportImages.img_report_5,
  },
  { key: 'water', label: 't_total_water_used', unit: 'mL/㎡', icon: reportImages.img_report_6 },
];

interface LegendEntry {
  name: TextKey;
  key: keyof SevenDaySeries & ('plan' | 'actual');
  color: string;
}

interface AreaChart {
  /** Of the chart, and of its values in the server's answer. */
  key: 'cleanEcharts' | 'vacuumingareaEcharts' | 'scrubVacuumAreaEcharts' | 'dustPushEcharts';
  valueKey: Exclude<keyof SevenDayCleanData, 'total'>;
  /** The first one has the title and the unit of all; theirs are "". */
  label: TextKey | '';
  unit: string;
  type: TextKey;
  legendList: readonly LegendEntry[];
}

const planAndActual = (red: number, green: number, blue: number): LegendEntry[] => [
  { name: 't_plan_cleaning_area', key: 'plan', color: `rgba(${red},${green},${blue},0.5)` },
  { name: 't_actual_cleaning_area', key: 'actual', color: `rgba(${red},${green},${blue},1)` },
];

export const eChartLinesList: readonly AreaChart[] = [
  {
    key: 'cleanEcharts',
    valueKey: 'cleanarea',
    label: 't_area_cleaned_in_the_last_7_days',
    unit: '㎡',
    type: 't_wash_floor',
    legendList: planAndActual(135, 189, 129),
  },
  {
    key: 'vacuumingareaEcharts',
    valueKey: 'vacuumingarea',
    label: '',
    unit: '',
    type: 't_vacuuming',
    legendList: planAndActual(245, 140, 67),
  },
  {
    key: 'scrubVacuumAreaEcharts',
    valueKey: 'scrubVacuumArea',
    label: '',
    unit: '',
    type: 't_scrub_and_vacuum',
    legendList: planAndActual(251, 112, 112),
  },
  {
    key: 'dustPushEcharts',
    valueKey: 'dustPushArea',
    label: '',
    unit: '',
    type: 't_thrust_dust',
    legendList: planAndActual(118, 163, 233),
  },
];

/** A mode that is missing has no name. */
export const modeType: Partial<Record<number, TextKey>> = {
  2: 't_vacuuming',
  3: 't_wash_floor',
  4: 't_thrust_dust',
  5: 't_scrub_and_vacuum',
  6: 't_total_clean',
  100: 't_total_clean',
};

/** A mode that is missing is drawn in "#ccc". */
export const modeColorObj: Partial<Record<number, string>> = {
  2: '#FB9A56',
  3: '#58C4B7',
  4: '#77B5FA',
  5: '#fb7070',
  6: '#e206d0',
};
