/*
 * Runs the export of reports through the opened app: a spreadsheet fetched from the simulated
 * server and a PDF made from a drawn copy. Two small screens, `List` and `Preview`, take the place
 * of the real ones, so that only button, export and feedback are tried. Files end up in
 * `downloads` and toasts in `told`; `waits` lets a test decide when the copy counts as drawn. All
 * of these are shared and set back before each test.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { ScrollView, Text } from 'react-native';
import { getCleanReportExcelApi } from '@/api/clean';
import { openApp, press } from '@/jest/open-app';
import { standIns } from '@/platform/stand-ins';
import { launchSimulators } from '@/simulator/in-test';
import { useToastV2Store } from '@/stores/feedback/toasts';
import { ExportBar } from './ExportBar';
import { ReportPreview } from './ReportPreview';
import { downloadOf, useExport } from './use-export';

// Views have no pixels here: this is the smallest picture that a PDF takes.
jest.mock('@/platform/capture', () => ({
  captureJpeg: async () => new Uint8Array([255, 216, 255, 192, 0, 17, 8, 0, 9, 0, 9, 3]),
}));

/**
 * Jest lifts `jest.mock` above the imports and lets its factory use outer variables only if their
 * names begin with "mock". The arrow below reads the value at each call, so a test can still
 * switch it.
 */
let mockIsIphone = false;
jest.mock('@/platform/public-download', () => ({
  ...jest.requireActual('@/platform/public-download'),
  asksWhereTo: () => mockIsIphone,
}));

const sim = launchSimulators();
const { downloads } = standIns;
const EXCEL = '/clean/report/excel';

const SAVED = 'Report saved';
const FAILED = 'OPERATION FAILED';
const LATER = 'Please try again later.';

/** All that was told, also what is gone again. */
const told = new Map<number, string>();
// The store reports its whole list on each change. Keyed by id, a toast counts once and keeps its
// place in the order of first appearance.
useToastV2Store.subscribe(({ toasts }) => {
  for (const { id, type, title } of toasts) told.set(id, `${type}: ${title}`);
});
/**
 * Compares everything told since the test began, so later calls must repeat the earlier texts. A
 * success is expected as a warning too.
 */
const hear = (...texts: string[]) =>
  waitFor(() => expect([...told.values()]).toEqual(texts.map((text) => `warning: ${text}`)));

function List() {
  const [exportFile, exporting] = useExport();
  const make = downloadOf(() => getCleanReportExcelApi([sim.world.runs[0]!.id]));
  const start = () => exportFile({ prefix: 'Task_Reports_', type: 'xlsx', make });
  return <ExportBar exporting={exporting} onPress={start} />;
}

/** How the wait for the copy's pictures ends. */
let waits: { end: () => void; fail: () => void }[];
const untilDrawn = () =>
  new Promise<void>((end, reject) => {
    // Each export that gets this far adds one entry, so the index in `waits` is the number of the
    // attempt.
    waits.push({ end, fail: () => reject(new Error('pictures took too long')) });
  });
const Preview = () => (
  <ReportPreview
    prefix="Task_Reports_"
    background="band"
    untilDrawn={untilDrawn}
    renderReport={(isCopy) => <Text>{isCopy ? 'copy' : 'report'}</Text>}
  />
);

const open = (path: string) =>
  openApp(sim, path, {
    account: 'demo',
    screens: { 'clean-record/index': List, 'clean-record/clean-data-pdf': Preview },
  });

beforeEach(() => {
  downloads.files = [];
  downloads.next = 'saved';
  told.clear();
  waits = [];
  mockIsIphone = false;
  jest.spyOn(console, 'warn').mockImplementation();
});

test.each<[string, string, () => unknown]>([
  ['saved', SAVED, () => {}],
  [
    'without the permission',
    "The file can't be saved without the storage permission",
    () => (downloads.next = 'permission refused'),
  ],
  ['that cannot be copied', FAILED, () => (downloads.next = 'copy failed')],
  ['without an address', FAILED, () => sim.answer({ path: EXCEL, code: 200, data: '' })],
  ['that is refused', 'Busy', () => sim.answer({ path: EXCEL, code: 400, message: 'Busy' })],
  ['without an answer', LATER, () => sim.answer({ path: EXCEL, drop: true })],
  [
    'that is gone',
    LATER,
    () => sim.answer({ path: EXCEL, code: 200, data: `${sim.fleet.url}/none.xlsx` }),
  ],
])('a spreadsheet %s: "%s"', async (_, text, prepare) => {
  await open('/clean-record?id=101');
  prepare();
  await press('Export');
  await press('Confirm');
  await hear(text);
  // The button has its first label again only when the export is over; looking at the files
  // earlier could miss a late one.
  await screen.findByText('Export');
  expect(downloads.files.map(({ name }) => name)).toEqual(
    text === SAVED ? [expect.stringMatching(/^Task_Reports_\d{14}\.xlsx$/)] : [],
  );
});

test('a report becomes a PDF once it is drawn; a failure is told, and who has left hears nothing', async () => {
  await open('/clean-record');
  act(() => router.push('/clean-record/clean-data-pdf'));
  await screen.findByText('report');
  const start = async () => {
    await press('Export');
    await press('Confirm');
    await screen.findByText('Export...');
  };
  // No real layout happens here, so the size is sent by hand. While the height is 0 the preview
  // mounts no copy and ignores the button. The broken height shows the rounding: 812.4 becomes 812
  // in the PDF.
  fireEvent(screen.UNSAFE_getByType(ScrollView), 'contentSizeChange', 390, 812.4);

  await start();
  // A press during a running export must not begin another. If it did, the next attempt would not
  // be `waits[1]`, and the count of three at the end would be wrong.
  fireEvent.press(screen.getByText('Export...'));
  await act(async () => waits[0]!.fail());
  await hear(FAILED);

  await start();
  await act(async () => waits[1]!.end());
  await hear(FAILED, SAVED);
  expect(downloads.files).toHaveLength(1);
  const [file] = downloads.files;
  expect(file).toMatchObject({ type: 'application/pdf' });
  // Latin-1 turns each byte into one character, so the page size can be searched for among the
  // picture's bytes.
  expect(Buffer.from(file!.bytes).toString('latin1')).toContain('/MediaBox [0 0 390 812]');

  await start();
  // Leaving unmounts the copy. `makePdf` then finds `copy.current` empty once its wait ends and
  // returns null: still one file and two toasts.
  act(() => router.back());
  await waitFor(() => expect(screen.queryByText('report')).toBeNull());
  await act(async () => waits[2]!.end());
  expect(waits).toHaveLength(3);
  expect(downloads.files).toHaveLength(1);
  expect(told.size).toBe(2);
});

test('an iPhone asks by itself where a file goes, but not over another screen', async () => {
  mockIsIphone = true;
  await open('/clean-record?id=101');
  // No "Confirm" follows here, unlike in the tests above.
  await press('Export');
  await waitFor(() => expect(downloads.files).toHaveLength(1));

  // The answer is held back for 300 ms, so the other screen is open before it comes. The 600 ms
  // below outlast it; a shorter wait would pass without proving anything.
  sim.answer({ path: EXCEL, delay: 300, times: 1 });
  await screen.findByText('Export');
  await press('Export');
  await screen.findByText('Export...');
  act(() => router.push('/clean-record/clean-data-pdf'));
  await screen.findByText('report');
  await new Promise((passed) => setTimeout(passed, 600));
  expect(downloads.files).toHaveLength(1);
  // Not even the first export, which did save its file, was told by a toast.
  expect(told.size).toBe(0);
});
