/*
 * Runs the list of the robot's maps through the opened app against a simulated robot. Every test
 * starts with open(), which puts the robot and the store into a known state and waits for the list
 * and the return map to arrive. From there the tests press what the user would press, change or
 * refuse the simulator's answers, and check the screen, the store and the requests received.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { MapPicture } from '@/components/map-info/MapPicture';
import { fill, openApp, pathname, press } from '@/jest/open-app';
import { expectStill } from '@/jest/still';
import { watchRecording } from '@/jest/watch-recording';
import { launchSimulators } from '@/simulator/in-test';
import { useAppAlertStore } from '@/stores/feedback/alert';
import { useLocaleRobotStore } from '@/stores/locale';

const sim = launchSimulators();
const DELETE = '/map/delMap';

beforeEach(() => {
  sim.world.live = false;
  jest.spyOn(console, 'warn').mockImplementation();
});

interface Robot {
  robotState?: number;
  haveTaskRunning?: boolean;
}

/** The robot uses map 12, and returns to map 13. */
async function open(state: Robot = {}) {
  const uses = { mapId: '12', returnMapId: '13', taskSeconds: undefined };
  Object.assign(sim.world.robots[0]!, uses);
  await openApp(sim, '/pages-locale/map-manage', { onRobot: true });
  useLocaleRobotStore.getState().setRobotBaseInfo({ robotMapId: '12' });
  // The test's own state is spread last, so a robotState given there replaces the 1.
  useLocaleRobotStore.getState().updateRobotRealtime({ robotState: 1, ...state });
  await screen.findByText('Lobby');
  await waitFor(() => expect(useLocaleRobotStore.getState().baseInfo.returnMapId).toBe('13'));
}

/**
 * Reads the names in the order of the rows. Only the three names known at the start match, so a
 * renamed map drops out of the result.
 */
const names = () =>
  screen.queryAllByText(/^(Lobby|Offices|Car park)$/).map((row) => row.children[0]);
/**
 * Selecting has to be turned on first, since the rows are then pressed by their checkbox role.
 */
const choose = async (...maps: string[]) => {
  await press('Select several');
  for (const map of maps) await press(new RegExp(map), 'checkbox');
};

// Follows one visit: choosing, opening a map, a failed load on return, then a good one. Lobby is
// map 11, Offices 12 and Car park 13.
test('the map in use comes first; a map is opened, and the list loads anew on return', async () => {
  await open();
  // Offices is map 12, which the robot uses, so it moves ahead of Lobby; the other two keep their
  // order.
  expect(names()).toEqual(['Offices', 'Lobby', 'Car park']);
  await choose('Lobby');
  await expectStill(sim, 'robot');
  screen.getByText('Delete (1)');
  await press('Back');

  await press(/Lobby/);
  await waitFor(() => expect(pathname()).toBe('/pages-locale/map-page'));
  expect(useLocaleRobotStore.getState().baseInfo).toMatchObject({ mapId: '11', floorNum: '1' });
  sim.world.maps[0]!.name = 'Foyer';
  // The first load after the return is refused once. The old rows have to stay, still with the
  // name Lobby, and no message may appear.
  sim.answer({ path: '/map/maps', code: 400, message: 'Not now', times: 1 });
  sim.answer({ path: '/robot/param', code: 1121 });
  sim.received.clear();
  router.back();
  await sim.received.until(({ path }) => path === '/map/maps');
  // Nothing on the screen marks the end of a refused load, so the test gives a message time to
  // show up before it looks for none.
  await new Promise((passed) => setTimeout(passed, 200));
  expect(screen.queryByText('Not now')).toBeNull();
  expect(names()).toEqual(['Offices', 'Lobby', 'Car park']);
  expect(useLocaleRobotStore.getState().baseInfo.returnMapId).toBe('13');
  await press('Select several');
  await press('Select all');
  await screen.findByText('Delete (3)');

  // Each picture may be another one after the next load.
  const pictures = () => screen.UNSAFE_getAllByType(MapPicture).map(({ props }) => props.uri);
  // Taken before the page is left, to be compared after the next load. Finding Foyer then proves
  // that the new rows have arrived.
  const known = pictures();
  router.push('/pages-locale/task-manage');
  await waitFor(() => expect(pathname()).toBe('/pages-locale/task-manage'));
  router.back();
  await screen.findByText('Foyer');
  for (const picture of pictures()) expect(known).not.toContain(picture);
});

// Each case names the robot's state, the maps ticked and the reason expected. In the second, Lobby
// alone could go, but Offices is in use and holds back the whole choice.
test.each<[string, Robot, string[], RegExp]>([
  ['nothing', {}, [], /^Select the maps/],
  ['the map in use of a working robot', { haveTaskRunning: true }, ['Offices', 'Lobby'], /task/],
  ['the return map of a returning one', { robotState: 5 }, ['Car park'], /return/],
])('%s can not be deleted', async (_, robot, maps, reason) => {
  await open(robot);
  await choose(...maps);
  await press(/^Delete/);
  await screen.findByText(reason);
  await press('Confirm');
  // The reason is found from the store alone, so the robot is not even asked about tasks.
  expect(sim.received.find('/task/mapAssociationTask')).toEqual([]);
});

// An empty usage leaves the simulator's own answer in place. With drop the question about tasks
// fails, and the user still gets the plain question, unlike after a refusal with a code.
test.each([
  ['one map', ['Car park'], {}, 'Delete this map?'],
  ['several', ['Car park', 'Lobby'], {}, 'Delete the selected 2 maps?'],
  ['one that tasks use', ['Car park'], { code: 200, data: [{}] }, /task/],
  ['without an answer about tasks', ['Car park'], { drop: true }, 'Delete this map?'],
])('%s: the user is asked, and a refusal can be tried again', async (_, maps, usage, question) => {
  await open();
  if (Object.keys(usage).length) sim.answer({ path: '/task/mapAssociationTask', ...usage });
  await choose(...maps);
  // As long as the robot refuses to say who uses them, they stay.
  sim.answer({ path: '/task/mapAssociationTask', code: 400, message: 'Too busy', times: 1 });
  await press(`Delete (${maps.length})`);
  await screen.findByText('Too busy');
  await press('Confirm');
  await waitFor(() => expect(useAppAlertStore.getState().visible).toBe(false));
  // The refusal stays until undo() is called, so the first confirmed deletion fails and the next
  // one goes through.
  const undo = sim.answer({ path: DELETE, code: 400, message: 'Not now' });
  const remove = async (answer = 'Confirm') => {
    await press(`Delete (${maps.length})`);
    await screen.findByText(question);
    await press(answer);
  };
  await remove('Cancel');
  await remove();
  await screen.findByText('Not now');
  await press('Confirm');
  undo();
  await remove();
  // This button stands in the foot only while nothing is being selected, so pressing it also shows
  // that the deletion has ended the selection.
  await press('Create map');
  await waitFor(() => expect(names()).toHaveLength(3 - maps.length));
  // Car park, the return map, is deleted in each case and its id is cleared. Offices is in none of
  // them, so robotMapId stays.
  expect(useLocaleRobotStore.getState().baseInfo).toMatchObject({
    robotMapId: '12',
    returnMapId: '',
  });
  // One request was refused and one accepted; the cancelled question sent none.
  expect(sim.received.find(DELETE)).toHaveLength(2);
});

// A new robotBatch makes the list load for another robot. When that load fails, the rows have to
// be gone, not kept as after a failed reload for the same robot.
test("another robot's maps never stand beside the former one's", async () => {
  await open();
  sim.answer({ path: '/map/maps', code: 400, message: 'Not now' });
  useLocaleRobotStore.getState().setRobotBaseInfo({ robotBatch: 'another' });
  await press('Confirm');
  expect(names()).toEqual([]);
});

test('a new map is handed to its recording', async () => {
  await open();
  await press('Create map');
  await press('Next');
  await screen.findByText('Please enter map name');
  await press(/^Map type/);
  await press('With charging station', 'radio');
  await fill('Map name', 'Cellar');
  await fill('Floor', '-2');
  // The watch has to begin before the form is sent, as sending it is what hands the recording
  // over.
  const handed = watchRecording('locale');
  fireEvent(screen.getByLabelText('Floor'), 'submitEditing');
  await waitFor(() => expect(pathname()).toBe('/pages-locale/record-map'));
  expect(handed()).toMatchObject({
    mapName: 'Cellar',
    floorNum: -2,
    identifyTriangle: true,
    recordMapMethod: 0,
  });
  // Going back has to show the list, with the form closed and not waiting on top of it.
  router.back();
  await screen.findByText('Offices');
  expect(screen.queryByText('Next')).toBeNull();
});
