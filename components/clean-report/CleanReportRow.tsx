/*
 * Draws one report of a robot as a pressable card, with an icon for the outcome, the time range,
 * the task and a line of mode, covered area and duration. All texts are prepared before drawing,
 * because they are used twice: as visible parts and joined into one label for screen readers.
 * While isOpening is set, a spinner takes the place of the chevron.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { CleanReport } from '@/api-locale/task';
import {
  formatArea,
  formatMinutesDuration,
  formatReportTimeRange,
} from '@/components/reports/formats';
import { getCleanModeLabel, getCleanReportStatusVisual } from '@/components/reports/robot-report';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Chevron } from '@/components/widgets/ListRow';
import { Pressable } from '@/components/widgets/Pressable';
import { resolveI18nText, useAppTranslation } from '@/locales';

interface CleanReportRowProps {
  report: CleanReport;
  /** What it opens is on its way. */
  isOpening: boolean;
  /**
   * The row doesn't wait for what this returns. Progress comes back through isOpening instead,
   * which the parent has to set.
   */
  onPress: () => unknown;
}

/** When the robot worked on which task, and how that ended. */
export function CleanReportRow({ report, isOpening, onPress }: CleanReportRowProps) {
  const { t } = useAppTranslation();
  // On the card the outcome shows as an icon and its colours alone. Its label is therefore needed
  // in the spoken text, where it stands between the task and the details.
  const { label, color, backgroundColor, iconName } = getCleanReportStatusVisual(report.status);
  const time = formatReportTimeRange(report.startTime, report.endTime);
  // An empty code counts as missing too, so the row is never without a name.
  const name = report.taskCode || t('t_clean_report_unnamed_task');
  // The number and order of these entries are fixed, which is why their index can serve as the key
  // below. From the second one on, each entry brings the thin rule before it in its own view, so
  // the two stay together when the line wraps.
  const details = [
    resolveI18nText(getCleanModeLabel(report.cleanMode), t),
    formatArea(report.coverArea),
    formatMinutesDuration(report.costTime),
  ];
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={[time, name, resolveI18nText(label, t), ...details].join(', ')}
      aria-busy={isOpening}
      onPress={async () => void onPress()}
      style={fading(styles.card)}
    >
      <View style={[styles.status, { backgroundColor }]}>
        <Ionicons name={iconName} size={22} color={color} />
      </View>
      <View style={styles.texts}>
        <ThemedText style={styles.time}>{time}</ThemedText>
        <ThemedText numberOfLines={2} style={styles.name}>
          {name}
        </ThemedText>
        <View style={styles.details}>
          {details.map((detail, i) => (
            <View key={String(i)} style={styles.detail}>
              {i > 0 && <View style={styles.rule} />}
              <ThemedText style={styles.detailText}>{detail}</ThemedText>
            </View>
          ))}
        </View>
      </View>
      {isOpening ? <ActivityIndicator size={18} color={colors.tint} /> : <Chevron />}
    </Pressable>
  );
}

/**
 * The radius of 17 is half of the 34 by 34 box and makes it a circle; change them together. The
 * texts take the remaining width, which keeps the chevron or spinner at the edge.
 */
const styles = StyleSheet.create({
  card: {
    ...designTokens.CARD_VIEW_STYLE,
    gap: 12,
    flexDirection: 'row',
    alignItems: 'center',
    boxShadow: '0 2px 6px rgba(17, 24, 39, 0.08)',
  },
  status: {
    width: 34,
    height: 34,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 17,
  },
  texts: { flex: 1, gap: 2 },
  time: { fontSize: 15, lineHeight: 22, fontWeight: 'bold', fontVariant: ['tabular-nums'] },
  name: { fontSize: 15, lineHeight: 22 },
  details: { flexDirection: 'row', flexWrap: 'wrap' },
  detail: { flexDirection: 'row', alignItems: 'center' },
  rule: { width: 1, height: 11, marginHorizontal: 8, backgroundColor: '#C7CCD4' },
  detailText: { fontSize: 13, lineHeight: 20, color: designTokens.TEXT_COLOR_SECONDARY },
});
