/*
 * Draws the labelled number field for the spacing of recorded points. The caller owns the text and
 * gets each change and the loss of focus; the field itself keeps nothing but whether it is
 * focused, for its frame.
 */
import { useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { fieldStyles, HINT_COLOR } from '@/components/form/field-styles';
import { LARGEST_FRAMED_TEXT } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { useAppTranslation } from '@/locales';

/**
 * The value is text because half-typed input such as "0." has to survive a render. The range in
 * the placeholder isn't enforced here: the caller limits the number.
 */
interface SpacingFieldProps {
  value: string;
  readOnly: boolean;
  /**
   * Gets the text with its first comma turned into a point: "0,3" arrives as "0.3".
   */
  onChangeText(text: string): void;
  /**
   * The moment for the caller to tidy the text. The recording page turns "3" into "1" here.
   */
  onBlur(): void;
}

/** The smallest distance of two recorded points, in metres. */
export function SpacingField({ onChangeText, onBlur, readOnly, ...props }: SpacingFieldProps) {
  const { t } = useAppTranslation();
  const [focused, setFocused] = useState(false);
  // Used twice, as the visible label and as the input's name for screen readers.
  const label = t('t_record_plan_point_interval');
  return (
    <View style={styles.row}>
      <ThemedText isFramed style={styles.label}>
        {label}
      </ThemedText>
      <TextInput
        {...props}
        accessibilityLabel={label}
        // In many languages the decimal pad has a comma alone.
        onChangeText={(text) => onChangeText(text.replace(',', '.'))}
        keyboardType="decimal-pad"
        placeholder="0.1 - 1"
        placeholderTextColor={HINT_COLOR}
        maxLength={10}
        maxFontSizeMultiplier={LARGEST_FRAMED_TEXT}
        readOnly={readOnly}
        onFocus={() => setFocused(true)}
        onBlur={() => {
          // The frame is cleared first, then the caller may replace the text.
          setFocused(false);
          onBlur();
        }}
        style={[
          fieldStyles.box,
          fieldStyles.text,
          fieldStyles.noOutline,
          styles.field,
          focused && fieldStyles.focusedRow,
          readOnly && styles.readOnly,
        ]}
      />
    </View>
  );
}

/**
 * A long label shrinks and wraps, while the input takes the remaining width and keeps at least 96.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  label: { flexShrink: 1, fontSize: 15, lineHeight: 20 },
  field: {
    flex: 1,
    minWidth: 96,
  },
  readOnly: { backgroundColor: '#F1F5F9', color: designTokens.TEXT_COLOR_SECONDARY },
});
