import type { TouchPoint } from './two-finger-origin';

/** The gesture library counts it from the corner of the page. */
export const getTwoFingerOrigin = (touch?: TouchPoint) => ({
  x: touch ? touch.x - touch.absoluteX : 0,
  y: touch ? touch.y - touch.absoluteY : 0,
});
