/*
 * Tests which of several quick touches `Pressable` takes when the button changes in between, both
 * alone and within `SwitchRow` and `StatePanel`. The waits run on real timers inside `act`, so
 * each test lasts for seconds.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { StatePanel } from '@/components/page/StatePanel';
import { SwitchRow } from './ListRow';
import { Pressable } from './Pressable';

const pass = (ms: number) => act(() => new Promise<void>((passed) => setTimeout(passed, ms)));

/**
 * Stamped with the current time, so that touches lie as far apart as the waits between them.
 */
const touchOf = () => ({
  nativeEvent: { pageX: 10, pageY: 10, timestamp: performance.now(), touches: [] },
});

/**
 * A finger's touch: the start comes before the press. The wait lets the press take effect and
 * still leaves the next touch soon after.
 */
async function touch() {
  const button = screen.getByRole('button');
  fireEvent(button, 'touchStart', touchOf());
  fireEvent.press(button, touchOf());
  await pass(100);
}

function Steps({ meaning }: { meaning?: string }) {
  // Counts the presses taken; the button's name tells the number.
  const [step, setStep] = useState(0);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`Step ${step}`}
      meaning={meaning}
      onPress={() => setStep(step + 1)}
    />
  );
}

test.each([
  ['a button that has got another name takes no second press', undefined, 'Step 1'],
  ['unless that means the same', 'on', 'Step 3'],
])('%s', async (_, meaning, reached) => {
  render(<Steps meaning={meaning} />);
  await pass(2000);
  // Without a `meaning` the first touch changes the name and the two that follow are dropped, so
  // the step stays 1. With "on" throughout, all three count.
  for (let time = 0; time < 3; time++) await touch();
  screen.getByRole('button', { name: reached });
  // A keyboard's or a screen reader's.
  fireEvent.press(screen.getByRole('button'));
  // No touch start came before this press, and it is taken at once: the name moves on.
  expect(screen.queryByRole('button', { name: reached })).toBeNull();
});

test('a switch that gives way to a spinner meanwhile can be turned back at once', async () => {
  const onTurn = jest.fn();
  const row = (on: boolean, pending = false) => (
    <SwitchRow label="Edges" on={on} pending={pending} onTurn={onTurn} />
  );
  render(row(false));
  await pass(2000);
  for (const on of [true, false]) {
    const toSwitch = screen.getByRole('switch');
    fireEvent(toSwitch, 'touchStart', touchOf());
    fireEvent(toSwitch, 'valueChange', on);
    // The spinner takes the switch's place, so the second turn, some 200 ms after the first, meets
    // a newly mounted switch.
    screen.rerender(row(on, true));
    await pass(100);
    screen.rerender(row(on));
    await pass(100);
  }
  expect(onTurn.mock.calls).toEqual([[true], [false]]);
});

test('whoever loads a page again and again is heard, however soon it fails', async () => {
  const reload = jest.fn(async () => {});
  const panel = (state: 'loading' | 'failed') => <StatePanel of={{ state, reload }} />;
  render(panel('failed'));
  await pass(2000);
  // Each round takes the button away and brings it back as a failure would; all three touches have
  // to reach `reload`.
  for (let time = 0; time < 3; time++) {
    await touch();
    screen.rerender(panel('loading'));
    expect(screen.queryByRole('button')).toBeNull();
    await pass(100);
    screen.rerender(panel('failed'));
    await pass(100);
  }
  expect(reload).toHaveBeenCalledTimes(3);
});
