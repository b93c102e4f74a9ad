import type { GestureTouchEvent } from 'react-native-gesture-handler';
import type { SharedValue } from 'react-native-reanimated';
import type { ScenePoint } from '../graphics/types';

/**
 * Where the fingers of a touch went down, for all pans of a view alike: their middle, in points of
 * the view. A pan begins only some ten points later and leaves that stretch out; with this the map,
 * or what is dragged, stays under the fingers. Null once the stretch has been made up for, until all
 * fingers have lifted.
 */
export type TouchStart = SharedValue<{ x: number; y: number; fingers: number } | null>;

interface Change {
  x: number;
  y: number;
  changeX: number;
  changeY: number;
  numberOfPointers: number;
}

/** For `onTouchesDown` of the pans: those that are told of the same finger note the same. */
export function noteTouch(
  touch: TouchStart,
  { allTouches, changedTouches, numberOfTouches: fingers }: GestureTouchEvent,
) {
  'worklet';
  const isNew = changedTouches.length === fingers;
  if (!isNew && !touch.get()) return;
  let x = 0;
  let y = 0;
  for (const finger of allTouches) {
    x += finger.x / fingers;
    y += finger.y / fingers;
  }
  touch.set({ x, y, fingers });
}

/** The place that one finger touched, alone since then; null also once it has dragged something. */
export function getSingleTouch(touch: TouchStart): ScenePoint | null {
  'worklet';
  const start = touch.get();
  return start?.fingers === 1 ? start : null;
}

interface Grips<Grip> {
  isEditMode: boolean;
  /** Something is on its way with a finger. */
  isDragged: SharedValue<boolean>;
  /** What a finger went down on. */
  grip: SharedValue<Grip | null>;
  findGrip(start: ScenePoint): Grip | null;
}

/**
 * For `onTouchesDown` of the pan that moves things or the map. The pan of the handles goes by the same grip,
 * whichever of them starts first.
 */
export function noteGrip<Grip>(
  touch: TouchStart,
  event: GestureTouchEvent,
  { isEditMode, isDragged, grip, findGrip }: Grips<Grip>,
) {
  'worklet';
  noteTouch(touch, event);
  if (isDragged.get()) return;
  const start = getSingleTouch(touch);
  grip.set(start && isEditMode ? findGrip(start) : null);
}

/** For `onStart`: the place that the user touched, which decides what the drag takes along. */
export function getTouched(touch: TouchStart, { x, y }: ScenePoint): ScenePoint {
  'worklet';
  return getSingleTouch(touch) ?? { x, y };
}

/**
 * For `onChange` of the one pan that moves something: the movement since the last event, with the
 * stretch before the first.
 */
export function takeChange(touch: TouchStart, event: Change) {
  'worklet';
  const { x, y, changeX, changeY, numberOfPointers } = event;
  const start = touch.get();
  if (start) touch.set(null);
  // After a finger has lifted, their middle is elsewhere.
  if (start?.fingers !== numberOfPointers) return { dx: changeX, dy: changeY };
  return { dx: x - start.x, dy: y - start.y };
}

/**
 * The place of a finger that drags a handle, moved on: the event's own leaps when that finger lifts
 * before another one.
 */
export function follow(finger: SharedValue<ScenePoint>, dx: number, dy: number): ScenePoint {
  'worklet';
  const { x, y } = finger.get();
  const next = { x: x + dx, y: y + dy };
  finger.set(next);
  return next;
}
