import type { ReactNode } from 'react';
import { StyleSheet, TextInput, type TextInputProps, View } from 'react-native';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { fieldStyles, HINT_COLOR } from './field-styles';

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

export const FormInput = ({
  label,
  required,
  error,
  ...input
}: Omit<FormItemProps, 'children'> & TextInputProps) => (
  <FormItem label={label} required={required} error={error}>
    <TextInput
      accessibilityLabel={label}
      placeholderTextColor={HINT_COLOR}
      autoCapitalize="none"
      autoCorrect={false}
      {...input}
      style={[fieldStyles.text, styles.input]}
    />
  </FormItem>
);

const styles = StyleSheet.create({
  item: { gap: 8 },
  required: { color: designTokens.TEXT_COLOR_DANGER },
  input: {
    height: 44,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderRadius: 8,
    borderColor: '#E5E7EB',
  },
});
