/*
 * Draws one log entry, its message and its time to the second, beside an optional marker. The two
 * markers and the texts start from the same upper distance, so icon, dot and first line of text
 * stay level. The timeline is drawn piece by piece: each entry but the last paints the stretch
 * down to the next dot.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { MessageLogRecord } from '@/api/message';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { parseTime } from '@/lib/parse-time';

interface LogEntryProps {
  entry: MessageLogRecord;
  /** Stands at the left. */
  marker?: ReactNode;
  /**
   * Puts the time above the message by reversing the column. In a reversed column the end is at
   * the top, so `flex-end` keeps short texts there instead of at the bottom of the row.
   */
  timeFirst?: boolean;
  /** A line under the entry. */
  underlined?: boolean;
}

export const LogEntry = ({ entry, marker, timeFirst, underlined }: LogEntryProps) => (
  <View style={[styles.entry, underlined && styles.underlined]}>
    {marker}
    <View style={[styles.texts, timeFirst && styles.timeFirst]}>
      <ThemedText style={styles.msg}>{entry.msg}</ThemedText>
      <ThemedText style={designTokens.CAPTION_TEXT_STYLE}>
        {parseTime(entry.timestamp, '{y}/{m}/{d} {h}:{i}:{s}')}
      </ThemedText>
    </View>
  </View>
);

export const AlarmMarker = () => (
  <View aria-hidden style={styles.marker}>
    <Ionicons name="warning" size={24} color={ORANGE} />
  </View>
);

/** A dot on a line that leads to the next entry's dot. */
export const TimelineMarker = ({ isLast }: { isLast: boolean }) => (
  <View aria-hidden style={styles.marker}>
    <View style={styles.dot} />
    {!isLast && <View style={styles.line} />}
  </View>
);

/**
 * Read by the markers only when they render, so it may stand below them.
 */
const ORANGE = '#FF9416';
/** In points, from an entry's upper edge. */
const TEXT_TOP = 10;
/**
 * 10 + 6 = 16, and the dot is 10 high, so its middle lies at 21. That is also the middle of the
 * first line of the message, 10 + 22 / 2; change these sizes together.
 */
const DOT_TOP = TEXT_TOP + 6;
const DOT = 10;

/**
 * The line starts under the dot at 26 and runs 16 past the lower edge. In an entry 60 high it ends
 * at 76, where the next entry's dot begins.
 */
const styles = StyleSheet.create({
  entry: { minHeight: 60, paddingHorizontal: 16, flexDirection: 'row', gap: 12 },
  underlined: { borderBottomWidth: 1, borderBottomColor: colors.line },
  texts: { flex: 1, paddingVertical: TEXT_TOP, gap: 2 },
  timeFirst: { flexDirection: 'column-reverse', justifyContent: 'flex-end' },
  msg: { fontSize: 15, lineHeight: 22, color: '#050f1a' },
  marker: { width: 24, paddingTop: TEXT_TOP, alignItems: 'center' },
  dot: {
    position: 'absolute',
    top: DOT_TOP,
    width: DOT,
    height: DOT,
    borderRadius: DOT / 2,
    backgroundColor: ORANGE,
  },
  line: {
    position: 'absolute',
    top: DOT_TOP + DOT,
    bottom: -DOT_TOP,
    width: 2,
    backgroundColor: ORANGE,
  },
});
