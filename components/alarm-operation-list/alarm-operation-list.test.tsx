/*
 * Tests the log screens in the whole app against a simulated server. The first test follows an
 * alarm from its notification to the full log, the second changes robots while answers are slow or
 * fail, the third checks times and unread counts in the list of robots. Several checks read the
 * requests the simulator received, not just the screen.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { FlatList } from 'react-native';
import { openApp, pathname, press } from '@/jest/open-app';
import { parseTime } from '@/lib/parse-time';
import { standIns } from '@/platform/stand-ins';
import { launchSimulators } from '@/simulator/in-test';
import { useAppStore } from '@/stores';

const sim = launchSimulators();
/**
 * Turns each request to a path into "id,page,pageSize,type", so that order and repetition can be
 * compared at a glance.
 */
const asked = (path: string) =>
  sim.received
    .find(path)
    .map(({ form: { id, page, pageSize, type } }) => [id, page, pageSize, type].join());

test('an alarm leads to the map and newest entries of its robot, and on to the whole log', async () => {
  sim.reset('long-logs');
  const robot = sim.world.robots[0]!;
  // Percent sign and ampersand have a meaning in addresses. The name travels as a route parameter
  // and must arrive unchanged in the header of the full log.
  robot.name = '50% & more';
  await openApp(sim, '/', { account: 'demo' });
  // The app must have asked for its websocket before the alarm is raised.
  await sim.received.until(({ path }) => path.startsWith('/websocketapp'));
  sim.raise({ msg: 'Brush stuck' });
  await waitFor(() => expect(standIns.notifications.raised).toHaveLength(1));
  act(() => standIns.notifications.tap(standIns.notifications.raised[0]!));
  await screen.findByText('Brush stuck');
  await screen.findByRole('header', { name: robot.name });

  await press('Operation Log', 'tab');
  expect(screen.queryByText('Brush stuck')).toBeNull();
  await press('All operations', 'link');
  await screen.findByRole('header', { name: robot.name });
  expect(pathname()).toBe('/alarm-operation-list/operationList');
  await waitFor(() => expect(rows()).toHaveLength(20));

  // Every request for operations fails until `undo` is called. The 20 rows of page 1 must stay
  // meanwhile, and "Reload" must ask for page 2 again.
  const undo = sim.answer({ path: '/message/operationlog', code: 500, message: 'Busy' });
  fireEvent.scroll(list(), atEnd);
  await screen.findByText('Reload');
  expect(rows()).toHaveLength(20);
  undo();
  await press('Reload');
  await waitFor(() => expect(rows()).toHaveLength(40));

  await press('Time range');
  await press('1 day');
  await waitFor(() => expect(rows()).toHaveLength(12));
  // The other log brings the map as it is now.
  expect(sim.received.find('/device/usemap')).toHaveLength(2);
  expect(asked('/message/warnlog')).toEqual(['101,1,10,0']);
  // In order: the ten newest, page 1 of the full log, page 2 that failed, page 2 again, and page 1
  // of the chosen period.
  expect(asked('/message/operationlog')).toEqual([
    '101,1,10,0',
    '101,1,20,0',
    '101,2,20,0',
    '101,2,20,0',
    '101,1,20,2',
  ]);
});

const list = () => screen.UNSAFE_getAllByType(FlatList).at(-1)!;
/**
 * The data handed to the list, since a FlatList may render only part of its rows.
 */
const rows = () => list().props.data;
/**
 * 1600 - 980 - 600 leaves 20 points below, just the distance at which LogScreen wants the next
 * page.
 */
const atEnd = {
  nativeEvent: {
    contentOffset: { y: 980 },
    contentSize: { height: 1600 },
    layoutMeasurement: { height: 600 },
  },
};

test('nothing of a robot stands under the name of the next one', async () => {
  const choose = (id: string) =>
    act(() => useAppStore.getState().setAlarmOperation({ device: { id, name: `Robot ${id}` } }));
  await openApp(sim, '/alarm-operation-list', { account: 'demo' });
  await screen.findAllByText('No data now');
  choose('101');
  await screen.findByText('All warnings');
  await screen.findByText('Lobby robot');
  await press('Operation Log', 'tab');
  await screen.findByText('All operations');

  // The slow alarms and the failing map leave a gap in which anything left over from robot 101
  // would show.
  sim.answer({ path: '/message/warnlog', code: 200, data: [], delay: 100 });
  sim.answer({ path: '/device/usemap', code: 500, message: 'Busy' });
  choose('102');
  // Checked without waiting: the name must come from the choice itself, as the map of 102 never
  // loads.
  screen.getByText('Robot 102');
  expect(screen.queryByText('All operations')).toBeNull();
  await screen.findByText('Load failed');
  await screen.findByText('No data now');
  expect(screen.queryByText('All warnings')).toBeNull();
});

test('robots with alarms show when the newest came, and how many are unread', async () => {
  const now = new Date();
  // Built from parts of the date, so on the first of a month it falls in the month before.
  const yesterday = new Date(now.getFullYear(), now.getMonth(), now.getDate() - 1, 9, 5);
  const row = (name: string, timestamp: number, unreads?: number) => ({
    device: { id: name, name },
    timestamp,
    msg: `Alarm of ${name}`,
    unreads,
  });
  // `setHours` returns milliseconds and also changes `now`, so row B has the same time in seconds.
  // Both must read "Today 09:05". The last row has neither device nor time nor count.
  const data = [
    row('A', now.setHours(9, 5), 99),
    row('B', Math.floor(now.getTime() / 1000), 100),
    row('C', yesterday.getTime(), 0),
    { msg: 'Alarm of nobody' },
  ];
  sim.answer({ path: '/message/newdevicelist', code: 200, data });
  await openApp(sim, '/alarm-operation-list/abnormity-warning', { account: 'demo' });
  await screen.findByText('Alarm of nobody');
  // Catches times and counts alike, as both begin with "Today" or a digit. C's count of 0 must add
  // nothing, which leaves five texts.
  const texts = screen.getAllByText(/^(Today|\d)/).map(({ props }) => String(props.children));
  const times = ['Today 09:05', parseTime(yesterday, '{y}/{m}/{d} 09:05')];
  expect(texts).toEqual([times[0], '99', times[0], '99+', times[1]]);

  await press('Alarm of C');
  await waitFor(() => expect(pathname()).toBe('/alarm-operation-list'));
  // The summary goes to the store whole, with the type of the alarms added.
  expect(useAppStore.getState().alarmOperation).toEqual({ ...data[2], type: 3 });
});
