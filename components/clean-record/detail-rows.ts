/*
 * Turns the details of a run into labelled figures, in the order in which they are to be shown,
 * and picks the colour for the run's outcome. Most values come from the detail answer, but the two
 * times come from the list record. Formatting and units are left to the shared report helpers.
 */
import type { CleanLogDetail, CleanRecordItem } from '@/api/clean';
import {
  energyFigure,
  type Figure,
  hoursFigure,
  shortFigure,
  waterFigure,
} from '@/components/reports/formats';
import { colors } from '@/components/theme/colors';
import { parseTime } from '@/lib/parse-time';
import type { TextKey } from '@/locales';

/**
 * The status is the index: 0 finished, 1 canceled, 2 failed. A missing or unknown status gets the
 * first colour, whereas the badge in RecordRow shows an exception then.
 */
const OUTCOME_COLORS = [colors.blue, 'rgba(255,148,22,1)', 'rgba(255,106,106,1)'];

/** Of a run that finished, was canceled or failed. */
export const outcomeColor = ({ status }: Partial<CleanRecordItem>) =>
  OUTCOME_COLORS[status ?? 0] ?? OUTCOME_COLORS[0]!;

interface DetailRow {
  label: TextKey;
  figure: Figure;
  /** Stands before the value, in the colour of the run's outcome. */
  done?: string;
  hint?: TextKey;
}

/**
 * Null and undefined become an empty text, while 0 stays "0". No unit is set.
 */
const text = (value: unknown): Figure => ({ value: String(value ?? '') });

/**
 * Labels must stay unique, as rows are looked up by them. For 2 of 3 rounds, done is "2" and the
 * figure "/3", so that only the first part is coloured.
 */
export function detailRows(detail: CleanLogDetail, run: Partial<CleanRecordItem>): DetailRow[] {
  const [from, to] = [run.startTime, run.endTime].map((time) =>
    parseTime(time, '{m}/{d}\u00a0{h}:{i}'),
  );
  return [
    { label: 't_task_name', figure: text(detail.name) },
    {
      label: 't_execute_numbers',
      done: String(detail.executedCircle ?? ''),
      figure: text(`/${detail.totalCircle ?? ''}`),
    },
    // A narrow row breaks between the two times, and not inside of one.
    { label: 't_execution_time', figure: text(`${from}-\u200b${to}`) },
    { label: 't_executor', figure: text(detail.author) },
    { label: 't_cleaning_mode', figure: text(detail.mode) },
    { label: 't_task_duration', figure: hoursFigure(detail.workingDuration) },
    { label: 't_clean_hours', figure: hoursFigure(detail.costTime) },
    {
      label: 't_plan_cleaning_area',
      figure: shortFigure(detail.plan_area, '㎡'),
      hint: 't_clean_report_task_area_tip',
    },
    {
      label: 't_accumulated_clean_area',
      figure: shortFigure(detail.cleanedArea, '㎡'),
      hint: 't_clean_report_cleaned_area_tip',
    },
    {
      label: 't_cover_area',
      figure: shortFigure(detail.coveredArea, '㎡'),
      hint: 't_clean_report_cover_area_tip',
    },
    {
      label: 't_uncovered_area',
      figure: shortFigure(detail.uncoveredArea, '㎡'),
      hint: 't_clean_report_uncovered_area_tip',
    },
    { label: 't_cleaning_efficiency', figure: shortFigure(detail.effect, '㎡/h') },
    { label: 't_electricity_consumption', figure: energyFigure(detail.ele_consumer) },
    { label: 't_water_consumption', figure: waterFigure(detail.water_comsumer) },
  ];
}
