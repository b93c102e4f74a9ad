/*
 * Opens the app against the simulators with one page that throws while it renders, then leaves the
 * failure page by Back and, on a second visit, recovers through Reload.
 */
import { screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { act } from 'react';
import { Text } from 'react-native';
import { openApp, pathname, press } from '@/jest/open-app';
import { launchSimulators } from '@/simulator/in-test';

const sim = launchSimulators();
/**
 * Without a name, `trim` throws at each render of `Part`; the test fills it in later to let a
 * retry succeed.
 */
const record: { name?: string } = {};
const Part = () => <Text>{record.name!.trim()}</Text>;

test('a screen that throws while it is drawn can be tried again and left, and the app lives on', async () => {
  // Keeps the expected errors out of the output and records them for the check below.
  const log = jest.spyOn(console, 'error').mockImplementation(() => {});
  await openApp(sim, '/', { account: 'demo', screens: { 'device-material/index': Part } });
  await screen.findByText('Lobby robot');

  act(() => router.push('/device-material'));
  await screen.findByText('Load failed');
  expect(String(log.mock.calls)).toContain('trim');
  await press('Back');
  await waitFor(() => expect(pathname()).toBe('/'));
  expect(screen.getByText('Lobby robot')).toBeOnTheScreen();

  act(() => router.push('/device-material'));
  await screen.findByText('Load failed');
  // Before the press, because Reload renders the same component again.
  record.name = 'Roller brush';
  await press('Reload');
  await screen.findByText('Roller brush');
});
