import type { BottomTabBarButtonProps } from 'expo-router/js-tabs';
import { PlatformPressable } from 'expo-router/react-navigation';
import { usePressRule } from '@/components/widgets/use-press-rule';

/** A tab's button; neither a press colour nor a vibration answers the press. */
export function HapticTab({ onPress, ...props }: BottomTabBarButtonProps) {
  const { heard, isMeant } = usePressRule();
  return (
    <PlatformPressable
      {...props}
      {...heard}
      pressColor="transparent"
      onPress={(event) => isMeant() && onPress?.(event)}
    />
  );
}
