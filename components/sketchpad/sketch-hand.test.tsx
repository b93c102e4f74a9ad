/*
 * Plays both sides of the sketch's touch handling: the fingers, through presses, moves and lifts,
 * and the screen, through `settleSketch` and `leaveToPicture`. A lift hands over a stroke with the
 * number of its touch, collected in `made`. The tests pass that number back in their answers,
 * which is how the hand tells a late answer from a current one.
 */
import { act, waitFor } from '@testing-library/react-native';
import { createViewValues, writeView } from '@/src/skiav1/scene/view-values';
import type { SketchpadStroke, SketchpadTool } from './sketch';
import {
  cancelTouch,
  createSketchHand,
  leaveToPicture,
  liftFromSketch,
  moveOnSketch,
  pressSketch,
  settleSketch,
} from './sketch-hand';

type Place = [x: number, y: number];

/** A hand over a picture that is shown as large as it is. */
function holdPen(tool: SketchpadTool) {
  const view = createViewValues();
  // Unshifted and at scale 1, places on the screen equal pixels of the picture, so the expected
  // points are the very numbers pressed.
  writeView(view, 0, 0, 1, 0);
  const hand = createSketchHand(view.scale, 1);
  hand.pen.set({ tool, color: '#000000', size: 6 });
  const made: [number, SketchpadStroke][] = [];
  const press = (place: Place, fingers = 1) => pressSketch(hand, view, ...place, fingers);
  const move = (place: Place) => moveOnSketch(hand, view, ...place);
  const lift = (fingers = 0) =>
    liftFromSketch(hand, fingers, (touch, stroke) => made.push([touch, stroke]));
  const drag = async (from: Place, to: Place) => {
    press(from);
    move(to);
    lift();
    // The stroke is handed over by `scheduleOnRN`, not within the lift, so `made` has it only
    // after this wait.
    await act(async () => {});
  };
  return { hand, made, press, move, lift, drag };
}

const ends = (stroke?: SketchpadStroke) => stroke?.points.map(({ x, y }) => [x, y]);

afterEach(() => jest.useRealTimers());

test('what a finger has drawn over goes only once no canvas can be reading it', async () => {
  const { hand, press, move } = holdPen('brush');
  press([10, 10]);
  // Pressing has already replaced the empty first drawing, so this spies on the one that the first
  // move puts out of use.
  const dispose = jest.spyOn(hand.drawing.get(), 'dispose');
  for (const x of [20, 30, 40]) move([x, 10]);
  expect(dispose).not.toHaveBeenCalled();
  await waitFor(() => expect(dispose).toHaveBeenCalledTimes(1));
});

test('a touch that is taken away leaves nothing; after two fingers, one draws again after a moment', async () => {
  // The pause is measured with `Date.now()`, so the clock must be faked; microtasks stay real and
  // run without it being advanced.
  jest.useFakeTimers({ doNotFake: ['queueMicrotask'] });
  const { hand, made, press, lift, drag } = holdPen('brush');
  press([10, 10]);
  cancelTouch(hand);
  lift();
  expect(hand.strokes.get()).toEqual([]);
  press([10, 10]);
  press([50, 50], 2);
  // One finger left ends the endless pause and starts 120 ms. The drag at 110 ms draws nothing,
  // the next one at 130 ms does.
  lift(1);
  lift();
  jest.advanceTimersByTime(110);
  await drag([10, 10], [30, 10]);
  expect(made).toEqual([]);
  jest.advanceTimersByTime(20);
  await drag([10, 10], [30, 10]);
  // One pixel is less than the step of 6 / 3 = 2, so the move only shifts the draft's tip, which
  // `finishDraft` appends.
  await drag([10, 10], [11, 10]);
  // What is too short for another point still ends where the finger left.
  expect(made.map(([, stroke]) => ends(stroke))).toEqual([
    [
      [10, 10],
      [30, 10],
    ],
    [
      [10, 10],
      [11, 10],
    ],
  ]);
});

test('an answer of the screen never takes back what a finger has done to the line since', async () => {
  const { hand, made, press, move, lift, drag } = holdPen('line');
  await drag([0, 0], [100, 0]);
  const [touch, drawn] = made[0]!;
  const line = { ...drawn, id: 'line' };
  press([100, 0]);
  move([100, 80]);
  // This answers touch 1 while touch 2 drags the line. The higher number on the line makes the
  // hand ignore it, both now and after the lift below.
  settleSketch(hand, touch, 2, line, false);
  lift();
  settleSketch(hand, touch, 3, line, false);
  expect(ends(hand.line.get()?.stroke)).toEqual([
    [0, 0],
    [100, 80],
  ]);
  await act(async () => {});
  expect(ends(made[1]?.[1])).toEqual([
    [0, 0],
    [100, 80],
  ]);

  // With a second finger it stays where it is, and then goes with the screen again.
  settleSketch(hand, made[1]![0], 4, line, false);
  press([100, 0]);
  move([100, 50]);
  // A line with an id survives the second finger, but its touch goes back to 0, so the next answer
  // may replace or remove it.
  press([300, 300], 2);
  expect(ends(hand.line.get()?.stroke)).toEqual([
    [0, 0],
    [100, 50],
  ]);
  settleSketch(hand, made[1]![0], 5, null, false);
  expect([hand.line.get(), hand.keptLine.get()]).toEqual([null, null]);
});

test('strokes, and a line that has become one, are seen until the still picture has them', async () => {
  const { hand, made, drag } = holdPen('line');
  await drag([0, 0], [100, 0]);
  const [touch, line] = made[0]!;
  settleSketch(hand, touch, 2, { ...line, id: 'line' }, false);
  // The line is gone from editing but kept as a stroke, so it waits in `keptLine` for edition 3.
  settleSketch(hand, touch, 3, null, true);
  hand.pen.set({ tool: 'brush', color: '#000000', size: 6 });
  await drag([0, 50], [100, 50]);
  await drag([0, 90], [100, 90]);
  // Only the first brush stroke gets edition 4. The second belongs to a later touch and stays at
  // 0, so no edition of the still picture removes it yet.
  settleSketch(hand, made[1]![0], 4, null, false);
  const seen = () => [hand.keptLine.get() !== null, hand.strokes.get().length];
  leaveToPicture(hand, 2);
  expect(seen()).toEqual([true, 2]);
  leaveToPicture(hand, 3);
  expect(seen()).toEqual([false, 2]);
  leaveToPicture(hand, 4);
  expect(seen()).toEqual([false, 1]);
});
