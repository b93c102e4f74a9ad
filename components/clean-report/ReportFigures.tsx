/*
 * Shows the result of one report: a summary card with the task, its times, the outcome and a round
 * percentage, and below it a card with one row per figure. rowsOf turns the report into label,
 * value and optional tip, and the component translates and draws these. Rows with a tip get a
 * button that explains the figure in an alert.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, View } from 'react-native';
import type { CleanReport } from '@/api-locale/task';
import { FigureRow } from '@/components/reports/FigureRow';
import {
  formatArea,
  formatMinutesDuration,
  formatPowerUsage,
  formatTaskDuration,
  formatWaterUsage,
  shortFigure,
} from '@/components/reports/formats';
import {
  getCleanModeLabel,
  getCleanReportStatusVisual,
  getOperatorName,
} from '@/components/reports/robot-report';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { preventAutoLineBreak } from '@/lib/prevent-auto-line-break';
import { toSafeNumber, wordsOf } from '@/lib/values';
import { resolveI18nText, type TextKey, useAppTranslation } from '@/locales';
import { showAppAlert } from '@/stores/feedback/alert';

/**
 * Label and tip are text keys and still need translating, while the value is ready to be shown.
 */
type Figure = [label: TextKey, value: string, tip?: TextKey];

/**
 * The order here is the order on the page, and the labels serve as keys, so each may occur once.
 * The efficiency is made a number first, as toFixed exists on numbers alone, and then always has
 * two decimals: 50 becomes "50.00㎡/h".
 */
const rowsOf = (report: CleanReport): Figure[] => [
  ['t_clean_report_operator', getOperatorName(report)],
  ['t_task_duration', formatTaskDuration(report.startTime, report.endTime)],
  ['t_clean_report_planned_task_area', formatArea(report.taskArea), 't_clean_report_task_area_tip'],
  ['t_accumulated_clean_area', formatArea(report.cleanedArea), 't_clean_report_cleaned_area_tip'],
  ['t_cover_area', formatArea(report.coverArea), 't_clean_report_cover_area_tip'],
  ['t_uncovered_area', formatArea(report.uncoveredArea), 't_clean_report_uncovered_area_tip'],
  ['t_cleaning_efficiency', `${toSafeNumber(report.cleanEfficiency).toFixed(2)}㎡/h`],
  ['t_electricity_consumption', formatPowerUsage(report.powerUsageKwh)],
  ['t_water_consumption', formatWaterUsage(report.waterUsageLitre)],
];

/** How far a run came, and its figures. */
export function ReportFigures({ report }: { report: CleanReport }) {
  const { t } = useAppTranslation();
  // This duration comes from the costTime of the report, the one among the rows from its start and
  // end. The two may differ.
  const outcome = [
    resolveI18nText(getCleanReportStatusVisual(report.status).label, t),
    resolveI18nText(getCleanModeLabel(report.cleanMode), t),
    formatMinutesDuration(report.costTime),
  ];
  // In a time such as "2024-05-01 08:30" the one space between date and hour becomes a no-break
  // space; replace with a string changes just the first match. A missing time is shown as "-", so
  // a report with neither reads "- - -". The alert gets the keys of label and tip, not translated
  // texts, whereas the spoken label of the button is translated here.
  return (
    <>
      <View style={[styles.summary, useLargeLetters() && styles.stacked]}>
        <View style={styles.texts}>
          <ThemedText style={styles.name}>
            {report.taskCode || t('t_clean_report_unnamed_task')}
          </ThemedText>
          <ThemedText isFramed style={styles.grey}>
            {/* A narrow row breaks between the two times, not inside of one. */}
            {[report.startTime, report.endTime]
              .map((time) => preventAutoLineBreak((wordsOf(time) || '-').replace(' ', '\u00a0')))
              .join(' - ')}
          </ThemedText>
          <ThemedText style={styles.grey}>{outcome.join(' · ')}</ThemedText>
        </View>
        <View style={styles.badge}>
          <ThemedText adjustsFontSizeToFit isFramed numberOfLines={1} style={styles.percent}>
            {`${shortFigure(report.percentComplete).value}%`}
          </ThemedText>
        </View>
      </View>
      <View style={styles.rows}>
        {rowsOf(report).map(([label, value, tip], i) => (
          <FigureRow
            key={label}
            label={t(label)}
            hint={
              tip && (
                <Pressable
                  accessibilityRole="button"
                  accessibilityLabel={t(tip)}
                  hitSlop={12}
                  onPress={() => showAppAlert({ title: label, message: tip })}
                  style={fading()}
                >
                  <Ionicons name="information-circle-outline" size={16} color="#94A3B8" />
                </Pressable>
              )
            }
            divided={i > 0}
          >
            {value}
          </FigureRow>
        ))}
      </View>
    </>
  );
}

/**
 * The badge follows the texts in the tree, so reversing the column puts it on top when letters are
 * large. Its radius of 36 is half of its 72 by 72 box, which makes it round; the percentage
 * shrinks to fit on one line inside it.
 */
const styles = StyleSheet.create({
  summary: {
    ...designTokens.CARD_VIEW_STYLE,
    gap: 12,
    flexDirection: 'row',
    alignItems: 'center',
  },
  /** What is at the right otherwise stands above. */
  stacked: { flexDirection: 'column-reverse', alignItems: 'stretch' },
  texts: { flex: 1, gap: 4 },
  name: { lineHeight: 22, fontWeight: 'bold' },
  grey: { fontSize: 13, lineHeight: 18, color: designTokens.TEXT_COLOR_SECONDARY },
  badge: {
    width: 72,
    height: 72,
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 36,
    backgroundColor: '#EEF4FF',
  },
  percent: { fontSize: 16, lineHeight: 24, fontWeight: 'bold', color: colors.deepBlue },
  rows: { ...designTokens.CARD_VIEW_STYLE, paddingVertical: 4 },
});
