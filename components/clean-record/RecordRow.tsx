/*
 * Draws one cleaning record as a pressable card: the date, the span of hours and a coloured
 * outcome badge, with the task's name and type below. The numeric status picks the badge, and
 * missing texts or times give way to dashes. The same row serves for opening and for ticking:
 * isTicked decides both the role that is announced and whether a chevron or a checkbox stands at
 * the right.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, View } from 'react-native';
import type { CleanRecordItem } from '@/api/clean';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Chevron } from '@/components/widgets/ListRow';
import { Pressable } from '@/components/widgets/Pressable';
import { parseTime } from '@/lib/parse-time';
import { useAppTranslation } from '@/locales';

interface RecordRowProps {
  record: CleanRecordItem;
  /** Undefined while rows are opened, not ticked. */
  isTicked?: boolean;
  /**
   * Its result is dropped: the row wraps the call so that the promise Pressable gets resolves at
   * once, without waiting for the work that was started.
   */
  onPress: () => unknown;
}

/**
 * Text key, letter colour and background of a badge, in the order in which the row takes them
 * apart.
 */
const FINISHED = ['t_finished', '#3ad17b', 'rgba(58, 209, 123, 0.15)'] as const;
const CANCELED = ['t_canceled', '#ff9416', 'rgba(255, 148, 22, 0.15)'] as const;
const EXCEPTION = ['t_exceptions', '#ff6a6a', 'rgba(255, 106, 106, 0.15)'] as const;

/** When a robot worked on which task, and how that ended. */
export function RecordRow({ record, isTicked, onPress }: RecordRowProps) {
  const { t } = useAppTranslation();
  const { name, type, status, startTime, endTime } = record;
  // Status 0 gives FINISHED and 1 gives CANCELED. Any other number finds no entry and ends at
  // EXCEPTION, as does a missing status, which becomes the index -1.
  const [label, color, backgroundColor] = [FINISHED, CANCELED][status ?? -1] ?? EXCEPTION;
  // Each end falls back on its own, so a run from 08:05 without an end reads "08:05---:--".
  const times = [startTime, endTime].map((time) => parseTime(time, '{h}:{i}') || '--:--').join('-');
  return (
    <Pressable
      accessibilityRole={isTicked === undefined ? 'button' : 'checkbox'}
      aria-checked={isTicked}
      onPress={async () => void onPress()}
      style={fading(styles.row)}
    >
      <View style={styles.content}>
        <View style={styles.line}>
          <ThemedText style={styles.date}>{parseTime(startTime, '{y}-{m}-{d}') || '-'}</ThemedText>
          <ThemedText style={styles.grey}>{times}</ThemedText>
          <ThemedText style={[designTokens.BADGE_TEXT_STYLE, { color, backgroundColor }]}>
            {t(label)}
          </ThemedText>
        </View>
        <ThemedText style={styles.grey}>
          {name || '-'}
          <ThemedText style={[styles.grey, styles.rule]}>{'  |  '}</ThemedText>
          {type || '-'}
        </ThemedText>
      </View>
      {isTicked === undefined ? (
        <Chevron />
      ) : (
        <Ionicons
          name={isTicked ? 'checkbox' : 'square-outline'}
          size={18}
          color={isTicked ? colors.tint : designTokens.TEXT_COLOR_MUTED}
        />
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    ...designTokens.CARD_VIEW_STYLE,
    marginHorizontal: 16,
    marginBottom: 12,
    gap: 12,
    flexDirection: 'row',
    alignItems: 'center',
  },
  content: { flex: 1, gap: 6 },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8, rowGap: 4 },
  date: designTokens.SECTION_TITLE_TEXT_STYLE,
  grey: { fontSize: 14, lineHeight: 20, color: designTokens.TEXT_COLOR_SECONDARY },
  rule: { color: '#D1D5DB' },
});
