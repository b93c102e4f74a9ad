import { StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { AdaptiveText } from '@/components/widgets/AdaptiveText';
import { type TextKey, useAppTranslation } from '@/locales';

export type InfoRow = readonly [label: TextKey, value: unknown];

interface InfoRowsProps {
  rows: readonly InfoRow[];
  /** Stands in place of an empty value. */
  missing?: string;
}

/** What is known of a device, a line between each two. */
export function InfoRows({ rows, missing = '--' }: InfoRowsProps) {
  const { t } = useAppTranslation();
  const isLarge = useLargeLetters();
  return rows.map(([label, value], index) => (
    <View key={label} style={[styles.row, isLarge && styles.wrapping, index > 0 && styles.divided]}>
      <ThemedText style={styles.label}>{t(label)}</ThemedText>
      <AdaptiveText
        preset="bodyText"
        text={value === undefined || value === null || value === '' ? missing : String(value)}
        style={[styles.value, isLarge && styles.wholeLine]}
      />
    </View>
  ));
}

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
