import type { GestureResponderEvent, ViewProps } from 'react-native';

/** Where a finger came down or went up, and when, in ms by the system's own clock. */
export interface Touch {
  x: number;
  y: number;
  at: number;
}

interface TouchListener {
  begin(touch: Touch): void;
  end?(touch: Touch, isCancelled: boolean): void;
}

type Report = { pageX: number; pageY: number; timestamp: number };

const read = ({ pageX, pageY, timestamp }: Report): Touch => ({
  x: pageX,
  y: pageY,
  at: timestamp,
});

/** For a view: hears the touches inside it, with those in modal windows that it has opened. */
export const touchListeners = ({ begin, end }: TouchListener): ViewProps => ({
  onTouchStart: ({ nativeEvent }) => begin(read(nativeEvent)),
  onTouchEnd: end && (({ nativeEvent }) => end(read(nativeEvent), false)),
  onTouchCancel: end && (({ nativeEvent }) => end(read(nativeEvent), true)),
});

/** Whether a finger has pressed: keyboards and screen readers do so without a touch. */
export const isByTouch = (event?: GestureResponderEvent) => !!event?.nativeEvent?.touches;
