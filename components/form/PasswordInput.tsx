import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { fading } from '@/components/theme/press';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import { useSpokenLabels } from '@/locales/spoken-labels';
import { fieldStyles } from './field-styles';
import { MyInput, type MyInputProps } from './MyInput';

interface PasswordInputProps
  extends Omit<MyInputProps, 'secureTextEntry' | 'rightChild' | 'value'> {
  /** Undefined until the user has typed. */
  value: string | undefined;
  /** There is one that somebody has typed before: it counts until the user types another. */
  isStored?: boolean;
}

/** Stands for the stored one: whatever the eye or an "undo" brings to light, it isn't that. */
const DOTS = '•'.repeat(8);

/** A password that can be shown: the user's own, unless `keyboardType` says otherwise. */
export function PasswordInput({
  value,
  isStored = false,
  onChangeText,
  ...props
}: PasswordInputProps) {
  const { t } = useAppTranslation();
  const spoken = useSpokenLabels();
  const [wanted, setWanted] = useState(false);
  const canShow = value !== undefined || !isStored;
  const shown = wanted && canShow;
  return (
    <MyInput
      label={t('t_pwd_blank')}
      placeholder={t('t_input_pass_word')}
      keyboardType="password"
      inlineLabel
      {...props}
      value={value ?? (isStored ? DOTS : '')}
      onChangeText={(text) => onChangeText(isStored ? text.replaceAll('•', '') : text)}
      secureTextEntry={!shown}
      rightChild={
        <Pressable
          accessibilityRole="switch"
          accessibilityLabel={spoken('showPassword')}
          aria-checked={shown}
          disabled={props.readOnly || !canShow}
          onPress={() => setWanted(!shown)}
          style={fading(fieldStyles.action, !canShow && styles.off)}
        >
          <Ionicons
            name={shown ? 'eye-off-outline' : 'eye-outline'}
            size={20}
            color={designTokens.TEXT_COLOR_SECONDARY}
          />
        </Pressable>
      }
    />
  );
}

const styles = StyleSheet.create({ off: { opacity: 0.3 } });
