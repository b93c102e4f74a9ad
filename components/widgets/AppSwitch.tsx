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

export const useSwitchRule = (name?: string) => usePressRule<Switch>(name);

interface AppSwitchProps extends SwitchProps {
  /** Of an owner that takes it away and puts it back: so it stays the same switch. */
  rule?: ReturnType<typeof useSwitchRule>;
}

export function AppSwitch({ onValueChange, rule, ...props }: AppSwitchProps) {
  const own = useSwitchRule(props.accessibilityLabel);
  const { heard, isMeant } = rule ?? own;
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
