/*
 * Sets one line of a report card: the label and its hint at the left, the value at the right. With
 * large letters the row may wrap, so that a value that no longer fits beside the label goes below
 * it.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';

interface FigureRowProps {
  label: string;
  /** Stands beside the label, and tells more. */
  hint?: ReactNode;
  /** By a line above the row. */
  divided?: boolean;
  /** A text, or several. */
  children: ReactNode;
}

/** One of a report's figures, in a card. */
export const FigureRow = ({ label, hint, divided, children }: FigureRowProps) => (
  <View style={[styles.row, useLargeLetters() && styles.wrapping, divided && styles.divided]}>
    <View style={styles.label}>
      <ThemedText style={styles.labelText}>{label}</ThemedText>
      {hint}
    </View>
    <ThemedText style={styles.value}>{children}</ThemedText>
  </View>
);

/**
 * Label and value may both shrink, so a long text breaks within the card instead of pushing the
 * other out. A value that has wrapped is alone on its line, where space-between would put it at
 * the left; its automatic margin keeps it at the right.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 44,
    paddingVertical: 10,
    gap: 12,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  wrapping: { flexWrap: 'wrap', rowGap: 2 },
  divided: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.border },
  label: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 4 },
  labelText: { ...designTokens.BODY_SECONDARY_TEXT_STYLE, flexShrink: 1 },
  value: { flexShrink: 1, marginLeft: 'auto', fontSize: 15, lineHeight: 20, textAlign: 'right' },
});
