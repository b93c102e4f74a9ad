/**
 * The place from which the middle of two fingers is counted, as seen from the touched view: here the
 * view's own corner. For the UI thread.
 */
export function getTwoFingerOrigin(_touch?: TouchPoint) {
  'worklet';
  return { x: 0, y: 0 };
}

export interface TouchPoint {
  x: number;
  y: number;
  absoluteX: number;
  absoluteY: number;
}
