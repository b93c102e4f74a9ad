import { act, screen, waitFor } from '@testing-library/react-native';
import type React from 'react';
import { openApp, pathname, press } from '@/jest/open-app';
import { i18n } from '@/locales';
import { launchSimulators } from '@/simulator/in-test';
import type { SketchpadCanvasHandle, SketchpadCanvasProps } from './canvas-types';
import { createInitialStroke, type SketchpadStroke } from './sketch';

/** What a canvas shows, and what a finger does on it. */
const mockCanvas = {
  props: {} as SketchpadCanvasProps,
  /** Under the finger right now. */
  stroke: null as SketchpadStroke | null,
  line: null as SketchpadStroke | null,
  shows: (_uri: string) => true,
};
jest.mock('./SketchpadCanvas', () => ({
  SketchpadCanvas(props: SketchpadCanvasProps & { ref: React.Ref<SketchpadCanvasHandle> }) {
    const { useEffect, useImperativeHandle } = jest.requireActual<typeof React>('react');
    const { imageUri, onImage, ref } = props;
    mockCanvas.props = props;
    useEffect(() => {
      if (imageUri) onImage(imageUri, mockCanvas.shows(imageUri));
    }, [imageUri]);
    useImperativeHandle(ref, () => ({
      flushInteractivePreview() {
        const { stroke, line } = mockCanvas;
        mockCanvas.stroke = null;
        if (stroke) mockCanvas.props.onCommitStroke(stroke);
        return { editingLine: line ?? mockCanvas.props.editingLine };
      },
      exportSnapshotFile: async () => ({
        ...{ uri: 'data:image/png;base64,AAEC', name: 'picture.png', type: 'image/png' },
      }),
    }));
    return null;
  },
}));

const sim = launchSimulators();
beforeEach(() => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  Object.assign(mockCanvas, { props: {}, stroke: null, line: null, shows: () => true });
});

const at = (path: string) => waitFor(() => expect(pathname()).toBe(path));
const strokeOf = (x: number) => createInitialStroke('brush', '#000000', 4, { x, y: 1 });
const draw = (...xs: number[]) =>
  act(async () => {
    for (const x of xs) mockCanvas.props.onCommitStroke(strokeOf(x));
  });
const drawn = () => mockCanvas.props.strokes.map(({ points }) => points[0]?.x);
const picture = () => mockCanvas.props.imageUri;

async function open(path = '/pages-locale/sketchpad?mapId=11') {
  await openApp(sim, path, { onRobot: true });
  await waitFor(() => expect(picture()).toBeTruthy());
  await waitFor(() => expect(screen.queryAllByText('Loading...').length).toBe(0));
}

test('a drawing is asked for when it is left, unless it was undone or saved', async () => {
  await openApp(sim, '/pages-locale/map-page?mapId=11', { onRobot: true });
  await press('Sketchpad');
  await at('/pages-locale/sketchpad');
  await waitFor(() => expect(picture()).toBeTruthy());
  await draw(1);
  await press('Back');
  await press('Continue editing');
  expect(pathname()).toBe('/pages-locale/sketchpad');

  sim.answer({ path: '/map/modify', code: 400, message: 'No', times: 1 });
  await press('Save');
  await screen.findByText('Drawing not saved');
  await press('Confirm');
  await press('Save');
  await waitFor(() => expect(sim.world.maps.find(({ id }) => id === '11')?.drawn).toHaveLength(3));
  await draw(2);
  await press('Withdraw');
  await press('Back');
  await at('/pages-locale/map-page');
});

test('who leaves before the map has come hears no more of it; a robot out of reach can be asked again', async () => {
  await openApp(sim, '/pages-locale/map-page?mapId=11', { onRobot: true });
  sim.answer({ path: '/map/mapDetail', delay: 300, times: 1 });
  await press('Sketchpad');
  await at('/pages-locale/sketchpad');
  await press('Back');
  await at('/pages-locale/map-page');
  await act(() => new Promise((later) => setTimeout(later, 100)));
  expect(screen.queryByText('Map not loaded')).toBeNull();

  sim.answer({ path: '/map/mapDetail', drop: true, times: 1 });
  await press('Sketchpad');
  await screen.findByText('Map not loaded');
  screen.getByText(i18n.t('t_network_connect_error'));
  await press('Confirm');
  await press(i18n.t('t_retry_get'));
  await waitFor(() => expect(picture()).toBeTruthy());
});

test('undo takes back the stroke that is still being drawn, and no other', async () => {
  await open();
  await draw(1, 2);
  mockCanvas.stroke = strokeOf(3);
  await press('Withdraw');
  await waitFor(() => expect(drawn()).toEqual([1, 2]));
  await press('Withdraw');
  await press('Redo');
  await waitFor(() => expect(drawn()).toEqual([1, 2]));
  await press('Redo');
  await waitFor(() => expect(drawn()).toEqual([1, 2, 3]));
});

test('a line that is changed until it is confirmed stays as it was dragged', async () => {
  await open();
  await press('Line', 'radio');
  await act(async () => mockCanvas.props.onChangeEditingLine({ ...strokeOf(5), tool: 'line' }));
  mockCanvas.line = { ...strokeOf(7), tool: 'line' };
  await press('Keep');
  mockCanvas.line = null;
  await waitFor(() => expect(drawn()).toEqual([7]));
  expect(mockCanvas.props.editingLine).toBeNull();
});

test('the first picture takes the place of the drawing once it shows', async () => {
  await open();
  const own = picture();
  await draw(1);
  mockCanvas.shows = (uri) => !uri.includes('_origin');
  await press('Original');
  await press('Confirm');
  await screen.findByText('Original map not loaded');
  await waitFor(() => expect(picture()).toBe(own));
  expect(drawn()).toEqual([1]);
  await press('Confirm');

  mockCanvas.shows = () => true;
  await press('Original');
  await press('Confirm');
  await waitFor(() => expect(picture()).toContain('_origin.png'));
  await waitFor(() => expect(drawn()).toEqual([]));
});
