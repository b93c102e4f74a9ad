import { useEffect, useRef } from 'react';
import { scheduleOnRN, scheduleOnUI } from 'react-native-worklets';

/**
 * Runs what releases a picture, image or path of a layer. For the effects of layers: these run after the
 * canvas was told to draw anew, but until the UI thread has got to that, it may replay the old drawing.
 */
export const afterDrawing = (release: () => void) =>
  scheduleOnUI(() => {
    'worklet';
    scheduleOnRN(release);
  });

/** Releases what a layer drew once its successor is on the canvas, or when the layer goes. */
export function useRelease(drawn: { dispose(): void } | null) {
  const current = useRef(drawn);
  useEffect(() => {
    current.current = drawn;
    return () => {
      current.current = null;
      afterDrawing(() => {
        // In development effects also end and start again without a change.
        if (current.current !== drawn) drawn?.dispose();
      });
    };
  }, [drawn]);
}
