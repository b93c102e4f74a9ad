import type { PressableStateCallbackType, StyleProp, ViewStyle } from 'react-native';

/** The style of a link, an icon or a text that is pressed: it fades under the finger. */
export const fading =
  (...style: StyleProp<ViewStyle>[]) =>
  ({ pressed }: PressableStateCallbackType): StyleProp<ViewStyle> => [
    style,
    pressed && { opacity: 0.6 },
  ];
