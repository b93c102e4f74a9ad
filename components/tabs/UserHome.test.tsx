/*
 * Tests the home tab of a user who may only view, in the whole app against a simulated server:
 * opening a device on its map, searching, coming back to the list, and gaining or losing projects
 * and roles. Changes to the simulated users and robots stay unseen by the app until it asks again,
 * so a test changes them first and then pulls, signs in or returns to the tab.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { ScrollView } from 'react-native';
import { openApp, params, pathname } from '@/jest/open-app';
import { readRecordParam } from '@/lib/route-record';
import { i18n } from '@/locales';
import { launchSimulators } from '@/simulator/in-test';
import { useUserStore } from '@/stores';

const sim = launchSimulators();
const MAP = '/device/usemap';

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/**
 * Takes the first scroll view that can be pulled, as there may be others without a refresh
 * control. It returns what `onReload` returns, so a test can wait for the reload to end.
 */
const pull = () =>
  screen
    .UNSAFE_getAllByType(ScrollView)
    .find(({ props }) => props.refreshControl)!
    .props.refreshControl.props.onReload();

beforeEach(() => {
  jest.spyOn(console, 'warn').mockImplementation();
});

/**
 * Taps a second device straight after the first, where only the first may open. It returns once a
 * map has been asked for, so an answer for MAP has to be prepared before this call.
 */
async function openDevice() {
  await openApp(sim, '/', { account: 'viewer' });
  fireEvent.press(await screen.findByText('Lobby robot'));
  fireEvent.press(screen.getByText('Office robot'));
  await sim.received.until(({ path }) => path === MAP);
}

// The last two columns are the expected robot name and map. In the third case the answer succeeds
// without any map, so its name is used while the map stays empty.
test.each([
  ['with its map', {}, 'Lobby robot', { id: '11' }],
  ['without one when the server refuses it', { code: 400 }, 'Lobby robot', { name: '' }],
  [
    'by the name that comes with the map',
    { code: 200, data: { robot_name: '50% & more' } },
    '50% & more',
    { name: '' },
  ],
])('one device opens, %s', async (_, answer, name, map) => {
  sim.answer({ path: MAP, ...answer });
  await openDevice();
  await waitFor(() => expect(pathname()).toBe('/realtime/userMap'));
  // The set allows repeated questions for device 101, but a question for the second device would
  // fail here.
  expect(new Set(sim.received.find(MAP).map(({ form }) => form.id))).toEqual(new Set(['101']));
  expect(readRecordParam(params().item)).toMatchObject({
    robotInfo: { robotId: '101', id: '101', name },
    mapInfo: map,
  });
});

test('a late map opens nothing over another tab, nor after the way back', async () => {
  sim.answer({ path: MAP, delay: 150 });
  await openDevice();
  router.navigate('/message');
  await waitFor(() => expect(pathname()).toBe('/message'));
  router.navigate('/');
  // The map takes 150 ms, so after 250 ms it has arrived and would have opened its page if the way
  // back had revived the tap.
  await pause(250);
  expect(pathname()).toBe('/');
});

test('a search sends the words as they are; emptying the field sends nothing', async () => {
  await openApp(sim, '/', { account: 'viewer' });
  const field = await screen.findByLabelText('Device type or name');
  // The leading space is part of the test: were it trimmed, "Office robot" would be found and "No
  // Content" would not appear.
  fireEvent.changeText(field, ' office');
  fireEvent.press(screen.getByRole('button', { name: 'Search' }));
  await waitFor(() => expect(screen.queryByText('Lobby robot')).toBeNull());
  await screen.findByText('No Content');
  fireEvent.press(screen.getByRole('button', { name: 'clear' }));
  // Leaves time for a request that emptying the field might send. The list below must hold only
  // the first load and the search.
  await pause(50);
  expect(sim.received.find('/robot/deviceList').map(({ json }) => json.keyword)).toEqual([
    '',
    ' office',
  ]);
});

test('whoever comes back to the list sees how the robots are by now, and the filters in his language', async () => {
  await openApp(sim, '/', { account: 'viewer' });
  await screen.findAllByText('Operating');
  router.navigate('/mine');
  await waitFor(() => expect(pathname()).toBe('/mine'));
  // Changed while another tab is in front, so the new state can show only if the return loads the
  // list again.
  for (const robot of sim.world.robots) robot.state = 4;
  await act(() => i18n.changeLanguage('ru_RU'));
  router.navigate('/');
  expect(await screen.findAllByText('Пауза')).toHaveLength(2);
  expect(sim.received.find('/account/projects').map(({ headers }) => headers.language)).toEqual([
    'en_US',
    'ru_RU',
  ]);
});

test('who belongs to no project reads whom to ask', async () => {
  sim.reset('no-project');
  await openApp(sim, '/', { account: 'viewer' });
  await screen.findByText(/contact the administrator/);
  expect(screen.queryByText('All devices')).toBeNull();

  // Once he has joined one, it is enough to pull.
  const viewer = sim.world.users.find(({ username }) => username === 'viewer')!;
  viewer.projectIds = ['1'];
  await pull();
  await screen.findByText('Lobby robot');
  viewer.projectIds = [];
  await pull();
  await screen.findByText(/contact the administrator/);

  // Another user signs in without leaving the tabs.
  const other = sim.world.users.find(({ username }) => username === 'operator')!;
  // The role is the number 0 here, which `Home` turns into a string before it compares.
  Object.assign(other, { role: 0, projectIds: ['1'] });
  await act(async () => {
    await useUserStore.getState().login({ username: 'operator', password: btoa('operator') });
  });
  await screen.findByText('Lobby robot');

  // Who gets a role, too, can work at once.
  other.projectIds = [];
  await pull();
  await screen.findByText(/contact the administrator/);
  // With role '3' `Home` changes to the other home screen, where "Tasks" is the label of a tile.
  Object.assign(other, { role: '3', projectIds: ['1'] });
  await pull();
  await screen.findByText('Tasks');
});

test('whoever may do more by now, or only view again, sees so as soon as he has pulled', async () => {
  await openApp(sim, '/', { account: 'viewer' });
  await screen.findByText('Lobby robot');
  const viewer = sim.world.users.find(({ username }) => username === 'viewer')!;
  // A robot that he has only looked at is not his by that.
  fireEvent.press(screen.getByText('Lobby robot'));
  await waitFor(() => expect(pathname()).toBe('/realtime/userMap'));
  await screen.findByRole('button', { name: 'Operating' });
  router.back();
  viewer.role = '3';
  // Keeps "Loading..." on the screen long enough to be seen. Had the robot from the map stayed in
  // the store, its card would stand there instead.
  sim.answer({ path: '/device/usestatus', delay: 1000 });
  await pull();
  await screen.findByText('Loading...');
  await screen.findByText('No devices have been added yet');
  viewer.role = '0';
  await pull();
  await screen.findByText('Lobby robot');
});
