/*
 * Shows a spinner, a title and the percentage of a running correction in a card centred over its
 * parent. The number comes from the mode's own hook, so the same card serves the fleet server and
 * a robot on its own network.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { useAppTranslation } from '@/locales';
import type { RetouchMode } from './mode';
import { progressText } from './retouch-rules';

/** Alone in what it reads: nothing else is drawn again for each report. */
export function ProgressCard({ mode }: { mode: RetouchMode }) {
  const { t } = useAppTranslation();
  // May be undefined or out of range, as the mode passes on what was reported; `progressText`
  // clamps it, so nothing reported reads as 0%.
  const progress = mode.useProgress();
  // The layer fills the parent but takes no touches, so what lies beneath it can still be used.
  return (
    <View style={styles.layer}>
      <View style={styles.card}>
        <ActivityIndicator size="small" color={colors.tint} />
        <ThemedText style={styles.title}>{t('t_map_updating')}</ThemedText>
        <ThemedText style={styles.percent}>{progressText(progress)}</ThemedText>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  card: {
    minWidth: 188,
    maxWidth: 280,
    paddingHorizontal: 24,
    paddingVertical: 18,
    gap: 6,
    alignItems: 'center',
    borderRadius: 16,
    backgroundColor: 'rgba(255, 255, 255, 0.96)',
    boxShadow: '0 2px 6px rgba(17, 24, 39, 0.08)',
  },
  title: { ...designTokens.SECTION_TITLE_TEXT_STYLE, marginTop: 4, textAlign: 'center' },
  percent: { fontSize: 22, lineHeight: 28, fontWeight: '700', color: colors.tint },
});
