/*
 * Shows a phone number as two parts, a button with the dial zone and a field for the rest, and
 * keeps neither of them itself. Each edit of either part goes through `phoneValue` with the other
 * part unchanged, and the whole result goes to `onChange`. The caller has to hand it back as
 * `value` for the change to show. The only state kept here is whether the zone picker is open.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import { DialZonePicker } from './DialZonePicker';
import { fieldStyles } from './field-styles';
import { MyInput } from './MyInput';
import { type PhoneValue, phoneValue } from './phone-value';

interface PhoneInputProps {
  value: PhoneValue;
  onChange: (value: PhoneValue) => void;
  placeholder?: string;
  /**
   * Limits the number alone; the zone and its "+" do not count.
   */
  maxLength?: number;
}

export function PhoneInput({ value, onChange, placeholder, maxLength = 11 }: PhoneInputProps) {
  const { t } = useAppTranslation();
  const [picking, setPicking] = useState(false);
  const { zone, phoneNumber } = value;
  return (
    <View>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`${t('t_area')} +${zone}`}
        onPress={() => setPicking(true)}
        style={fading(styles.zone)}
      >
        <ThemedText style={fieldStyles.label}>+{zone}</ThemedText>
        <Ionicons
          name="chevron-down"
          size={16}
          color={designTokens.TEXT_COLOR_SECONDARY}
          style={styles.chevron}
        />
      </Pressable>
      <MyInput
        placeholder={placeholder ?? t('t_please_input_phonenum')}
        value={phoneNumber}
        onChangeText={(text) => onChange(phoneValue(zone, text))}
        keyboardType="number-pad"
        autoComplete="tel-national"
        maxLength={maxLength}
        inlineLabel
      />
      <DialZonePicker
        visible={picking}
        onClose={() => setPicking(false)}
        onChoose={(chosen) => {
          setPicking(false);
          // The number typed so far survives a change of zone: with 86 and "123", choosing 81
          // reports the phone "+81123". Without a number, `phone` stays "".
          onChange(phoneValue(chosen, phoneNumber));
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  zone: {
    alignSelf: 'flex-start',
    minWidth: 64,
    minHeight: 44,
    // It looks as high as a label; the rest of its touch area lies above.
    marginTop: -22,
    flexDirection: 'row',
    alignItems: 'flex-end',
    gap: 4,
  },
  chevron: { lineHeight: 22 },
});
