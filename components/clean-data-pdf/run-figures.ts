/*
 * Turns the record of a cleaning run into labelled figures, ready to be laid out. infoRows gives
 * the plain lines and metrics the entries with icons, and both leave the rounding and the units to
 * the helpers from formats. Labels stay text keys, so the caller has to translate them. Nothing is
 * kept between calls.
 */
import type { CleanLogDetail } from '@/api/clean';
import {
  energyFigure,
  type Figure,
  hoursFigure,
  shortFigure,
  waterFigure,
} from '@/components/reports/formats';
import { reportImages } from '@/components/reports/report-images';
import { toSafeNumber } from '@/lib/values';
import type { TextKey } from '@/locales';

interface InfoRow {
  label: TextKey;
  figure: Figure;
}

/**
 * Missing texts become empty, so each row is there whatever the run holds. The durations are given
 * in minutes: 90 shows as 1.5 h.
 */
export const infoRows = (detail: CleanLogDetail): InfoRow[] => [
  { label: 't_task_name', figure: { value: detail.name ?? '' } },
  { label: 't_task_mode', figure: { value: detail.mode ?? '' } },
  { label: 't_task_duration', figure: hoursFigure(detail.workingDuration) },
  { label: 't_clean_hours', figure: hoursFigure(detail.costTime) },
  { label: 't_executor', figure: { value: detail.author ?? '' } },
];

export interface Metric extends InfoRow {
  icon: string;
  /** Stands before the value: how much of it is done. */
  done?: { value: string; isAll: boolean };
}

/** Two to a row. The unit "t_cishu" is a text key. */
export function metrics(detail: CleanLogDetail): Metric[] {
  // Both counts are made numbers once, so the comparison and the printed text can't differ. With 2
  // of 3, `done` is "2" and not all, and the figure after it is "/3"; 0 of 0 counts as all done.
  const executed = toSafeNumber(detail.executedCircle);
  const planned = toSafeNumber(detail.totalCircle);
  // The order of the array is the order of the entries, and the numbers of the icons don't follow
  // it: pdf_8 stands fourth. There are nine entries, so at two to a row the last stands alone.
  return [
    {
      label: 't_task_progress',
      icon: reportImages.pdf_0,
      figure: shortFigure(detail.percent, '%'),
    },
    {
      label: 't_execute_numbers',
      icon: reportImages.pdf_1,
      done: { value: String(executed), isAll: executed >= planned },
      figure: { value: `/${planned}`, unit: 't_cishu' },
    },
    {
      label: 't_plan_cleaning_area',
      icon: reportImages.pdf_2,
      figure: shortFigure(detail.plan_area, '㎡'),
    },
    {
      label: 't_accumulated_clean_area',
      icon: reportImages.pdf_8,
      figure: shortFigure(detail.cleanedArea, '㎡'),
    },
    {
      label: 't_cover_area',
      icon: reportImages.pdf_3,
      figure: shortFigure(detail.coveredArea, '㎡'),
    },
    {
      label: 't_uncovered_area',
      icon: reportImages.pdf_4,
      figure: shortFigure(detail.uncoveredArea, '㎡'),
    },
    {
      label: 't_cleaning_efficiency',
      icon: reportImages.pdf_5,
      figure: shortFigure(detail.effect, '㎡/h'),
    },
    {
      label: 't_electricity_consumption',
      icon: reportImages.pdf_6,
      figure: energyFigure(detail.ele_consumer),
    },
    {
      label: 't_water_consumption',
      icon: reportImages.pdf_7,
      figure: waterFigure(detail.water_comsumer),
    },
  ];
}
