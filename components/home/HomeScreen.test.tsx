import { act, configure, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router, Stack } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { Text } from 'react-native';
import { Realtime_WS } from '@/api/realtime';
import { getHWConf } from '@/api-locale/robot';
import { AppOverlayHost } from '@/components/feedback/AppOverlayHost';
import { launchSimulators } from '@/simulator/in-test';
import { useUserStore as useServerUserStore } from '@/stores';
import { hideAppAlert } from '@/stores/feedback/alert';
import { useApiConfigStore, useRobotStore, useUserStore } from '@/stores/locale';
import { clearLocaleCredentials, readLocaleCredentials } from '@/stores/locale/credentials';
import { forgetRobot } from '@/stores/locale/session';
import { HomeScreen } from './HomeScreen';

configure({ asyncUtilTimeout: 15_000 });

const sim = launchSimulators();
const ADDRESS = 'IP:00.00.00.00';
const robotSockets = () => sim.sockets.filter(({ side }) => side === 'robot').length;
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
/** Also below the drawer, which hides the home from a screen reader. */
const findAnywhere = (text: string) => screen.findByText(text, { includeHiddenElements: true });
const type = (label: string, text: string) =>
  fireEvent.changeText(screen.getByLabelText(label), text);
const settle = (ms = 50) => act(() => new Promise((resolve) => setTimeout(resolve, ms)));

let now = 0;
beforeEach(async () => {
  // Sign-outs that follow each other at once are one.
  now += 60_000;
  jest.spyOn(performance, 'now').mockImplementation(() => now);
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  hideAppAlert();
  useApiConfigStore.getState().setBaseHttpUrl('127.0.0.1');
  await useUserStore.getState().clearAuth();
  await clearLocaleCredentials();
  forgetRobot();
});

const signInOnRobot = () => useUserStore.getState().login({ account: 'demo', password: 'demo' });

function openHome() {
  const app = renderRouter(
    {
      _layout: () => (
        <>
          <Stack />
          <AppOverlayHost />
        </>
      ),
      '(tabs)/index': () => <Text>Tabs</Text>,
      login: () => <Text>Login</Text>,
      'pages-locale/home': HomeScreen,
      'pages-locale/realtime': () => <Text>Realtime</Text>,
    },
    { initialUrl: '/login' },
  );
  jest.useRealTimers();
  act(() => router.push('/pages-locale/home'));
  return app;
}

async function fillDrawer(password: string, address?: string) {
  // The stored login has been read by then.
  await settle();
  type('Account', 'demo');
  type('Password', password);
  if (address) type(ADDRESS, address);
  press('Log In');
}

test('the robot is found, signed in on, shown and followed; it learns the language', async () => {
  sim.world.robotLanguage = 'zh-CN';
  openHome();
  await screen.findByLabelText('Password');
  await fillDrawer('wrong');
  await screen.findByText('Wrong account or password');
  press('Confirm');
  screen.getByDisplayValue('wrong');
  expect(await readLocaleCredentials()).toBeNull();

  await fillDrawer('demo');
  await screen.findByText('Morning round');
  for (const text of ['Lobby robot', '76%', 'Lobby', 'Operating', 'Product Model Q7']) {
    screen.getByText(text);
  }
  await waitFor(() => expect(screen.queryByLabelText('Password')).toBeNull());
  expect(await readLocaleCredentials()).toEqual({ account: 'demo', password: 'demo' });

  sim.world.robots[0]!.battery = 20;
  await screen.findByText('20%');
  await sim.received.until(({ path }) => path === '/robot/language');
  expect(sim.received.last('/robot/language')?.json).toEqual({
    moduleType: 100,
    currentLanguage: 'en_US',
  });
});

test.each([
  ['once', async () => {}],
  // Nobody is told again, and the token stays.
  ['twice at once', () => getHWConf()],
])('a sign-in that the robot ends %s is offered anew', async (_, endEarlier) => {
  useUserStore.setState({ token: 'of yesterday' });
  await endEarlier();
  useUserStore.setState({ token: 'of yesterday' });
  openHome();
  await findAnywhere('Failed to load robot data');
  expect(robotSockets()).toBe(0);
  await fillDrawer('demo');
  await screen.findByText('Morning round');
});

test('without an answer the user hears why, and can try again', async () => {
  await signInOnRobot();
  sim.answer({ path: '/robot/robotInfo', drop: true, times: 2 });
  openHome();
  await findAnywhere('Failed to load robot data');
  press('Confirm');
  fireEvent.press(screen.getByLabelText('Close'));
  await screen.findByText(/^Network connection/);
  press('Reload');
  await screen.findByText('Morning round');
  expect(robotSockets()).toBe(1);
});

test('a robot stays live when a sign-in on another one fails', async () => {
  await signInOnRobot();
  openHome();
  await screen.findByText('Morning round');
  fireEvent.press(screen.getByLabelText('Me'));
  await fillDrawer('demo', '127.0.0.9');
  await screen.findByText(/^Network connection/);
  sim.world.robots[0]!.battery = 20;
  await findAnywhere('20%');
});

test('nothing of one robot is said of the next', async () => {
  await signInOnRobot();
  openHome();
  await screen.findByText('Morning round');
  useRobotStore.getState().setRobotBaseInfo({ mapId: '11' });

  sim.world.live = false;
  sim.world.localRobotId = '102';
  fireEvent.press(screen.getByLabelText('Me'));
  await fillDrawer('demo');
  await screen.findByText('Office robot');
  for (const text of ['Offices', 'Product Model Z7Ozi', 'No cleaning task', '0%']) {
    screen.getByText(text);
  }
  expect(useRobotStore.getState().baseInfo.mapId).toBe('');
});

describe('the way out', () => {
  const fleetSockets = () => sim.sockets.filter(({ side }) => side === 'fleet').length;
  const checks = () => sim.received.find('/account/userinfo').length;

  beforeEach(async () => {
    await useServerUserStore.getState().login({ username: 'demo', password: btoa('demo') });
    await waitFor(() => expect(fleetSockets()).toBe(1));
  });

  test.each([
    ['the server that the app was connected to', () => {}, 0],
    // As after a start on this page.
    ['the server, which is asked whether the session holds', () => Realtime_WS.end(), 1],
  ])('asks once, signs out and leads back to %s', async (_, begin, asked) => {
    begin();
    await signInOnRobot();
    const app = openHome();
    await screen.findByText('Morning round');
    expect(fleetSockets()).toBe(0);

    await act(async () => router.back());
    press('Cancel');
    expect(app.getPathname()).toBe('/pages-locale/home');
    await act(async () => router.back());
    press('Confirm');
    await screen.findByText('Tabs');
    await waitFor(() => expect([robotSockets(), fleetSockets()]).toEqual([0, 1]));
    expect([useUserStore.getState().token, checks()]).toEqual(['', asked]);
    expect(screen.queryByText('Log out')).toBeNull();
  });
});
