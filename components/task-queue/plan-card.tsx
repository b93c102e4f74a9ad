/*
 * Gives the lists of plans a common look: the frame of a card, the content of a row, and a box for
 * an empty list. `PlanSummary` brings no container of its own, so whoever shows it has to lay it
 * out in a row, as `cardStyles.card` does.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { PlanTile } from '@/components/plans/PlanTile';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { useAppTranslation } from '@/locales';
import { getPlanIconName } from '@/src/skiav1/plans/plan-list';

/**
 * `selected` only replaces two colours of `card`, so it must come after it in a list of styles.
 */
export const cardStyles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: 12,
    backgroundColor: colors.white,
  },
  selected: { borderColor: colors.blue, backgroundColor: '#F7FAFF' },
});

interface PlanSummaryProps {
  /**
   * Decides the icon of the tile.
   */
  planType: number;
  /**
   * When empty, a translated text for missing data takes its place.
   */
  name: string;
  detail: string;
}

/** What rows tell of a plan. */
export function PlanSummary({ planType, name, detail }: PlanSummaryProps) {
  const { t } = useAppTranslation();
  return (
    <>
      <PlanTile name={getPlanIconName(planType)} />
      <View style={styles.texts}>
        <ThemedText numberOfLines={2} style={styles.name}>
          {name || t('t_common_missing_data_title')}
        </ThemedText>
        <ThemedText numberOfLines={2} style={styles.detail}>
          {detail}
        </ThemedText>
      </View>
    </>
  );
}

interface NothingHereProps {
  /**
   * Taken from the props of Ionicons, so a name that the icon set lacks fails the type check.
   */
  icon: ComponentProps<typeof Ionicons>['name'];
}

export function NothingHere({ icon }: NothingHereProps) {
  const { t } = useAppTranslation();
  return (
    <View style={styles.empty}>
      <Ionicons name={icon} size={28} color={designTokens.TEXT_COLOR_MUTED} />
      <ThemedText style={designTokens.BODY_SECONDARY_TEXT_STYLE}>{t('t_no_data')}</ThemedText>
    </View>
  );
}

/**
 * In `texts`, `minWidth: 0` lets the column shrink below the width of its content, so long names
 * wrap within their two lines.
 */
const styles = StyleSheet.create({
  texts: { flex: 1, minWidth: 0 },
  name: designTokens.SECTION_TITLE_TEXT_STYLE,
  detail: { fontSize: 12, lineHeight: 16, color: designTokens.TEXT_COLOR_SECONDARY },
  empty: {
    minHeight: 140,
    gap: 8,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: '#D1D5DB',
    borderRadius: 12,
  },
});
