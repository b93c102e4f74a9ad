import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { Pressable } from 'react-native';
import { fading } from '@/components/theme/press';
import { designTokens } from '@/components/theme/tokens';
import { useAppTranslation } from '@/locales';
import { useSpokenLabels } from '@/locales/spoken-labels';
import { fieldStyles } from './field-styles';
import { MyInput, type MyInputProps } from './MyInput';

/** A password that can be shown: the user's own, unless `keyboardType` says otherwise. */
export function PasswordInput(props: Omit<MyInputProps, 'secureTextEntry' | 'rightChild'>) {
  const { t } = useAppTranslation();
  const spoken = useSpokenLabels();
  const [shown, setShown] = useState(false);
  return (
    <MyInput
      label={t('t_pwd_blank')}
      placeholder={t('t_input_pass_word')}
      keyboardType="password"
      inlineLabel
      {...props}
      secureTextEntry={!shown}
      rightChild={
        <Pressable
          accessibilityRole="switch"
          accessibilityLabel={spoken('showPassword')}
          aria-checked={shown}
          disabled={props.readOnly}
          onPress={() => setShown(!shown)}
          style={fading(fieldStyles.action)}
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
