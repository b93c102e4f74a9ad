/*
 * Plays touches, lifts and presses against the press rule and checks which presses count. The rule
 * keeps its first and last touch in module variables that all tests share, so a pause before each
 * test lets the previous chain of touches run out. Buttons are plain objects with a place and a
 * time, and the order matters: a touch is heard first, then its end, then `counts` is asked.
 */
import {
  counts,
  hearDrag,
  hearGone,
  hearHold,
  hearTouch,
  hearTouchEnd,
  type PressTarget,
} from './press-rule';

const pass = (ms: number) => new Promise((passed) => setTimeout(passed, ms));

/** A button that comes now, 100 px wide and 50 high. */
function put(x = 0, y = 0) {
  // `place` returns a copy because the rule stores the place at the touch. With the shared object,
  // a later `slide` would move the stored place as well and the shift would go unnoticed.
  const at = { x, y, width: 100, height: 50 };
  const target: PressTarget = { since: performance.now(), place: () => ({ ...at }) };
  return Object.assign(target, {
    slide: (way: number) => (at.y += way),
    go: () => {
      target.place = () => undefined;
      hearGone(target);
    },
  });
}

let count = 0;

/** A finger comes down: all that lies there hears it, then the app's root. */
function touch(x: number, y: number, ...targets: PressTarget[]) {
  // The rule takes two calls with the same `at` for one touch on its way outwards, so each new
  // touch needs a time of its own.
  count += 1;
  // No two touches come at once.
  const touch = { x, y, at: performance.now() + count / 100 };
  for (const target of [...targets, undefined]) hearTouch(touch, target);
}
const lift = (x: number, y: number, isCancelled = false) =>
  hearTouchEnd({ x, y, at: performance.now() }, isCancelled);

/** Whether a finger's press counts. */
function press(target: PressTarget, x = 50, y = 25) {
  touch(x, y, target);
  lift(x, y);
  return counts(target);
}

// Longer than `SOON`, so the first touch of a test starts a new chain.
beforeEach(() => pass(2000));

test.each([100, 700])(
  'pressed again every %i ms, a spot is the button that lay there',
  async (ms) => {
    const asks = put();
    await pass(10);
    expect(press(asks)).toBe(true);
    const confirms = put();
    // Even at 700 ms the fifth press comes about 3500 ms after the first touch, still below
    // `LONG`. Its x of 55 is 5 px beside that touch, within `REACH`; the 95 further down is 45 px
    // away and starts a new spot.
    for (let again = 0; again < 5; again++) {
      await pass(ms);
      expect(press(confirms, 55)).toBe(false);
    }
    expect(press(asks)).toBe(true);
    touch(50, 25, confirms);
    expect(counts(confirms, 0)).toBe(true);
    expect(press(confirms, 95)).toBe(true);
    await pass(1001);
    expect(press(confirms)).toBe(true);
  },
);

test('who presses on for four seconds means what lies there by then', async () => {
  const asks = put();
  await pass(10);
  press(asks);
  const confirms = put();
  const isPressed = [];
  for (let again = 0; again < 7; again++) {
    await pass(700);
    isPressed.push(press(confirms));
  }
  // The sixth press comes at about 4200 ms, past `LONG`, and becomes the new first touch. That is
  // why `next`, put after it, is refused again.
  expect(isPressed).toEqual([false, false, false, false, false, true, true]);
  const next = put();
  await pass(700);
  expect(press(next)).toBe(false);
});

test('what a press has uncovered takes the first one that follows none at once', async () => {
  const [below, above] = [put(), put()];
  await pass(10);
  press(above);
  above.slide(-100);
  const isPressed = [];
  // Each pause is measured from the previous touch's end, not from the uncovering: 400 fails
  // although 700 ms have passed in all, and 600 reaches the 500 given to `counts`.
  for (const ms of [300, 400, 600]) {
    await pass(ms);
    touch(50, 25, below);
    lift(50, 25);
    isPressed.push(counts(below, 500));
  }
  expect(isPressed).toEqual([false, false, true]);
});

test.each([
  ['too early is heard once he has seen it', 350, 700, true],
  ['twice without looking is not', 350, 300, false],
  ['before he can have seen it meant what lay there', 100, 700, false],
])('who answers a question %s', async (_, early, ms, isPress) => {
  const confirms = put();
  // In the first case the touch at 350 ms is refused because `since` is 500, but it lies after
  // 250. The next one follows a rest of 700 ms, so `answeredSince` applies and it counts.
  confirms.answeredSince = confirms.since + 250;
  confirms.since += 500;
  await pass(early);
  expect(press(confirms)).toBe(false);
  await pass(ms);
  expect(press(confirms)).toBe(isPress);
});

type Button = ReturnType<typeof put>;

test.each([
  ['beside the first counts at once', () => {}, [50, 60], true],
  ['beside one that got a little wider, too', (first) => first.slide(4), [50, 60], true],
  ['that slides under the finger does not', (_, second) => second.slide(-50), [50, 25], false],
  ['nor does its neighbour', (first) => first.slide(-50), [50, 60], false],
  ['nor one below a page that has closed', (first) => first.go(), [50, 60], false],
  [
    'nor one that got another meaning, also while the finger was down',
    (_, second) => (second.since = performance.now()),
    [50, 60],
    false,
  ],
] as [string, (first: Button, second: Button) => void, [number, number], boolean][])(
  'an older button %s',
  async (_, change, [x, y], isPress) => {
    const [first, second] = [put(), put(0, 50)];
    await pass(10);
    // This touch at y 25 is 35 px from the later one at y 60, so both are one spot and the first
    // decides what the second may mean.
    press(first);
    await pass(10);
    change(first, second);
    await pass(10);
    expect(press(second, x, y)).toBe(isPress);
  },
);

test('a touch of the bare page means what lay there, too, as does a long one of what has gone', async () => {
  const below = put();
  await pass(10);
  touch(50, 25);
  lift(50, 25);
  await pass(100);
  expect(press(below)).toBe(false);

  await pass(1001);
  const held = put();
  await pass(10);
  touch(50, 25, held);
  await pass(3000);
  // Going ends the touch here, as no lift will follow. The rest before the next press is then
  // about 300 ms instead of 3300, so the chain goes on.
  held.go();
  const next = put();
  await pass(300);
  expect(press(next)).toBe(false);
});

test('a finger that scrolled holds no press back, but one that moved a map does', async () => {
  const first = put();
  await pass(10);
  touch(50, 25, first);
  lift(50, 5);
  const other = put();
  await pass(10);
  expect(press(other)).toBe(true);

  await pass(1001);
  // A hold is marked as a press at once, and the cancelled lift 20 px away does not undo that. The
  // plain touch above, lifted equally far off, became a scroll.
  hearHold({ x: 50, y: 25, at: performance.now() });
  lift(50, 5, true);
  const next = put();
  await pass(10);
  expect(press(next)).toBe(false);
});

test('a press that comes after the next touch is none on what has come there', async () => {
  const asks = put();
  await pass(10);
  expect(press(asks)).toBe(true);
  const confirms = put();
  await pass(100);
  touch(50, 25, confirms);
  touch(50, 25, confirms);
  expect([counts(confirms), counts(confirms)]).toEqual([false, false]);
});

const JOYSTICK = { x: 0, y: 0, width: 200, height: 200 };

test.each([
  ['just lifted presses nothing', false, 500, false],
  ['lifted a second ago counts', false, 1001, true],
  ['still lay there as that went presses nothing', true, 3000, false],
])('where a joystick was, a finger that %s', async (_, isDown, ms, isPress) => {
  const drop = hearDrag(JOYSTICK);
  touch(50, 100);
  // On a phone, as soon as the drag begins.
  lift(0, 0, true);
  await pass(3000);
  const next = put();
  // The drag counts as one touch heard at its start, so `next`, put during it, is too new anywhere
  // in the area. With `isDown` its end is set 10 seconds ahead, which still holds after 3000 ms.
  // An x of 210 is outside the area.
  drop(isDown);
  await pass(ms);
  expect(press(next, 190)).toBe(isPress);
  await pass(300);
  expect(press(next, 10)).toBe(isPress);
  expect(press(next, 210)).toBe(true);
});
