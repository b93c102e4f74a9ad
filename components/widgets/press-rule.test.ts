import { counts, hearDrag, hearTouch, hearTouchEnd, type TouchedButton } from './press-rule';

const pass = (ms: number) => new Promise((passed) => setTimeout(passed, ms));

/** A button that comes now. */
function put() {
  const at = { x: 0, y: 0 };
  const button: TouchedButton = { since: performance.now(), place: () => ({ ...at }) };
  return Object.assign(button, { move: () => (at.y += 60) });
}

/** Whether a finger's press counts. A touch is heard by the button, then by the app's root. */
function press(button?: TouchedButton, pageX = 100) {
  const touch = { pageX, pageY: 300 };
  hearTouch(touch, button);
  hearTouch(touch);
  hearTouchEnd({ pageX, pageY: 300 }, false);
  return button && counts(button);
}

beforeEach(() => pass(2000));

test.each([100, 700])(
  'pressed again every %i ms, a spot is the button that lay there',
  async (ms) => {
    const asks = put();
    await pass(10);
    expect(press(asks)).toBe(true);
    const confirms = put();
    for (let again = 0; again < 5; again++) {
      await pass(ms);
      expect(press(confirms)).toBe(false);
    }
    expect(press(asks)).toBe(true);
    expect(press(confirms, 200)).toBe(true);
    await pass(1001);
    expect(press(confirms)).toBe(true);
  },
);

test.each([
  ['a button beside the first counts at once', () => {}, true],
  ['one that slides under the finger does not', (first) => first.move(), false],
  ['nor one below a page that has closed', (first) => (first.place = () => undefined), false],
] as [string, (first: ReturnType<typeof put>) => void, boolean][])(
  '%s',
  async (_, change, isPress) => {
    const [first, other] = [put(), put()];
    await pass(10);
    press(first);
    change(first);
    expect(press(other, 110)).toBe(isPress);
  },
);

test('neither a finger that scrolled holds a press back, nor anything a keyboard', async () => {
  const first = put();
  await pass(10);
  hearTouch({ pageX: 100, pageY: 300 }, first);
  hearTouchEnd({ pageX: 100, pageY: 180 }, false);
  const other = put();
  expect(press(other)).toBe(true);

  const next = put();
  expect(press(next)).toBe(false);
  expect(counts(next)).toBe(true);
});

/** From 50 to 250 px across, and 200 to 400 px down. */
const JOYSTICK = { x: 50, y: 200, width: 200, height: 200 };

test.each([
  ['just lifted presses nothing', false, 500, false],
  ['lifted a second ago counts', false, 1001, true],
  ['still lay there as that went presses nothing', true, 3000, false],
])('where a joystick was, a finger that %s', async (_, isDown, ms, isPress) => {
  const drop = hearDrag(JOYSTICK);
  const touch = { pageX: 100, pageY: 300 };
  hearTouch(touch);
  // On a phone, as soon as the drag begins.
  hearTouchEnd(touch, true);
  await pass(3000);
  const next = put();
  drop(isDown);
  await pass(ms);
  expect(press(next, 240)).toBe(isPress);
  await pass(300);
  expect(press(next, 60)).toBe(isPress);
  expect(press(next, 260)).toBe(true);
});
