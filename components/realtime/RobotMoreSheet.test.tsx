/*
 * Renders the sheet inside a small routed screen, logs in to the simulated robot and works it by
 * pressing the texts a user sees. The outcome is read from three places: the screen, the app's
 * stores and what the simulator has received or changed. Each test starts with openSheet(), which
 * resets the simulator and switches its live reports off. A change in the simulated robot is
 * therefore followed by sim.tell() and then a wait.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { Stack } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { useState } from 'react';
import { Text } from 'react-native';
import { Realtime_WS as Robot_WS } from '@/api-locale/realtime';
import { AppOverlayHost } from '@/components/feedback/AppOverlayHost';
import { launchSimulators } from '@/simulator/in-test';
import { useAppStore } from '@/stores';
import { dismissAppToastV2 } from '@/stores/feedback/toasts';
import { useLocaleRobotStore, useLocaleUserStore } from '@/stores/locale';
import { RobotMoreSheet } from './RobotMoreSheet';

const sim = launchSimulators();
const LOCATE = '/robot/initPoint';

function Screen() {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <Text onPress={() => setOpen(true)}>More</Text>
      <RobotMoreSheet visible={isOpen} onClose={() => setOpen(false)} />
    </>
  );
}

async function openSheet(scene?: string) {
  sim.reset(scene);
  sim.world.live = false;
  await useLocaleUserStore.getState().login({ account: 'demo', password: 'demo' });
  Robot_WS.connect();
  const layout = () => (
    <>
      <Stack />
      <AppOverlayHost />
    </>
  );
  renderRouter({ _layout: layout, index: Screen });
  // Real time from here on, for the waits below depend on a socket that really opens and on
  // polling.
  jest.useRealTimers();
  // The socket has to be there before sim.tell() has somebody to tell.
  await waitFor(() => expect(sim.sockets).toHaveLength(1));
  sim.tell();
  await press('More');
}

/** Doesn't wait for what follows. */
async function press(text: string) {
  fireEvent.press(await screen.findByText(text));
}
const item = (name: string) => screen.findByRole('button', { name });
/**
 * A query gives null for a missing text where a find would throw, so absence can be asserted.
 */
const isThere = (text: string) => screen.queryByText(text) !== null;

beforeEach(() => void jest.spyOn(console, 'warn').mockImplementation());

test('a robot is told to look for its place once, until it says how that has ended', async () => {
  await openSheet('idle');
  const locate = async () => {
    await press('Locate robot');
    await press('Confirm');
  };
  await locate();
  await screen.findByText('The robot is looking for its place');
  // It tells that it has begun while the user is asked a second time.
  await press('More');
  await press('Locate robot');
  // The report comes while the second question is open, so the Confirm below answers a question
  // that has become outdated. It must not send a second request.
  sim.tell();
  await waitFor(() => expect(useAppStore.getState().isLoading).toBe(true));
  await press('Confirm');
  await press('More');
  await waitFor(async () => expect(await item('Locate robot')).toBeDisabled());
  // Its last word is lost with the connection.
  sim.world.locating.clear();
  for (const socket of sim.sockets) socket.close();
  await waitFor(async () => expect(await item('Locate robot')).toBeEnabled());

  sim.answer({ path: LOCATE, code: 400, message: 'On the lift' });
  await locate();
  await screen.findByText('On the lift');
  await press('Confirm');
  // Two requests in all: the first locate() and the one refused with "On the lift". The Confirm
  // given after the robot had begun added none.
  const [first, ...others] = sim.received.find(LOCATE);
  const [x, y, z] = [0, 0, 0];
  expect(first?.json).toEqual({ position: { x, y, z }, orientation: { x, y, z, w: 1 } });
  expect(others).toHaveLength(1);
});

test('one that drives by itself is not told where it is, a paused one is', async () => {
  await openSheet();
  const refusal = 'The robot is driving by itself. Please stop it first.';
  const report = async (state: number) => {
    sim.world.robots[0]!.state = state;
    sim.tell();
    // Waits for the store, not only for the frame, since the next press is judged by the state
    // kept there.
    await waitFor(() => expect(useLocaleRobotStore.getState().realtime.robotState).toBe(state));
  };
  await report(2);
  await press('Locate robot');
  await screen.findByText(refusal);
  expect(isThere('Confirm')).toBe(false);
  // The same refusal is looked for again below; if this toast stayed, that search could find the
  // old one.
  dismissAppToastV2();

  await report(4);
  await press('More');
  await press('Locate robot');
  await screen.findByText('Confirm');
  // Somebody sends it home during the question.
  await report(3);
  await press('Confirm');
  await screen.findByText(refusal);
  // State 3 arrived after the question was put, so being allowed at state 4 was not enough: the
  // state is checked again after Confirm.
  expect(sim.received.find(LOCATE)).toEqual([]);

  await report(4);
  await press('More');
  await press('Locate robot');
  await press('Confirm');
  await screen.findByText('The robot is looking for its place');
});

test('a stopped robot is freed to be pushed, held again, and its stop reset', async () => {
  await openSheet('emergency-stop');
  // The sheet closes once a command has ended, which shows in its first entry being gone. It is
  // then opened again for the next command.
  const command = async (name: string) => {
    await press(name);
    await waitFor(() => expect(isThere('Locate robot')).toBe(false));
    await press('More');
  };
  // "Manual" and "Emergency Stop" are the two labels of one entry, which changes with isPushed.
  await command('Manual');
  expect(sim.world.robots[0]!.isPushed).toBe(true);
  // Also before it has reported that.
  await command('Emergency Stop');
  expect(sim.world.robots[0]!.isPushed).toBe(false);
  sim.tell();
  await command('Reset emergency stop');
  sim.tell();
  // With the stop reset and reported, both entries that depend on it leave the sheet.
  await waitFor(() => expect(isThere('Reset emergency stop')).toBe(false));
  expect(isThere('Manual')).toBe(false);
});
