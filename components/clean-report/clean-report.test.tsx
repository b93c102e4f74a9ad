/*
 * Drives the app from the robot's settings to the list of reports and into a report, against a
 * simulated server. The first test follows the list through paging, failed requests and a change
 * of robot; the second follows a report through its figures and the state of its map. Both share
 * one simulator, which openList resets, so that call has to come first. An answer prepared with
 * "times: 1" is meant for the next request on its path, so it must be set just before the press
 * that sends it.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { FlatList } from 'react-native';
import { layOutMaps, openApp, pathname, press, textOf } from '@/jest/open-app';
import { expectStill } from '@/jest/still';
import { launchSimulators } from '@/simulator/in-test';
import { timeText } from '@/simulator/plan-record';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { useMapStore } from '@/src/skiav1/scene/stores';
import { useLocaleRobotStore } from '@/stores/locale';
import { ReportFigures } from './ReportFigures';

const sim = launchSimulators();
const LIST = '/pages-locale/clean-report';
const SUMMARY = `${LIST}/summary`;
const REPORTS = '/task/report';
const QUEUE = '/task/reportQueue';

beforeEach(() => jest.spyOn(console, 'warn').mockImplementation());
afterEach(() => jest.restoreAllMocks());

const list = () => screen.UNSAFE_getByType(FlatList).props;
/**
 * Report cards are told from other buttons by the area in their label.
 */
const row = (place: number) => screen.getAllByRole('button', { name: /㎡/ })[place]!;
/**
 * Rows and page number are compared together, as either alone could still match while the other
 * belongs to the page before.
 */
const shows = (count: number, page: string) =>
  waitFor(() => {
    expect([list().data.length, screen.getByLabelText('Page').props.value]).toEqual([count, page]);
  });
const asked = () => sim.received.find(REPORTS).map(({ query }) => query.pageNo);

/** As from the settings of the robot. */
async function openList(scene?: string) {
  sim.reset(scene);
  sim.world.live = false;
  await openApp(sim, '/pages-locale/setting-page', { onRobot: true });
  // Reports are held by robotBatch, so the robot has to be set before the list opens.
  act(() => useLocaleRobotStore.getState().setRobotBaseInfo({ robotBatch: 'S1' }));
  await press(/Cleaning Record/);
}

// Three full pages of 12 and a last one of 9 make 45 reports at the start.
test('reports come by the page; what the robot no longer has is never shown as a page', async () => {
  await openList();
  await shows(12, '1');
  await press('Last page');
  await shows(9, '4');
  // A refused request must leave both the rows and the page number as they were.
  sim.answer({ path: REPORTS, code: 400, message: 'Busy', times: 1 });
  await press('Previous page');
  await screen.findByText('Busy');
  await press('Confirm');
  await shows(9, '4');

  // The 20 runs that stay fill one page of 12 and one of 8, so page 4 is gone. The reload asks for
  // 4, finds it no longer there and asks for 2, the new last page. Clearing the received requests
  // first leaves just these two to compare.
  sim.world.runs = sim.world.runs.filter(({ robotId }) => robotId === '101').slice(0, 20);
  sim.received.clear();
  list().refreshControl.props.onReload();
  await shows(8, '2');
  expect(asked()).toEqual(['4', '2']);

  // The next visit begins with what this one has left.
  act(() => router.back());
  // The delay leaves time to see the 8 held rows before the answer for page 1 replaces them.
  sim.answer({ path: REPORTS, delay: 300, times: 1 });
  await press(/Cleaning Record/);
  await shows(8, '2');
  await shows(12, '1');

  act(() => router.back());
  act(() => useLocaleRobotStore.getState().setRobotBaseInfo({ robotBatch: 'S2' }));
  sim.answer({ path: REPORTS, drop: true, times: 1 });
  await press(/Cleaning Record/);
  // Nothing is held for S2 yet, so the list must be empty rather than show the rows of S1.
  expect(list().data).toEqual([]);
  await press('Confirm');
  await press('Reload');
  await shows(12, '1');
});

const settleMap = () =>
  waitFor(() => {
    // Laid out again on each try, so that a map mounted between two tries is included.
    layOutMaps();
    expect(sceneManager.isImageSettled).toBe(true);
    expect(screen.queryByText('Loading...')).toBeNull();
  });

test('a report: its figures, and its jobs on their maps, each with what it covered once chosen; frames draw nothing anew', async () => {
  await openList('long-run');
  await shows(12, '1');
  await expectStill(sim, 'robot');
  // The first attempt to open a report loses its request for the jobs, and the app has to stay on
  // the list.
  sim.answer({ path: QUEUE, drop: true, times: 1 });
  const { start, end } = sim.world.runs[0]!;
  const times = [start, end].map(timeText);
  expect(row(0).props.accessibilityLabel).toBe(
    `${times[0]}-${times[1]!.slice(11)}, Morning round, Canceled, Scrubbing, 465.78㎡, 15min`,
  );
  fireEvent.press(row(0));
  await press('Confirm');
  expect(pathname()).toBe(LIST);

  // Only the first of two taps counts.
  sim.answer({ path: QUEUE, delay: 200, times: 1 });
  // The delay keeps the first request open while the second tap lands. The last request must still
  // be for run 0, which shows that the tap on row 1 sent none.
  fireEvent.press(row(0));
  fireEvent.press(row(1));
  await screen.findByText('Operator');
  expect(pathname()).toBe(SUMMARY);
  expect(sim.received.find(QUEUE).at(-1)!.query.reportId).toBe(sim.world.runs[0]!.id);
  // The figures agree with each other: 1384.37 of 1567.20 is 88.33%, and 1384.37 in 15 minutes
  // makes about 5537.5 an hour, so the 18.0 minutes of the task are not what the efficiency is
  // measured by.
  expect(textOf(screen.UNSAFE_getByType(ReportFigures))).toBe(
    [
      `Morning round ${times.join(' - ')} Canceled · Scrubbing · 15min 88.33%`,
      'Operator demo Task duration 18.0min',
      'Planned task area 1567.20㎡ Total cleaned area 1384.37㎡',
      'Covered area 465.78㎡ Uncovered area 56.62㎡ Cleaning efficiency 5537.47㎡/h',
      'Power consumption 12.46kWh Water consumption 34.61L',
    ].join(' '),
  );
  await expectStill(sim, 'robot');
  await press(/multiplied by/);
  await press('Confirm');

  await press('Task details', 'tab');
  await settleMap();
  const jobs = screen.getAllByRole('checkbox');
  expect(jobs).toHaveLength(12);
  // The image on the map and the number of coverage overlays upon it, read from the map's own
  // state because the drawing is not in the element tree.
  const shown = () => [
    useMapStore.getState().imageSource,
    sceneManager.cleanAreaOverlayItems.length,
  ];
  const [first] = shown();
  // The first job's map is there before a choice is made, but without coverage.
  expect(shown()).toEqual([first, 0]);

  // Its id is also that of the job before.
  fireEvent.press(jobs[5]!);
  await settleMap();
  expect(screen.getAllByRole('checkbox', { checked: true })).toEqual([jobs[5]]);
  const [other] = shown();
  expect(other).not.toEqual(first);
  await waitFor(() => expect(shown()).toEqual([other, 1]));
  await screen.findByText('Covered area');
  await expectStill(sim, 'robot');
  fireEvent.press(jobs[5]!);
  // Releasing the job removes its coverage and keeps its image; the map must not fall back to that
  // of the first job.
  await waitFor(() => expect(shown()).toEqual([other, 0]));
  expect(screen.queryByText('Covered area')).toBeNull();

  // Another tab ends the choice.
  fireEvent.press(jobs[0]!);
  await press('Cleaning data', 'tab');
  await press('Task details', 'tab');
  expect(screen.queryAllByRole('checkbox', { checked: true })).toEqual([]);

  // The next report opens on the same tab; that of another robot is none.
  act(() => router.back());
  await waitFor(() => expect(pathname()).toBe(LIST));
  fireEvent.press(row(1));
  await waitFor(() => expect(screen.getAllByRole('checkbox')).toHaveLength(2));
  act(() => useLocaleRobotStore.getState().setRobotBaseInfo({ robotBatch: 'S2' }));
  await screen.findByText('No data');
  // The empty panel comes after the navigation bar, so the last button of this name is the
  // panel's.
  fireEvent.press(screen.getAllByRole('button', { name: 'Back' }).at(-1)!);
  await waitFor(() => expect(pathname()).toBe(LIST));
});
