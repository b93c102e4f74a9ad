/*
 * Draws one plan as a selectable card with an icon, its name and its translated type. It holds no
 * state: the parent says whether it is selected and decides what a press means.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Image, StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import type { PlanningDto } from '@/src/skiav1/converters/types';
import { planTypeImgObj } from '@/src/skiav1/graphics/icons';
import { getPlanIconName, getPlanTypeI18nKey } from '@/src/skiav1/plans/plan-list';

interface PlanRowProps {
  plan: PlanningDto;
  isSelected: boolean;
  /**
   * Fires on a selected row too. The detail page does its own check and ignores such a press.
   */
  onPress: () => void;
}

export function PlanRow({ plan: { planName, planType }, isSelected, onPress }: PlanRowProps) {
  const { t } = useAppTranslation();
  // Not every plan type needs a picture here. A type without an entry gives undefined, and the row
  // falls back to a named icon of the same 28 by 28 size, so the texts line up across rows.
  const image = planTypeImgObj[planType];
  // In the style array later entries win, so a selected row keeps its selected colour while it is
  // pressed. Swapping the last two would let the pressed colour cover the selection.
  return (
    <Pressable
      accessibilityRole="radio"
      aria-checked={isSelected}
      aria-selected={isSelected}
      onPress={onPress}
      style={({ pressed }) => [
        styles.row,
        pressed && styles.pressed,
        isSelected && styles.selected,
      ]}
    >
      {image ? (
        <Image source={image} resizeMode="contain" style={styles.icon} />
      ) : (
        <Ionicons name={getPlanIconName(planType)} size={28} color={colors.tint} />
      )}
      <View style={styles.texts}>
        <ThemedText style={styles.name}>{planName}</ThemedText>
        <ThemedText style={styles.type}>{t(getPlanTypeI18nKey(planType))}</ThemedText>
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 56,
    paddingHorizontal: 12,
    paddingVertical: 8,
    gap: 12,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: 12,
    backgroundColor: colors.card,
  },
  pressed: { backgroundColor: colors.pressedCard },
  selected: { backgroundColor: '#E0EBFF' },
  icon: { width: 28, height: 28 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  name: designTokens.SECTION_TITLE_TEXT_STYLE,
  type: { fontSize: 13, lineHeight: 18, color: designTokens.TEXT_COLOR_SECONDARY },
});
