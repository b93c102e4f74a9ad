import type { GestureResponderEvent, ViewProps } from 'react-native';
import type { touchListeners as onPhone, Touch } from './touches';

type Report = { pageX: number; pageY: number; timeStamp?: number };

const read = ({ pageX, pageY, timeStamp = 0 }: Report): Touch => ({
  x: pageX,
  y: pageY,
  at: timeStamp,
});

/** A mouse touches, too. */
export const touchListeners = ({ begin, end }: Parameters<typeof onPhone>[0]): ViewProps => ({
  onPointerDown: ({ nativeEvent }) => begin(read(nativeEvent)),
  onPointerUp: end && (({ nativeEvent }) => end(read(nativeEvent), false)),
  onPointerCancel: end && (({ nativeEvent }) => end(read(nativeEvent), true)),
});

/** A click tells how many there have been, unless it was a key. */
export const isByTouch = (event?: GestureResponderEvent) =>
  !!(event?.nativeEvent as { detail?: number } | undefined)?.detail;
