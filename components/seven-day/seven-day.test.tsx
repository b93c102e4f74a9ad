/*
 * Checks the seven-day page, and the page-by-page fetch behind it, against a simulated robot. One
 * test feeds it prepared reports and reads the figures off the screen; the other follows which
 * pages are asked for, first by a direct call and then by a screen that is left halfway.
 */
import { act, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import type { CleanReport } from '@/api-locale/task';
import { openApp, press } from '@/jest/open-app';
import { launchSimulators } from '@/simulator/in-test';
import { fetchAllCleanReports } from './all-reports';

const sim = launchSimulators();
const REPORTS = '/task/report';
const LIST = '/pages-locale/clean-report';
const pagesAsked = () => sim.received.find(REPORTS).map(({ query }) => Number(query.pageNo));
const lastLabel = 'Average completion rate';

/**
 * The Swedish locale writes a date as year-month-day, the form that the start time has. All
 * reports made here are therefore from today.
 */
const report = (reportId: string, status: number, percentComplete?: number): CleanReport => ({
  reportId,
  status,
  percentComplete,
  startTime: `${new Date().toLocaleDateString('sv')} 00:00:01`,
  costTime: 30,
  coverArea: 5,
  cleanedArea: 6.25,
});

test('reports of the last week are added up; a failed load and an empty week can be repeated', async () => {
  jest.spyOn(console, 'warn').mockImplementation();
  sim.answer({ path: REPORTS, code: 400, message: 'Busy', times: 1 });
  await openApp(sim, `${LIST}/seven-day`, { onRobot: true });
  await screen.findByText('Failed to load the 7-day data');

  sim.answer({ path: REPORTS, code: 200, data: { list: [], total: 0 }, times: 1 });
  await press('Reload');
  // Must drop out: counted in, it would make four tasks and 20㎡ covered.
  const old = { ...report('4', 0), startTime: '2020-01-01 08:00:00' };
  const list = [report('1', 0, 100), report('2', 4, 50), report('3', 9), old];
  await screen.findByText('No data now');
  sim.answer({ path: REPORTS, code: 200, data: { list }, times: 1 });
  await press('Reload');

  await screen.findByText(lastLabel);
  // Children may be a string or an array, so they are joined into the text as shown. `after` then
  // reads the value that follows a label.
  const texts = screen.getAllByText(/./).map(({ props }) => [props.children].flat().join(''));
  const after = (label: string) => texts[texts.indexOf(label) + 1];
  expect(['Total tasks', 'Finished', 'Canceled', 'Ended abnormally'].map(after)).toEqual([
    '3',
    '1',
    '1',
    '1',
  ]);
  const sums = ['Total covered area', 'Total cleaned area', 'Total task duration', lastLabel];
  // Three reports of 30 minutes, 5㎡ and 6.25㎡ each.
  expect(sums.map(after)).toEqual(['15㎡', '18.75㎡', '1h 30min', '50.00%']);
  expect(texts.filter((text) => /^Done \d/.test(text))).toEqual([
    'Done 1 | Canceled 1 | Abnormal 1',
    ...Array(6).fill('Done 0 | Canceled 0 | Abnormal 0'),
  ]);
});

test('all pages are asked for one after another, and none once the screen has been left', async () => {
  sim.reset('many-runs');
  await openApp(sim, LIST, { onRobot: true });
  // Never aborted, so the loop ends by itself after 20 pages of 50.
  const all = await fetchAllCleanReports(new AbortController().signal);
  expect(all).toHaveLength(1000);

  await new Promise((passed) => setTimeout(passed, 300));
  sim.received.clear();
  act(() => router.push(`${LIST}/seven-day`));
  // Slows each page down, so that the screen can be left while the third is under way.
  sim.answer({ path: REPORTS, delay: 100 });
  await waitFor(() => expect(pagesAsked()).toEqual([1, 2, 3]));
  act(() => router.back());
  // Long enough for several more pages at 100 ms each, had the loop gone on.
  await new Promise((passed) => setTimeout(passed, 500));
  expect(pagesAsked()).toEqual([1, 2, 3]);
});
