import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import { ActivityIndicator, StyleSheet } from 'react-native';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable, type PressableProps } from '@/components/widgets/Pressable';
import { useSingleFlight } from '@/lib/use-single-flight';
import { useSentByReturnKey } from './ReturnKeys';

interface FormButtonProps extends Pick<PressableProps, 'always' | 'onceSeen'> {
  title: string;
  /** The button stays disabled until this has ended. */
  onPress: () => Promise<unknown>;
  disabled?: boolean;
  /** Grey, for the way back beside another one. */
  quiet?: boolean;
  /** Red, for what can't be undone. */
  danger?: boolean;
  iconName?: ComponentProps<typeof Ionicons>['name'];
  /** Its colour, where that tells what it does. */
  fill?: string;
}

/** The wide button that ends a form. */
export function FormButton({
  title,
  onPress,
  disabled = false,
  quiet = false,
  danger = false,
  always,
  onceSeen,
  iconName,
  fill,
}: FormButtonProps) {
  const [press, busy] = useSingleFlight(onPress);
  useSentByReturnKey(press, disabled, quiet || danger);
  const color = quiet ? designTokens.TEXT_COLOR_PRIMARY : designTokens.TEXT_COLOR_WHITE;
  return (
    <Pressable
      always={always}
      onceSeen={onceSeen}
      accessibilityRole="button"
      // Else the icon's character would be read out, too.
      accessibilityLabel={title}
      aria-busy={busy}
      disabled={disabled || busy}
      onPress={press}
      style={({ pressed }) => [
        styles.button,
        quiet && styles.quiet,
        danger && styles.danger,
        fill && { backgroundColor: fill },
        pressed && designTokens.PRESSED_FEEDBACK_STYLE,
        (disabled || busy) && styles.disabled,
      ]}
    >
      {iconName && (
        <Ionicons name={iconName} size={20} color={color} style={busy && styles.hidden} />
      )}
      {/* Keeps the button as wide as it was. */}
      <ThemedText isFramed style={[styles.title, { color }, busy && styles.hidden]}>
        {title}
      </ThemedText>
      {busy && <ActivityIndicator size="small" color={color} style={StyleSheet.absoluteFill} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    minHeight: 48,
    paddingHorizontal: 16,
    paddingVertical: 10,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    borderRadius: 24,
    backgroundColor: colors.tint,
  },
  quiet: { backgroundColor: '#F1F5F9' },
  danger: { backgroundColor: designTokens.TEXT_COLOR_DANGER },
  disabled: { opacity: 0.5 },
  hidden: { opacity: 0 },
  title: {
    flexShrink: 1,
    fontSize: 17,
    lineHeight: 24,
    fontWeight: '600',
    textAlign: 'center',
  },
});
