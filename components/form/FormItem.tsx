import Ionicons from '@expo/vector-icons/Ionicons';
import { type ComponentProps, type ReactNode, useRef } from 'react';
import { Pressable, StyleSheet, TextInput, type TextInputProps, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Chevron } from '@/components/widgets/ListRow';
import { fieldStyles, HINT_COLOR } from './field-styles';
import { useReturnKey } from './ReturnKeys';

interface FormItemProps {
  label: string;
  required?: boolean;
  /** Stands below the field. */
  error?: string;
  children: ReactNode;
}

/** A field below its label. */
export const FormItem = ({ label, required = false, error, children }: FormItemProps) => (
  <View style={styles.item}>
    <ThemedText style={fieldStyles.label}>
      {label}
      {required && <ThemedText style={styles.required}> *</ThemedText>}
    </ThemedText>
    {children}
    {!!error && (
      <ThemedText accessibilityLiveRegion="polite" style={designTokens.ERROR_TEXT_STYLE}>
        {error}
      </ThemedText>
    )}
  </View>
);

export function FormInput({
  label,
  required,
  error,
  ...input
}: Omit<FormItemProps, 'children'> & TextInputProps) {
  const field = useRef<TextInput>(null);
  const returnKey = useReturnKey(field);
  return (
    <FormItem label={label} required={required} error={error}>
      <TextInput
        ref={field}
        accessibilityLabel={label}
        placeholderTextColor={HINT_COLOR}
        autoCapitalize="none"
        autoCorrect={false}
        {...returnKey}
        {...input}
        style={[fieldStyles.text, styles.input]}
      />
    </FormItem>
  );
}

interface FormValueProps {
  /** Of the item that it stands in, for screen readers. */
  label: string;
  value: string;
  /** Stands there while there is no value. */
  placeholder?: string;
  /** In place of the arrow. */
  icon?: ComponentProps<typeof Ionicons>['name'];
  /** After these a longer text is cut. */
  numberOfLines?: number;
  onPress: () => void;
}

/** What is set now; opens where to change it. */
export const FormValue = ({
  label,
  value,
  placeholder = '',
  icon,
  numberOfLines,
  onPress,
}: FormValueProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={`${label} ${value}`.trim()}
    onPress={onPress}
    style={({ pressed }) => [styles.value, pressed && styles.pressed]}
  >
    <ThemedText
      numberOfLines={numberOfLines}
      style={[styles.valueText, !value && styles.placeholder]}
    >
      {value || placeholder}
    </ThemedText>
    {icon ? <Ionicons name={icon} size={18} color={designTokens.TEXT_COLOR_MUTED} /> : <Chevron />}
  </Pressable>
);

const box = { paddingHorizontal: 12, borderWidth: 1, borderRadius: 8, borderColor: colors.border };

const styles = StyleSheet.create({
  item: { gap: 8 },
  required: { color: designTokens.TEXT_COLOR_DANGER },
  input: { ...box, height: 44 },
  value: {
    ...box,
    minHeight: 44,
    paddingVertical: 9,
    gap: 8,
    flexDirection: 'row',
    alignItems: 'center',
  },
  pressed: { backgroundColor: '#F9FAFB' },
  valueText: { flex: 1, color: '#333333', fontVariant: ['tabular-nums'] },
  placeholder: { color: HINT_COLOR },
});
