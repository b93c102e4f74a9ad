/*
 * Drives the zone editor of the map in its two modes against simulated servers. In cloud mode the
 * edits gather in the scene and go out together on Save; in locale mode a changed or deleted zone
 * goes to the robot at once. Buttons are pressed as a user would, while the canvas is reached
 * through `sceneManager`. The results are read in three places: the graphics of the scene, the
 * requests in `sim.received` and the stored zones in `sim.world`. `open` comes first, as it waits
 * for the map and clears the requests made until then.
 */
import { act, screen, waitFor } from '@testing-library/react-native';
import { store } from 'expo-router/build/global-state/router-store';
import { runOnUIAsync } from 'react-native-worklets';
import { getMapShapeApi, type ZoneSaveItem } from '@/api/map';
import { pathname, press } from '@/jest/open-app';
import { driveHome, type EditorMode, mapIsThere, openMapEditor } from '@/jest/open-map-editor';
import { launchSimulators } from '@/simulator/in-test';
import type { BackendPosition } from '@/src/skiav1/converters/types';
import { SHAPE_STYLE_EDIT } from '@/src/skiav1/graphics/styles';
import type { RectGraphic } from '@/src/skiav1/graphics/types';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { useEditStatusStore } from '@/src/skiav1/scene/stores';

const sim = launchSimulators();

beforeEach(() => {
  jest.spyOn(console, 'warn').mockImplementation();
});

const modes = ['cloud', 'locale'] as const;

async function open(mode: EditorMode) {
  await openMapEditor(sim, mode, 'Advanced mapping');
  await mapIsThere();
  sim.received.clear();
}

/** Takes a zone in hand, or adds corners to the one that is. Scene units. */
const tapMap = (target: string | [x: number, y: number][]) =>
  act(async () => {
    if (typeof target === 'string') sceneManager.setSelectedId(target);
    else for (const [x, y] of target) sceneManager.addPointToDrawing({ x, y });
  });

async function drawLine() {
  await press('Forbid');
  await press('Line');
  await tapMap([
    [10, -20],
    [30, -20],
  ]);
}

/**
 * What `drawLine` draws, in the server's units: a tenth of the scene's, with y turned over, so
 * (10, -20) becomes (1, 2).
 */
const LINE = [
  { x: 1, y: 2, z: 0 },
  { x: 3, y: 2, z: 0 },
];

const ids = () => sceneManager.graphics.map(({ id }) => id);
/**
 * Undefined once no zone is selected, which the tests take as the end of an edit.
 */
const inHand = () => sceneManager.graphics.find(({ id }) => id === sceneManager.selectedId);
/**
 * The cloud mode reads its zones from the same path, hence the look at the method.
 */
const saves = () => sim.received.find('/map/shape').filter(({ method }) => method === 'POST');
const isBack = () => waitFor(() => expect(pathname()).toMatch(/\/map-page$/));

test('cloud: one request holds all zones of the map, and closes the editor', async () => {
  await open('cloud');
  // A zone is not to lie on one of them unseen.
  await waitFor(() => expect(sceneManager.businessPoints).not.toEqual([]));
  // The editor is left and opened again further down, so that it starts from the list put together
  // here.
  await press('Back');
  await isBack();
  // What the map can't show, or not as it is, outlasts the save all the same.
  const [desk, ramp, front, door] = (await getMapShapeApi({ mapId: '11' })).data;
  // Four corners as x, y and z in a row, sent below as one string. They must come back from the
  // editor unrounded and in the same order.
  const turned = [0.13, 0.17, 0.5, 1.93, 1.38, 0.5, 1.57, 2.15, 0.5, 0.01, 0.49, 0.5];
  const list = [
    { ...desk, points: LINE },
    ramp,
    { ...front, point_type: 9 },
    { ...door, points: turned.join() },
  ];
  sim.answer({ path: '/map/shape', method: 'GET', code: 200, data: list });
  await press('Advanced mapping');
  // The desk, 701, has only two points now and is missing from the scene, yet the save below must
  // still send it.
  await waitFor(() => expect(ids()).toEqual(['702', '703', '704']));
  await mapIsThere();

  await drawLine();
  await press('Save');
  await press('Done');
  await waitFor(() => expect(inHand()).toBeUndefined());
  expect(sceneManager.graphics.at(-1)?.style).toEqual(SHAPE_STYLE_EDIT[1]);
  await press('Automatic gate');
  // Three zones, the line and the gate make five. The first round deletes the gate, which is still
  // in hand, and the second takes 702, so four and then three are left.
  for (const [zone, left] of [[undefined, 4] as const, ['702', 3] as const]) {
    if (zone) await tapMap(zone);
    await press('Delete');
    await press('Confirm');
    await waitFor(() => expect(ids()).toHaveLength(left));
  }
  // Neither the Save pressed with the line still in hand nor the deletions have sent anything.
  expect(saves()).toHaveLength(0);

  await press('Save');
  await isBack();
  expect(saves()).toHaveLength(1);
  const body: ZoneSaveItem[] = saves()[0]!.json;
  // Kept zones come first, then the new line with an empty id, then the deleted zone with its
  // flag. The gate that was drawn and deleted again does not appear.
  expect(body.map(({ shapeId, toDelete }) => [shapeId, toDelete])).toEqual([
    ['701', undefined],
    ['703', undefined],
    ['704', undefined],
    ['', undefined],
    ['702', true],
  ]);
  const zone = { robotId: '101', mapId: '11', shapeType: 1, points: LINE, realProductId: null };
  expect([body[1]!.shapeCategory, body[2]!.points.flatMap(Object.values)]).toEqual([9, turned]);
  expect([body[0], body[3]]).toEqual([
    { ...zone, shapeId: '701', shapeName: 'Reception desk', shapeCategory: 1 },
    { ...zone, shapeId: '', shapeName: '', shapeCategory: 4 },
  ]);
});

/**
 * Without an id all zones lose their corners, with one only that zone.
 */
const bare = <T extends { shapeId: string }>(zones: T[], id?: string) =>
  zones.map((zone) => (id && zone.shapeId !== id ? zone : { ...zone, points: null }));

// A case lists what the reads during the save get, in order: `[zones, null]` is a good first
// answer and an empty second one.
test.each<[string, (zones: { shapeId: string }[]) => unknown[]]>([
  ['nothing', () => [null]],
  ['nothing the second time', (zones) => [zones, null]],
  ['zones without corners', (zones) => [bare(zones)]],
  ['a gate without corners, twice', (zones) => [bare(zones, '704'), bare(zones, '704')]],
])(
  'cloud: what a colleague has saved meanwhile outlasts a save that reads %s',
  async (_, misread) => {
    await open('cloud');
    const saved = async () =>
      (await getMapShapeApi({ mapId: '11' })).data.map(({ lastUpdated: _, ...zone }) => zone);
    // He has moved one, deleted one, and drawn one.
    const { zones } = sim.world;
    zones.find(({ id }) => id === '703')!.corners = LINE;
    zones.push({ ...zones[0]!, id: '707', type: 4 });
    sim.world.zones = zones.filter(({ id }) => id !== '702');
    // The state with the colleague's edits, while the editor still holds the one from before them.
    const [desk, ...others] = await saved();

    await tapMap('701');
    await press('Delete');
    await press('Confirm');
    await tapMap('704');
    await press('Garage', 'radio');
    await press('Done');
    // The answer queued last is given first, hence the reverse order.
    for (const data of misread([desk!, ...others]).reverse()) {
      sim.answer({ path: '/map/shape', method: 'GET', code: 200, data, times: 1 });
    }
    await press('Save');
    await isBack();
    expect(desk!.shapeId).toBe('701');
    // The colleague's state with just the two edits made here: 701 is gone and 704 has its new
    // device. A save built from the editor's own list would bring back 702 and lose 707.
    expect(await saved()).toEqual(
      others.map((zone) => (zone.shapeId === '704' ? { ...zone, realProductId: 'G3' } : zone)),
    );
  },
);

test('locale: a gate is stored with its device, and where it was drawn in a turned view', async () => {
  await open('locale');
  // Under a turned view a rectangle that is upright on screen lies aslant on the map, so corners
  // that were not converted would show.
  sceneManager.setSceneTransform({ translateX: 200, translateY: 300, scale: 2, rotation: 0.5 });
  // Awaiting an empty job on the UI thread lets the transform arrive there before anything is
  // drawn.
  await act(() => runOnUIAsync(() => {}));
  await press('Automatic gate');
  await press('Done');
  // The first Done stores nothing, as a gate needs a device.
  await screen.findByText(/^Please select an entrance device/);
  await press('Garage', 'radio');
  const drawn = inHand() as RectGraphic;
  sceneManager.updateGraphic(drawn.id, { width: 20 });
  await press('Done');
  await waitFor(() => expect(ids()).toContain('707'));

  await mapIsThere();
  await tapMap('707');
  await press('Main door', 'radio');
  await press('Done');
  await waitFor(() => expect(saves()).toHaveLength(2));
  const [first, second] = saves().map(({ json }) => json);
  expect(first).toEqual({
    shapeId: '',
    mapId: '11',
    points: expect.anything(),
    category: 2,
    baseHeight: 0.1,
    colorIndex: '#D4B8AD',
    height: 0.4,
    shapeType: 5,
    realProductId: 'G3',
    shapeName: '',
    shapeDesc: null,
  });
  const corners = ({ points }: { points: BackendPosition[] }) =>
    points.map(({ x, y }) => `${x.toFixed(3)} ${y.toFixed(3)}`);
  // Only the device was changed, so the way from the map to the scene and back must not shift the
  // gate.
  expect(corners(second)).toEqual(corners(first));
  // Four different x values show that the gate lies aslant; an upright one would have two.
  expect(new Set(corners(first).map((corner) => corner.split(' ')[0])).size).toBe(4);
  expect(second).toMatchObject({ shapeId: '707', realProductId: 'G1' });

  // Each save is followed by one look at what the robot holds, and the map's image stays.
  const asked = () => ['/map/points', '/map/mapInfo'].map((path) => sim.received.find(path).length);
  await waitFor(() => expect(asked()).toEqual([2, 0]));
});

test('locale: a gate stays where a colleague has moved it, whoever looks at it or chooses its device', async () => {
  await open('locale');
  const gate = sim.world.zones.find(({ id }) => id === '704')!;
  const corners = gate.corners.map(({ x, y }) => ({ x: x + 1, y }));
  // Set in the robot's data only; the editor still shows the gate where it was.
  gate.corners = corners;
  await tapMap('704');
  await press('Done');
  await waitFor(() => expect(inHand()).toBeUndefined());
  await mapIsThere();
  // Done without a change sends nothing, so it can't undo the colleague's move.
  expect(saves()).toEqual([]);

  gate.corners = corners.map(({ x, y }) => ({ x: x + 1, y }));
  await tapMap('704');
  await press('Garage', 'radio');
  // One read of the robot's list comes back empty. The save must still end up with the newest
  // corners, which lie 2 from where the editor first read them, not with older ones.
  sim.answer({ path: '/map/shapes', code: 200, data: null, times: 1 });
  await press('Done');
  await waitFor(() => expect(saves()).toHaveLength(1));
  const { points, realProductId } = saves()[0]!.json;
  expect([realProductId, points[0].x]).toEqual(['G3', expect.closeTo(corners[0]!.x + 1)]);
});

test('locale: a changed zone is as the robot holds it once that is cancelled; a deleted one goes', async () => {
  await open('locale');
  await tapMap('703');
  await press('Add point');
  expect(inHand()).toMatchObject({ points: { length: 3 } });
  await press('Cancel');
  await press('Confirm');
  await waitFor(() => expect(inHand()).toBeUndefined());
  await mapIsThere();
  expect(sceneManager.graphics[2]).toMatchObject({ points: { length: 2 } });

  await tapMap('703');
  await press('Delete');
  await press('Confirm');
  await waitFor(() => expect(ids()).toEqual(['701', '702', '704']));
  expect(sim.world.zones.map(({ id }) => id)).not.toContain('703');
  // The deletion is stored at once, so no edit is left open.
  expect(useEditStatusStore.getState().shapeEdited).toBe(false);

  // Also when the robot's list does not come.
  await mapIsThere();
  // The deletion itself succeeds and only the read after it fails.
  sim.answer({ path: '/map/shapes', method: 'GET', code: 500, message: 'Busy', times: 1 });
  await tapMap('702');
  await press('Delete');
  await press('Confirm');
  await screen.findByText('Busy');
  await waitFor(() => expect(ids()).toEqual(['701', '704']));
  await press('Confirm');

  // And when nobody heard of it.
  await press('Slope');
  await mapIsThere();
  // The robot carries out the deletion and loses only the answer, so the zone must go although the
  // app reports a failed connection.
  sim.answer({ path: '/map/shapes', method: 'DELETE', drop: 'answer', times: 1 });
  await tapMap('704');
  await press('Delete');
  await press('Confirm');
  await screen.findByText(/^Network connection failed/);
  await waitFor(() => expect(ids()).toEqual(['701']));
});

test.each(modes)(
  '%s: a refused save leaves all as drawn; the next one stores it once',
  async (mode) => {
    await open(mode);
    // With both off, a tap on another zone or on blank ground leaves the zone in hand as it is.
    expect(sceneManager.interactionConfig).toMatchObject({
      allowSwitchShapeSelectionInEdit: false,
      clearShapeSelectionOnBlankTapInEdit: false,
    });
    await drawLine();
    expect(screen.getByRole('button', { name: 'Slope' })).toBeDisabled();
    // In cloud mode Done only puts the line into the scene and Save sends it; in locale mode Done
    // does both.
    if (mode === 'cloud') await press('Done');
    const drawn = ids();
    // The delay keeps the request open long enough for the loading text to be seen.
    const refusal = { code: 400, message: 'No room', delay: 300, times: 1 };
    sim.answer({ path: '/map/shape', method: 'POST', ...refusal });
    const save = () => press(mode === 'cloud' ? 'Save' : 'Done');
    // What its page asks before the editor opens holds here, too.
    driveHome(mode, true);
    await save();
    await screen.findByText(/is returning to charge on this map/);
    if (mode === 'locale') await press('Confirm');
    await mapIsThere();
    driveHome(mode, false);
    // The warning about the returning robot stops the save before any request is made.
    expect(saves()).toHaveLength(0);
    await save();
    // What would be drawn meanwhile would be lost.
    await waitFor(() => expect(saves()).toHaveLength(1));
    screen.getByText('Loading...');
    await screen.findByText('No room');
    if (mode === 'locale') await press('Confirm');
    await mapIsThere();
    expect(ids()).toEqual(drawn);

    // Leaving with unsaved edits asks first, and going on with editing must keep the line for the
    // second save.
    await press('Back');
    await press('Continue editing');
    await save();
    if (mode === 'cloud') await isBack();
    await waitFor(() => expect(saves()).toHaveLength(2));
    // One more than before; had the refused save been stored as well, there would be eight.
    await waitFor(() => expect(sim.world.zones).toHaveLength(7));
  },
);

test('cloud: new zones whose answer was lost keep the ids that they have got', async () => {
  await open('cloud');
  await press('Slope');
  await press('Rectangle');
  await press('Done');
  const chooseGate = async (name: string) => {
    await tapMap('704');
    await press(name, 'radio');
    await press('Done');
  };
  await chooseGate('Garage');
  await drawLine();
  // The server stores both new zones and loses only the answer, so the app does not learn from it
  // which ids they were given.
  sim.answer({ path: '/map/shape', method: 'POST', drop: 'answer', times: 1 });
  await press('Done');
  await press('Save');
  await press('Confirm');
  await mapIsThere();
  // What may be stored by now can be taken back.
  await chooseGate('Main door');
  await press('Save');
  await isBack();
  expect(sim.world.zones.find(({ id }) => id === '704')?.device).toBe('G1');
  // The first four are the zones that were there before. The new ones go out without ids at first
  // and with the ids from the server the second time, which makes the repeat an update.
  const sent = saves().map(({ json }) => json.slice(4).map(({ shapeId }: ZoneSaveItem) => shapeId));
  expect(sent).toEqual([
    ['', ''],
    ['707', '708'],
  ]);
});

test('locale: a zone whose answer was lost is not stored a second time', async () => {
  await open('locale');
  await drawLine();
  sim.answer({ path: '/map/shape', drop: 'answer', times: 1 });
  await press('Done');
  await press('Confirm');
  await mapIsThere();
  // A third corner sets the drawing apart from what was sent, so the repeat has to change the
  // stored zone and not merely find it.
  await tapMap([[30, -50]]);
  // 707 has the corners that the lost save sent and is taken for the same zone; 900 has none to
  // compare and must not get in the way.
  const data = [
    { shapeId: '900', points: null },
    { shapeId: '707', points: LINE },
  ];
  sim.answer({ path: '/map/shapes', code: 200, data, times: 1 });
  await press('Done');
  await waitFor(() => expect(ids()).toEqual(['701', '702', '703', '704', '707']));
  expect(inHand()).toBeUndefined();
  expect(sim.world.zones.find(({ id }) => id === '707')?.corners).toHaveLength(3);
});

test('locale: a stored zone is not there to be stored again when it can not be read', async () => {
  await open('locale');
  await drawLine();
  // Reads of the list fail until `restore` is called, while the save goes to another path and
  // succeeds.
  const restore = sim.answer({ path: '/map/shapes', code: 500, message: 'Busy' });
  await press('Done');
  // The line leaves the scene although its stored form could not be read, since as a new drawing
  // it would be sent again.
  await waitFor(() => expect(ids()).toEqual(['701', '702', '703', '704']));
  await mapIsThere();
  restore();
  await press('Confirm');
  await press('Slope');
  await screen.findByText('Failed to get data');
  await waitFor(() => expect(ids()).toHaveLength(5));
  expect(saves()).toHaveLength(1);
});

test('cloud: nobody is asked about edits that were saved a moment ago', async () => {
  await open('cloud');
  await drawLine();
  await screen.findByRole('button', { name: 'Done' });
  // Both calls share one `act`, so the screen is not rendered between them and the check on
  // leaving must look at the status as it is now.
  await act(async () => {
    sceneManager.clearEditStatus('shape');
    // Before anything is drawn anew.
    store.navigationRef.current?.goBack();
  });
  expect(screen.queryByText('Confirm & Leave')).toBeNull();
  await isBack();
});
