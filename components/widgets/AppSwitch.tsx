import { useRef } from 'react';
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

/** Whoever closes a sheet with several taps turns nothing that lies below it. */
export function AppSwitch({ onValueChange, ...props }: SwitchProps) {
  const view = useRef<Switch>(null);
  const { touches, pressCounts } = usePressRule(view, props.disabled === true);
  return (
    <Switch
      {...colours}
      {...props}
      {...touches}
      ref={view}
      onValueChange={onValueChange && ((isOn) => (pressCounts() ? onValueChange(isOn) : undefined))}
    />
  );
}
