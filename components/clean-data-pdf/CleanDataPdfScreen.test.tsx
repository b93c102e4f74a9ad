/*
 * Checks that a report is exported only after the pictures of its copy have settled, and that it
 * names the robot although a request fails. Sizes, layouts and load events are supplied by hand.
 * The pictures are addressed by index: 0 to 2 belong to the report on screen, 3 to 5 to the copy.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { Image, StyleSheet } from 'react-native';
import { openApp, press } from '@/jest/open-app';
import { expectStill } from '@/jest/still';
import { writeRecordParam } from '@/lib/route-record';
import { standIns } from '@/platform/stand-ins';
import { launchSimulators } from '@/simulator/in-test';

// Views have no pixels here: this is the smallest picture that a PDF takes.
jest.mock('@/platform/capture', () => ({
  captureJpeg: async () => new Uint8Array([255, 216, 255, 192, 0, 17, 8, 0, 9, 0, 9, 3]),
}));

const sim = launchSimulators();
const HOST = 'http://127.0.0.1/files';

/** The server gives two jobs the same id now and then. */
const jobWith = (picture: string) => ({
  id: '1',
  reportImgUrl: `${HOST}/${picture}`,
  origin: { x: -3, y: 2.5 },
  mapInfo: { name: 'Hall', floor: 1, avatar: `${HOST}/map.png`, original: { x: -4, y: 2 } },
});

// The number is the index of the picture held back: 4 is the covered area of the first job, 5 the
// map of the second.
test.each([
  ['what a job covered', 4, 'load'],
  ['a map, also when that breaks', 5, 'error'],
])('the PDF waits until its own copy shows all, at last %s', async (_, last, end) => {
  jest.spyOn(console, 'warn').mockImplementation();
  jest.spyOn(Image, 'getSize').mockImplementation((uri, done, fail) => {
    // Without a size the covered area is not drawn, so the second job shows only its map and two
    // jobs give three pictures.
    if (uri.endsWith('broken.png')) fail?.(new Error('not found'));
    else done?.(200, 100);
  });
  const { downloads } = standIns;
  downloads.files = [];
  const jobs = writeRecordParam([jobWith('a.png'), jobWith('broken.png')]);
  await openApp(sim, `/clean-record/clean-data-pdf?cleanList=${jobs}`, { account: 'demo' });
  fireEvent(await screen.findByText('Task details'), 'contentSizeChange', 390, 900);
  for (const name of screen.getAllByText('Hall/1F', { includeHiddenElements: true })) {
    fireEvent(name, 'layout', { nativeEvent: { layout: { width: 300, height: 200 } } });
  }
  const pictures = screen
    .UNSAFE_getAllByType(Image)
    .filter(({ props }) => props.source?.uri?.startsWith(HOST));
  // Three to be read, and the same in the copy.
  expect(pictures).toHaveLength(6);
  // A map of 200 by 100 in a box of 300 by 200 grows by 1.5 to 300 by 150, which leaves 25 above
  // it. The covered area begins 1 unit further right (-3 against -4), which is 30 here, and half a
  // unit higher (2.5 against 2), so 15 less than 25 gives 10.
  const places = pictures.slice(3, 5).map(({ props }) => StyleSheet.flatten(props.style));
  expect(places).toMatchObject([
    { left: 0, top: 25 },
    { left: 30, top: 10 },
  ]);

  await press('Export');
  await press('Confirm');
  // All pictures but one settle. The 300 ms span several 100 ms polls of `untilDrawn`, so an
  // export that did not wait would show up.
  for (const picture of pictures) if (picture !== pictures[last]) fireEvent(picture, 'load');
  await new Promise((passed) => setTimeout(passed, 300));
  expect(downloads.files).toEqual([]);
  fireEvent(pictures[last]!, end);
  await waitFor(() => expect(downloads.files).toHaveLength(1));

  await screen.findByText('Report saved');
  await waitFor(() => expect(screen.queryByText('Report saved')).toBeNull());
  await expectStill(sim, 'fleet');
});

test('a report bears the name of its robot, though the server tells none', async () => {
  await openApp(sim, '/', { account: 'demo' });
  await screen.findByText('Lobby robot');
  // Set only after the home page has loaded the robot, so the report has to manage with what is
  // known by then.
  sim.answer({ path: '/device/usestatus', status: 502 });
  act(() => router.push('/clean-record/clean-data-pdf'));
  await screen.findByText(sim.world.robots[0]!.serial);
});
