/*
 * Drives the home tab of a user who works with a robot, in the whole app against a simulated
 * server that answers requests and pushes frames. A test opens the app, changes the simulated
 * world or prepares an answer, then reads the outcome from the texts on the screen, the path and
 * the robot store. An answer has to be prepared before the step that asks for it. Several waits
 * are measured against the 500 ms that `useCurrentRobot` lets pass before it asks, so they have to
 * change together with that pause.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { ScrollView } from 'react-native';
import { fill, openApp, params, pathname, press } from '@/jest/open-app';
import { expectStill } from '@/jest/still';
import { launchSimulators } from '@/simulator/in-test';
import { useRobotStore } from '@/stores';
import { isSameRobot } from '@/stores/robot-store';

const sim = launchSimulators();
const STATUS = '/device/usestatus';

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
/**
 * Counts from the last clearing of the log, so a test compares it with the total so far or clears
 * the log first.
 */
const asked = () => sim.received.find(STATUS).length;

/** The frames of other robots and moments are pushed by hand. */
async function openHome() {
  sim.world.live = false;
  jest.spyOn(console, 'warn').mockImplementation();
  await openApp(sim, '/', { account: 'demo' });
}

/**
 * `shows` knows these texts alone, and in this order. Others, such as "Reload" or "--", have to be
 * looked up separately.
 */
const TEXTS = [
  'Lobby robot',
  'Car park robot',
  'Operating',
  'Offline',
  'Returning',
  'Loading...',
  'Load failed',
  'The robots rest',
  'No devices have been added yet',
];
/**
 * Passes when exactly the given texts out of TEXTS are on the screen, so it also proves that the
 * others are gone. They have to be given in the order of TEXTS: `shows('Operating', 'Lobby
 * robot')` would fail. It ends at the first match and does not prove that the screen stays so.
 */
const shows = (...texts: string[]) =>
  waitFor(() => expect(TEXTS.filter((text) => screen.queryByText(text))).toEqual(texts));

// The object is laid over the prepared answer. The empty one changes nothing but the delay, so the
// simulated server answers as usual.
test.each<[string, object, string[]]>([
  ['is shown', {}, ['Lobby robot', 'Operating']],
  ['does not exist', { code: 200, data: null }, ['No devices have been added yet']],
  ['is not told', { code: 400, message: 'The robots rest' }, ['Load failed', 'The robots rest']],
])('the current robot %s, and all devices are one tap away', async (_, answer, texts) => {
  // The delay leaves time to see "Loading...", and `times: 1` lets the retry below get the usual
  // answer.
  sim.answer({ path: STATUS, delay: 50, times: 1, ...answer });
  await openHome();
  await shows('Loading...');
  await shows(...texts);
  const retry = screen.queryByText('Reload');
  if (retry) {
    fireEvent.press(retry);
    await shows('Lobby robot', 'Operating');
  }
  fireEvent.press(screen.getByText('All devices'));
  await waitFor(() => expect(pathname()).toBe('/all-device'));
});

test('what the server answers is known to all screens until frames tell more', async () => {
  await openHome();
  await shows('Lobby robot', 'Operating');
  expect(useRobotStore.getState().robotInfo?.id).toBe('101');
  sim.push('fleet', { type: 'devicestatus', data: {} });
  // Robot 103 shows at once, but the server has named 101. The difference makes `useCurrentRobot`
  // ask again, and the answer brings 101 back.
  sim.push('fleet', {
    type: 'devicestatus',
    data: { id: '103', name: 'Car park robot', robotStatus: '3' },
  });
  await shows('Car park robot', 'Returning');
  await expectStill(sim, 'fleet');
  await shows('Lobby robot', 'Operating');

  sim.reset('offline');
  await openHome();
  await shows('Lobby robot', 'Offline');
  expect(useRobotStore.getState().robotInfo).toMatchObject({ id: '101', robotStatus: 0 });
  await press('Cleaning Record');
  await waitFor(() => expect(pathname()).toBe('/clean-record'));
  expect(params()).toEqual({ id: '101' });
});

test('a robot that was given up comes back neither by a late answer nor by the store', async () => {
  const former = { id: '101', name: 'Lobby robot', robotStatus: 2 };
  await openHome();
  await shows('Lobby robot', 'Operating');
  sim.push('fleet', { type: 'devicestatus', data: former });
  // This answer still names the former robot and takes 700 ms, long enough for the robot to change
  // hands meanwhile.
  sim.answer({ path: STATUS, delay: 700, code: 200, data: former, times: 1 });
  screen.UNSAFE_getByType(ScrollView).props.refreshControl.props.onReload();
  // One question came from opening and one from the pull. Only when the second has arrived is the
  // late answer really on its way.
  await waitFor(() => expect(asked()).toBe(2));

  for (const robot of sim.world.robots) robot.userOpenid = robot.id === '103' ? 'openid-demo' : '';
  // The new question leaves after 500 ms and brings robot 103. The late answer is due 700 ms after
  // the pull, so the 300 ms below carry the test past it.
  sim.push('fleet', { type: 'devicesoffline' });
  await shows('Loading...');
  await shows('Car park robot', 'Returning');
  await pause(300);
  await shows('Car park robot', 'Returning');
  // A late frame may show the former robot for a moment, until the server has been asked again.
  sim.push('fleet', { type: 'devicestatus', data: former });
  await shows('Lobby robot', 'Operating');
  await shows('Car park robot', 'Returning');

  for (const robot of sim.world.robots) robot.userOpenid = '';
  sim.push('fleet', { type: 'has_use_device', name: 'Ann' });
  await shows('No devices have been added yet');
  // Four questions came before: on opening, by the pull, after `devicesoffline` and after the late
  // frame. Each round may add just one, even though the same robot is named again.
  for (const questions of [5, 6]) {
    sim.push('fleet', { type: 'devicestatus', data: former });
    await shows('Lobby robot', 'Operating');
    await shows('No devices have been added yet');
    expect(asked()).toBe(questions);
  }
  expect(isSameRobot('101')).toBe(false);
});

test('where the network lets no frames through, the maps show all the same', async () => {
  sim.answer({ path: '/websocketapp', status: 503 });
  await openHome();
  await press('Maps');
  await screen.findByText('2F');

  // Without frames the new state can arrive only by the question that coming back to the screen
  // sets off.
  sim.world.robots[0]!.state = 4;
  await press('Back');
  await waitFor(() => expect(useRobotStore.getState().robotInfo?.robotStatus).toBe(4));
});

test('without a connection nothing is said of the robot, until it reports again', async () => {
  await openHome();
  await shows('Lobby robot', 'Operating');
  const restore = sim.answer({ path: '/websocketapp', status: 503 });
  sim.sockets[0]!.close();
  // Five seconds without a connection still leave the last state standing; after two more it
  // counts as unknown, and the card shows "--" in its place.
  await pause(5000);
  await shows('Lobby robot', 'Operating');
  await pause(2000);
  await shows('Lobby robot');
  screen.getByText('--');
  restore();
  await waitFor(() => expect(sim.sockets).toHaveLength(1), { timeout: 60_000 });
  // Frames do not come by themselves here, so the report has to be set off by hand.
  sim.tell();
  await shows('Lobby robot', 'Operating');
});

test('the functions of a robot that was taken away do not come back with it', async () => {
  await openHome();
  await shows('Lobby robot', 'Operating');
  fireEvent.press(screen.getByRole('button', { name: 'More' }));
  await screen.findByText('My device');
  sim.push('fleet', { type: 'has_use_device', name: 'Ann' });
  await shows('No devices have been added yet');
  expect(screen.queryByText('My device')).toBeNull();
  // The simulated world still gives this user robot 101, so asking again brings it back. The sheet
  // that was open before must stay closed.
  sim.push('fleet', { type: 'devicesoffline' });
  await shows('Lobby robot', 'Operating');
  expect(screen.queryByText('My device')).toBeNull();
});

test('the next user never sees the robot of the former one', async () => {
  const demo = { username: 'demo', password: btoa('demo'), avatar: '', serverCode: 'test_server' };
  sim.world.live = false;
  await openApp(sim, '/', { account: 'demo', secrets: { userList: JSON.stringify([demo]) } });
  await shows('Lobby robot', 'Operating');
  // Holds for both changes of user below, so that "Loading..." can be seen each time before the
  // answer.
  sim.answer({ path: STATUS, delay: 1000 });
  router.push('/change-user');
  await press('Add account');
  await fill('Account', 'manager');
  await fill('Password', 'manager');
  await press(/^I read/, 'checkbox');
  await press('Log In');
  await waitFor(() => expect(pathname()).toBe('/change-user'));
  router.back();
  await shows('Loading...');
  await shows('No devices have been added yet');

  router.push('/change-user');
  await press('demo');
  await waitFor(() => expect(pathname()).toBe('/'));
  await shows('Loading...');
  await shows('Lobby robot', 'Operating');
});

test('whoever passes by the screen asks once, when he stays', async () => {
  await openHome();
  await shows('Lobby robot', 'Operating');
  // A busy machine may take so long for the way that he has stayed in between.
  for (let took = Number.POSITIVE_INFINITY; took > 400; ) {
    // Longer than the 500 ms pause, so a question from the round before has gone out before the
    // log is cleared.
    await pause(800);
    sim.received.clear();
    const since = performance.now();
    for (const address of ['/message', '/', '/mine', '/'] as const) {
      router.navigate(address);
      await pause(20);
    }
    // Four stops of 20 ms take at least 80 ms. Up to 400 ms in all, no stop can have reached the
    // 500 ms after which a question is sent; a slower round is repeated.
    took = performance.now() - since;
  }
  await waitFor(() => expect(asked()).toBe(1));
  // Another 600 ms outlast the pause, so a second question would have shown up by now.
  await pause(600);
  expect(asked()).toBe(1);
});
