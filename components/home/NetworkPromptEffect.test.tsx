/*
 * Mounts `NetworkPromptEffect` in a small router and moves the clock by hand, to check when the
 * home is covered and when the question comes. `reachRobot` sets the stage, `report` plays the
 * robot's live word, and `pass` lets timers and promises run.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { type Href, router, Stack } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { AppOverlayHost } from '@/components/feedback/AppOverlayHost';
import { useAppLoadingStore } from '@/stores/feedback/loading';
import { useLocaleRobotStore } from '@/stores/locale';
import { saveRobotUsageRecords, touchRobotUsageRecord } from '@/stores/locale/usage-records';
import { NetworkPromptEffect } from './NetworkPromptEffect';

const QUESTION = /^The robot has no internet/;

/**
 * `pass(0)` moves no time but still lets pending promises finish, such as the reading of the
 * stored records.
 */
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
/**
 * Called without an argument, it stands for a robot that reports but says nothing of the internet.
 */
const report = (linkInternet?: boolean) =>
  act(() =>
    useLocaleRobotStore
      .getState()
      .updateRobotRealtime({ wifiStatusVo: { linkInternet }, rawRealtime: { linkInternet } }),
  );
const isCovered = () => useAppLoadingStore.getState().visible;
const press = (name: string) => act(async () => fireEvent.press(screen.getByText(name)));

function reachRobot() {
  // Clears the last live values first, so the robot counts as reached but not yet heard.
  useLocaleRobotStore.getState().resetRobotRealtime();
  useLocaleRobotStore.getState().setRobotBaseInfo({ robotBatch: 'S1' });
  return renderRouter({
    _layout: () => (
      <>
        <Stack />
        <AppOverlayHost />
      </>
    ),
    index: () => <NetworkPromptEffect isShown />,
    joystick: () => null,
    'pages-locale/advanced-setting': () => null,
  });
}

beforeEach(async () => {
  // Empties the records, or a "no more" from an earlier test would silence this one.
  await saveRobotUsageRecords({});
  await touchRobotUsageRecord('S1');
});

test('a robot without internet leads to its network settings, until the user has had enough', async () => {
  const app = reachRobot();
  // One millisecond before the 2000 are over: still covered, nothing asked.
  await pass(1999);
  expect([isCovered(), screen.queryByText(QUESTION)]).toEqual([true, null]);
  report(false);
  await pass(1);
  expect(isCovered()).toBe(false);
  screen.getByText(QUESTION);
  await press("Don't remind me again");
  await press('Confirm');
  await pass(0);
  expect(app.getPathnameWithParams()).toBe('/pages-locale/advanced-setting?section=network');

  // A new mount forgets what it has asked, so only the stored record can keep it quiet now.
  app.unmount();
  reachRobot();
  report(false);
  await pass(3000);
  expect(screen.queryByText(QUESTION)).toBeNull();
});

test('nobody is asked before the robot has reported, nor above another screen', async () => {
  reachRobot();
  await pass(5000);
  expect(screen.queryByText(QUESTION)).toBeNull();
  // The report comes while another screen is in front; the question waits until the user is back.
  act(() => router.push('/joystick' as Href));
  report(false);
  await pass(0);
  expect(screen.queryByText(QUESTION)).toBeNull();
  act(() => router.back());
  await pass(0);
  await press('Cancel');
  // Losing the internet again in the same visit brings no second question.
  report(true);
  report(false);
  await pass(5000);
  expect(screen.queryByText(QUESTION)).toBeNull();
});

test('a robot that does not tell whether it has internet is not said to have none', async () => {
  reachRobot();
  report();
  await pass(5000);
  expect([isCovered(), screen.queryByText(QUESTION)]).toEqual([false, null]);
});

test('a robot with internet uncovers the home at once', async () => {
  reachRobot();
  expect(isCovered()).toBe(true);
  report(true);
  expect(isCovered()).toBe(false);
  await pass(3000);
  expect(screen.queryByText(QUESTION)).toBeNull();
});
