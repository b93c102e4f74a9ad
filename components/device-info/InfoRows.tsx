/*
 * Draws a list of label and value pairs as rows of a card, used by both device pages. `InfoRows`
 * translates the labels and turns any value into text, and `Row` lays out one pair and limits how
 * far its letters may grow. It keeps no state of its own.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { useLargeLetters, useWholeWords } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { AdaptiveText } from '@/components/widgets/AdaptiveText';
import { type TextKey, useAppTranslation } from '@/locales';

/**
 * The label is also the React key of its row, so it must not occur twice in one list. The value
 * may be of any type, which lets the callers pass fields of an answer unchecked.
 */
export type InfoRow = readonly [label: TextKey, value: unknown];

interface InfoRowsProps {
  rows: readonly InfoRow[];
  /** Stands in place of an empty value. */
  missing?: string;
}

/** What is known of a device, a line between each two. */
export function InfoRows({ rows, missing = '--' }: InfoRowsProps) {
  const { t } = useAppTranslation();
  // Undefined, null and the empty text count as missing. Other values go through `String`, so 0 is
  // shown as "0" and isn't replaced.
  return rows.map(([label, value], index) => (
    <Row
      key={label}
      label={t(label)}
      value={value === undefined || value === null || value === '' ? missing : String(value)}
      isFirst={index === 0}
    />
  ));
}

interface RowProps {
  label: string;
  value: string;
  isFirst: boolean;
}

function Row({ label, value, isFirst }: RowProps) {
  const isLarge = useLargeLetters();
  // In a card, where a name of wide letters fits, too.
  const room = useWindowDimensions().width - 80;
  // The width less 80 is what a word may take up, for example 310 on a screen 390 wide. The
  // multiplier found for it caps the font scale of the value only; the label isn't limited here.
  const { maxFontSizeMultiplier } = useWholeWords(value, styles.value.fontSize, room);
  return (
    <View style={[styles.row, isLarge && styles.wrapping, !isFirst && styles.divided]}>
      <ThemedText style={styles.label}>{label}</ThemedText>
      <AdaptiveText
        preset="bodyText"
        text={value}
        maxFontSizeMultiplier={maxFontSizeMultiplier}
        style={[styles.value, isLarge && styles.wholeLine]}
      />
    </View>
  );
}

/**
 * Normally a value may fill 55% of the row. With large letters `wholeLine` comes later in the
 * style list and raises that to 100%, and its automatic left margin keeps a wrapped value at the
 * right edge.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 44,
    paddingVertical: 10,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  // With large letters a value goes below its name.
  wrapping: { flexWrap: 'wrap', rowGap: 4 },
  divided: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.border },
  label: { ...designTokens.BODY_SECONDARY_TEXT_STYLE, flexShrink: 1 },
  value: { maxWidth: '55%', fontSize: 15, lineHeight: 20, textAlign: 'right' },
  wholeLine: { maxWidth: '100%', marginLeft: 'auto' },
});
