import { Switch, type SwitchProps } from 'react-native';
import { designTokens } from '@/components/theme/tokens';

const colours = {
  trackColor: { false: designTokens.SWITCH_FALSE_COLOR, true: designTokens.SWITCH_TRUE_COLOR },
  thumbColor: '#FFFFFF',
  // What browsers know the thumb of a turned-on switch by.
  activeThumbColor: '#FFFFFF',
};

export const AppSwitch = (props: SwitchProps) => <Switch {...colours} {...props} />;
