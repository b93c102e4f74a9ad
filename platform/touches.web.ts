import type { ViewProps } from 'react-native';
import type { touchListeners as onPhone } from './touches';

/** A mouse touches, too. */
export const touchListeners = ({ begin, end }: Parameters<typeof onPhone>[0]): ViewProps => ({
  onPointerDown: ({ nativeEvent }) => begin(nativeEvent),
  onPointerUp: end && (({ nativeEvent }) => end(nativeEvent, false)),
  onPointerCancel: end && (({ nativeEvent }) => end(nativeEvent, true)),
});
