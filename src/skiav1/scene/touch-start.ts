import type { GestureTouchEvent } from 'react-native-gesture-handler';
import type { SharedValue } from 'react-native-reanimated';

/**
 * Where a finger went down, in points of the view. A pan begins only some ten points later and
 * leaves that stretch out; with this the map, or what is dragged, stays under the finger. Null once
 * the stretch has been made up for, and with several fingers.
 */
export type TouchStart = SharedValue<{ x: number; y: number } | null>;

interface Change {
  x: number;
  y: number;
  changeX: number;
  changeY: number;
}

/** For `onTouchesDown` of a pan. */
export function noteTouch(touch: TouchStart, { allTouches, numberOfTouches }: GestureTouchEvent) {
  'worklet';
  const finger = allTouches[0];
  touch.set(finger && numberOfTouches === 1 ? { x: finger.x, y: finger.y } : null);
}

/** For `onStart`: the place that the user touched, which decides what the drag takes along. */
export function getTouched(touch: TouchStart, { x, y }: Pick<Change, 'x' | 'y'>) {
  'worklet';
  return touch.get() ?? { x, y };
}

/** For `onChange`: the movement since the last event, with the stretch before the first. */
export function takeChange(touch: TouchStart, { x, y, changeX, changeY }: Change) {
  'worklet';
  const start = touch.get();
  if (!start) return { dx: changeX, dy: changeY };
  touch.set(null);
  return { dx: x - start.x, dy: y - start.y };
}
