import type { ViewProps } from 'react-native';
import Animated, { FadeInDown, FadeInUp, FadeOut } from 'react-native-reanimated';

interface SlidingViewProps extends ViewProps {
  from: 'top' | 'bottom';
}

/**
 * Slides in, and fades away when it goes. It stands alone here: whoever imports animations loads them at
 * once, and the start needs none.
 */
export const SlidingView = ({ from, ...view }: SlidingViewProps) => (
  <Animated.View
    entering={(from === 'top' ? FadeInUp : FadeInDown).duration(220)}
    exiting={FadeOut.duration(160)}
    {...view}
  />
);
