/*
 * Drives the list through the whole app against simulated servers: the tests change `sim.world` or
 * prepare an answer, press what a user would press, then look at the screen, the path and the
 * requests in `sim.received`. `open` comes first in each test and ends when the first load is on
 * screen. Map 11 is Lobby, 12 is Offices and 13 is Car park; as 12 is in use, Offices leads the
 * list and `boxes` gives its tick first.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { MapPicture } from '@/components/map-info/MapPicture';
import { openApp, pathname, press } from '@/jest/open-app';
import { expectStill } from '@/jest/still';
import { preventAutoLineBreak } from '@/lib/prevent-auto-line-break';
import { robotRecord } from '@/simulator/fleet/device';
import { launchSimulators } from '@/simulator/in-test';
import { useRobotStore } from '@/stores';
import { dismissAppToastV2 } from '@/stores/feedback/toasts';

const sim = launchSimulators();
const LIST = '/map/availableMaps';
const REMOVE = '/maps/remove';

beforeEach(() => {
  sim.world.live = false;
  jest.spyOn(console, 'warn').mockImplementation();
});

/**
 * Writes the robot straight into the store, so a test can change robots without leaving the list.
 */
const follow = (robot: number) =>
  useRobotStore.getState().SET_ROBOT_INFO(robotRecord(sim.world.robots[robot]!, sim.world));

/** The robot uses map 12, on which it works. */
async function open() {
  // Has to be set before the app opens, since the first load already puts the map in use on top.
  sim.world.robots[0]!.mapId = '12';
  await openApp(sim, '/map-manage', { account: 'demo' });
  follow(0);
  await findMap('Lobby');
}

/**
 * The rows show names that have gone through `preventAutoLineBreak`, so a search for the plain
 * name could miss them.
 */
const findMap = (name: string) => screen.findByText(preventAutoLineBreak(name));
/**
 * Gives the names in this fixed order, not in that of the screen: it tells which maps are there,
 * not how they are sorted.
 */
const names = () =>
  ['Lobby', 'Offices', 'Car park', 'Foyer']
    .flatMap((name) => screen.queryAllByText(preventAutoLineBreak(name)))
    .map(({ props }) => props.accessibilityLabel);
const pictures = () => screen.UNSAFE_getAllByType(MapPicture).map(({ props }) => props.uri);
/**
 * Empty while no selection is on, as the rows have no checkbox then.
 */
const boxes = () =>
  screen.queryAllByRole('checkbox').map((box) => box.props.accessibilityState.checked);
const pressMap = async (name: string) => fireEvent.press(await findMap(name));
const hold = async (name: string) => fireEvent(await findMap(name), 'longPress');

test('a map is opened with its record, and the list is up to date on return', async () => {
  await open();
  const rows = screen.getAllByText(/F$/).map(({ children }) => children[0]);
  expect(rows).toEqual(['2F', '1F', '-1F']);
  const known = pictures();
  await pressMap('Lobby');
  await waitFor(() => expect(pathname()).toBe('/map-page'));
  expect(useRobotStore.getState().baseInfo).toMatchObject({ id: '11', name: 'Lobby' });
  // Changed while the list is covered, so the new name can only come from a load on return.
  sim.world.maps[0]!.name = 'Foyer';
  router.back();
  await findMap('Foyer');
  // Each may be another one by now.
  for (const picture of pictures()) expect(known).not.toContain(picture);
  await press('More');
  await press('Create map');
  await waitFor(() => expect(pathname()).toBe('/map-manage/new-build-map'));
});

test('ticks last until the next load, for which the list waits; a refused deletion keeps them', async () => {
  await open();
  await hold('Lobby');
  expect([boxes(), pathname()]).toEqual([[false, true, false], '/map-manage']);
  // A second long press must leave the tick as it is, not take it back.
  await hold('Lobby');
  await pressMap('Car park');
  await press('Back');
  await press('Select several');
  expect(boxes()).toEqual([false, true, true]);
  await expectStill(sim, 'fleet');

  await press('Delete');
  await press('Cancel');
  sim.answer({ path: REMOVE, code: 400, message: 'Not now', times: 1 });
  await press('Delete');
  await press('Confirm');
  await screen.findByText('Not now');
  expect(boxes()).toEqual([false, true, true]);
  await press('Delete');
  await press('Confirm');
  await waitFor(() => expect(names()).toEqual(['Offices']));
  expect(boxes()).toEqual([]);
  // The refused deletion and the accepted one send the same form. The cancelled one sent nothing,
  // or there would be three.
  const twice = ['', ''].map(() => ({ form: { id: '101', mapid: '11,13' } }));
  expect(sim.received.find(REMOVE)).toMatchObject(twice);

  // The pause gives a load on return the time to come in; without it, a tick that is about to
  // vanish would still pass.
  const leaveAndReturn = async () => {
    router.push('/setting');
    await waitFor(() => expect(pathname()).toBe('/setting'));
    router.back();
    await new Promise((passed) => setTimeout(passed, 200));
  };
  // With the selection on, the return leaves the tick alone. After Back it does not, though Back
  // by itself kept the ticks further above.
  await hold('Offices');
  await leaveAndReturn();
  expect(boxes()).toEqual([true]);
  await press('Back');
  await leaveAndReturn();
  await press('Select several');
  expect(boxes()).toEqual([false]);
});

// The server carries out the deletion and only its answer is lost, so the row can go only by
// another load.
test('a map that went without an answer leaves the list', async () => {
  await open();
  await hold('Car park');
  sim.answer({ path: REMOVE, drop: 'answer', times: 1 });
  await press('Delete');
  await press('Confirm');
  await screen.findByText(/^Network connection failed/);
  await press('Confirm');
  await waitFor(() => expect(names()).toEqual(['Lobby', 'Offices']));
});

test('whoever comes back while a map is deleted finds it gone', async () => {
  await open();
  await hold('Car park');
  sim.answer({ path: REMOVE, delay: 300 });
  await press('Delete');
  await press('Confirm');
  // Leaves only when the request has arrived, so that the deletion is under way as the list is
  // opened again.
  await sim.received.until(({ path }) => path === REMOVE);
  router.back();
  await press('Maps');
  await waitFor(() => expect(names()).toEqual(['Lobby', 'Offices']));
});

test('all are chosen and given up by the first one; tasks of the maps are told of', async () => {
  await open();
  await press('Select several');
  await pressMap('Lobby');
  await press('Select all');
  expect(boxes()).toEqual([true, true, true]);
  await press('Delete');
  await screen.findByText('Cleaning tasks that use these maps will be deleted too.');
  await press('Cancel');
  // With all ticked, the same button clears them; with one ticked, as before, it ticks the rest.
  await press('Select all');
  expect(boxes()).toEqual([false, false, false]);
  expect(sim.received.find(REMOVE)).toEqual([]);
});

test('maps outlast a lost link and another robot, but then lead nowhere', async () => {
  await open();
  const own = names();
  act(() => useRobotStore.getState().SET_ROBOT_INFO(null));
  expect(names()).toEqual(own);
  act(() => follow(1));
  expect(names()).toEqual(own);
  await pressMap('Lobby');
  await screen.findByText('Not done: you no longer use that device.');
  // Otherwise the search after the deletion could find this first message and prove nothing.
  dismissAppToastV2();
  await hold('Lobby');
  await press('Delete');
  await press('Confirm');
  await screen.findByText('Not done: you no longer use that device.');
  expect(pathname()).toBe('/map-manage');
  // Neither the lost link nor the other robot has made the list load again.
  expect(sim.received.find(LIST)).toHaveLength(1);
  expect(sim.received.find(REMOVE)).toEqual([]);
});
