/*
 * Draws one card that can be pressed anywhere and gives the caller's `href` to `handOver`. It
 * keeps no state of its own, so the list that shows it decides where it leads.
 */
import type { Href } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { useHandOver } from '@/components/shell/use-hand-over';
import { useLargeLetters } from '@/components/theme/letters';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Chevron } from '@/components/widgets/ListRow';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';

/** Leads from a list of reports to what the last seven days add up to. */
export function SevenDayBar({ href }: { href: Href }) {
  const { t } = useAppTranslation();
  const [handOver] = useHandOver();
  // With large letters the word beside the chevron goes, which leaves its room to the title.
  // `useLargeLetters` is a hook called inside this JSX: a return placed before it would change the
  // order of hooks between renders.
  return (
    <View style={designTokens.COLUMN_VIEW_STYLE}>
      <Pressable
        accessibilityRole="button"
        onPress={() => handOver(href)}
        style={fading(styles.bar)}
      >
        <ThemedText style={styles.title}>{t('t_seven_days_data')}</ThemedText>
        {!useLargeLetters() && (
          <ThemedText style={designTokens.BODY_SECONDARY_TEXT_STYLE}>{t('t_view')}</ThemedText>
        )}
        <Chevron />
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    ...designTokens.CARD_VIEW_STYLE,
    minHeight: 48,
    marginHorizontal: 16,
    gap: 12,
    flexDirection: 'row',
    alignItems: 'center',
  },
  title: { ...designTokens.SECTION_TITLE_TEXT_STYLE, flex: 1 },
});
