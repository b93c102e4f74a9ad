/*
 * Fetches the robot's cleaning reports, keeps those of the recent days and shows them as totals
 * and day by day. `fetchRecentReports` runs under `useLoad`, and its one result feeds both parts:
 * `summarizeReports` works out what `Totals` shows, `buildRecentDailySummaries` what the `Day`
 * entries show. `StatePanel` is handed the same load with the texts for failure and emptiness, and
 * the summaries are worked out only once the state is ready.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { StatePanel } from '@/components/page/StatePanel';
import { useLoad } from '@/components/page/use-load';
import { FigureRow } from '@/components/reports/FigureRow';
import { formatArea, formatMinutesDuration, formatPercent } from '@/components/reports/formats';
import {
  buildRecentDailySummaries,
  type DailyReportSummary,
  filterReportsByRecentDays,
  type ReportSummary,
  summarizeReports,
} from '@/components/reports/recent-days';
import { SwipeBack } from '@/components/shell/SwipeBack';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { useAppTranslation } from '@/locales';
import { fetchAllCleanReports } from './all-reports';

/**
 * Goes to the filter and to the daily list alike, so that the totals and the days cover the same
 * span. The text keys that speak of seven days do not follow it.
 */
const DAYS = 7;

/** What the robot did in the last seven days, added up from its own reports. */
export function CleanReportSevenDayScreen() {
  const { t } = useAppTranslation();
  const reports = useLoad(fetchRecentReports, []);
  // The daily summaries come oldest first and are turned round to open with today. `reverse` works
  // in place, so the list must be one that nobody else holds.
  return (
    <CommonPage backgroundColor={colors.ground} dismissKeyboardOnPress={false}>
      <SwipeBack enabled={false} />
      <NavBar title={t('t_seven_days_data')} />
      <StatePanel
        of={reports}
        failedTitle={t('t_clean_report_seven_day_load_failed')}
        emptyDescription={t('t_common_try_again_later')}
        emptyAction={{ title: t('t_common_reload'), onPress: reports.reload }}
      />
      {reports.state === 'ready' && (
        <ScrollView
          contentContainerStyle={designTokens.PAGE_CONTENT_STYLE}
          showsVerticalScrollIndicator={false}
        >
          <View style={styles.card}>
            <ThemedText style={styles.title}>{t('t_clean_report_recent_overview')}</ThemedText>
            <ThemedText style={styles.grey}>
              {t('t_clean_report_recent_overview_description')}
            </ThemedText>
          </View>
          <Totals of={summarizeReports(reports.data)} />
          <View style={styles.card}>
            <ThemedText style={styles.title}>{t('t_clean_report_daily_detail')}</ThemedText>
            {buildRecentDailySummaries(reports.data, DAYS)
              .reverse()
              .map((day) => (
                <Day key={day.date} of={day} />
              ))}
          </View>
        </ScrollView>
      )}
    </CommonPage>
  );
}

/**
 * The request takes no dates, so all pages are fetched before the filter drops the older reports.
 * The signal is passed on because the page loop looks at it before each request; without it, the
 * loop would go on after the screen has been left.
 */
const fetchRecentReports = async (signal: AbortSignal) =>
  filterReportsByRecentDays(await fetchAllCleanReports(signal), DAYS);

function Totals({ of: week }: { of: ReportSummary }) {
  const { t } = useAppTranslation();
  // With large letters a count card takes a whole line, as two beside each other would leave too
  // little width for the text.
  const isLarge = useLargeLetters();
  // The label keys double as React keys, so no two entries may share one. `as const` keeps them
  // literal types for `t`.
  const counts = [
    ['t_clean_report_total_tasks', week.totalCount, 't_clean_report_total_tasks_hint'],
    ['t_finished', week.completedCount, 't_clean_report_completed_tasks_hint'],
    ['t_canceled', week.canceledCount, 't_clean_report_canceled_tasks_hint'],
    [
      't_clean_report_exception_finished',
      week.exceptionCount,
      't_clean_report_exception_tasks_hint',
    ],
  ] as const;
  // The average counts a report without a percentage as zero: 100, 50 and a missing one give
  // 50.00%.
  const sums = [
    ['t_clean_report_total_cover_area', formatArea(week.coverArea)],
    ['t_accumulated_clean_area', formatArea(week.cleanedArea)],
    ['t_clean_report_total_task_duration', formatMinutesDuration(week.minutes)],
    ['t_clean_report_average_completion_rate', formatPercent(week.averagePercentComplete, 2)],
  ] as const;
  return (
    <>
      <View style={styles.counts}>
        {counts.map(([label, value, hint]) => (
          <View key={label} style={[styles.card, styles.count, isLarge && styles.ownLine]}>
            <ThemedText style={styles.grey}>{t(label)}</ThemedText>
            <ThemedText style={styles.number}>{value}</ThemedText>
            <ThemedText style={styles.hint}>{t(hint)}</ThemedText>
          </View>
        ))}
      </View>
      <View style={styles.card}>
        <ThemedText style={styles.title}>{t('t_clean_report_accumulated_metrics')}</ThemedText>
        {sums.map(([label, value]) => (
          <FigureRow key={label} label={t(label)} divided>
            {value}
          </FigureRow>
        ))}
      </View>
    </>
  );
}

/**
 * Shows one day as its date and two lines of joined texts, such as "Done 1 | Canceled 1 | Abnormal
 * 1". A day without reports still gets its entry, with zeros.
 */
function Day({ of: day }: { of: DailyReportSummary }) {
  const { t } = useAppTranslation();
  const counts = [
    `${t('t_complete')} ${day.completedCount}`,
    `${t('t_canceled')} ${day.canceledCount}`,
    `${t('t_exceptions')} ${day.exceptionCount}`,
  ];
  const figures = [
    t('t_clean_report_cover_area_value', { value: formatArea(day.coverArea) }),
    t('t_clean_report_daily_cleaned_area', { value: formatArea(day.cleanedArea) }),
    t('t_clean_report_daily_average_completion_rate', {
      value: formatPercent(day.averagePercentComplete, 2),
    }),
  ];
  // The first text of a line is its React key, so the two lines must not begin with the same text.
  return (
    <View style={styles.day}>
      <ThemedText style={designTokens.SECTION_TITLE_TEXT_STYLE}>{day.date}</ThemedText>
      {[counts, figures].map((texts) => (
        <ThemedText key={texts[0]} style={styles.grey}>
          {texts.join(' | ')}
        </ThemedText>
      ))}
    </View>
  );
}

/**
 * Two count cards share a line: their bases take 80% and leave room for the gap, a third would
 * need 120% and wraps, and `flexGrow` fills what is left. `ownLine` comes later in the style array
 * and so overrides the basis of `count`.
 */
const styles = StyleSheet.create({
  card: { ...designTokens.CARD_VIEW_STYLE, gap: 4 },
  title: designTokens.SECTION_TITLE_TEXT_STYLE,
  grey: { fontSize: 13, lineHeight: 20, color: designTokens.TEXT_COLOR_SECONDARY },
  counts: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  count: { flexBasis: '40%', flexGrow: 1 },
  ownLine: { flexBasis: '100%' },
  number: { fontSize: 26, lineHeight: 34, fontWeight: '700' },
  hint: designTokens.HELPER_TEXT_STYLE,
  day: {
    paddingVertical: 10,
    gap: 2,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: colors.border,
  },
});
