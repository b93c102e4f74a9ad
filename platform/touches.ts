import type { ViewProps } from 'react-native';

interface Touch {
  pageX: number;
  pageY: number;
}

interface TouchListener {
  begin(touch: Touch): void;
  end?(touch: Touch, isCancelled: boolean): void;
}

/** For a view: hears the touches inside it, with those in modal windows that it has opened. */
export const touchListeners = ({ begin, end }: TouchListener): ViewProps => ({
  onTouchStart: ({ nativeEvent }) => begin(nativeEvent),
  onTouchEnd: end && (({ nativeEvent }) => end(nativeEvent, false)),
  onTouchCancel: end && (({ nativeEvent }) => end(nativeEvent, true)),
});
