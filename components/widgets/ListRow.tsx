import Ionicons from '@expo/vector-icons/Ionicons';
import type { Href } from 'expo-router';
import { Pressable, StyleSheet, View } from 'react-native';
import { useHandOver } from '@/components/shell/use-hand-over';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { AppSwitch } from './AppSwitch';

interface MenuRowProps {
  label: string;
  /** What is set now. */
  value?: string;
  href: Href;
}

/** Opens a page. */
export function MenuRow({ label, value, href }: MenuRowProps) {
  const [handOver] = useHandOver();
  return (
    <Pressable
      accessibilityRole="button"
      onPress={() => handOver(href)}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <ThemedText style={styles.label}>{label}</ThemedText>
      {!!value && <ThemedText style={styles.value}>{value}</ThemedText>}
      <Ionicons name="chevron-forward" size={18} color={designTokens.TEXT_COLOR_MUTED} />
    </Pressable>
  );
}

interface ChoiceRowProps {
  label: string;
  chosen: boolean;
  onChoose: () => void;
}

/** One of several that exclude each other. */
export const ChoiceRow = ({ label, chosen, onChoose }: ChoiceRowProps) => (
  <Pressable
    accessibilityRole="radio"
    // Android and browsers tell the one, iPhones the other.
    aria-checked={chosen}
    aria-selected={chosen}
    onPress={onChoose}
    style={({ pressed }) => [styles.row, pressed && styles.pressed]}
  >
    <ThemedText style={[styles.label, chosen && styles.chosen]}>{label}</ThemedText>
    {chosen && <Ionicons name="checkmark" size={22} color={colors.tint} />}
  </Pressable>
);

interface SwitchRowProps {
  label: string;
  on: boolean;
  onTurn: (on: boolean) => void;
}

export const SwitchRow = ({ label, on, onTurn }: SwitchRowProps) => (
  <View style={styles.row}>
    <ThemedText style={styles.label}>{label}</ThemedText>
    <AppSwitch accessibilityLabel={label} value={on} onValueChange={onTurn} />
  </View>
);

const styles = StyleSheet.create({
  row: {
    minHeight: 56,
    paddingHorizontal: 16,
    paddingVertical: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    backgroundColor: colors.card,
  },
  pressed: { backgroundColor: colors.pressedCard },
  label: { flexGrow: 1, flexShrink: 1, lineHeight: 22 },
  chosen: { fontWeight: '600', color: colors.tint },
  value: { ...designTokens.BODY_SECONDARY_TEXT_STYLE, flexShrink: 1, textAlign: 'right' },
});
