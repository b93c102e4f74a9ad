import Ionicons from '@expo/vector-icons/Ionicons';
import { type ReactNode, useState } from 'react';
import { Pressable, StyleSheet, TextInput, type TextInputProps, View } from 'react-native';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { useAppTranslation } from '@/locales';
import { fieldStyles } from './field-styles';

const exactText = { autoCapitalize: 'none', autoCorrect: false } as const;

/** What each kind of text asks of the on-screen keyboard and of password managers. */
const keyboards = {
  default: {},
  username: { ...exactText, autoComplete: 'username' },
  password: { ...exactText, autoComplete: 'current-password' },
  'email-address': { ...exactText, autoComplete: 'email', keyboardType: 'email-address' },
  'number-pad': { keyboardType: 'number-pad' },
} satisfies Record<string, TextInputProps>;

interface MyInputProps {
  label?: string;
  placeholder?: string;
  value: string;
  onChangeText: (text: string) => void;
  keyboardType?: keyof typeof keyboards;
  /** What the phone may fill in, where the keyboard's kind does not tell it. */
  autoComplete?: TextInputProps['autoComplete'];
  maxLength?: number;
  secureTextEntry?: boolean;
  /** The label stands above the field; else at its left. */
  inlineLabel?: boolean;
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
  inlineLabel = false,
  rightChild,
}: MyInputProps) {
  const { t } = useAppTranslation();
  const [focused, setFocused] = useState(false);
  /** Each clearing gives a new text input, so that nothing of the old one's state survives. */
  const [clearings, setClearings] = useState(0);

  const clear = () => {
    setClearings(clearings + 1);
    onChangeText('');
  };

  const labelText = label && (
    <ThemedText
      numberOfLines={2}
      style={[fieldStyles.label, !inlineLabel && fieldStyles.labelColumn]}
    >
      {label}
    </ThemedText>
  );
  return (
    <View>
      {inlineLabel && labelText}
      <View style={[fieldStyles.row, focused && fieldStyles.focusedRow]}>
        {!inlineLabel && labelText}
        <View style={styles.field}>
          {!value && (
            <ThemedText aria-hidden style={[fieldStyles.text, fieldStyles.hint]}>
              {placeholder}
            </ThemedText>
          )}
          <TextInput
            key={clearings}
            autoFocus={clearings > 0}
            accessibilityLabel={label || placeholder}
            {...keyboards[keyboardType]}
            {...(autoComplete && { autoComplete })}
            value={value}
            onChangeText={onChangeText}
            maxLength={maxLength}
            secureTextEntry={secureTextEntry}
            onFocus={() => setFocused(true)}
            onBlur={() => setFocused(false)}
            style={[fieldStyles.text, fieldStyles.noOutline, styles.input]}
          />
        </View>
        {value !== '' && (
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
    </View>
  );
}

const styles = StyleSheet.create({
  // The hint may need several lines: it gives the field its height, and the input lies over it.
  field: { flex: 1, minHeight: 48, justifyContent: 'center' },
  input: { ...StyleSheet.absoluteFill, padding: 0 },
});
