/*
 * Drives the point editor through its screens against simulated servers, in two modes. In cloud
 * one request carries the whole list and a success closes the editor; in locale a point goes to
 * the robot by itself and the editor stays open. Tests tap buttons by their labels, change points
 * directly through sceneManager, and then look at the requests in sim.received or at the data in
 * sim.world. Scene and stores are shared with the app, so tests wait for the map to be there
 * before they go on. Answers with a times count are used up, so it matters when they are queued.
 */
import { act, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import type { CloudMapPointRequest } from '@/api/map';
import { createHand } from '@/dev/hand';
import { pathname, press } from '@/jest/open-app';
import {
  type EditorMode,
  mapIsThere,
  openMapEditor,
  tapDeleteHandle,
} from '@/jest/open-map-editor';
import { launchSimulators } from '@/simulator/in-test';
import { pointRecord } from '@/simulator/point-record';
import type { MapPoint } from '@/simulator/world/points';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { useEditStatusStore, usePointStore } from '@/src/skiav1/scene/stores';
import { MapScene } from '@/src/skiav1/view/MapScene';
import { useRobotStore } from '@/stores';
import { useAppLoadingStore } from '@/stores/feedback/loading';
import { useLocaleRobotStore } from '@/stores/locale';

const sim = launchSimulators();
const POINTS = 'Point Position';

beforeEach(() => {
  jest.spyOn(console, 'warn').mockImplementation();
});

async function open(mode: EditorMode) {
  await openMapEditor(sim, mode, POINTS);
  await mapIsThere();
  // What the opening has requested is forgotten, so that counts such as savedOnce begin with the
  // test's own requests.
  sim.received.clear();
}

/** Opens the editor anew, with other answers. */
async function openAgain(mode: EditorMode, ...answers: Parameters<typeof sim.answer>[0][]) {
  // This first opening only serves to get to the map page, whose own load must be over before the
  // answers are queued.
  await open(mode);
  await press('Back');
  await waitFor(() => expect(pathname()).toMatch(/map-page$/));
  // The map page loads its points, too.
  await sim.received.until(({ path }) => /map(P|\/p)oint/.test(path));
  await mapIsThere();
  // Queued any earlier, an answer with times: 1 could be used up by the map page's request for the
  // same list.
  for (const answer of answers) sim.answer(answer);
  await press(POINTS);
  await waitFor(() => expect(pathname()).toMatch(/point-edit$/));
}

/**
 * Looks in the scene anew with each call, so that inside waitFor it gives undefined as soon as the
 * point has gone.
 */
const pointOf = (id: string) => sceneManager.businessPoints.find(({ pointId }) => pointId === id);
const select = (id: string | null) => sceneManager.selectBusinessPoint(id);
/**
 * Fits points whose elevators are checkboxes, as lift points have; without a checkbox on the
 * screen findAllByRole rejects.
 */
const choose = async (id: string) => {
  select(id);
  await screen.findAllByRole('checkbox');
};
const selectedType = () => pointOf(sceneManager.selectedPointId ?? '')?.pointType;
const isEdited = () => useEditStatusStore.getState().pointEdited;
const text = (words: string | RegExp) => screen.findByText(words);

/**
 * Takes in both /map/mapPoint and /map/point, while the $ keeps /map/points out. It counts from
 * the last sim.received.clear().
 */
const saved = () =>
  sim.received.all.filter(
    ({ method, path }) => method === 'POST' && /^\/map\/(mapP|p)oint$/.test(path),
  );
/**
 * Passes at exactly one save, so a test that uses it for a further save has to clear sim.received
 * in between.
 */
const savedOnce = async () => {
  await waitFor(() => expect(saved()).toHaveLength(1));
  return saved()[0]!;
};

/**
 * Places in requests are scene units divided by ten, with y turned round: x 30, y 40 in the scene
 * becomes at(3, -4).
 */
const at = (x: number, y: number, z = 0) => ({ x, y, z });
/**
 * A turn about z, whose quaternion holds half the heading: Math.PI / 2 gives about 0.707 for both
 * z and w, heading 0 gives z 0 and w 1. A scene angle of -1 is sent as heading 1.
 */
const facing = (heading: number) => ({
  x: 0,
  y: 0,
  z: expect.closeTo(Math.sin(heading / 2)),
  w: expect.closeTo(Math.cos(heading / 2)),
});

test('cloud: one request takes the place of the whole list, and closes the editor', async () => {
  const path = '/map/mapPoint';
  const records = sim.world.points
    .filter(({ mapId }) => mapId === '11')
    .map((point) => ({ ...pointRecord(point), elevatorIds: point.elevatorIds }));
  const broken = { ...records[0]!, pointId: '809', position: { x: 1 }, elevatorIds: [] };
  // The app knows neither kind.
  const unknown = [null, 4096].map((pointType, i) => ({
    ...records[0]!,
    pointId: `${810 + i}`,
    pointType,
  }));
  // A type that comes as text is still drawn, and goes back as the same text in the request.
  records[1] = { ...records[1]!, pointType: '128' as never };
  await openAgain(
    'cloud',
    { path, method: 'GET', code: 200, data: [...records, broken, ...unknown] },
    { path, method: 'POST', code: 200, message: 'Stored' },
  );
  // The broken record and the two of unknown kinds are not drawn, yet they have to turn up in the
  // request, which stands for the whole list.
  await waitFor(() => expect(sceneManager.businessPoints).toHaveLength(4));
  await mapIsThere();

  // In the request this becomes x 10, y 2 and heading 1; z is expected to stay 2.5, as the update
  // doesn't touch it.
  sceneManager.updateBusinessPoint('802', { x: 100, y: -20, angle: -1 });
  for (const id of ['803', '804']) {
    select(id);
    tapDeleteHandle(id);
    await text(/^Delete "Lift/);
    await press('Confirm');
    await waitFor(() => expect(pointOf(id)).toBeUndefined());
  }
  // A new point that is deleted before the save leaves nothing behind: the one entry without an id
  // below is the entryway of type 512.
  await press('Lift Point');
  await press('Lift A', 'checkbox');
  tapDeleteHandle(sceneManager.selectedPointId!);
  await press('Confirm');
  await press('Lift Entryway');
  // Radios hold a single choice, so Lift A replaces Lift B and elevatorIds ends as E1 alone.
  await press('Lift B', 'radio');
  await press('Lift A', 'radio');
  sceneManager.updateBusinessPoint(sceneManager.selectedPointId!, { x: 30, y: 40, angle: 0 });
  // The map is still edited for the robot that was there first.
  useRobotStore.getState().SET_ROBOT_INFO({ id: '102' });
  await press('Save');

  const of = { robotId: '101', mapId: '11', deleted: false };
  const { json } = await savedOnce();
  const wait = { pointId: '803', pointName: 'wait elevator', pointType: 256 };
  const ride = { pointId: '804', pointName: 'ride elevator', pointType: 512 };
  // The order counts: first the points that stay, with the ones not drawn as they came, then the
  // new one with an empty id, then the deleted ones with their old data.
  expect(json).toEqual([
    {
      ...of,
      pointId: '801',
      pointName: 'charging',
      pointType: 16,
      elevatorIds: [],
      position: at(-8, -4.5),
      orientation: facing(0),
    },
    {
      ...of,
      pointId: '802',
      pointName: 'water supply',
      pointType: '128',
      elevatorIds: [],
      position: at(10, 2, 2.5),
      orientation: facing(1),
    },
    {
      ...of,
      pointId: '809',
      pointName: 'charging',
      pointType: 16,
      elevatorIds: [],
      position: { x: 1 },
      orientation: facing(0),
    },
    ...unknown.map(({ robotId: _, ...point }) => ({ ...of, ...point })),
    {
      ...of,
      pointId: '',
      pointName: '',
      pointType: 512,
      elevatorIds: ['E1'],
      position: at(3, -4),
      orientation: facing(0),
    },
    {
      ...of,
      ...wait,
      elevatorIds: ['E1', 'E2'],
      deleted: true,
      position: at(-6.2, 9.5),
      orientation: facing(Math.PI / 2),
    },
    {
      ...of,
      ...ride,
      elevatorIds: ['E1'],
      deleted: true,
      position: at(-3.5, 10),
      orientation: facing(0),
    },
  ]);
  await text('Stored');
  await waitFor(() => expect(pathname()).toBe('/map-page'));
  expect(screen.queryByText('Confirm & Leave')).toBeNull();
});

test('cloud: what a colleague has saved meanwhile outlasts the save', async () => {
  await open('cloud');
  // He has moved the charging point and a lift, and has placed the water point anew.
  const [pile, water, lift, ...others] = sim.world.points as [MapPoint, MapPoint, MapPoint];
  // Put straight into the server's world after the editor has loaded its list, so the scene still
  // shows the old places.
  sim.world.points = [
    { ...pile, x: 1 },
    { ...water, id: '809', x: 2 },
    { ...lift, x: 3 },
    ...others,
  ];
  await choose('803');
  await press('Lift B', 'checkbox');
  // A map has only one.
  sceneManager.updateBusinessPoint('802', { x: 40 });
  await press('Save');
  await waitFor(() => expect(pathname()).toBe('/map-page'));
  const stored = sim.world.points.filter(({ mapId, type }) => mapId === '11' && type !== 64);
  // Only what was edited here goes over his changes: 801 keeps his x 1, the move of the old water
  // point lands on 809 as 40 / 10 = 4, and 803 has his x 3 with the E1 left by the tap.
  expect(stored.map(({ id, x, elevatorIds }) => [id, x, ...elevatorIds])).toEqual([
    ['801', 1],
    ['809', 4],
    ['803', 3, 'E1'],
    ['804', -3.5, 'E1'],
  ]);
});

test('cloud: a refused save keeps all; one that ends later closes its own editor alone', async () => {
  const path = '/map/mapPoint';
  await open('cloud');
  await press('Lift Entryway');
  // The app itself refuses an entryway without an elevator and sends nothing, which is why the
  // count of saves further down is 1 and not 2.
  await press('Save');
  await text('Please select an elevator before saving.');
  await press('Lift A', 'radio');
  select(null);
  sim.answer({ path, method: 'POST', code: 400, message: 'Not now', times: 1 });
  await press('Save');
  await text('Not now');
  await mapIsThere();
  expect([pathname(), isEdited(), saved().length]).toEqual(['/map-page/point-edit', true, 1]);

  // A page covers the editor when the answer comes.
  sim.answer({ path, method: 'POST', delay: 300, times: 1 });
  // However often the server says so, not all points are gone.
  sim.answer({ path, method: 'GET', code: 200, data: null, times: 2 });
  // The delay of 300 ms leaves room to open another page before the answer comes.
  await press('Save');
  await text('Loading...');
  router.push('/setting');
  await text('Success');
  // The editor now lies under /setting and must not take that page away; going back then ends on
  // the map page, as the editor has closed.
  expect([pathname(), saved().length]).toEqual(['/setting', 2]);
  router.back();
  await waitFor(() => expect(pathname()).toBe('/map-page'));
  // The two are 804 and the new entryway: the null list has cost no point, and the second try has
  // doubled none.
  expect(sim.world.points.filter(({ mapId, type }) => mapId === '11' && type === 512)).toHaveLength(
    2,
  );

  // Nobody leaves meanwhile, not by a browser's own button either, which lies above the cover.
  await press(POINTS);
  await waitFor(() => expect(pathname()).toBe('/map-page/point-edit'));
  await mapIsThere();
  sceneManager.updateBusinessPoint('802', { x: 0 });
  sim.answer({ path, method: 'POST', delay: 500, message: 'Late', code: 200, times: 1 });
  await press('Save');
  // Going back before the save is under way would meet the ordinary question about unsaved edits
  // instead.
  await waitFor(() => expect(useAppLoadingStore.getState().visible).toBe(true));
  await act(async () => router.back());
  // The cover can hide what lies below it from ordinary queries, so hidden elements are searched
  // as well.
  expect(screen.queryByText('Confirm & Leave', { includeHiddenElements: true })).toBeNull();
  expect(pathname()).toBe('/map-page/point-edit');
  await text('Late');
  await waitFor(() => expect(pathname()).toBe('/map-page'));
});

test('cloud: new points whose answer was lost keep the ids that they have got', async () => {
  await open('cloud');
  const place = async (name: string) => {
    await press(name);
    await press('Lift A', name === 'Lift Point' ? 'checkbox' : 'radio');
    const id = sceneManager.selectedPointId!;
    select(null);
    return id;
  };
  // One lies on the other.
  const [kept, deleted] = [await place('Lift Entryway'), await place('Lift Point')];
  // The server stores both points but the app hears nothing: there they are 809 and 810, while the
  // scene still has its own ids for them.
  sim.answer({ path: '/map/mapPoint', method: 'POST', drop: 'answer', times: 1 });
  await press('Save');
  await press('Confirm');
  await mapIsThere();
  // Moved after the lost answer, the point no longer lies where 809 was stored, and must be
  // matched to it all the same.
  sceneManager.updateBusinessPoint(kept, { x: 30 });
  select(deleted);
  tapDeleteHandle(deleted);
  await press('Confirm');
  await waitFor(() => expect(pointOf(deleted)).toBeUndefined());
  // A refusal in between must not make the app forget the ids it has found: the third request has
  // to repeat the second.
  sim.answer({ path: '/map/mapPoint', method: 'POST', code: 400, message: 'Not now', times: 1 });
  await press('Save');
  await text('Not now');
  await mapIsThere();
  await press('Save');
  await waitFor(() => expect(pathname()).toBe('/map-page'));
  // The first four entries are the points that the map had before, which this test leaves alone.
  const sent = saved().map(({ json }) =>
    json.slice(4).map((point: CloudMapPointRequest) => [point.pointId, point.deleted]),
  );
  const known = [
    ['809', false],
    ['810', true],
  ];
  expect(sent).toEqual([
    [
      ['', false],
      ['', false],
    ],
    known,
    known,
  ]);
});

test('cloud: a point whose answer was lost is deleted alone, not the next one of its kind', async () => {
  await open('cloud');
  const remove = async () => {
    // Found by its kind, since the id differs: first the stored water point, later the one placed
    // in its stead.
    const { pointId } = sceneManager.businessPoints.find(({ pointType }) => pointType === 128)!;
    select(pointId);
    tapDeleteHandle(pointId);
    await press('Confirm');
    await waitFor(() => expect(pointOf(pointId)).toBeUndefined());
  };
  await remove();
  await press('Water point');
  // From here the server holds a water point whose id the app was never told.
  sim.answer({ path: '/map/mapPoint', method: 'POST', drop: 'answer', times: 1 });
  await press('Save');
  await press('Confirm');
  await mapIsThere();
  // This deletes the point just placed; the next one of the same kind must inherit neither its id
  // nor its deletion.
  await remove();
  await press('Water point');
  sceneManager.updateBusinessPoint(sceneManager.selectedPointId!, { x: 30 });
  await press('Save');
  await waitFor(() => expect(pathname()).toBe('/map-page'));
  const stored = sim.world.points.filter(({ mapId, type }) => mapId === '11' && type === 128);
  // toMatchObject compares the length of a list too, so exactly one water point may be left, at 30
  // / 10 = 3.
  expect(stored).toMatchObject([{ x: 3 }]);
});

test.each<[EditorMode, string, string]>([
  ['cloud', '/map/mapPoint', 'Save'],
  ['locale', '/map/points', 'Water point'],
])('%s: a list that did not come is loaded again by the next tap', async (mode, path, button) => {
  // Good for one GET each: one load fails, another takes 500 ms so that the cover can be seen.
  const list = { path, method: 'GET', times: 1 };
  await openAgain(mode, { ...list, delay: 500 }, { ...list, drop: true });
  await press('Confirm');
  await mapIsThere();
  // What is left of a former list can't be edited.
  expect(sceneManager.mode).toBe('navigate');
  // The tap is spent on loading: Save sends nothing and Water point adds nothing, hence four
  // points and no saves.
  await press(button);
  await text('Failed to get data');
  // Until it is there, the map is covered.
  await text('Loading...');
  await waitFor(() => expect(sceneManager.businessPoints).toHaveLength(4));
  expect(saved()).toEqual([]);
});

test('cloud: what was deleted belongs to one list', async () => {
  await open('cloud');
  await choose('803');
  await press('Lift A', 'checkbox');
  await waitFor(() => expect(isEdited()).toBe(true));
  // This deletion is not saved, so the server still has 803 and the editor alone knows of it.
  tapDeleteHandle('803');
  await press('Confirm');
  await waitFor(() => expect(pointOf('803')).toBeUndefined());
  // Another map takes the scene.
  router.push('/map-page');
  await waitFor(() => expect(pointOf('803')).toBeDefined());
  sim.received.clear();
  router.back();
  await sim.received.until(({ path }) => path === '/map/mapPoint');
  await mapIsThere();
  const deleted = async () =>
    (await savedOnce()).json.map((point: { deleted: boolean }) => point.deleted);
  // A refusal keeps the editor open for the second half of the test.
  sim.answer({ path: '/map/mapPoint', method: 'POST', code: 400, message: 'Not now', times: 1 });
  await press('Save');
  await text('Not now');
  await mapIsThere();
  // Four times false: 803 is back, and its deletion doesn't carry over to the newly loaded list.
  expect(await deleted()).toEqual([false, false, false, false]);

  sim.received.clear();
  tapDeleteHandle('804');
  await press('Confirm');
  await waitFor(() => expect(pointOf('804')).toBeUndefined());
  await press('Save');
  // Deleted points go last in the request, so the true at the end is 804.
  expect(await deleted()).toEqual([false, false, false, true]);
});

test.each<[EditorMode, string]>([
  ['cloud', 'Save'],
  ['locale', 'Done'],
  ['locale', 'Cancel'],
])('%s: "%s" waits for the finger that still drags the point', async (mode, button) => {
  await open(mode);
  select('802');
  await screen.findByText('Set current location');
  const map = screen.UNSAFE_getAllByType(MapScene).at(-1)!;
  // Looked up for each touch, since a new render may bring another gesture object.
  const findGesture = () => map.findAll(({ props }) => props.gesture)[0]!.props.gesture;
  const hand = createHand(() => findGesture().toGestureArray());
  const point = pointOf('802')!;
  // Turns scene units into screen units: with a translateX of 50 and a scale of 2, the point's x
  // of 138 would lie at 50 + 276 = 326.
  const { translateX, translateY, scale } = sceneManager.getSceneTransform();
  const [x, y] = [translateX + point.x * scale, translateY + point.y * scale];
  await hand.press(x, y);
  // Times scale, so that the point moves by 20 scene units at whatever zoom.
  await hand.move(x + 20 * scale, y);
  await press(button);
  await hand.move(x + 40 * scale, y);
  // The button was tapped with the finger still down; a request at this moment would lack the end
  // of the drag.
  expect(saved()).toEqual([]);
  await hand.lift();
  // It asks only about what has changed.
  if (button === 'Cancel') return void (await text(/^Current point changes/));
  const { json } = await savedOnce();
  // Cloud sends a list and locale a single point; flat makes a list of either.
  const sent = [json].flat().find(({ pointId }: { pointId: string }) => pointId === '802');
  // 138 + 40 = 178 in the scene, so 17.8 is sent, including the part dragged after the tap.
  expect(sent.position.x).toBeCloseTo((point.x + 40) / 10);
  await text('Success');
  if (mode === 'cloud') await waitFor(() => expect(pathname()).toBe('/map-page'));
});

test.each<EditorMode>(['cloud', 'locale'])('%s: some points stand alone on a map', async (mode) => {
  await open(mode);
  // In cloud a tap may go on to another point, or to none, in the middle of an edit; in locale it
  // may not.
  expect(sceneManager.interactionConfig).toMatchObject({
    allowSwitchPointSelectionInEdit: mode === 'cloud',
    clearPointSelectionOnBlankTapInEdit: mode === 'cloud',
  });
  await press('Water point');
  await text(/^A map can have only one water/);
  // Server and scene are both emptied, so that no saved point stands in the way of the taps below.
  sim.world.points = [];
  sceneManager.setBusinessPoints([]);
  await press('Water point');
  await waitFor(() => expect(selectedType()).toBe(128));
  await press('Water point');
  select(null);
  await press('Water point');
  await waitFor(() => expect(sceneManager.businessPoints).toHaveLength(2));

  // Nobody can remove a charging point, not even one that isn't saved yet.
  useRobotStore.getState().SET_ROBOT_INFO({ id: '101' });
  // With flag 0 the robot can't detect its pile, so the tap places the charging point without
  // asking for a detection.
  useLocaleRobotStore.getState().updateRobotRealtime({ featureFlag: 0 });
  select(null);
  sceneManager.clearEditStatus('point');
  await press('Charging point');
  await waitFor(() => expect(selectedType()).toBe(16));
  select(null);
  await press('Charging point');
  await text(/^A map can have only one charging point. Move/);
  expect(sceneManager.businessPoints).toHaveLength(3);
});

test('cloud: a point comes where the robot is, the charging point where it has found its pile', async () => {
  await open('cloud');
  // Without a point there is nothing to set.
  const locate = () => screen.getByRole('button', { name: 'Set current location' });
  expect(locate()).toBeDisabled();
  select('802');
  await waitFor(() => expect(locate()).toBeEnabled());
  await press('Set current location');
  await text(/^The robot has not been located/);
  expect(pointOf('802')!.x).toBe(138);
  const pose = { x: 7, y: 8, angle: 1 };
  // A pose is in scene units already, so the point takes over its numbers unchanged.
  useRobotStore.getState().updateRobotMotion({ serial: 'S1', pose });
  // It may be on another map.
  useRobotStore.getState().SET_ROBOT_MAP_ID('12');
  await press('Set current location');
  expect(pointOf('802')!.x).toBe(138);
  useRobotStore.getState().SET_ROBOT_MAP_ID('11');
  await press('Set current location');
  expect(pointOf('802')).toMatchObject(pose);

  await press('Charging point');
  await text(/^Please move the robot/);
  await press('Confirm');
  await waitFor(() => expect(selectedType()).toBe(16));
  // The robot finds its pile at -8.25, -4.5, where 801 was stored at -8, -4.5; times ten and with
  // y turned round that is -82.5, 45.
  expect(pointOf('801')).toMatchObject({ x: -82.5, y: 45 });
  await mapIsThere();
  // Nobody else says where it stands, also when a colleague has taken the robot.
  const robot = useRobotStore.getState().robotInfo;
  useRobotStore.getState().loseRobot();
  await waitFor(() => expect(locate()).toBeDisabled());
  expect(usePointStore.getState().supportedFeatures.chargePileDetectSupport).toBe(true);
  useRobotStore.getState().SET_ROBOT_INFO(robot);

  // Away from its pile the robot finds none, and the attempt ends in a message.
  sim.world.robots[0]!.driven = 20;
  await press('Charging point');
  await press('Confirm');
  await text(/does not see/);
});

test('locale: each point is stored at once, with its elevators', async () => {
  await open('locale');
  await press('Lift Point');
  await press('Done');
  await text('Please select an elevator before saving.');
  // The order of the taps is kept: B before A is sent as E2, E1.
  for (const lift of ['Lift B', 'Lift A']) await press(lift, 'checkbox');
  // Located, but its place has not been told yet.
  useLocaleRobotStore.getState().updateRobotRealtime({ localization: true });
  const { x, y } = pointOf(sceneManager.selectedPointId!)!;
  await press('Set current location');
  await text(/^The robot has not been located/);
  expect(pointOf(sceneManager.selectedPointId!)).toMatchObject({ x, y });
  const pose = { x: 7, y: 8, angle: 1 };
  // The reverse case: a pose without localization isn't used either. The check after the change to
  // map 12 covers both taps.
  useLocaleRobotStore.getState().updateRobotRealtime({ localization: false, pose });
  await press('Set current location');
  useLocaleRobotStore.getState().updateRobotRealtime({ localization: true });
  useLocaleRobotStore.getState().setRobotBaseInfo({ robotMapId: '12' });
  await press('Set current location');
  expect(pointOf(sceneManager.selectedPointId!)).not.toMatchObject(pose);
  // Located, with a pose and on the edited map: with all three together the point moves.
  useLocaleRobotStore.getState().setRobotBaseInfo({ robotMapId: '11' });
  await press('Set current location');
  expect(pointOf(sceneManager.selectedPointId!)).toMatchObject(pose);
  sceneManager.updateBusinessPoint(sceneManager.selectedPointId!, { x: 30, y: 40, angle: 0 });
  sim.answer({ path: '/map/mapPoint', method: 'POST', code: 400, message: 'Not now', times: 1 });
  await press('Done');
  await text('Not now');
  await press('Confirm');
  await mapIsThere();
  sim.received.clear();
  // The refused point is still selected with its edits, so Done can simply be tapped again.
  await press('Done');
  const { json, path } = await savedOnce();
  expect([path, json]).toEqual([
    '/map/mapPoint',
    {
      mapId: '11',
      pointId: '',
      pointName: '',
      pointType: 256,
      elevatorIds: ['E2', 'E1'],
      position: at(3, -4),
      orientation: facing(0),
    },
  ]);
  await waitFor(() => expect(pointOf('809')).toBeDefined());
  await mapIsThere();
  expect([sceneManager.selectedPointId, isEdited()]).toEqual([null, false]);
  const loads = ['/map/points', '/map/shapes', '/files/map/11.png'];
  // After the save the points and shapes are loaded again, but not the picture of the map.
  expect(loads.map((load) => sim.received.find(load).length)).toEqual([1, 1, 0]);

  // What the robot has got does not stay as a new point, even when its list does not come.
  sim.received.clear();
  sim.answer({ path: '/map/points', code: 400, message: 'No list', times: 1 });
  await press('Lift Entryway');
  await press('Lift A', 'radio');
  await press('Done');
  await press('Confirm');
  await mapIsThere();
  // The five are the first four and 809: the entryway was sent once, has left the scene, and
  // nothing counts as edited.
  expect([sceneManager.businessPoints.length, isEdited(), saved().length]).toEqual([5, false, 1]);
});

test('locale: a point whose answer was lost is not stored a second time', async () => {
  await open('locale');
  await press('Lift Entryway');
  await press('Lift A', 'radio');
  sim.answer({ path: '/map/mapPoint', method: 'POST', drop: 'answer', times: 1 });
  await press('Done');
  await press('Confirm');
  await mapIsThere();
  const data = [{ pointId: '900' }, pointRecord(sim.world.points.find(({ id }) => id === '809')!)];
  // Before a second try the app looks at the robot's list; this one has the lost point as 809, so
  // Done need not store it again.
  sim.answer({ path: '/map/points', code: 200, data, times: 1 });
  await press('Done');
  await waitFor(() => expect(pointOf('809')).toBeDefined());
  expect(sceneManager.businessPoints).toHaveLength(5);
  // Some robots insist on the types.
  const lists = sim.received.find('/map/points');
  expect(lists.map(({ query }) => query.pointTypes)).toEqual(Array(2).fill(expect.any(String)));

  // Nor does it stay there when the user deletes it.
  await mapIsThere();
  await press('Lift Entryway');
  await press('Lift A', 'radio');
  sceneManager.updateBusinessPoint(sceneManager.selectedPointId!, { x: 30, y: 40 });
  sim.answer({ path: '/map/mapPoint', method: 'POST', drop: 'answer', times: 1 });
  await press('Done');
  await press('Confirm');
  await mapIsThere();
  // The robot has the point although the app heard nothing, so deleting what looks like a new one
  // must reach the robot too.
  expect(sim.world.points.some(({ id }) => id === '810')).toBe(true);
  tapDeleteHandle(sceneManager.selectedPointId!);
  await press('Confirm');
  await text('Success');
  expect(sim.world.points.some(({ id }) => id === '810')).toBe(false);
});

test('locale: the charging point is stored where the robot has found its pile', async () => {
  await open('locale');
  await press('Charging point');
  sim.world.robots[0]!.driven = 20;
  // Zeros alone make no direction, so this counts as no pile, just like null and an empty object.
  const nowhere = { position: at(0, 0), orientation: { ...at(0, 0), w: 0 } };
  for (const data of [null, {}, nowhere]) {
    sim.answer({ path: '/map/chargePileDetect', code: 200, data, times: 1 });
    await press('Done');
    await press('Confirm');
    await text(/^Charging station is not detected/);
    await mapIsThere();
    // Waits until the message has gone, or the next round could pass on the old one.
    await waitFor(() => expect(screen.queryByText(/^Charging station is not/)).toBeNull());
  }
  expect(saved()).toEqual([]);
  sim.world.robots[0]!.driven = 0;
  await press('Done');
  await press('Confirm');
  const { json, path } = await savedOnce();
  // The charging point goes to /map/point without elevatorIds, while the lift point above went to
  // /map/mapPoint with them. Its place is the detected -8.25, not the stored -8.
  expect([path, json]).toEqual([
    '/map/point',
    {
      mapId: '11',
      pointId: '801',
      pointName: 'charging',
      pointType: 16,
      position: at(-8.25, -4.5),
      orientation: facing(0),
    },
  ]);
  await text('Success');
  await mapIsThere();

  // One that finds none lets it be moved by hand.
  expect(usePointStore.getState().supportedFeatures.chargePileDetectSupport).toBe(true);
  sim.received.clear();
  useLocaleRobotStore.getState().updateRobotRealtime({ featureFlag: 0 });
  // The flag has to reach the point store first; until then the charging point still counts as one
  // to be detected.
  await waitFor(() =>
    expect(usePointStore.getState().supportedFeatures.chargePileDetectSupport).toBe(false),
  );
  select('801');
  sceneManager.updateBusinessPoint('801', { x: 30, y: 40 });
  await press('Done');
  // This time Done asks nothing, and the place set by hand is sent as it is.
  expect((await savedOnce()).json.position).toEqual(at(3, -4));
});

test('locale: the elevators of a point are read first, and outlast a cancelled edit', async () => {
  const path = '/map/mapPoint';
  const chosen = () =>
    screen.getAllByRole('checkbox').map((chip) => chip.props.accessibilityState.checked);
  await open('locale');
  sim.answer({ path, method: 'GET', code: 400, message: 'Busy', times: 1 });
  select('803');
  await press('Confirm');
  await press('Lift A', 'checkbox');
  // A save would replace elevators that have not been read yet, so Done stays disabled until a
  // read succeeds.
  expect(screen.getByRole('button', { name: 'Done' })).toBeDisabled();
  await press('Cancel');
  await waitFor(() => expect(sceneManager.selectedPointId).toBeNull());
  expect(saved()).toEqual([]);

  select('803');
  await waitFor(() => expect(chosen()).toEqual([true, true, false]));
  await press('Lift A', 'checkbox');
  // Unlike in cloud, a changed elevator alone doesn't set pointEdited here; the move to x 0 does,
  // and so Cancel asks.
  expect(isEdited()).toBe(false);
  sceneManager.updateBusinessPoint('803', { x: 0 });
  await press('Cancel');
  await text(/^Current point changes/);
  await press('Confirm');
  await waitFor(() => expect(pointOf('803')?.x).toBe(-62));
  await mapIsThere();
  select('803');
  // Cancel has put x back to -62 but not the tick: Lift A stays off, and Done sends E2 alone.
  await waitFor(() => expect(chosen()).toEqual([false, true, false]));
  await press('Done');
  expect((await savedOnce()).json.elevatorIds).toEqual(['E2']);
});

test('locale: a lift stays where a colleague has moved it, whoever looks at it or chooses its elevators', async () => {
  await open('locale');
  const lift = sim.world.points.find(({ id }) => id === '803')!;
  // Changed on the robot after the list was loaded, so the scene still has the old place.
  lift.x = 1;
  await choose('803');
  await press('Done');
  await waitFor(() => expect(sceneManager.selectedPointId).toBeNull());
  await mapIsThere();
  // Looking is no edit: a save here would put the old place back.
  expect(saved()).toEqual([]);

  lift.x = 2;
  await choose('803');
  await press('Lift A', 'checkbox');
  // A list that comes as null once must not let the old place through: x still has to be sent as
  // 2.
  sim.answer({ path: '/map/points', code: 200, data: null, times: 1 });
  await press('Done');
  expect((await savedOnce()).json).toMatchObject({ position: { x: 2 }, elevatorIds: ['E2'] });
});

test('locale: a point is deleted on the robot at once, a new one without a word', async () => {
  await open('locale');
  await press('Lift Point');
  tapDeleteHandle(sceneManager.selectedPointId!);
  await press('Confirm');
  await waitFor(() => expect(sceneManager.businessPoints).toHaveLength(4));
  // The robot never had this point, so no request goes to /map/point.
  expect([sim.received.find('/map/point').length, isEdited()]).toEqual([0, true]);
  sceneManager.clearEditStatus('point');

  select('802');
  sim.answer({ path: '/map/point', code: 400, message: 'Not now', times: 1 });
  // The same point twice: the first round is refused, so it has to be there still for the second.
  for (const end of ['Not now', 'Success']) {
    tapDeleteHandle('802');
    await text('Delete "Water point"?');
    await press('Confirm');
    await text(end);
    if (end === 'Not now') await press('Confirm');
    await mapIsThere();
  }
  expect([pointOf('802'), isEdited()]).toEqual([undefined, false]);
  expect(sim.world.points.some(({ id }) => id === '802')).toBe(false);

  // The robot deletes 803 but its answer is lost; the app reports a failure, yet the point must
  // leave the scene.
  sim.answer({ path: '/map/point', drop: 'answer', times: 1 });
  select('803');
  tapDeleteHandle('803');
  await press('Confirm');
  await text(/^Network connection failed/);
  await waitFor(() => expect(pointOf('803')).toBeUndefined());
  await press('Confirm');
  await mapIsThere();
  // Leads out without a question, as the deletions have left nothing marked as edited.
  await press('Back');
  await waitFor(() => expect(pathname()).toBe('/pages-locale/map-page'));
});
