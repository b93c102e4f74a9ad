import type { Href } from 'expo-router';
import { Pressable, StyleSheet, View } from 'react-native';
import { useHandOver } from '@/components/shell/use-hand-over';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Chevron } from '@/components/widgets/ListRow';
import { useAppTranslation } from '@/locales';

/** Leads from a list of reports to what the last seven days add up to. */
export function SevenDayBar({ href }: { href: Href }) {
  const { t } = useAppTranslation();
  const [handOver] = useHandOver();
  return (
    <View style={designTokens.COLUMN_VIEW_STYLE}>
      <Pressable
        accessibilityRole="button"
        onPress={() => handOver(href)}
        style={fading(styles.bar)}
      >
        <ThemedText style={styles.title}>{t('t_seven_days_data')}</ThemedText>
        <ThemedText style={styles.view}>{t('t_view')}</ThemedText>
        <Chevron />
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    minHeight: 48,
    marginHorizontal: 16,
    paddingLeft: 16,
    paddingRight: 12,
    gap: 4,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: 12,
    backgroundColor: colors.white,
  },
  title: { flex: 1, fontWeight: 'bold' },
  view: { fontSize: 14, lineHeight: 20, color: designTokens.TEXT_COLOR_SECONDARY },
});
