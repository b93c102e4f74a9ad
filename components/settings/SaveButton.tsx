/*
 * Renders the save text as a button, or a spinner in its place while work goes on. Both `busy` and
 * `disabled` block presses, but only `disabled` fades the button. The accessibility label is set
 * apart from the content, so the button keeps its name while the spinner has replaced the text and
 * can still be found by it.
 */
import { ActivityIndicator, Pressable, StyleSheet } from 'react-native';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { useAppTranslation } from '@/locales';

interface SaveButtonProps {
  onPress: () => void;
  disabled?: boolean;
  busy?: boolean;
}

/** Stands at the right end of a page bar. */
export function SaveButton({ onPress, disabled = false, busy = false }: SaveButtonProps) {
  const { t } = useAppTranslation();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={t('t_save')}
      aria-busy={busy}
      disabled={disabled || busy}
      hitSlop={4}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        pressed && designTokens.PRESSED_FEEDBACK_STYLE,
        disabled && styles.disabled,
      ]}
    >
      {busy ? (
        <ActivityIndicator size="small" />
      ) : (
        <ThemedText style={designTokens.HEADER_MENU_TEXT_STYLE}>{t('t_save')}</ThemedText>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: { minHeight: 44, justifyContent: 'center', paddingRight: 4 },
  disabled: { opacity: 0.4 },
});
