import { PixelRatio } from 'react-native';
import { Gesture, State } from 'react-native-gesture-handler';
import { makeMutable, type SharedValue, withSpring } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import type { Drive } from './drive';

interface Finger {
  /** In which it has taken the knob. */
  turn: number;
  x: number;
  y: number;
  /** Where in the window the touched area stood. */
  left: number;
  top: number;
}

/** UI-thread values. */
interface Knob {
  /** From the middle in px, to the right and down. */
  x: SharedValue<number>;
  y: SharedValue<number>;
  /** How far it is out: 0 to 1. */
  strength: SharedValue<number>;
  ringScale: SharedValue<number>;
  /**
   * Each interruption of a drive begins a new turn, and a finger holds the knob only in the turn in
   * which it has taken it. So nothing counts that is sent from here before an interruption is heard.
   */
  turn: SharedValue<number>;
  finger: SharedValue<Finger | null>;
}

export const createKnob = (): Knob => ({
  x: makeMutable(0),
  y: makeMutable(0),
  strength: makeMutable(0),
  ringScale: makeMutable(1),
  turn: makeMutable(0),
  finger: makeMutable<Finger | null>(null),
});

const KNOB_SPRING = { damping: 18, stiffness: 210, mass: 0.8 };
const RING_SPRING = { damping: 16, stiffness: 180, mass: 0.9 };

export function springBack({ x, y, strength, ringScale }: Knob) {
  'worklet';
  x.set(withSpring(0, KNOB_SPRING));
  y.set(withSpring(0, KNOB_SPRING));
  strength.set(withSpring(0, RING_SPRING));
  ringScale.set(withSpring(1, RING_SPRING));
}

const PIXEL_RATIO = PixelRatio.get();
const { CANCELLED } = State;
/** How far beside the knob a finger still takes it, in px. */
const TOUCH_PADDING = 12;
/** How much of the way the knob still follows a finger outside of its travel radius. */
const RESISTANCE = 0.38;

/** Diameter of the ring, in px, unless a screen wants another one. */
export const JOYSTICK_SIZE = 200;

/** In px, for a ring of this diameter. */
export function getJoystickMetrics(size: number) {
  const knobSize = Math.round(size * 0.26);
  /** The knob can be dragged over the ring's edge. */
  const overflow = knobSize * 0.62;
  return {
    knobSize,
    overflow,
    /** From the corner of the touched area to the middle of the ring. */
    middle: overflow + size / 2,
    travelRadius: size * 0.34,
    dragRadius: size * 0.5,
    /** From the foot of the touched area to the top of the ring. */
    height: overflow + size,
  };
}

/** On a smaller ring a finger can't hold a speed any more. */
const SMALLEST = 120;
/** Above the ring the robot stays in sight, px. */
const SIGHT = 60;

/** The usual ring, or the largest one for an area of this size. */
export function fitJoystick(area: { width: number; height: number }) {
  const { middle, height } = getJoystickMetrics(JOYSTICK_SIZE);
  const part = Math.min(1, area.width / (2 * middle), (area.height - SIGHT) / height);
  return Math.max(SMALLEST, Math.floor(part * JOYSTICK_SIZE));
}

interface Fingers {
  /** Whether a finger that has taken the knob in that turn still counts. */
  mayHold(turn: number): boolean;
  /** One touches the area, on the knob or beside it. */
  begin(): void;
  /** `isDown`: it was taken from the area, and may not have lifted. */
  end(isDown: boolean): void;
}

/** One finger drags the knob. */
export const createDrag = (
  knob: Knob,
  size: number,
  { grab, move, release }: Drive,
  { mayHold, begin, end }: Fingers,
) => {
  const { knobSize, middle, travelRadius, dragRadius } = getJoystickMetrics(size);
  const { x, y, strength, ringScale, turn, finger } = knob;
  const grabInTurn = (inTurn: number) => {
    if (mayHold(inTurn)) grab();
  };
  const letGo = () => {
    'worklet';
    if (!finger.get()) return;
    finger.set(null);
    springBack(knob);
    scheduleOnRN(release);
  };
  return (
    Gesture.Pan()
      .minDistance(0)
      .maxPointers(1)
      .onBegin((touch) => {
        scheduleOnRN(begin);
        const distance = Math.hypot(touch.x - middle - x.get(), touch.y - middle - y.get());
        if (distance > knobSize / 2 + TOUCH_PADDING) return;
        const [left, top] = [touch.absoluteX - touch.x, touch.absoluteY - touch.y];
        finger.set({ turn: turn.get(), x: touch.x, y: touch.y, left, top });
        ringScale.set(withSpring(1.04, RING_SPRING));
        scheduleOnRN(grabInTurn, turn.get());
      })
      .onUpdate((touch) => {
        const from = finger.get();
        if (from?.turn !== turn.get()) return;
        const [left, top] = [touch.absoluteX - touch.x, touch.absoluteY - touch.y];
        // A keyboard or a split screen has moved the joystick, not the finger.
        if (Math.hypot(left - from.left, top - from.top) > 1) return letGo();
        const [dx, dy] = [touch.x - from.x, touch.y - from.y];
        const moved = Math.hypot(dx, dy);
        const resisted = travelRadius + (moved - travelRadius) * RESISTANCE;
        const distance = moved <= travelRadius ? moved : Math.min(resisted, dragRadius);
        const part = moved === 0 ? 0 : distance / moved;
        x.set(Math.round(dx * part * PIXEL_RATIO) / PIXEL_RATIO);
        y.set(Math.round(dy * part * PIXEL_RATIO) / PIXEL_RATIO);
        strength.set(distance / dragRadius);
        scheduleOnRN(move, x.get(), y.get());
      })
      // An iPhone may go on with the first finger.
      .onTouchesDown(({ numberOfTouches }) => {
        if (numberOfTouches > 1) letGo();
      })
      .onFinalize(({ state }) => {
        letGo();
        scheduleOnRN(end, state === CANCELLED);
      })
  );
};
