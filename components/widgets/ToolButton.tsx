/*
 * Draws a square icon button whose on state belongs to the caller: a press only calls `onPress`,
 * and the look changes with the next `isOn`. The styles are exported so that other buttons can
 * share the same frame, and a change to them reaches those too.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { Pressable } from '@/components/widgets/Pressable';

interface ToolButtonProps {
  icon: ComponentProps<typeof Ionicons>['name'];
  /** For screen readers. */
  label: string;
  /**
   * Turns the icon blue, adds the `on` style and is announced as selected, so the state does not
   * depend on colour alone.
   */
  isOn: boolean;
  disabled?: boolean;
  onPress: () => void;
}

/** A square button at the edge of a map. */
export const ToolButton = ({ icon, label, isOn, disabled = false, onPress }: ToolButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    accessibilityState={{ selected: isOn, disabled }}
    disabled={disabled}
    onPress={onPress}
    style={fading(
      toolButtonLooks.button,
      isOn && toolButtonLooks.on,
      disabled && toolButtonLooks.disabled,
    )}
  >
    <Ionicons name={icon} size={22} color={isOn ? colors.blue : '#9CA3AF'} />
  </Pressable>
);

/** For tools that draw their button themselves. */
export const toolButtonLooks = StyleSheet.create({
  button: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: 8,
    backgroundColor: colors.white,
    boxShadow: '0 2px 4px rgba(17, 24, 39, 0.08)',
  },
  on: { borderColor: '#8CB5FF', backgroundColor: '#EAF2FF' },
  disabled: { opacity: 0.55 },
});
