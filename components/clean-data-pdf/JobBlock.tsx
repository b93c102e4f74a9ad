/*
 * Draws the section for one cleaning job in a report: a title line with the name, the cycles and
 * the outcome, then two area figures, then the job's map. The values come straight from the job,
 * except the percentages, which buildJobAreaMetrics works out from it. The component keeps no
 * state of its own, and `onMapDrawn` is only handed on to the map card, which decides when to call
 * it. With large letters the same parts wrap onto lines of their own instead of sharing a row.
 */
import { StyleSheet, View } from 'react-native';
import type { CleanReportJob } from '@/api/task';
import { buildJobAreaMetrics } from '@/components/reports/cloud-report';
import { formatPercent } from '@/components/reports/formats';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { toSafeNumber } from '@/lib/values';
import { type TextKey, useAppTranslation } from '@/locales';
import { JobMapCard } from './JobMapCard';

interface JobBlockProps {
  job: CleanReportJob;
  onMapDrawn?: () => void;
}

/**
 * Numeric keys of an object are strings at run time, so the lookup goes through String(status):
 * status 7 finds the key "7" and shows t_finished in green.
 */
const OUTCOMES: Record<string, [label: TextKey, color: string]> = {
  7: ['t_finished', '#3ad17b'],
  4: ['t_canceled', 'rgba(255,148,22,1)'],
};
/**
 * Stands for each status that OUTCOMES doesn't list. A missing status ends here too, since it
 * looks up the key "undefined".
 */
const EXCEPTION: [TextKey, string] = ['t_exceptions', 'rgba(255,106,106,1)'];

/** How a job of the run ended, and how much it covered. */
export function JobBlock({ job, onMapDrawn }: JobBlockProps) {
  const { t } = useAppTranslation();
  const isLarge = useLargeLetters();
  const { name, status, finishedCycles, repetition, planCovered, planUncovered } = job;
  // Colours the finished count only, apart from the outcome beside it: 2 of 3 cycles is red, 3 of
  // 3 or more is green. A canceled job can therefore still have a green count.
  const isAllDone = toSafeNumber(finishedCycles) >= toSafeNumber(repetition);
  const [outcome, color] = OUTCOMES[String(status)] ?? EXCEPTION;
  const { percentCoverArea, percentUncoverArea } = buildJobAreaMetrics(job);
  // Each label is also the React key of its column, so no two may be equal. `as const` keeps the
  // labels as literal types, which `t` needs to accept them as text keys. The last two digits of
  // the colours are their opacity: 88 in hex is 136 of 255, about half.
  const areas = [
    ['t_cover_area', '#68CE9888', planCovered, percentCoverArea],
    ['t_uncovered_area', '#FF584E88', planUncovered, percentUncoverArea],
  ] as const;
  return (
    <View style={styles.block}>
      <View style={[styles.title, isLarge && styles.wrapping]}>
        <ThemedText style={[styles.text, styles.name, isLarge && styles.ownLine]}>
          {name}
        </ThemedText>
        {!isLarge && <View style={styles.rule} />}
        <ThemedText style={styles.text}>
          <ThemedText style={[styles.text, { color: isAllDone ? '#3AD17B' : '#FF6A6A' }]}>
            {finishedCycles ?? 0}
          </ThemedText>
          {`/${repetition ?? 0}`}
        </ThemedText>
        <View style={styles.rule} />
        <ThemedText style={[styles.text, { color }]}>{t(outcome)}</ThemedText>
      </View>
      <View style={[styles.areas, isLarge && styles.wrapping]}>
        {areas.map(([label, backgroundColor, area, percent]) => (
          <View key={label} style={[styles.area, isLarge && styles.ownLine]}>
            <View style={styles.label}>
              <View style={[styles.swatch, { backgroundColor }]} />
              <ThemedText style={styles.labelText}>{t(label)}</ThemedText>
            </View>
            <ThemedText style={styles.value}>
              {`${area ?? 0}㎡ `}
              <ThemedText style={styles.share}>{`(${formatPercent(percent)})`}</ThemedText>
            </ThemedText>
          </View>
        ))}
      </View>
      <JobMapCard job={job} onDrawn={onMapDrawn} />
    </View>
  );
}

/**
 * `ownLine` works only inside a row that also has `wrapping`: its basis of 100% pushes the
 * neighbours to the next line, where a row that can't wrap would squeeze them instead.
 */
const styles = StyleSheet.create({
  block: { paddingVertical: 16, borderBottomWidth: 1, borderBottomColor: colors.border },
  title: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  wrapping: { flexWrap: 'wrap' },
  ownLine: { flexBasis: '100%' },
  text: { fontSize: 14, lineHeight: 20 },
  name: { flexShrink: 1, fontWeight: '600' },
  rule: { width: 1, height: 12, backgroundColor: '#D1D5DB' },
  areas: { flexDirection: 'row', gap: 12, marginTop: 12 },
  area: { flex: 1, justifyContent: 'space-between' },
  label: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  swatch: { width: 8, height: 8 },
  labelText: {
    flexShrink: 1,
    fontSize: 12,
    lineHeight: 18,
    color: designTokens.TEXT_COLOR_SECONDARY,
  },
  value: { fontSize: 16, lineHeight: 24, fontWeight: '700' },
  share: {
    fontSize: 12,
    lineHeight: 24,
    fontWeight: '400',
    color: designTokens.TEXT_COLOR_SECONDARY,
  },
});
