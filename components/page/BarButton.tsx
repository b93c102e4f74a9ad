/*
 * Draws a text button for a page's bar that swaps its text for a spinner while busy. Busy and
 * disabled both block presses, but only disabled dims the button.
 */
import { ActivityIndicator, StyleSheet } from 'react-native';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';

interface BarButtonProps {
  /**
   * Also the accessibility label, so the button keeps its spoken name while the spinner hides the
   * text.
   */
  title: string;
  onPress: () => void;
  disabled?: boolean;
  /** A spinner stands in place of the text. */
  busy?: boolean;
}

/** Stands at the right end of a `NavBar`. */
export const BarButton = ({ title, onPress, disabled = false, busy = false }: BarButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={title}
    aria-busy={busy}
    disabled={disabled || busy}
    hitSlop={4}
    onPress={onPress}
    style={fading(styles.button, disabled && styles.disabled)}
  >
    {busy ? (
      <ActivityIndicator size="small" />
    ) : (
      <ThemedText isFramed style={designTokens.HEADER_MENU_TEXT_STYLE}>
        {title}
      </ThemedText>
    )}
  </Pressable>
);

/**
 * The minimum height holds for text and spinner alike, so the swap does not shrink the button
 * below 44 points.
 */
const styles = StyleSheet.create({
  button: { minHeight: 44, justifyContent: 'center', paddingRight: 4 },
  disabled: { opacity: 0.4 },
});
