/*
 * Runs the clean record pages as a whole against simulated robots and a simulated server. Tests
 * open an address, press what a user would press, and then compare what is on the screen with the
 * requests in sim.received and the runs in sim.world. They cover the paged and date-ranged list,
 * ticking for the spreadsheet, the detail page with its maps, the export, and reloading after
 * failures. Some steps clear the request log or hold back an answer first, so their order matters.
 * The last table checks detailRows on its own, without a page.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { FlatList } from 'react-native';
import type { CleanLogDetail, CleanRecordItem } from '@/api/clean';
import { getTaskReportApi } from '@/api/task';
import { MultiDateCalendarPickerSheet } from '@/components/pickers/MultiDateCalendarPickerSheet';
import { ReportPreview } from '@/components/reports/ReportPreview';
import { layOutMaps, openApp, params, pathname, press, textOf } from '@/jest/open-app';
import { expectStill } from '@/jest/still';
import { parseTime } from '@/lib/parse-time';
import { preventAutoLineBreak } from '@/lib/prevent-auto-line-break';
import { readRecordParam, writeRecordParam } from '@/lib/route-record';
import { standIns } from '@/platform/stand-ins';
import { launchSimulators } from '@/simulator/in-test';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { useMapStore } from '@/src/skiav1/scene/stores';
import { MapScene } from '@/src/skiav1/view/MapScene';
import { useRobotStore, useUserStore } from '@/stores';
import { DetailFigures } from './DetailFigures';
import { detailRows } from './detail-rows';
import { RecordRow } from './RecordRow';

const sim = launchSimulators();
const LIST = '/clean/logslist';

/**
 * Looked up anew at each call, as the props of an element found earlier would be those of a former
 * drawing.
 */
const list = () => screen.UNSAFE_getByType(FlatList);
const rows = (): CleanRecordItem[] => list().props.data;
/**
 * The numbers put the view at the very end, 1400 + 600 = 2000, which is what makes the list ask
 * for its next page.
 */
const scrollDown = () =>
  fireEvent.scroll(list(), {
    nativeEvent: {
      contentOffset: { y: 1400 },
      contentSize: { height: 2000 },
      layoutMeasurement: { height: 600 },
    },
  });
/**
 * One string per list request. Fields that were not sent join as nothing, so '2,20,,' is the
 * second page without dates, and a string that starts with two commas is a range asked for without
 * paging.
 */
const asked = () =>
  sim.received
    .find(LIST)
    .map(({ form: { page, pageSize, start_date, end_date } }) =>
      [page, pageSize, start_date, end_date].join(),
    );

/** The calendar needs a width before it has days to press. */
const chooseDates = (dates: string[]) =>
  act(() => screen.UNSAFE_getByType(MultiDateCalendarPickerSheet).props.onConfirm(dates));

/**
 * The dates go through the same helper as on the page, since the plain strings need not equal what
 * is drawn.
 */
const seeRange = (...dates: string[]) =>
  screen.findByText(dates.map(preventAutoLineBreak).join(' - '));

test('records come by the page, or all of a range at once; late ones of others are dropped', async () => {
  jest.spyOn(console, 'warn').mockImplementation();
  await openApp(sim, '/clean-record?id=101', { account: 'demo' });
  await waitFor(() => expect(rows()).toHaveLength(20));
  // Fails just the next list request. The second page is therefore asked for twice, which the
  // expected '2,20,,' pair below shows, while the first page is not asked for again.
  sim.answer({ path: LIST, code: 500, message: 'Busy', times: 1 });
  scrollDown();
  await press('Reload');
  await waitFor(() => expect(rows()).toHaveLength(40));
  expect(asked()).toEqual(['1,20,,', '2,20,,', '2,20,,']);

  sim.received.clear();
  // Holds the third page back for 300 ms, so that it is still on its way when the dates are
  // chosen.
  sim.answer({ path: LIST, delay: 300, times: 1 });
  scrollDown();
  // The request has to be out before the range replaces it, otherwise there would be no late
  // answer to drop.
  await sim.received.until(({ form }) => form.page === '3');
  // The newest run comes first, so the thirtieth gives the earlier end of the range and the first
  // one the later end.
  const all = sim.world.runs.filter(({ robotId }) => robotId === '101');
  const [from, to] = [all[29]!, all[0]!].map(({ start }) => parseTime(start, '{y}-{m}-{d}'));
  // An empty choice asks for nothing: the requests compared at the end have no entry for it.
  chooseDates([]);
  // One day is a range, too.
  chooseDates([to!]);
  await seeRange(to!, to!);
  await sim.received.until(({ form }) => form.start_date === to);
  chooseDates([from!, to!]);
  await seeRange(from!, to!);
  // Compares the dates as strings, which works because the year stands first, then the month, then
  // the day.
  const ofRange = all.filter(({ start }) => parseTime(start, '{y}-{m}-{d}') >= from!);
  await waitFor(() => expect(rows()).toHaveLength(ofRange.length));
  // Outlasts the 300 ms of the held back page. Had its answer been added to the range, the number
  // of rows would differ now. Scrolling must not add to it either, as a range has no further
  // pages.
  await new Promise((passed) => setTimeout(passed, 400));
  scrollDown();
  expect(rows()).toHaveLength(ofRange.length);

  // Without dates the list goes back to paging and begins again at page 1.
  await press('clear');
  await waitFor(() => expect(rows()).toHaveLength(20));
  expect(asked()).toEqual(['3,20,,', `,,${to},${to}`, `,,${from},${to}`, '1,20,,']);
});

test('an address without a robot waits for the current one', async () => {
  sim.world.live = false;
  await openApp(sim, '/clean-record', { account: 'demo' });
  await waitFor(() => expect(sim.sockets).toHaveLength(1));
  // Leaves time for a request that should not be made. An empty log right after the start would
  // prove nothing.
  await new Promise((passed) => setTimeout(passed, 100));
  expect(asked()).toEqual([]);
  screen.getByText('No Content');
  // From here on a robot is known, and the list is asked for once, with that robot's id.
  sim.tell();
  await waitFor(() => expect(rows()).toHaveLength(20));
  expect(sim.received.find(LIST).map(({ form }) => form.id)).toEqual(['101']);
});

test('ticked records become a spreadsheet', async () => {
  await openApp(sim, '/clean-record?id=101', { account: 'demo' });
  await waitFor(() => expect(rows()).toHaveLength(20));
  await press('Select several');
  await press('Download');
  await screen.findByText('Please select');
  expect(screen.queryByText('7-day data')).toBeNull();

  const boxes = () => screen.getAllByRole('checkbox');
  // The first press ticks all rows, the second unticks them, so the presses on single boxes start
  // from none.
  await press('Select all');
  await press('Select all');
  fireEvent.press(boxes()[3]!);
  fireEvent.press(boxes()[1]!);
  fireEvent.press(boxes()[0]!);
  // The second press on the same box takes its tick back, which leaves the rows 3 and 1.
  fireEvent.press(boxes()[0]!);
  await press('Download');
  await press('Confirm');
  await screen.findByText('Report saved');
  // The ids are sent in the order of the list, although row 3 was ticked before row 1.
  const ids = [rows()[1]!.id, rows()[3]!.id];
  expect(sim.received.last('/clean/report/excel')?.json).toEqual(ids);
  expect(standIns.downloads.files.at(-1)?.name).toMatch(/^Task_Reports_\d{14}\.xlsx$/);

  // The ticks stay, also while nothing is to be ticked.
  await press('Back');
  expect(screen.queryAllByRole('checkbox')).toEqual([]);
  await press('Select several');
  expect(screen.getAllByRole('checkbox', { checked: true })).toHaveLength(2);

  // They end with the rows, also for those that another range shows again.
  await press('Select all');
  // The day of a record that was ticked before, so that this record is among the rows of the new
  // range and could show an old tick.
  const day = parseTime(sim.world.runs[1]!.start, '{y}-{m}-{d}');
  chooseDates([day, day]);
  await waitFor(() => expect(rows().map(({ id }) => id)).toContain(ids[0]));
  await waitFor(() => expect(rows().length).toBeLessThan(20));
  expect(screen.queryAllByRole('checkbox', { checked: true })).toEqual([]);
  await press('Select all');
  expect(screen.getAllByRole('checkbox', { checked: true })).toHaveLength(rows().length);

  // Whoever reloads the list keeps those that newer ones have moved further down.
  await press('clear');
  await waitFor(() => expect(rows()).toHaveLength(20));
  fireEvent.press(boxes()[0]!);
  // Taken before the reload, because afterwards this place belongs to another record.
  const { id } = rows()[0]!;
  const [run] = sim.world.runs;
  // Puts as many new runs in front as there are rows. The ticked record moves from place 0 to
  // place 20, just past the first page of 20, and still has to be in the export.
  sim.world.runs.unshift(...rows().map((_, i) => ({ ...run!, id: `new ${i}` })));
  await act(async () => list().props.refreshControl.props.onReload());
  await waitFor(() => expect(rows()[0]!.id).toBe('new 0'));
  await press('Download');
  await press('Confirm');
  await waitFor(() => expect(sim.received.last('/clean/report/excel')?.json).toEqual([id]));
});

/**
 * Lays the maps out on every try, since a map may come onto the page only after the first one. It
 * is done when the scene reports its image as settled and no loading text is left.
 */
const settleMap = () =>
  waitFor(() => {
    layOutMaps();
    expect(sceneManager.isImageSettled).toBe(true);
    expect(screen.queryByText('Loading...')).toBeNull();
  });

test('a run: its figures, its jobs on their maps, and all of it for the export; reports draw nothing anew', async () => {
  sim.reset('long-run');
  const run = sim.world.runs[0]!;
  // The name holds characters that have a meaning in an address (%, & and +) and one beyond ASCII.
  // It has to survive the way through the route parameters unchanged.
  run.name = '50% Büro & Co + 1';
  await openApp(sim, '/clean-record?id=101', { account: 'demo' });
  await screen.findAllByText(/Büro/);
  await expectStill(sim, 'fleet');
  const times = [run.start, run.end].map((time) => parseTime(time, '{h}:{i}'));
  expect(textOf(screen.UNSAFE_getAllByType(RecordRow)[0]!)).toMatch(
    `${times.join('-')} Canceled 50% Büro & Co + 1 | `,
  );
  fireEvent.press(screen.getAllByText(/Büro/)[0]!);
  await screen.findByText('Operator');
  await expectStill(sim, 'fleet');
  expect(pathname()).toBe('/clean-record/clean-data');
  const days = [run.start, run.end].map((time) => parseTime(time, '{m}/{d} {h}:{i}'));
  // The areas hang together: 465.78 + 56.62 is 522.4 for one round, and three rounds make the
  // planned 1567.2. The efficiency is the cleaned area over 0.25 h, up to rounding.
  const figures = [
    'Planned area 1567.2 ㎡ Total cleaned area 1384.37 ㎡',
    'Covered area 465.78 ㎡ Uncovered area 56.62 ㎡ Cleaning efficiency 5537.47 ㎡/h',
    'Power consumption 12.46 KWh Water consumption 34.61 L',
  ];
  expect(textOf(screen.UNSAFE_getByType(DetailFigures))).toBe(
    [
      'Task name 50% Büro & Co + 1 Execution count 2 /3',
      `Execution time ${days.join('-')} Operator demo`,
      'Cleaning mode Scrubbing Task duration 0.3 h Cleaning time 0.25 h',
      ...figures,
    ].join(' '),
  );
  screen.getByLabelText(/^\d+\.\d\d?% /);

  await press('Cleaning queue', 'tab');
  await settleMap();
  // The map keeps clear of its legend.
  const legend = { nativeEvent: { layout: { height: 60 } } };
  fireEvent(screen.getByText('Uncovered area'), 'layout', legend);
  expect(screen.UNSAFE_getByType(MapScene).props.coveredBelow).toBeGreaterThan(60);
  // The map comes first and the overlays follow. Compared with the two entries of imagesOf, this
  // also proves that exactly one overlay lies on the map, as arrays must match in length.
  const shown = () => {
    const { imageSource, mapOrigin: origin } = useMapStore.getState();
    return [{ imageSource, origin }, ...sceneManager.cleanAreaOverlayItems];
  };
  const jobs = (await getTaskReportApi({ reportId: run.id })).data;
  // The map image is placed by the origin of its map, the report image by the origin of its own
  // job.
  const imagesOf = (place: number) => {
    const { mapInfo, reportImgUrl, origin } = jobs[place]!;
    const { x, y } = mapInfo!.original!;
    return [
      { imageSource: { uri: mapInfo!.avatar }, origin: { x, y } },
      { imageSource: { uri: reportImgUrl }, origin },
    ];
  };
  expect(shown()).toMatchObject(imagesOf(0));
  // Empties the log so that the count below covers just the turn to the third job and back to the
  // first: two map files in all.
  sim.received.clear();
  fireEvent.press(screen.getAllByRole('radio')[2]!);
  await settleMap();
  expect(shown()).toMatchObject(imagesOf(2));
  fireEvent.press(screen.getAllByRole('radio')[0]!);
  await settleMap();
  expect(shown()).toMatchObject(imagesOf(0));
  expect(sim.received.all.filter(({ path }) => path.startsWith('/files/map/'))).toHaveLength(2);
  await expectStill(sim, 'fleet');

  await press('Export');
  await waitFor(() => expect(pathname()).toBe('/clean-record/clean-data-pdf'));
  // The export page gets its data as encoded route parameters, so each one is decoded before it is
  // compared.
  const { cleanDetail, dataInfo, cleanList } = params();
  expect(readRecordParam(cleanDetail)).toMatchObject({ name: run.name });
  expect(readRecordParam(dataInfo)).toMatchObject({ id: run.id, name: run.name });
  expect(readRecordParam(cleanList)).toHaveLength(12);
  const report = textOf(screen.UNSAFE_getByType(ReportPreview));
  // Cuts out the part between two known words. Its numbers agree with each other: 1384.37 of
  // 1567.2 is 88.33 %, and 80.64 of 80.64 + 3.36 is 96%.
  expect(report.slice(report.indexOf('Task name'), report.indexOf('Along'))).toBe(
    [
      'Task name 50% Büro & Co + 1 Task mode Scrubbing',
      'Task duration 0.3 h Cleaning time 0.25 h Operator demo',
      'Progress 88.33 % Execution count 2 /3 t',
      ...figures,
      'Task details Entrance hall 3 /3 Finished',
      'Covered area 80.64㎡ (96%) Uncovered area 3.36㎡ (4%) Lobby/1F ',
    ].join(' '),
  );
  expect(report).toMatch(/Corridor 2 \/3 Canceled Covered area .* Export$/);
});

test('a report names the robot that has worked, also when another one is heard meanwhile', async () => {
  sim.world.live = false;
  await openApp(sim, '/clean-record?id=102', { account: 'demo' });
  const [run] = await screen.findAllByText(/round/);
  // Makes robot 101 the current one while the list still shows the runs of 102. The run is pressed
  // only after the store has changed, so a report that took the current robot would show the wrong
  // serial.
  sim.tell();
  await waitFor(() => expect(useRobotStore.getState().robotInfo?.id).toBe('101'));
  fireEvent.press(run!);
  await screen.findByText('Operator');
  await press('Export');
  await screen.findByText(sim.world.robots[1]!.serial);
});

test('what fails can be loaded again; without a session nothing is asked', async () => {
  jest.spyOn(console, 'warn').mockImplementation();
  sim.reset('long-run');
  const { id } = sim.world.runs[0]!;
  // Both requests of the detail page fail once, one with an error answer and one without any. Each
  // needs its own reload: the figures first, the queue after its tab is opened.
  sim.answer({ path: '/clean/logsdetail', code: 400, message: 'Busy', times: 1 });
  sim.answer({ path: '/task/report', drop: true, times: 1 });
  const item = writeRecordParam({ id, status: 1 });
  await openApp(sim, `/clean-record/clean-data?item=${item}`, { account: 'demo' });
  await press('Confirm');
  await press('Reload');
  await screen.findByText('Operator');

  await press('Cleaning queue', 'tab');
  await press('Reload');
  // Two of the jobs have the same id.
  const rows = await screen.findAllByRole('radio');
  // The choice has to go by place in the queue. Were it kept by id, two radios would be checked
  // where jobs share one.
  fireEvent.press(rows[5]!);
  expect(screen.getAllByRole('radio', { checked: true })).toEqual([rows[5]]);

  // Cleared while the session still stands, so that a detail request found later must have come
  // after its end.
  sim.received.clear();
  useUserStore.getState().SET_TOKEN('');
  await new Promise((passed) => setTimeout(passed, 500));
  expect(sim.received.find('/clean/logsdetail')).toEqual([]);
});

// The units change at their borders: energy below 1 is shown in wh and from 1 on in KWh, while
// water is still in mL at 1000. Durations come in minutes, so 100 becomes 1.67 h. A missing
// consumption counts as 0.
test.each<[Partial<CleanLogDetail>, string, string]>([
  [{ ele_consumer: 0.25 }, 't_electricity_consumption', '250 wh'],
  [{ ele_consumer: 1 }, 't_electricity_consumption', '1 KWh'],
  [{ ele_consumer: 3.456 }, 't_electricity_consumption', '3.46 KWh'],
  [{}, 't_electricity_consumption', '0 wh'],
  [{ water_comsumer: 1000 }, 't_water_consumption', '1000 mL'],
  [{ water_comsumer: 1500 }, 't_water_consumption', '1.5 L'],
  [{ workingDuration: 100 }, 't_task_duration', '1.67 h'],
])('figures of %j: %s %s', (detail, label, text) => {
  const { figure } = detailRows(detail, {}).find((row) => row.label === label)!;
  expect(`${figure.value} ${figure.unit}`).toBe(text);
});
