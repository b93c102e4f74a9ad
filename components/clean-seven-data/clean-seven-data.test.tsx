import { screen, waitFor } from '@testing-library/react-native';
import { openApp, pathname, press } from '@/jest/open-app';
import { launchSimulators } from '@/simulator/in-test';

const sim = launchSimulators();
const WEEK = '/clean/logsreportweekdata';

test('the week is loaded again after a failure, and handed on to its preview', async () => {
  jest.spyOn(console, 'warn').mockImplementation();
  sim.answer({ path: WEEK, code: 400, message: 'Busy', times: 1 });
  await openApp(sim, '/clean-record/clean-seven-data?id=102', { account: 'demo' });
  await press('Reload');
  await screen.findByText('7-day Water Consumption', { exact: false });
  expect(sim.received.find(WEEK).map(({ form }) => form.id)).toEqual(['102', '102']);
  // All modes, and the three that a Q7 has.
  expect(screen.getAllByText(/ ㎡\/h$/)).toHaveLength(4);

  await press('Export');
  await waitFor(() => expect(pathname()).toBe('/clean-record/clean-seven-data-pdf'));
  await screen.findByText('Lobby robot');
  expect(screen.getByText(/Cleaning duration/)).toBeTruthy();
  expect(screen.getAllByText('Vacuuming').length).toBeGreaterThan(1);
});
