import Ionicons from '@expo/vector-icons/Ionicons';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { StyleSheet, TextInput, type TextInputProps, View } from 'react-native';
import { LARGEST_TEXT } from '@/components/theme/letters';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import { secretField } from '@/platform/secret-field';
import { fieldStyles } from './field-styles';
import { useReturnKey } from './ReturnKeys';

const exactText = { autoCapitalize: 'none', autoCorrect: false } as const;

/** Android shows the keyboard only in a window that has slid in. */
const SLIDE_IN_MS = 300;

/** What each kind of text asks of the on-screen keyboard and of password managers. */
const keyboards = {
  default: {},
  username: { ...exactText, autoComplete: 'username' },
  password: { ...exactText, autoComplete: 'current-password' },
  'email-address': { ...exactText, autoComplete: 'email', keyboardType: 'email-address' },
  'number-pad': { keyboardType: 'number-pad' },
  /** A name that somebody gives: of a map, a floor. */
  name: { ...exactText, autoComplete: 'off' },
  'phone-number': { autoComplete: 'off', keyboardType: 'phone-pad' },
  /** Digits with dots or a minus between them. */
  figures: { ...exactText, autoComplete: 'off', keyboardType: 'numbers-and-punctuation' },
  /** Of a robot, a network or another user. */
  'foreign-password': exactText,
  'foreign-pin': { ...exactText, keyboardType: 'number-pad' },
} satisfies Record<string, TextInputProps>;

export interface MyInputProps {
  label?: string;
  placeholder?: string;
  value: string;
  onChangeText: (text: string) => void;
  keyboardType?: keyof typeof keyboards;
  /** What the phone may fill in, where the keyboard's kind does not tell it. */
  autoComplete?: TextInputProps['autoComplete'];
  maxLength?: number;
  secureTextEntry?: boolean;
  readOnly?: boolean;
  /** Stands below the field; true colours the field alone. */
  error?: string | boolean;
  /** Stands there while there is no error. */
  hint?: string;
  onFocus?: () => void;
  onBlur?: () => void;
  /** Takes the focus once it shows, with its text selected. */
  autoFocus?: boolean;
  /** The label stands above the field; else at its left. */
  inlineLabel?: boolean;
  /** In a box below its label, as all fields are but those of accounts. */
  boxed?: boolean;
  required?: boolean;
  /** Stands at the end of the field. */
  rightChild?: ReactNode;
}

export function MyInput({
  label,
  placeholder,
  value,
  onChangeText,
  keyboardType = 'default',
  autoComplete,
  maxLength = 50,
  secureTextEntry = false,
  readOnly = false,
  error = false,
  hint,
  onFocus,
  onBlur,
  autoFocus = false,
  boxed = false,
  inlineLabel = boxed,
  required = false,
  rightChild,
}: MyInputProps) {
  const { t } = useAppTranslation();
  const [focused, setFocused] = useState(false);
  /** Each clearing gives a new text input, so that nothing of the old one's state survives. */
  const [clearings, setClearings] = useState(0);
  const input = useRef<TextInput>(null);
  const returnKey = useReturnKey(input);

  useEffect(() => {
    if (!autoFocus) return;
    const timer = setTimeout(() => input.current?.focus(), SLIDE_IN_MS);
    return () => clearTimeout(timer);
  }, [autoFocus]);

  const clear = () => {
    setClearings(clearings + 1);
    onChangeText('');
  };

  const labelText = !!label && (
    <ThemedText
      numberOfLines={2}
      style={[fieldStyles.label, !inlineLabel && fieldStyles.labelColumn]}
    >
      {label}
      {required && <ThemedText style={fieldStyles.required}> *</ThemedText>}
    </ThemedText>
  );
  const secret = keyboardType.startsWith('foreign') ? secretField(secureTextEntry) : undefined;
  return (
    <View>
      {inlineLabel && labelText}
      <View
        style={[
          fieldStyles.row,
          boxed && fieldStyles.box,
          boxed && !!label && styles.below,
          focused && fieldStyles.focusedRow,
          error && fieldStyles.wrongRow,
        ]}
      >
        {!inlineLabel && labelText}
        <View style={styles.field}>
          {!value && (
            <ThemedText aria-hidden style={[fieldStyles.text, fieldStyles.hint]}>
              {placeholder}
            </ThemedText>
          )}
          <TextInput
            ref={input}
            key={clearings}
            autoFocus={clearings > 0}
            accessibilityLabel={label || placeholder}
            {...keyboards[keyboardType]}
            {...(autoComplete && { autoComplete })}
            {...returnKey}
            value={value}
            onChangeText={onChangeText}
            maxLength={maxLength}
            secureTextEntry={secureTextEntry}
            maxFontSizeMultiplier={LARGEST_TEXT}
            {...secret}
            readOnly={readOnly}
            selectTextOnFocus={autoFocus}
            onFocus={() => {
              setFocused(true);
              onFocus?.();
            }}
            onBlur={() => {
              setFocused(false);
              onBlur?.();
            }}
            style={[
              fieldStyles.text,
              fieldStyles.noOutline,
              styles.input,
              readOnly && styles.readOnly,
              secret?.style,
            ]}
          />
        </View>
        {value !== '' && !readOnly && (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={t('t_clear')}
            onPress={clear}
            style={fading(fieldStyles.action)}
          >
            <Ionicons name="close-circle" size={20} color="#C7CCD4" />
          </Pressable>
        )}
        {rightChild}
      </View>
      {typeof error === 'string' && error !== '' && (
        <ThemedText accessibilityLiveRegion="polite" style={styles.error}>
          {error}
        </ThemedText>
      )}
      {!error && !!hint && <ThemedText style={styles.hint}>{hint}</ThemedText>}
    </View>
  );
}

const styles = StyleSheet.create({
  below: { marginTop: 8 },
  // The hint may need several lines: it gives the field its height, and the input lies over it.
  field: { flex: 1, minHeight: 46, justifyContent: 'center' },
  input: { ...StyleSheet.absoluteFill, padding: 0 },
  readOnly: { color: designTokens.TEXT_COLOR_SECONDARY },
  error: { ...designTokens.ERROR_TEXT_STYLE, marginTop: 4 },
  hint: { ...designTokens.HELPER_TEXT_STYLE, marginTop: 4 },
});
