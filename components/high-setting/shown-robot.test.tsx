/*
 * Checks on a small test page how a screen follows the robot in the store. The page prints the
 * robot's values, a counter of its own and the last saved speed, so one line of text tells whether
 * it was redrawn, begun anew or handed a saved value. Fake timers step through the delay of the
 * refresh.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { Text } from 'react-native';
import type { CloudRobotInfo } from '@/api/device';
import { useAppAlertStore } from '@/stores/feedback/alert';
import { useRobotStore } from '@/stores/robot-store';
import { refreshPage, useRouterRefreshOldPage } from './refresh';
import { forShownRobot } from './use-shown-robot';

/** A status frame: each brings a record of its own. */
const report = (id: string, sn: string, more: Partial<CloudRobotInfo> = {}) =>
  act(() =>
    useRobotStore.getState().SET_ROBOT_INFO({ id, sn, robotFeature: { fallArea: true }, ...more }),
  );
const loseLink = () => act(() => useRobotStore.getState().SET_ROBOT_INFO(null));

/**
 * Counted outside the component, as a state would cause the very redraws that it counts.
 */
let drawn = 0;
const Screen = forShownRobot(({ robot: { id, model, flags } }) => {
  const [edited, setEdited] = useState(0);
  const [saved, setSaved] = useState<unknown>('-');
  useRouterRefreshOldPage(id, ({ speed }) => setSaved(speed));
  drawn += 1;
  return (
    <Text onPress={() => setEdited(edited + 1)}>
      {[id, model, flags.fallArea === true, edited, saved].join(' ')}
    </Text>
  );
});

const named = () => useAppAlertStore.getState().currentAlert?.title;
/**
 * The page has a single text; the query throws if there are none or several.
 */
const shown = () => screen.getByText(/./).props.children;

test('a page keeps its robot and what was edited, until another robot takes its place, and says so', async () => {
  jest.useFakeTimers();
  report('102', '230102DRZ02AA0002');
  render(<Screen />);
  fireEvent.press(screen.getByText(/./));
  expect(shown()).toBe('102 Z7Ozi true 1 -');

  drawn = 0;
  report('102', '230102DRZ02AA0002', { battery: 40 });
  loseLink();
  report('102', '230102DRZ02AA0002', { battery: 39 });
  // Three changes of the store, no redraw: the battery and the lost link touch neither id, model
  // nor flags, which are what the page gets.
  expect([shown(), drawn]).toEqual(['102 Z7Ozi true 1 -', 0]);

  // A page that opens without the link knows the robot, too.
  loseLink();
  screen.unmount();
  render(<Screen />);
  expect(shown()).toBe('102 Z7Ozi true 0 -');

  refreshPage('102', { speed: 0.6 });
  // The delay is 500 ms: after 499 nothing may have arrived, and the next one brings 0.6.
  act(() => jest.advanceTimersByTime(499));
  expect(shown()).toBe('102 Z7Ozi true 0 -');
  act(() => jest.advanceTimersByTime(1));
  expect(shown()).toBe('102 Z7Ozi true 0 0.6');

  // Saved for 102 but delivered when 103 is shown. The ids differ, so the speed stays "-", and the
  // counter is 0 because the page began anew.
  refreshPage('102', { speed: 0.7 });
  expect(named()).toBeUndefined();
  report('103', '230103DRR04AA0003', { name: 'Car park robot' });
  act(() => jest.advanceTimersByTime(500));
  expect(shown()).toBe('103 R9Arov true 0 -');
  expect(named()).toBe('Car park robot');
});
