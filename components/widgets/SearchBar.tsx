/*
 * Holds the words of a search field and passes them to its owner through callbacks. The text lives
 * in this component's own state, and no prop sets it from outside. Typing and the clear button
 * take the same path, which stores the new words and reports them at once. The keyboard's search
 * key and the button at the right end share the other path, which hands over the stored words.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { fieldStyles } from '@/components/form/field-styles';
import { colors } from '@/components/theme/colors';
import { LARGEST_FRAMED_TEXT } from '@/components/theme/letters';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import { dismissKeyboard } from '@/platform/keyboard';

interface SearchBarProps {
  placeholder: string;
  /** Gets the words as they were typed. */
  onSubmit?: (words: string) => void;
  /** The same with every change, for a list that follows the typing. */
  onChange?: (words: string) => void;
  /** The user has emptied the field with its button. */
  onClear?: () => void;
  /** White, on a grey page. */
  isOnGround?: boolean;
}

/**
 * The words go out untrimmed, and an empty field can be submitted too: an owner that has no use
 * for "" must check for it.
 */
export function SearchBar({
  placeholder,
  onSubmit,
  onChange,
  onClear,
  isOnGround = false,
}: SearchBarProps) {
  const { t } = useAppTranslation();
  const [words, setWords] = useState('');
  // `next` is handed on rather than `words`, which keeps its old value until the next render.
  const change = (next: string) => {
    setWords(next);
    onChange?.(next);
  };
  // The keyboard goes even when there is no `onSubmit`, as for a list that already follows the
  // typing.
  const submit = () => {
    dismissKeyboard();
    onSubmit?.(words);
  };
  // An owner with both callbacks hears `onChange('')` first and `onClear` after it. `onSubmit`
  // isn't called, so results of an earlier search stay unless `onClear` removes them.
  const clear = () => {
    change('');
    onClear?.();
  };
  return (
    <View accessibilityRole="search" style={[styles.bar, isOnGround && styles.onGround]}>
      <Ionicons name="search" size={18} color={designTokens.TEXT_COLOR_MUTED} />
      <View style={styles.field}>
        {words === '' && (
          <ThemedText aria-hidden isFramed style={styles.hint}>
            {placeholder}
          </ThemedText>
        )}
        <TextInput
          accessibilityLabel={placeholder}
          value={words}
          onChangeText={change}
          onSubmitEditing={submit}
          returnKeyType="search"
          maxFontSizeMultiplier={LARGEST_FRAMED_TEXT}
          autoCapitalize="none"
          autoCorrect={false}
          style={[fieldStyles.text, fieldStyles.noOutline, styles.input]}
        />
      </View>
      {words !== '' && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={t('t_clear')}
          onPress={clear}
          style={fading(styles.clear)}
        >
          <Ionicons name="close-circle" size={18} color="#C7CCD4" />
        </Pressable>
      )}
      <Pressable accessibilityRole="button" onPress={submit} style={fading(styles.button)}>
        <ThemedText isFramed style={styles.buttonText}>
          {t('t_search')}
        </ThemedText>
      </Pressable>
    </View>
  );
}

/**
 * The input lies absolutely over the field, so only the hint gives the field its height: at normal
 * letter size two lines of 18 make 36 and fit into 44, while three make 54 and stretch it.
 */
const styles = StyleSheet.create({
  bar: {
    minHeight: 44,
    marginHorizontal: 16,
    paddingLeft: 14,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    borderRadius: 22,
    backgroundColor: colors.card,
  },
  onGround: { backgroundColor: colors.white },
  // The hint may need a second line, which the input could not show.
  field: { flex: 1, minHeight: 44, justifyContent: 'center' },
  hint: { fontSize: 15, lineHeight: 18, color: designTokens.TEXT_COLOR_MUTED },
  input: { ...StyleSheet.absoluteFill, padding: 0, fontSize: 15 },
  clear: { minWidth: 32, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  button: { minHeight: 44, paddingRight: 16, paddingLeft: 4, justifyContent: 'center' },
  buttonText: { fontSize: 15, lineHeight: 20, fontWeight: '600', color: colors.tint },
});
