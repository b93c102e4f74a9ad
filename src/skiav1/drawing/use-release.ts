import { useEffect, useRef } from 'react';
import { scheduleOnRN, scheduleOnUI } from 'react-native-worklets';

/**
 * Releases what a layer drew (a picture, image or path) once its successor is on the canvas, or when
 * the layer goes. For layers inside of a canvas: their effects run after it was told to draw anew,
 * but until the UI thread has got to that, it may replay the old drawing.
 */
export function useRelease(drawn: { dispose(): void } | null) {
  const current = useRef(drawn);
  useEffect(() => {
    current.current = drawn;
    return () => {
      current.current = null;
      const release = () => {
        // In development effects also end and start again without a change.
        if (current.current !== drawn) drawn?.dispose();
      };
      scheduleOnUI(() => {
        'worklet';
        scheduleOnRN(release);
      });
    };
  }, [drawn]);
}
