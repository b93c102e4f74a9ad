/*
 * Opens screens against simulated servers whose answers lack a field, a record or an id, and
 * checks that the screen still shows the rest or says that loading failed. The first table gives
 * odd data for one address and looks for one text, the second asks for another page after a
 * missing record, and the last tests open something that has no id. `open` registers the answers
 * before it starts the app, because a screen may ask as soon as it shows.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { FlatList } from 'react-native';
import { openApp, press } from '@/jest/open-app';
import { writeRecordParam } from '@/lib/route-record';
import { launchSimulators } from '@/simulator/in-test';

const sim = launchSimulators();
beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => {}));

const DEVICE = writeRecordParam({ deviceId: '101', deviceSN: '230101DRQ00AA0001' });

async function open(address: string, answers: Record<string, unknown>) {
  for (const [path, data] of Object.entries(answers)) {
    // The answer reports success, so that the data alone is odd and the app does not take the way
    // of a refused request.
    sim.answer({ path, code: 200, message: 'Success', data });
  }
  // The address decides where the app starts: "/pages-locale/map-manage" needs a robot,
  // "/map-manage" does not.
  const onRobot = address.startsWith('/pages-locale/');
  await openApp(sim, address, { account: 'demo', onRobot });
}

/** Servers and robots of many versions each leave out something else. */
test.each<[string, string, Record<string, unknown>, string | RegExp]>([
  [
    'a user without an organisation',
    '/all-device',
    { '/account/userorgan': null },
    'Car park robot',
  ],
  [
    'a device without its hardware sheet',
    `/all-device/device-info?item=${DEVICE}`,
    { '/device/info': { hardware: null } },
    'Lobby robot',
  ],
  [
    'a part that tells no percentage',
    '/device-material?id=101',
    { '/device/material/get': [{ type: 1, name: 'Dust bag' }] },
    /^Remaining\s-$/,
  ],
  [
    'a run without its start',
    '/clean-record?id=101',
    { '/clean/logslist': [{ id: '1', endTime: '2026-04-28 07:49:00' }] },
    '--:---07:49',
  ],
  [
    'charts whose days are no list',
    '/clean-record/clean-seven-data?id=101',
    {
      '/clean/logsreportweekdata': {
        total: {},
        cleanarea: { times: {}, plan: {}, actual: [null] },
        waters: { times: [null] },
      },
    },
    /^7-day Water/,
  ],
  [
    'a plan without an id, which can be no job',
    '/task-queue?taskId=T2',
    { '/maps/plan/list': [{ planName: 'Old' }, { planId: '1', planName: 'Hall' }] },
    'Hall',
  ],
  [
    'a map whose place is not told',
    '/pages-locale/map-retouch?mapId=11',
    { '/map/mapInfo': { mapName: 'Foyer', mapUrl: '/1.png', config: { origin: null } } },
    'Foyer',
  ],
  [
    'a map that can not be drawn',
    '/pages-locale/sketchpad?mapId=11',
    { '/map/mapDetail': { baseMap: {} } },
    /^The map's data could not be read/,
  ],
])('%s: the screen shows what there is', async (_, address, answers, text) => {
  await open(address, answers);
  // Waits for the text and fails on two matches as well as on none, so a text in the table has to
  // be unique on its screen.
  await screen.findByText(text);
});

test.each<[string, string, (rows: unknown[]) => unknown]>([
  ['/clean-record?id=101', '/clean/logslist', (rows) => rows],
  ['/alarm-operation-list/operationList?id=101', '/message/operationlog', (rows) => rows],
  ['/all-device', '/robot/deviceList', (list) => ({ list })],
])(
  'a record that is missing in a page of %s does not end the list',
  async (address, path, page) => {
    // Together with the `null` in front of them these make a page of 20 entries, 19 of which are
    // records.
    const records = Array.from({ length: 19 }, (_, i) => ({ id: `${i}`, deviceId: `${i}` }));
    await open(address, { [path]: page([null, ...records]) });
    const list = () => screen.UNSAFE_getByType(FlatList);
    await waitFor(() => expect(list().props.data).toHaveLength(19));
    // Calls the handler directly, as nothing scrolls here. A list that judged by the 19 rows it
    // kept could take the page for a short, last one; the second request shows that it did not.
    list().props.onEndReached({ distanceFromEnd: 0 });
    await waitFor(() => expect(sim.received.find(path)).toHaveLength(2));
  },
);

test.each([
  ['map', '/map-manage', { '/map/availableMaps': [{ name: 'A' }] }],
  ['map', '/pages-locale/map-manage', { '/map/maps': [{ mapName: 'A' }] }],
  ['task', '/task-manage', { '/clean/list': [{ name: 'A', time: '07:00-08:00' }] }],
  ['task', '/pages-locale/task-manage', { '/task/tasks': [{ taskCode: 'A' }] }],
])('a %s without an id, in %s, can not be loaded', async (_, address, answers) => {
  await open(address, answers);
  await waitFor(() => {
    // The name is either a text of its own or the start of a button's label. While neither is
    // there `getByRole` throws, which makes `waitFor` try again, so the press happens once, in the
    // try that finds the row.
    const row = screen.queryByText('A') ?? screen.getByRole('button', { name: /^A,/ });
    fireEvent.press(row);
  });
  await screen.findByText('Load failed');
});

test('nor can the jobs of a run without one', async () => {
  // Here the id is missing from the record in the address and not from an answer, so there is no
  // answer to prepare.
  const run = writeRecordParam({ name: 'Morning round' });
  await openApp(sim, `/clean-record/clean-data?item=${run}`, { account: 'demo' });
  await press('Cleaning queue', 'tab');
  await screen.findByText('Load failed');
});
