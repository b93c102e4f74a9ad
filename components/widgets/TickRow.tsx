/*
 * A checkbox row that keeps no state: a press hands the opposite of `isTicked` to `onTick`, and
 * the tick changes only when the parent renders the row with the new value. Without `onTick` the
 * press is disabled, the row is faded and even a ticked box is muted.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet } from 'react-native';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { designTokens } from '@/components/theme/tokens';
import { WholeWords } from '@/components/theme/WholeWords';
import { Pressable } from '@/components/widgets/Pressable';

interface TickRowProps {
  label: string;
  isTicked: boolean;
  /** Without it the row stays as it is. */
  onTick?: (isTicked: boolean) => void;
  /** For a sentence: the box stands before it. */
  isSentence?: boolean;
}

/** One of several that can be chosen together. */
export const TickRow = ({ label, isTicked, onTick, isSentence = false }: TickRowProps) => (
  <Pressable
    accessibilityRole="checkbox"
    aria-checked={isTicked}
    disabled={!onTick}
    onPress={() => onTick?.(!isTicked)}
    style={fading(styles.row, isSentence && styles.sentenceRow, !onTick && styles.fixed)}
  >
    <WholeWords beside={74} style={[styles.text, isSentence && styles.sentence]}>
      {label}
    </WholeWords>
    <Ionicons
      name={isTicked ? 'checkbox' : 'square-outline'}
      size={22}
      color={isTicked && onTick ? colors.tint : designTokens.TEXT_COLOR_MUTED}
    />
  </Pressable>
);

/**
 * `row-reverse` moves the box to the other side while the label stays first in the tree. In the
 * text's style array `sentence` comes after `text`, so its line height of 20 replaces 22.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 48,
    paddingVertical: 8,
    gap: 12,
    flexDirection: 'row',
    alignItems: 'center',
  },
  sentenceRow: { flexDirection: 'row-reverse', gap: 8 },
  fixed: { opacity: 0.5 },
  text: { flex: 1, lineHeight: 22 },
  sentence: { fontSize: 13, lineHeight: 20, color: designTokens.TEXT_COLOR_SECONDARY },
});
