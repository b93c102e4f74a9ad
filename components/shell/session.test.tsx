/*
 * Follows a session through the running app: its check at the start, the live channel, the ways in
 * which it ends, and the links and notifications that open pages meanwhile. The tests start the
 * whole app against simulated servers, then act from outside by pushing messages, closing sockets
 * or calling the listeners that the app registered. Results are read from the current address, the
 * requests received and the stores. Spies on `addEventListener` and launching notifications have
 * to be in place before the app opens, because it looks for them as it starts.
 */
import { act, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { AppState, Linking } from 'react-native';
import { Realtime_WS } from '@/api/realtime';
import { fill, openApp, params, pathname, press } from '@/jest/open-app';
import { writeRecordParam } from '@/lib/route-record';
import { standIns } from '@/platform/stand-ins';
import { launchSimulators } from '@/simulator/in-test';
import { useRobotStore } from '@/stores';
import { dismissAppToastV2 } from '@/stores/feedback/toasts';
import { openLink } from './open-link';

const sim = launchSimulators();

/** Opens a page of a signed-in user and waits until the server can push to it. */
async function openSignedIn(path: string) {
  await openApp(sim, path, { account: 'demo' });
  await waitFor(() => expect(sim.sockets).toHaveLength(1));
}

/**
 * `false` means that nothing lies below the page, so no way back leads to what was open before.
 */
const at = (path: string) =>
  waitFor(() => expect([pathname(), router.canGoBack()]).toEqual([path, false]));

/** The checks of the session and the channels that were opened, in their order. */
const sessionRequests = () =>
  sim.received.all
    .filter(({ method }) => method !== 'FRAME')
    .map(({ path }) => path)
    .filter((path) => /^\/(account\/userinfo|websocketapp\/.*)$/.test(path));

test('a restored session is checked once, then one channel opens', async () => {
  await openSignedIn('/');
  // Leaves time for a second check or a second channel, which the exact list below would then
  // show.
  await new Promise((resolve) => setTimeout(resolve, 100));
  const { openid, token } = sim.received.last('/account/userinfo')!.query;
  expect(sessionRequests()).toEqual(['/account/userinfo', `/websocketapp/${openid}/${token}`]);
});

test.each([
  ['/pages-locale/home', 'HEARTBEAT'],
  ['/', 'ping'],
])(
  'whoever comes back to the app learns at once whether he is still heard (%s)',
  async (path, ask) => {
    // Set before the app starts, to catch the listeners that it registers on the way.
    const listen = jest.spyOn(AppState, 'addEventListener');
    await openApp(sim, path, { account: 'demo', onRobot: true });
    const isPing = ({ json }: { json?: { type?: string } }) => json?.type === ask;
    await sim.received.until(isPing);
    // Drops the pings sent so far, so that the next match can only be one that follows the return.
    sim.received.clear();
    const returned = Date.now();
    // Plays the way out and back to the listeners themselves, in the order in which a phone
    // reports it.
    for (const [event, tell] of listen.mock.calls) {
      if (event === 'change') for (const state of ['background', 'active'] as const) tell(state);
    }
    expect((await sim.received.until(isPing)).at - returned).toBeLessThan(1000);
  },
);

test('a channel that opens no more is told, once', async () => {
  await openSignedIn('/');
  // Reports the channel closed `times` times and returns how many notices are on the screen
  // afterwards.
  const lose = (times: number) => {
    for (let closes = 0; closes < times; closes++) act(() => Realtime_WS.emit('close'));
    return screen.queryAllByText(/^No live data/).length;
  };
  // The array is filled from left to right: four closes stay silent and the fifth brings the
  // notice.
  expect([lose(4), lose(1)]).toEqual([0, 1]);
  act(() => dismissAppToastV2());
  // Once dismissed, the notice stays away, even after ten more closes.
  expect(lose(10)).toBe(0);
  // Nobody has answered: a server that is short of time is not asked for the session, too.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(sim.received.find('/account/userinfo')).toHaveLength(1);
});

test('whoever was signed out unheard is told once the channel stays closed', async () => {
  await openSignedIn('/user-safety');
  // The server forgets the session without pushing a word, so the app can find out only by asking
  // after its sockets have closed.
  sim.world.sessions.clear();
  for (const socket of sim.sockets) socket.close();
  await press('Confirm');
  await at('/login');
});

test('a session that the server has ended leads to the login screen', async () => {
  sim.answer({ path: '/account/userinfo', code: 504, message: 'Expired' });
  await openApp(sim, '/user-safety', { account: 'demo' });
  await press('Confirm');
  await at('/login');
  // No path of a channel follows the check: a refused session does not get one.
  expect(sessionRequests()).toEqual(['/account/userinfo']);
});

test('a sign-in elsewhere ends the session here, each time', async () => {
  await openSignedIn('/user-safety');
  sim.push('fleet', { type: 'otherlogin', message: 'Signed in on another phone' });
  await screen.findByText('Signed in on another phone');
  await at('/login');
  expect(sessionStorage.getItem('userInfo')).toBe('');

  // A refusal on the login screen itself must not use up the next end of a session.
  await fill('Account', 'demo');
  await fill('Password', 'demo');
  await press(/^I read/, 'checkbox');
  // Refuses a single sign-in. The second press of "Log In" sends what is still in the form and
  // gets through.
  sim.answer({ path: '/account/login', code: 401, message: 'No', times: 1 });
  await press('Log In');
  await press('Confirm');
  await press('Log In');
  await at('/');
  // The next push needs the channel of the new session, so wait for it first.
  await waitFor(() => expect(sim.sockets).toHaveLength(1));
  // Without a message of its own the sign-out is told in the app's words.
  sim.push('fleet', { type: 'otherlogin' });
  await screen.findByText('You have logged out. Please log in again');
  await at('/login');
});

test.each([
  ['Ann', () => sim.push('fleet', { type: 'has_use_device', name: 'Ann' })],
  [
    'Another user',
    // While the phone heard nothing, and the robot had just dropped out.
    () => {
      useRobotStore.getState().SET_ROBOT_INFO(null);
      // The robot changes hands on the server alone. No push names the new user, hence "Another
      // user" in the notice.
      sim.world.robots[0]!.userOpenid = 'openid-operator';
      for (const socket of sim.sockets) socket.close();
    },
  ],
])('another user who takes the robot (%s) brings the home tab back', async (name, take) => {
  // Starts on a page above the tabs, so that the return to the home tab can be seen.
  await openSignedIn('/user-safety');
  // The robot must be known first, or there would be none to take away.
  await waitFor(() => expect(useRobotStore.getState().robotInfo?.id).toBe('101'));
  take();
  await screen.findByText(`[${name}] uses device`);
  await at('/');
  expect(useRobotStore.getState().robotInfo).toBeNull();
});

test('a link to a page that needs a user leaves nobody on an empty one', async () => {
  const listen = jest.spyOn(Linking, 'addEventListener');
  await openApp(sim, '/');
  await screen.findByText('Log In');
  // Takes the listener that was registered last and calls it in place of the system.
  const [, open] = listen.mock.calls.findLast(([type]) => type === 'url')!;
  await open({ url: 'robotapp://setting' });
  // The page does open at first; what counts is that the user is then led on to the login screen.
  await waitFor(() => expect(pathname()).toBe('/setting'));
  await at('/login');
});

test('a link opens above what is open; one to a tab asks what any way out asks', async () => {
  const listen = jest.spyOn(Linking, 'addEventListener');
  await openApp(sim, '/pages-locale/home', { account: 'demo', onRobot: true });
  await screen.findAllByRole('header');
  const [, open] = listen.mock.calls.findLast(([type]) => type === 'url')!;
  const follow = (to: string) => act(async () => open({ url: `robotapp://${to}` }));

  // The same page for two maps gives two screens, so two steps back are needed to reach the
  // robot's home again.
  for (const map of ['11', '12']) await follow(`map-page/planning-page?mapId=${map}`);
  expect(pathname()).toBe('/map-page/planning-page');
  for (const _ of ['12', '11']) act(() => router.back());
  expect(pathname()).toBe('/pages-locale/home');

  // An address that no page answers to ends on the robot's home.
  await follow('nowhere');
  await waitFor(() => expect(pathname()).toBe('/pages-locale/home'));
  // Whoever sends a link says neither whom a page shows, nor skips a notice.
  const forged = writeRecordParam({ id: 'openid-viewer', nickname: 'Ann' });

  // With `initial` the address is returned and nothing is opened, so the result can be compared
  // directly. The record is gone from it.
  expect(openLink({ path: `robotapp://userlist/userInfo?userinfo=${forged}`, initial: true })).toBe(
    '/userlist/userInfo',
  );
  // Fields stay only if their name ends in "id": `mapId=11` does, `name=Cellar` and `userinfo` go.
  // In the second row "x/.." cancels itself, empty names and "(x)" are dropped, and
  // "write-off/phoneNotarize" is cut to "/write-off", the page with which that procedure begins.
  // Names with a colon, such as "x:99999", are dropped as well.
  for (const [link, to, given] of [
    [`userlist/userInfo?userinfo=${forged}`, '/userlist/userInfo', {}],
    ['x/..//(x)//write-off/phoneNotarize', '/write-off', {}],
    ['x:/write-off/emailNotarize', '/write-off', {}],
    ['http://x:99999/write-off', '/write-off', {}],
    ['\\\\x:99999/write-off', '/write-off', {}],
    ['map-page?mapId=11&name=Cellar', '/map-page', { mapId: '11' }],
  ] as const) {
    await follow(link);
    expect([pathname(), params()]).toEqual([to, given]);
    act(() => router.back());
  }
  expect(screen.queryByText('Log out')).toBeNull();

  // A second one would sign the user out of the robot that the first one shows.
  await follow('pages-locale/home');
  // A tab lies below the robot's home, so the way there asks first. "Cancel" stays at the robot,
  // and "Confirm" after the next link leaves it.
  await follow('(tabs)/mine');
  await press('Cancel');
  expect(pathname()).toBe('/pages-locale/home');
  // An empty link is the address "/", which counts as a home.
  await follow('');
  await press('Confirm');
  await at('/');

  // What a robot's live screen shows comes through that robot's home.
  for (const _ of [1, 2]) await follow('pages-locale/realtime');
  expect(pathname()).toBe('/pages-locale/realtime');
  act(() => router.back());
  act(() => router.back());
  // Only links to the live screen were followed since "/", yet the way back leads to the robot's
  // home.
  await waitFor(() => expect(pathname()).toBe('/pages-locale/home'));
});

describe('a notification', () => {
  const { notifications } = standIns;
  // `openid` says whom the notification is for; unless told otherwise, that is the user whom the
  // tests sign in.
  const notification = (id: string, openid = 'openid-demo') => ({
    id,
    data: { category: 3, robotId: '7', SN: 'DR-7', openid },
  });
  afterEach(() => {
    notifications.launching = null;
  });

  test('that launched the app opens the alarm list once, above the tabs', async () => {
    notifications.launching = notification('at start');
    await openSignedIn('/');
    await waitFor(() => expect(pathname()).toBe('/alarm-operation-list'));
    // The same notification comes a second time, as a tap. A second list would still lie there
    // after the single "Back", and `at` would fail.
    notifications.tap(notification('at start'));
    await press('Back');
    await at('/');
  });

  test('is raised by an alarm; taps lead to one list, which shows the newest', async () => {
    await openSignedIn('/');
    for (const msg of ['Brush stuck', 'Tank empty']) {
      sim.raise({ msg });
      // Looks up the newest one at each call, because the former alarm is still the last while
      // `waitFor` begins.
      const raised = () => notifications.raised.at(-1)!;
      await waitFor(() => expect(raised()).toMatchObject({ body: msg }));
      act(() => notifications.tap(raised()));
      await screen.findByText(msg);
      expect(pathname()).toBe('/alarm-operation-list');
    }
    // One step back is enough after two taps: the second one used the list that was open.
    await press('Back');
    await at('/');
  });

  test('of a former user opens nothing; one at a robot waits until the user is back', async () => {
    await openApp(sim, '/pages-locale/home', { account: 'demo', onRobot: true });
    await screen.findAllByRole('header');
    // Nothing opens at the robot, but the tap is kept: once leaving has been confirmed, the list
    // appears without another one.
    act(() => notifications.tap(notification('1')));
    expect(pathname()).toBe('/pages-locale/home');
    act(() => router.back());
    await press('Confirm');
    await waitFor(() => expect(pathname()).toBe('/alarm-operation-list'));
    await press('Back');
    // This one carries the `openid` of somebody else, so the tabs stay in front.
    act(() => notifications.tap(notification('2', 'openid-manager')));
    await at('/');
  });

  test('opens nothing when nobody is signed in', async () => {
    notifications.launching = notification('2');
    await openApp(sim, '/');
    await screen.findByText('Log In');
    // The home tab would ask only of those who stay.
    await new Promise((resolve) => setTimeout(resolve, 1000));
    expect(pathname()).toBe('/login');
    // Not a single request went out, neither for the list nor for the session.
    expect(sim.received.all).toEqual([]);
  });

  test('leaves an alert behind on the page that raised it', async () => {
    sim.answer({ path: '/account/userinfo', code: 504, message: 'Expired' });
    await openApp(sim, '/', { account: 'demo' });
    await screen.findByText(/logged out/);
    // The alert is still unanswered at this moment; opening the list above its page takes it away.
    notifications.tap(notification('3'));
    await waitFor(() => expect(screen.queryByText(/logged out/)).toBeNull());
    expect(pathname()).toBe('/alarm-operation-list');
  });
});
