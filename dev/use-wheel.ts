/*
 * Listens to the wheel on the whole window while mounted, and zooms or turns the view about the
 * mouse. A positive deltaY zooms out, and the exponential makes equal steps up and down cancel
 * out, short of the scale limits.
 */
import { useEffect } from 'react';
import type { ViewValues } from '@/src/skiav1/scene/view-values';
import { pinchView, turnView } from '@/src/skiav1/scene/viewport';
import { MAX_SCALE, MIN_SCALE } from '@/src/skiav1/view/use-scene-transform';

/** A mouse has no pinch: its wheel zooms and, with the Alt key, turns the map. */
export function useWheel(view: ViewValues) {
  useEffect(() => {
    const onWheel = (event: WheelEvent) => {
      event.preventDefault();
      const { clientX, clientY, deltaY, altKey } = event;
      // The view counts from the corner of the touched element, not of the window.
      const { left, top } = (event.target as Element).getBoundingClientRect();
      const x = clientX - left;
      const y = clientY - top;
      if (altKey) turnView(view, x, y, deltaY / 500);
      else pinchView(view, x, y, Math.exp(-deltaY / 500), MIN_SCALE, MAX_SCALE);
    };
    addEventListener('wheel', onWheel, { passive: false });
    return () => removeEventListener('wheel', onWheel);
  }, [view]);
}
