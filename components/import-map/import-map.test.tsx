/*
 * Drives the import of maps through the opened app against a simulated server whose answers the
 * tests can script. openList brings the app to the list with a robot in the store; the tests then
 * work through the dialog or the detail page. They judge the result by the texts shown, the
 * current path, the scene in the planning store and the requests the simulator received. Changes
 * to the simulated world are made before the app opens, so that the screens load them.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { fill, layOutMaps, openApp, pathname, press } from '@/jest/open-app';
import { writeRecordParam } from '@/lib/route-record';
import { robotRecord } from '@/simulator/fleet/device';
import { launchSimulators } from '@/simulator/in-test';
import { usePlanningStore } from '@/src/skiav1/scene/stores';
import { useRobotStore } from '@/stores';
import { useAppLoadingStore } from '@/stores/feedback/loading';

const sim = launchSimulators();
const IMPORT = '/map/import';
const LIST = '/map-manage/import-map';
const HALL = 'Sports hall';

beforeEach(() => {
  sim.world.live = false;
  jest.spyOn(console, 'warn').mockImplementation();
});

/** The list of maps to import, over that of the robot's own maps. */
async function openList() {
  await openApp(sim, '/map-manage', { account: 'demo' });
  // The first simulated robot becomes the current one. The list is then asked for with its id,
  // '101', which the requests below are checked against.
  const robot = robotRecord(sim.world.robots[0]!, sim.world);
  useRobotStore.getState().SET_ROBOT_INFO(robot);
  await press('More');
  await press('Import map');
  await screen.findByText(HALL);
}

/**
 * queryAllByText gives an empty array when nothing matches, so the count can be 0 and can be
 * polled inside waitFor.
 */
const count = (text: string) => screen.queryAllByText(text).length;
const arrive = (path: string) => waitFor(() => expect(pathname()).toBe(path));

test('a map is found by its name and imported with its plans; the robot then has it', async () => {
  // One without a name stands in both lists.
  Object.assign(sim.world.maps[0]!, { name: undefined });
  // The search minds the case: 'sports' finds nothing, while 'Sports' leaves the row of "Sports
  // hall".
  await openList();
  await fill('Map name', 'sports');
  await screen.findByText('No data now');
  await fill('Map name', 'Sports');
  await press(`Import ${HALL}`);
  await press('Task Planning', 'checkbox');
  await press('Confirm');
  await screen.findByText('Please select a device');
  await press(/No device selected/);
  await press(/Office robot/);

  // The answer scripted last is used first: the first Confirm meets status 500 and its general
  // text, the second meets code 400 and its own message. Each serves once, so the third Confirm
  // gets the simulator's normal answer.
  sim.answer({ path: IMPORT, code: 400, message: 'Not now', times: 1 });
  sim.answer({ path: IMPORT, status: 500, times: 1 });
  await press('Confirm');
  await screen.findByText('Failed to import the map');
  await press('Confirm');
  await screen.findByText('Not now');
  expect(pathname()).toBe(LIST);
  await press('Confirm');
  await arrive('/map-manage');
  // withPlan is true because Task Planning was ticked; withNav stays false because Navigation was
  // not.
  const request = { mapId: '14', robotId: '101', withPlan: true, withNav: false };
  expect(sim.received.last(IMPORT)?.json).toEqual(request);
  await screen.findByText('The map has been imported');

  await press('More');
  await press('Import map');
  await waitFor(() => expect(count('Added')).toBe(4));
});

test('each map asks for a robot of its own', async () => {
  await openList();
  await press(`Import ${HALL}`);
  await press('Navigation', 'checkbox');
  await press(/No device selected/);
  await press(/Office robot/);
  await press('Cancel');
  await press(/Import Conference/);
  // The device chosen for the hall has not carried over: the dialog of the second map starts
  // without one again.
  await press(/No device selected/);
});

test('a map goes to the robot of the list alone', async () => {
  await openList();
  await press(`Import ${HALL}`);
  // The current robot changes while the dialog is open. The list belongs to '101' and the store
  // now holds '102', so Confirm has to stop before any request goes out.
  act(() => useRobotStore.getState().SET_ROBOT_INFO({ id: '102' }));
  await press('Confirm');
  await screen.findByText('Not done: you no longer use that device.');
  expect(sim.received.find(IMPORT)).toEqual([]);
  expect(sim.received.last('/maps/importlist')?.form.id).toBe('101');
});

test('whoever leaves while a map is imported hears of it, and is not offered it again', async () => {
  await openList();
  await press(`Import ${HALL}`);
  // The delay keeps the import pending long enough to leave the page while it still runs.
  sim.answer({ path: IMPORT, delay: 300 });
  await press('Confirm');
  await waitFor(() => expect(useAppLoadingStore.getState().visible).toBe(true));
  router.back();
  await arrive('/map-manage');
  expect(useAppLoadingStore.getState().visible).toBe(false);
  await press('More');
  await press('Import map');
  await screen.findByText('The map has been imported');
  await waitFor(() => expect(count('Added')).toBe(4));
  expect(pathname()).toBe(LIST);
});

const drawn = () => usePlanningStore.getState().graphics.map(({ id }) => id);

test('the plans of the robots that have the map can be looked at before', async () => {
  await openList();
  fireEvent.press(screen.getByText(HALL));
  await press(/Select device/);
  await press('Office robot');
  await press(/Playing field/, 'radio');
  // The test renderer computes no layout, so it is supplied by hand on each try, until the map has
  // mounted and its loading text is gone.
  await waitFor(() => {
    layOutMaps();
    expect(count('Map loading')).toBe(0);
  });
  expect(drawn()).toEqual(['505', '5051']);
  expect(usePlanningStore.getState().areaPathGroups[0]!.paths).toHaveLength(1);

  // Another map screen takes the scene meanwhile.
  router.push('/map-page');
  await waitFor(() => expect(drawn()).toEqual([]));
  router.back();
  await waitFor(() => expect(drawn()).toEqual(['505', '5051']));

  // With drop 'answer' the request is carried out and its reply is lost. The four marks at the end
  // show that the import took place all the same.
  sim.answer({ path: IMPORT, drop: 'answer' });
  await press('Import');
  await press('Confirm');
  await arrive(LIST);
  expect(drawn()).toEqual([]);
  await waitFor(() => expect(count('Added')).toBe(4));
});

test('an address without a map asks for nothing', async () => {
  await openApp(sim, `/map-manage/import-map-detail?item=${writeRecordParam([])}`, {
    account: 'demo',
  });
  await screen.findByText('Map loading');
  await press('Import');
  await press('Confirm');
  // The requests to both paths are joined, so a single empty array proves that neither was called.
  const asked = ['/robot/bakMapRobot', IMPORT].flatMap((path) => sim.received.find(path));
  expect(asked).toEqual([]);
});
