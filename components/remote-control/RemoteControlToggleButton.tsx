import Ionicons from '@expo/vector-icons/Ionicons';
import { useEffect, useEffectEvent, useLayoutEffect } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import { onPageEnd } from '@/platform/page-end';

export interface ToggleLooks {
  buttonStyle?: StyleProp<ViewStyle>;
  /** Added while remote control is on. */
  activeButtonStyle?: StyleProp<ViewStyle>;
  /** Added while the button can't be pressed. */
  disabledButtonStyle?: StyleProp<ViewStyle>;
  iconSize?: number;
}

interface RemoteControlToggleButtonProps extends ToggleLooks {
  isOn: boolean;
  disabled: boolean;
  onPress(): void;
  /** The button has gone, and with it the way out of remote control. */
  onGone(): void;
  onAppEnd(): void;
}

export function RemoteControlToggleButton({
  isOn,
  disabled,
  onPress,
  onGone,
  onAppEnd,
  buttonStyle,
  activeButtonStyle,
  disabledButtonStyle,
  iconSize = 22,
}: RemoteControlToggleButtonProps) {
  const { t } = useAppTranslation();
  const tell = useEffectEvent(onGone);
  const tellAppEnd = useEffectEvent(onAppEnd);
  // Before the robot's home, which may close with it, signs the user out.
  useLayoutEffect(() => () => tell(), []);
  useEffect(() => onPageEnd(() => tellAppEnd()), []);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={t('t_device_check_item_remote_control')}
      accessibilityState={{ selected: isOn, disabled }}
      // Not always: who takes over a robot with two taps would let it go on.
      meaning={isOn ? 'end' : 'begin'}
      onceSeen={isOn}
      disabled={disabled}
      onPress={onPress}
      style={fading(buttonStyle, isOn && activeButtonStyle, disabled && disabledButtonStyle)}
    >
      <Ionicons
        name="game-controller-outline"
        size={iconSize}
        color={isOn ? colors.blue : '#9CA3AF'}
      />
    </Pressable>
  );
}
