import { Switch, type SwitchProps } from 'react-native';
import { colors } from '@/components/theme/colors';
import { designTokens } from '@/components/theme/tokens';
import { usePressRule } from './use-press-rule';

const colours = {
  trackColor: { false: designTokens.SWITCH_FALSE_COLOR, true: designTokens.SWITCH_TRUE_COLOR },
  thumbColor: colors.white,
  // What browsers know the thumb of a turned-on switch by.
  activeThumbColor: colors.white,
};

export function AppSwitch({ onValueChange, ...props }: SwitchProps) {
  const { heard, isMeant } = usePressRule<Switch>(props.accessibilityLabel);
  return (
    <Switch
      {...colours}
      {...props}
      {...heard}
      onValueChange={(on) => {
        if (isMeant()) onValueChange?.(on);
      }}
    />
  );
}
