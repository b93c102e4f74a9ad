/*
 * Runs the sketchpad page inside the whole app against simulated robots, from opening a map to
 * saving, undoing, leaving and going back to its first picture. In all tests but the last a played
 * canvas takes the place of the real one. It puts its props into mockCanvas, where the tests read
 * strokes and picture and call what a finger would set off; what it answers is set in the same
 * object beforehand. The last test turns the real canvas on and compares pixels of the picture the
 * robot was sent.
 */
import { AlphaType, ColorType, Skia } from '@shopify/react-native-skia';
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import type React from 'react';
import { GestureDetector } from 'react-native-gesture-handler';
import { runOnUIAsync } from 'react-native-worklets';
import { openApp, pathname, press } from '@/jest/open-app';
import { driveHome } from '@/jest/open-map-editor';
import { i18n } from '@/locales';
import { launchSimulators } from '@/simulator/in-test';
import type { SketchpadCanvasHandle, SketchpadCanvasProps } from './canvas-types';
import {
  createInitialStroke,
  SKETCHPAD_FIT_PADDING as MARGIN,
  type SketchpadStroke,
} from './sketch';

type Props = SketchpadCanvasProps & { ref: React.Ref<SketchpadCanvasHandle> };

/** What a canvas shows, and what a finger does on it. */
const mockCanvas = {
  /** The app's own takes its place. */
  isReal: false,
  props: {} as SketchpadCanvasProps,
  /** Under the finger right now. */
  stroke: null as SketchpadStroke | null,
  line: null as SketchpadStroke | null,
  /** Null while its picture still loads. */
  shows: (_uri: string): boolean | null => true,
};
// Jest lifts this call above the imports, and its factory may only reach outer variables whose
// names begin with "mock". It reads mockCanvas while rendering, when that has long been set.
jest.mock('./SketchpadCanvas', () => {
  const { createElement, useEffect, useImperativeHandle } =
    jest.requireActual<typeof React>('react');
  const { SketchpadCanvas } = jest.requireActual('./SketchpadCanvas');
  // Paints nothing. It answers at once what the real canvas would answer after loading a picture
  // or following a finger.
  function Played(props: Props) {
    const { imageUri, onImage, ref } = props;
    // Kept at each render, so a test calls the callbacks of the latest one and not those it saw
    // earlier.
    mockCanvas.props = props;
    // Runs again only for another uri. A test that changes shows afterwards gets no new answer for
    // the same picture and has to call onImage itself.
    useEffect(() => {
      const isShown = imageUri ? mockCanvas.shows(imageUri) : null;
      if (isShown !== null) onImage(imageUri, isShown);
    }, [imageUri]);
    useImperativeHandle(ref, () => ({
      flushInteractivePreview() {
        const { stroke, line } = mockCanvas;
        // Emptied before it is committed, so a second flush finds nothing and the stroke is not
        // added twice. The line is not emptied here; a test that sets it takes it back itself.
        mockCanvas.stroke = null;
        if (stroke) mockCanvas.props.onCommitStroke(stroke);
        return { editingLine: line ?? mockCanvas.props.editingLine };
      },
      // Four base64 characters without padding make three bytes, which is the length the first
      // test expects of the map's drawn picture.
      exportSnapshotFile: async () => ({
        uri: 'data:image/png;base64,AAEC',
        name: 'picture.png',
        type: 'image/png',
      }),
    }));
    return null;
  }
  // Chosen while rendering, so a test can still set isReal before it opens the app.
  return {
    SketchpadCanvas: (props: Props) =>
      createElement(mockCanvas.isReal ? SketchpadCanvas : Played, props),
  };
});

const sim = launchSimulators();
beforeEach(() => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  // Empty props keep a wait for the picture from being met by what the last test left behind.
  const nothing = { props: {}, stroke: null, line: null, shows: () => true };
  Object.assign(mockCanvas, { isReal: false, ...nothing });
});

const at = (path: string) => waitFor(() => expect(pathname()).toBe(path));
/**
 * Only x tells one stroke from another; drawn reads it back from the first point.
 */
const strokeOf = (x: number) => createInitialStroke('brush', '#000000', 4, { x, y: 1 });
/**
 * All of them are committed before the page renders again, so the sketch must add each to the
 * latest strokes and not to those of its last render.
 */
const draw = (...xs: number[]) =>
  act(async () => {
    for (const x of xs) mockCanvas.props.onCommitStroke(strokeOf(x));
  });
const drawn = () => mockCanvas.props.strokes.map(({ points }) => points[0]?.x);
const picture = () => mockCanvas.props.imageUri;

/**
 * The button has another name while saving, so finding "Save" again means the save has ended. It
 * ends that way after a failure too; whether it worked is for the caller to check.
 */
async function save() {
  await press('Save');
  await screen.findByRole('button', { name: 'Save' });
}

/** With nothing to lose. */
async function leave() {
  await press('Back');
  await waitFor(() => expect(pathname()).not.toBe('/pages-locale/sketchpad'));
}

/**
 * A picture address alone is not enough: the page stays at loading until the canvas has reported
 * that the picture shows.
 */
async function open(path = '/pages-locale/sketchpad?mapId=11') {
  await openApp(sim, path, { onRobot: true });
  await waitFor(() => expect(picture()).toBeTruthy());
  await waitFor(() => expect(screen.queryAllByText('Loading...').length).toBe(0));
}

test('a drawing is asked for when it is left, as long as the robot has another', async () => {
  const ask = async () => {
    await press('Back');
    await press('Continue editing');
    expect(pathname()).toBe('/pages-locale/sketchpad');
  };
  await openApp(sim, '/pages-locale/map-page?mapId=11', { onRobot: true });
  await press('Sketchpad');
  await at('/pages-locale/sketchpad');
  await waitFor(() => expect(picture()).toBeTruthy());
  await draw(1);
  // With the robot on its way home on this map, the save stops before anything is sent.
  driveHome('locale', true);
  await press('Save');
  await screen.findByText(/is returning to charge on this map/);
  await press('Confirm');
  driveHome('locale', false);
  // The delay holds the save open while Back is pressed. The page then stays without asking, and
  // the refusal that follows leaves the stroke unsaved, so the next Back does ask.
  sim.answer({ path: '/map/modify', delay: 200, code: 400, message: 'No', times: 1 });
  await press('Save');
  await press('Back');
  expect(screen.queryByText('Continue editing')).toBeNull();
  await screen.findByText('Drawing not saved');
  await press('Confirm');
  await ask();

  // The one under the finger comes too late for the picture.
  mockCanvas.stroke = strokeOf(2);
  await save();
  expect(sim.world.maps.find(({ id }) => id === '11')?.drawn).toHaveLength(3);
  // Stroke 2 was committed during the save but is not in the picture sent, so the drawing still
  // differs from the robot's.
  await ask();
  await press('clear');
  // The page's own button and the one that confirms in the alert share a name; the alert's comes
  // last.
  fireEvent.press(screen.getAllByRole('button', { name: 'clear' }).at(-1)!);
  await waitFor(() => expect(drawn()).toEqual([]));
  // Nothing is drawn any more, yet the robot still has the picture with a stroke in it, so leaving
  // asks even now.
  await ask();
  await save();
  await draw(3);
  // Taking back stroke 3 returns the sketch to what was saved last, so Back leaves without a
  // question.
  await press('Withdraw');
  await press('Back');
  await at('/pages-locale/map-page');
});

test('who leaves before the map has come hears no more of it; a robot out of reach can be asked again', async () => {
  await openApp(sim, '/pages-locale/map-page?mapId=11', { onRobot: true });
  const leaveEarly = async () => {
    await press('Back');
    await at('/pages-locale/map-page');
    // Gives a message that leaving might have set off the time to appear, else its absence would
    // prove nothing.
    await act(() => new Promise((later) => setTimeout(later, 100)));
    expect(screen.queryByText('Map not loaded')).toBeNull();
  };
  // Two ways to leave early: first before the map's details have come, then with the picture's
  // address known but the picture never reported as shown.
  sim.answer({ path: '/map/mapDetail', delay: 300, times: 1 });
  await press('Sketchpad');
  await at('/pages-locale/sketchpad');
  await leaveEarly();
  mockCanvas.shows = () => null;
  await press('Sketchpad');
  await waitFor(() => expect(picture()).toBeTruthy());
  await leaveEarly();
  mockCanvas.shows = () => true;

  sim.answer({ path: '/map/mapDetail', drop: true, times: 1 });
  await press('Sketchpad');
  await screen.findByText('Map not loaded');
  screen.getByText(i18n.t('t_network_connect_error'));
  await press('Confirm');
  // In a small window it would cover the button that asks again.
  expect(screen.queryByRole('button', { name: 'clear' })).toBeNull();
  // Only one request was dropped, so the second one gets through.
  await press(i18n.t('t_common_reload'));
  await waitFor(() => expect(picture()).toBeTruthy());
});

test('undo takes back the stroke that is still being drawn, and no other', async () => {
  await open();
  await draw(1, 2);
  mockCanvas.stroke = strokeOf(3);
  // Commits stroke 3 and takes it back in one press: [1, 2, 3] for a moment, then [1, 2]. The next
  // Withdraw leaves [1], and two presses on Redo bring back 2 and then 3, so the unfinished stroke
  // can be redone like the others.
  await press('Withdraw');
  await waitFor(() => expect(drawn()).toEqual([1, 2]));
  await press('Withdraw');
  await press('Redo');
  await waitFor(() => expect(drawn()).toEqual([1, 2]));
  await press('Redo');
  await waitFor(() => expect(drawn()).toEqual([1, 2, 3]));
  await press('Withdraw');
  await draw(4);
  // Drawing 4 after an undo gives up stroke 3 for good, so there is nothing left to redo.
  await press('Redo');
  expect(drawn()).toEqual([1, 2, 4]);
});

test('a line that is changed until it is confirmed stays as it was dragged', async () => {
  await open();
  await press('Line', 'radio');
  await act(async () => mockCanvas.props.onChangeEditingLine({ ...strokeOf(5), tool: 'line' }));
  // The page was last told of 5, while the canvas has the line at 7 already. Keep must take what
  // the canvas hands over when flushed.
  mockCanvas.line = { ...strokeOf(7), tool: 'line' };
  await press('Keep');
  mockCanvas.line = null;
  await waitFor(() => expect(drawn()).toEqual([7]));
  expect(mockCanvas.props.editingLine).toBeNull();
  // Withdraw on an open line only drops that line; the confirmed 7 stays.
  for (const name of ['Discard', 'Withdraw']) {
    await act(async () => mockCanvas.props.onChangeEditingLine({ ...strokeOf(8), tool: 'line' }));
    await press(name);
    await waitFor(() => expect(mockCanvas.props.editingLine).toBeNull());
    expect(drawn()).toEqual([7]);
  }
  await act(async () => mockCanvas.props.onChangeEditingLine({ ...strokeOf(9), tool: 'line' }));
  // Another tool confirms the open line, and so does the save further down, which leaves [7, 9]
  // and then [7, 9, 11].
  await press('Brush', 'radio');
  await waitFor(() => expect(drawn()).toEqual([7, 9]));
  await press('Line', 'radio');
  await act(async () => mockCanvas.props.onChangeEditingLine({ ...strokeOf(11), tool: 'line' }));
  await save();
  expect(drawn()).toEqual([7, 9, 11]);
  await leave();
});

test('a save takes no correction back that somebody has made meanwhile', async () => {
  await open();
  const map = sim.world.maps.find(({ id }) => id === '11')!;
  await draw(1);
  await save();
  const former = picture();
  // Plays somebody else's correction: our picture is gone from the robot, and the map's change
  // mark has moved on.
  Object.assign(map, { drawn: undefined, changed: map.changed + 60_000 });
  await press('Save');
  await screen.findByText(/^The map has changed/);
  await press('Confirm');
  // Nothing was sent, the new picture has been fetched, and the stroke is still there to be saved
  // on top of it.
  expect([map.drawn, picture() === former, drawn()]).toEqual([undefined, false, [1]]);
  await press('Back');
  await press('Continue editing');
  // Twice in a row, since the first save changes the map itself and the second must not take that
  // for somebody else's doing.
  for (const x of [2, 3]) {
    await draw(x);
    await save();
  }
  expect(map.drawn).toBeDefined();
  await leave();
});

test('the first picture takes the place of the drawing once it shows', async () => {
  await open();
  const own = picture();
  await draw(1);
  await save();
  // The original neither shows nor fails for now, which keeps the switch waiting. A save is
  // refused in that state.
  mockCanvas.shows = (uri) => (uri === own ? true : null);
  await press('Original');
  await press('Confirm');
  await waitFor(() => expect(picture()).toContain('_origin.png'));
  await press('Save');
  await screen.findByText(i18n.t('t_sketchpad_export_image_not_ready'));
  await press('Confirm');
  // The original fails at last: the former picture comes back, and the stroke is still on it.
  await act(async () => mockCanvas.props.onImage(picture(), false));
  await screen.findByText('Original map not loaded');
  await waitFor(() => expect(picture()).toBe(own));
  expect(drawn()).toEqual([1]);
  await press('Confirm');

  mockCanvas.shows = () => true;
  await press('Original');
  await press('Confirm');
  await waitFor(() => expect(picture()).toContain('_origin.png'));
  await waitFor(() => expect(drawn()).toEqual([]));
  sim.answer({ path: '/map/modify', delay: 200, times: 1 });
  await press('Save');
  await press('Back');
  expect(pathname()).toBe('/pages-locale/sketchpad');
  await screen.findByRole('button', { name: 'Save' });
  await leave();
});

test('what is drawn on a map becomes its picture, and the first one comes back', async () => {
  mockCanvas.isReal = true;
  const path = '/files/map/11.png';
  const [map] = sim.world.maps;
  const decode = (png: Uint8Array) => Skia.Image.MakeImageFromEncoded(Skia.Data.fromBytes(png))!;
  // Reads a single pixel as "red green blue" and leaves alpha out, so black is "0 0 0".
  const colourAt = (png: Uint8Array, [x, y]: number[]) => {
    const image = decode(png);
    // The map itself is grey.
    const info = {
      colorType: ColorType.RGBA_8888,
      alphaType: AlphaType.Unpremul,
      width: 1,
      height: 1,
    };
    return [...image.readPixels(x, y, info)!.slice(0, 3)].join(' ');
  };
  const images = () => sim.received.find(path).map(({ query }) => JSON.stringify(query));
  const answer = await fetch(`http://127.0.0.1:${sim.robot.httpPort}${path}`);
  const first = new Uint8Array(await answer.arrayBuffer());

  /** Changes the picture, and comes back to the map's page: it shows the new one. */
  const change = async (draw: () => Promise<unknown>) => {
    await press('Sketchpad');
    await screen.findByText('Strokes: 0', { exact: false });
    await waitFor(() => expect(screen.queryAllByText('Loading...').length).toBe(0));
    await draw();
    await save();
    await screen.findByText('Success');
    // Taken before leaving, so a query that is not among them shows that the map's page asked for
    // the picture anew.
    const seen = images();
    await leave();
    await waitFor(() => expect(seen).not.toContain(images().at(-1)));
  };
  await openApp(sim, '/pages-locale/map-page?mapId=11', { onRobot: true });
  await change(async () => {
    await press('Brush', 'radio');
    const surface = screen.UNSAFE_getAllByType(GestureDetector).at(-1)!;
    // Where the picture fits as large as it is, with its margin around it.
    const image = decode(first);
    // With the margin on both sides the picture is laid out at its own size, so a point of the
    // picture is the same point on the surface plus MARGIN.
    const layout = { width: image.width() + 2 * MARGIN, height: image.height() + 2 * MARGIN };
    fireEvent(surface, 'layout', { nativeEvent: { layout } });
    // Lets work already queued for the UI thread run before the first touch.
    await act(() => runOnUIAsync(() => {}));
    const hand = surface.props.gesture.toGestureArray().at(-1).handlers;
    const finger = (x: number, y: number) => ({
      changedTouches: [{ x: x + MARGIN, y: y + MARGIN }],
      numberOfTouches: 1,
    });
    // A level stroke from (100, 100) to (200, 100). It passes (150, 100), which must be black
    // afterwards and was not before.
    hand.onTouchesDown(finger(100, 100));
    hand.onTouchesMove(finger(200, 100));
    hand.onTouchesUp({ numberOfTouches: 0 });
    await screen.findByText(/Strokes: 1/);
  });
  expect(colourAt(map!.drawn!, [150, 100])).toBe('0 0 0');
  expect(colourAt(first, [150, 100])).not.toBe('0 0 0');

  await change(async () => {
    await press('Original');
    await press('Confirm');
    await sim.received.until(({ path }) => path.endsWith('_origin.png'));
    await waitFor(() => expect(screen.queryAllByText('Loading...').length).toBe(0));
  });
  // One point lies on the former stroke, the other away from it; both must have the first
  // picture's colour again.
  for (const place of [
    [150, 100],
    [300, 200],
  ]) {
    expect(colourAt(map!.drawn!, place)).toBe(colourAt(first, place));
  }
});
