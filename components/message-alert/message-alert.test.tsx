/*
 * Checks how answers of different shapes become log pages, then walks through the whole screen
 * against a simulated server. The walk covers paging, a slow answer, a failed one, a new period
 * and the other tab, and it ends by comparing the requests that the server received.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { renderRouter } from 'expo-router/testing-library';
import { launchSimulators } from '@/simulator/in-test';
import { useLocaleUserStore } from '@/stores/locale';
import { MessageAlertScreen } from './MessageAlertScreen';
import { readLogPage } from './robot-logs';

const sim = launchSimulators();

/**
 * The blanks around the text show that it is trimmed.
 */
const entry = { detail: ' Brush stuck ', occurTime: '2024-05-01 09:05:00' };
const brush = { text: 'Brush stuck', time: '2024-05-01 09:05:00' };
// In the third row the empty entry still counts: with no total sent, the length of the list, 2,
// stands in for it.
test.each([
  ['within the data', { data: { list: [entry], total: 45 } }, [brush], 45],
  ['beside it', { data: null, list: [entry], total: 45 }, [brush], 45],
  ['without a total', { data: { list: [entry, {}] } }, [brush, { text: '', time: '' }], 2],
  ['nowhere', {}, [], 0],
])('a robot may send its log %s', (_, answer, entries, total) =>
  expect(readLogPage(answer, 'detail')).toEqual({ entries, total }),
);

test('a log shows one page of a period, and the former one until the next has come', async () => {
  const add = (category: 2 | 3, msg: string, minutes: number) => ({
    robotId: '101',
    category,
    msg,
    timestamp: Date.now() - minutes * 60_000,
    read: false,
  });
  // At 20 a page, 41 alarms fill two pages and leave Alarm 41 alone on the third. The alarm from
  // 300 minutes ago is expected once the period is a day.
  sim.world.notices = [
    ...Array.from({ length: 41 }, (_, i) => add(3, `Alarm ${i + 1}`, i)),
    add(3, 'Old alarm', 300),
    add(2, 'Task started', 5),
  ];
  await useLocaleUserStore.getState().login({ account: 'demo', password: 'demo' });
  renderRouter({ index: MessageAlertScreen }, { initialUrl: '/' });
  jest.useRealTimers();
  const LOG = '/robot/malfunction';
  const press = (name: string) => fireEvent.press(screen.getByLabelText(name));
  await screen.findByText('Alarm 20');

  // The delay leaves time to see that Alarm 20 stays and that a press on "Previous page" during
  // the load does nothing.
  sim.answer({ path: LOG, delay: 60, times: 1 });
  press('Last page');
  screen.getByText('Alarm 20');
  press('Previous page');
  await screen.findByText('Alarm 41');
  expect(screen.queryByText('Alarm 20')).toBeNull();

  // Fails until `undo` is called, so the reload afterwards can succeed with the same query.
  const undo = sim.answer({ path: LOG, code: 500, message: 'Busy' });
  press('Previous page');
  await screen.findByText('Load failed');
  undo();
  fireEvent.press(screen.getByText('Reload'));
  await screen.findByText('Alarm 21');

  fireEvent.press(screen.getByText('1 day'));
  await screen.findByText('Alarm 1');
  press('Last page');
  await screen.findByText('Old alarm');
  // The second "1 2" is the reload after the failure. The press during the slow load left no
  // entry, and the new period began at page 1 although page 2 was open.
  expect(sim.received.find(LOG).map(({ query }) => `${query.period} ${query.page}`)).toEqual([
    '1 1',
    '1 3',
    '1 2',
    '1 2',
    '2 1',
    '2 3',
  ]);

  fireEvent.press(screen.getByText('Operation Log'));
  await screen.findByText('Task started');
  expect(screen.queryByText('Old alarm')).toBeNull();
});
