import { act, renderHook } from '@testing-library/react-native';
import type { GestureType } from 'react-native-gesture-handler';
import { runOnUIAsync } from 'react-native-worklets';
import type { SceneMode } from '@/src/skiav1/graphics/types';
import { SceneManager } from '@/src/skiav1/scene/manager';
import { createSceneEditState } from '@/src/skiav1/view/edit-state';
import { useSceneTouch } from '@/src/skiav1/view/use-scene-touch';
import { createEditScene } from './edit-scene';

type Place = [x: number, y: number];
type Handler = (event: object, isRecognised?: boolean) => void;
type Handlers = Partial<
  Record<'onTouchesDown' | 'onStart' | 'onChange' | 'onEnd' | 'onFinalize', Handler>
>;

/**
 * Fingers for plain tests: pans and taps hear of them what a phone tells them. What zooms and turns
 * the map needs a browser.
 */
export function createHand(getGestures: () => GestureType[]) {
  const fingers: { x: number; y: number; id: number; hasMoved: boolean }[] = [];
  let isPanning = false;

  const tell = (kind: 'Pan' | 'Tap', call: (handlers: Handlers) => void) => {
    for (const { handlerName, config, handlers } of getGestures()) {
      if (handlerName === `${kind}GestureHandler` && config.enabled !== false) {
        call(handlers as Handlers);
      }
    }
  };
  /** As a pan has them: the middle of all fingers. */
  const event = () => {
    const mean = (axis: 'x' | 'y') =>
      fingers.reduce((sum, finger) => sum + finger[axis], 0) / fingers.length;
    return { x: mean('x'), y: mean('y'), numberOfPointers: fingers.length };
  };

  const touch = {
    /** Another finger, when one is down. */
    press(...[x, y]: Place) {
      fingers.push({ x, y, id: fingers.length, hasMoved: false });
      const touches = {
        allTouches: [...fingers],
        changedTouches: fingers.slice(-1),
        numberOfTouches: fingers.length,
      };
      tell('Pan', ({ onTouchesDown }) => onTouchesDown?.(touches));
    },

    /** Moves the last finger. A pan starts on the way, and leaves out the stretch before. */
    move(...[x, y]: Place) {
      const finger = fingers.at(-1)!;
      const [dx, dy] = [(x - finger.x) / 2, (y - finger.y) / 2];
      finger.hasMoved = true;
      for (let step = 0; step < 2; step++) {
        finger.x += dx;
        finger.y += dy;
        const change = { changeX: dx / fingers.length, changeY: dy / fingers.length };
        if (isPanning) tell('Pan', ({ onChange }) => onChange?.({ ...event(), ...change }));
        else tell('Pan', ({ onStart }) => onStart?.(event()));
        isPanning = true;
      }
    },

    /** Lifts the last finger, or another: a tap, unless it has moved. */
    lift(index = -1) {
      const last = event();
      const { x, y, hasMoved } = fingers.splice(index, 1)[0]!;
      if (!hasMoved) tell('Tap', ({ onEnd }) => onEnd?.({ x, y }, true));
      if (fingers.length > 0) return;
      tell('Pan', ({ onEnd, onFinalize }) => {
        if (isPanning) onEnd?.(last, true);
        onFinalize?.(last, isPanning);
      });
      isPanning = false;
    },
  };

  const hand = {
    /** The script thread is busy: it hears of all these moves once they are over. */
    atOnce: (moves: (hand: typeof touch) => void) => act(async () => moves(touch)),

    press: (...place: Place) => hand.atOnce(() => touch.press(...place)),
    move: (...place: Place) => hand.atOnce(() => touch.move(...place)),
    lift: (index?: number) => hand.atOnce(() => touch.lift(index)),
    async tap(...place: Place) {
      await hand.press(...place);
      await hand.lift();
    },
    async drag(from: Place, to: Place) {
      await hand.press(...from);
      await hand.move(...to);
      await hand.lift();
    },
  };
  return hand;
}

/** The scene with one of everything under a hand. Points of the screen are scene units. */
export async function touchEditScene(mode: SceneMode) {
  const manager = new SceneManager();
  manager.disposeScene();
  manager.setSceneTransform({ translateX: 0, translateY: 0, scale: 1, rotation: 0 });
  const { zones, plans, points } = createEditScene();
  manager.setGraphics(zones);
  manager.setPlanningGraphics(plans);
  manager.setBusinessPoints(points);
  manager.setMode(mode);
  const editState = createSceneEditState();
  const { result } = renderHook(() => useSceneTouch(manager, editState, () => ({}), true));
  // The view is written with the next frame.
  await act(() => runOnUIAsync(() => {}));
  return { manager, editState, hand: createHand(() => result.current.toGestureArray()) };
}
