/*
 * Turns the answer for a week of cleaning into what the report shows for one robot model: an
 * ordered list of totals and a set of line charts. Both functions ask the same two predicates what
 * the model can do, so a mode hidden from the totals loses its line or chart as well. Neither
 * changes the data it is given.
 */
import type { SevenDayCleanData, SevenDayModeTotal } from '@/api/clean';
import type { SevenDayChartOption } from '@/components/reports/LineCharts';
import { eChartLinesList } from '@/components/reports/report-tables';
import { TASK_MODE } from '@/config/robot-states';
import { ROBOT_TYPES, type RobotModel } from '@/config/robots/models';
import { toSafeNumber, wordsOf } from '@/lib/values';
import type { TextKey } from '@/locales';

const { DUST_MOP, SCRUB_AND_VACUUM, CUSTOMIZATION } = TASK_MODE;

const scrubsAndVacuums = (model: RobotModel) =>
  model === ROBOT_TYPES.Q7_PRO || model === ROBOT_TYPES.Q9_MINI;
const pushesDust = (model: RobotModel) => model !== ROBOT_TYPES.Q9_MINI;

/** The totals that are shown for a model, in their order. */
export function arrangeTotals(total: SevenDayModeTotal[], model: RobotModel): SevenDayModeTotal[] {
  // A model that doesn't scrub and vacuum at once leaves here, with the order unchanged and its
  // custom total kept.
  if (!scrubsAndVacuums(model)) return total.filter(({ mode }) => mode !== SCRUB_AND_VACUUM);
  // That of custom modes goes; the two modes before it come last.
  const custom = total.findIndex(({ mode }) => mode === CUSTOMIZATION);
  // Without a custom total the whole list counts as before, so the two late modes still move to
  // the end.
  const [before, after] =
    custom < 0 ? [total, []] : [total.slice(0, custom), total.slice(custom + 1)];
  const last: number[] = [SCRUB_AND_VACUUM, DUST_MOP];
  // Only modes from before the custom total are moved; those after it keep their order. A late
  // mode that is absent adds nothing, and of duplicates before the custom total the last one is
  // taken.
  return [
    ...before.filter(({ mode }) => !last.includes(mode)),
    ...after,
    ...last.flatMap((wanted) => before.findLast(({ mode }) => mode === wanted) ?? []),
  ].filter(({ mode }) => mode !== DUST_MOP || pushesDust(model));
}

/** A day without a value stays one of the days. */
const listIn = <T>(list: T[] | null | undefined): T[] => (Array.isArray(list) ? list : []);
const labelsOf = (times: string[] | null | undefined) => listIn(times).map(wordsOf);

/** The charts that are shown for a model. */
export function chartsOf(
  data: SevenDayCleanData,
  model: RobotModel,
  t: (key: TextKey) => string,
): SevenDayChartOption {
  const charts: SevenDayChartOption = {};
  for (const { key, valueKey, legendList } of eChartLinesList) {
    if (valueKey === 'scrubVacuumArea' && !scrubsAndVacuums(model)) continue;
    if (valueKey === 'dustPushArea' && !pushesDust(model)) continue;
    const values = data[valueKey] ?? {};
    // Inside the series, key is the legend's own and picks the list within the section; outside it
    // names the chart.
    charts[key] = {
      xAxis: { data: labelsOf(values.times) },
      series: legendList.map(({ name, key, color }) => ({
        name: t(name),
        data: listIn(values[key]),
        color,
      })),
    };
  }

  const { waters, electrics } = data;
  if (waters?.times) {
    const { times, actual, curveFour, curveFive } = waters;
    // Sums three partial lists day by day. Text is converted first, as '1.5' + 2 would otherwise
    // join instead of add; a missing list or day counts as 0, and entries past the seventh are
    // ignored.
    const sums = Array.from({ length: 7 }, (_, day) =>
      [actual, curveFour, curveFive].reduce((sum, part) => sum + toSafeNumber(part?.[day]), 0),
    );
    const color = 'rgba(76,172,161,1)';
    charts.watersEcharts = {
      xAxis: { data: labelsOf(times) },
      series: [{ name: '', data: sums, color }],
    };
  }
  if (electrics?.times) {
    const { times, plan, actual, curveThree, curveFour } = electrics;
    const series = [
      { name: t('t_wash_floor'), data: listIn(plan), color: 'rgb(135,189,125)' },
      { name: t('t_vacuuming'), data: listIn(actual), color: '#FFC704' },
    ];
    // The fourth curve goes in before the third, so the legend follows the order of the modes in
    // the totals.
    if (scrubsAndVacuums(model)) {
      series.push({ name: t('t_scrub_and_vacuum'), data: listIn(curveFour), color: '#FF9495' });
    }
    if (pushesDust(model)) {
      series.push({ name: t('t_thrust_dust'), data: listIn(curveThree), color: '#94C6FF' });
    }
    charts.electricsEcharts = { xAxis: { data: labelsOf(times) }, series };
  }
  return charts;
}
