/*
 * Tests the countdown of CodeInput with fake timers and a getCode whose promises the test settles
 * by hand. That allows checks while a request is under way, after a failure, during the minute
 * after a success and after the field has gone.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { ActivityIndicator, Dimensions } from 'react-native';
import { CodeInput } from './CodeInput';

const normal = Dimensions.get('window');

beforeEach(() => jest.useFakeTimers());
// Dimensions are shared by all tests here, so the large letters must not stay set for the next
// one.
afterEach(() => Dimensions.set({ window: normal }));

const press = () => fireEvent.press(screen.getByRole('button'));
const spinner = () => screen.UNSAFE_queryByType(ActivityIndicator);
/**
 * The async form also lets pending promises go on between the timers.
 */
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

function open() {
  const answers: ((sent: boolean) => void)[] = [];
  const getCode = jest.fn(() => new Promise<boolean>((resolve) => answers.push(resolve)));
  render(<CodeInput value="" onChangeText={() => {}} getCode={getCode} />);
  // Settles the latest open request, and does nothing if there is none.
  return { getCode, answer: (sent: boolean) => act(async () => answers.pop()?.(sent)) };
}

test.each([
  ['normal', 1],
  ['large', 2],
])(
  'with %s letters a code can be sent again at once after a failure, and a minute after a success',
  async (_, fontScale) => {
    Dimensions.set({ window: { ...normal, width: 390, fontScale } });
    const { getCode, answer } = open();
    press();
    // Falls into the first request, so it must not ask for a second code.
    press();
    expect(getCode).toHaveBeenCalledTimes(1);
    expect(spinner()).toBeTruthy();
    await answer(false);
    expect(spinner()).toBeNull();
    screen.getByText('send code');

    press();
    await answer(true);
    screen.getByText('Sent(60)');
    // Moves the wall clock in the middle of the countdown; the seconds left must not change with
    // it.
    jest.setSystemTime(0);
    await pass(59_000);
    screen.getByText('Sent(1)');
    // One second is still left, so the count of calls stays at 2.
    press();
    expect(getCode).toHaveBeenCalledTimes(2);

    await pass(1000);
    screen.getByText('resend');
    press();
    expect(getCode).toHaveBeenCalledTimes(3);
  },
);

test.each([
  ['while the field is there', 1],
  ['after it has gone', 0],
])('an answer that comes %s starts %i countdowns', async (_, countdowns) => {
  const { answer } = open();
  // Set up after rendering and before the press, so that only timers started from then on are
  // counted.
  const startTimer = jest.spyOn(globalThis, 'setInterval');
  press();
  if (countdowns === 0) screen.unmount();
  await answer(true);
  expect(startTimer).toHaveBeenCalledTimes(countdowns);
  startTimer.mockRestore();
});
