import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { WholeWords } from '@/components/theme/WholeWords';
import { Chevron } from '@/components/widgets/ListRow';
import { Pressable } from '@/components/widgets/Pressable';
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
      {required && <ThemedText style={fieldStyles.required}> *</ThemedText>}
    </ThemedText>
    {children}
    {!!error && (
      <ThemedText accessibilityLiveRegion="polite" style={designTokens.ERROR_TEXT_STYLE}>
        {error}
      </ThemedText>
    )}
  </View>
);

interface FormValueProps {
  /** Of the item that it stands in, for screen readers. */
  label: string;
  value: string;
  /** Stands there while there is no value. */
  placeholder?: string;
  /** In place of the arrow. */
  icon?: ComponentProps<typeof Ionicons>['name'];
  /** After these a longer value is cut. */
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
    style={({ pressed }) => [
      fieldStyles.row,
      fieldStyles.box,
      styles.value,
      pressed && styles.pressed,
    ]}
  >
    <WholeWords
      beside={100}
      numberOfLines={value ? numberOfLines : undefined}
      style={[styles.valueText, !value && styles.placeholder]}
    >
      {value || placeholder}
    </WholeWords>
    {icon ? <Ionicons name={icon} size={18} color={designTokens.TEXT_COLOR_MUTED} /> : <Chevron />}
  </Pressable>
);

const styles = StyleSheet.create({
  item: { gap: 8 },
  value: { paddingVertical: 11, gap: 8 },
  pressed: { backgroundColor: '#F9FAFB' },
  valueText: { flex: 1, color: '#333333', fontVariant: ['tabular-nums'] },
  placeholder: { color: HINT_COLOR },
});
