/*
 * Draws a run's jobs as a map above a panel of cards. The parent holds which job is chosen, so
 * that it can end the choice from outside; this component keeps only the place pressed last. A
 * press on a card writes both: the place kept here picks the job that the map draws, while the
 * parent's value marks the card and turns the coverage on or off. The cards know nothing of each
 * other and only pass their press upward.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { CleanReport, ReportQueueJob } from '@/api-locale/task';
import { StatePanel } from '@/components/page/StatePanel';
import { PlanTile } from '@/components/plans/PlanTile';
import { formatArea, formatPercent } from '@/components/reports/formats';
import { robotJobMap } from '@/components/reports/job-map';
import { ReportMap } from '@/components/reports/ReportMap';
import { buildJobAreaMetrics, getCleanReportStatusVisual } from '@/components/reports/robot-report';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { parseTime } from '@/lib/parse-time';
import { resolveI18nText, useAppTranslation } from '@/locales';

interface ReportJobsProps {
  report: CleanReport;
  jobs: ReportQueueJob[];
  /** The place of the job whose coverage shows. */
  chosen: number | undefined;
  onChoose: (place: number | undefined) => void;
}

/** The jobs of a run, one of them on its map; once one is chosen, with what it covered. */
export function ReportJobs({ report, jobs, chosen, onChoose }: ReportJobsProps) {
  const { t } = useAppTranslation();
  const { bottom } = useSafeAreaInsets();
  /** Its map stays when it is no longer chosen. */
  const [last, setLast] = useState(0);
  // Undefined while the list is empty, or when it has become shorter than the kept place; the map
  // then gets null for its job and takes its name from the report.
  const job = jobs[last];
  const choose = (place: number) => {
    setLast(place);
    // With 5 chosen, a press on 5 passes undefined and a press on 2 passes 2. Place 0 is a choice
    // like the others, so "nothing chosen" has to be tested against undefined, not by truthiness.
    onChoose(place === chosen ? undefined : place);
  };
  // The map's key is the kept place: another job mounts a new ReportMap, so no state of the old
  // one carries over, while choosing or releasing the same job only flips showsCoverage. The
  // bottom inset is added to the list's padding, so that the last card can be scrolled clear of
  // it: an inset of 34 gives 46.
  return (
    <>
      <View style={styles.map}>
        <ReportMap
          key={last}
          job={job ? robotJobMap(job, report) : null}
          mapName={job?.mapName || report.map?.mapName || report.taskCode || ''}
          showsCoverage={chosen !== undefined}
        />
      </View>
      <View style={styles.panel}>
        <ThemedText style={styles.count}>
          {`${t('t_planning_name_prefix')} : ${jobs.length}`}
        </ThemedText>
        <ScrollView contentContainerStyle={[styles.list, { paddingBottom: 12 + bottom }]}>
          {jobs.length === 0 && (
            <StatePanel
              compact
              of={{ state: 'empty' }}
              emptyDescription={t('t_common_try_again_later')}
            />
          )}
          {jobs.map((row, place) => (
            <JobCard
              key={String(place)}
              job={row}
              isChosen={place === chosen}
              onPress={() => choose(place)}
            />
          ))}
        </ScrollView>
      </View>
    </>
  );
}

interface JobCardProps {
  job: ReportQueueJob;
  isChosen: boolean;
  onPress: () => void;
}

function JobCard({ job, isChosen, onPress }: JobCardProps) {
  const { t } = useAppTranslation();
  // With large letters the head wraps, and the time and badge take the full width of a second
  // line. Both styles are needed: a full basis without wrapping would squeeze the name instead.
  const isLarge = useLargeLetters();
  const { label, color, backgroundColor } = getCleanReportStatusVisual(job.status);
  const { plannedArea, covered, percentCoverArea } = buildJobAreaMetrics(job);
  // A job without an end time shows when it began.
  const time = job.endTime || job.startTime;
  const figures = [
    t('t_clean_report_plan_area_value', { value: formatArea(plannedArea) }),
    t('t_clean_report_cover_area_value', { value: formatArea(covered) }),
    t('t_clean_report_cover_rate_value', { value: formatPercent(percentCoverArea, 2) }),
  ];
  // A time that parseTime makes nothing of is shown as it came, and a dash stands in when both
  // times are missing. Inside each figure the spaces become no-break spaces and a word joiner goes
  // before ㎡, so a long line breaks at the bars between figures and not between a number and its
  // unit.
  return (
    <Pressable
      accessibilityRole="checkbox"
      aria-checked={isChosen}
      onPress={onPress}
      style={fading(styles.card, isChosen && styles.chosen)}
    >
      <View style={[styles.head, isLarge && styles.wrapping]}>
        <PlanTile name="scan-outline" size={18} />
        <ThemedText numberOfLines={2} style={styles.name}>
          {job.planName || t('t_common_missing_data_title')}
        </ThemedText>
        <View style={[styles.end, isLarge && styles.ownLine]}>
          <ThemedText style={styles.grey}>
            {parseTime(time, '{y}-{m}-{d} {h}:{i}') || time || '-'}
          </ThemedText>
          <ThemedText style={[designTokens.BADGE_TEXT_STYLE, { color, backgroundColor }]}>
            {resolveI18nText(label, t)}
          </ThemedText>
        </View>
      </View>
      <ThemedText style={styles.grey}>
        {figures
          .map((figure) => figure.replaceAll(' ', '\u00a0').replaceAll('㎡', '\u2060㎡'))
          .join('  |  ')}
      </ThemedText>
    </Pressable>
  );
}

/**
 * The map gets the height that the panel leaves. In a space 500 high the panel stops at 275
 * instead of 300, and the map has 225. The chosen style changes colours alone, as the border is
 * there on each card, so choosing one moves nothing.
 */
const styles = StyleSheet.create({
  map: { flex: 1 },
  panel: {
    height: 300,
    // A low phone shows something of the map, too.
    maxHeight: '55%',
    borderTopLeftRadius: 16,
    borderTopRightRadius: 16,
    backgroundColor: colors.white,
  },
  count: {
    ...designTokens.COLUMN_VIEW_STYLE,
    paddingHorizontal: 16,
    paddingVertical: 10,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.border,
    fontSize: 13,
    lineHeight: 18,
    color: designTokens.TEXT_COLOR_SECONDARY,
    textAlign: 'right',
  },
  list: {
    ...designTokens.COLUMN_VIEW_STYLE,
    flexGrow: 1,
    paddingHorizontal: 16,
    paddingVertical: 12,
    gap: 8,
  },
  card: { padding: 12, gap: 8, borderWidth: 1, borderRadius: 12, borderColor: colors.border },
  chosen: { borderColor: colors.blue, backgroundColor: '#F7FAFF' },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  wrapping: { flexWrap: 'wrap' },
  name: { ...designTokens.SECTION_TITLE_TEXT_STYLE, flex: 1 },
  end: { alignItems: 'flex-end', gap: 4 },
  ownLine: {
    flexBasis: '100%',
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 8,
  },
  grey: { fontSize: 12, lineHeight: 18, color: designTokens.TEXT_COLOR_SECONDARY },
});
