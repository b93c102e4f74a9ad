import type { BottomTabBarButtonProps } from 'expo-router/js-tabs';
import { PlatformPressable } from 'expo-router/react-navigation';

/** A tab's button; neither a press colour nor a vibration answers the press. */
export const HapticTab = (props: BottomTabBarButtonProps) => (
  <PlatformPressable {...props} pressColor="transparent" />
);
