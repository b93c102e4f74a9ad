/*
 * Tests the list of all devices in the whole app against a simulated server: filter, search and
 * paging, the cover while loading, and the ways a robot becomes the user's own. Order and content
 * of the received requests matter as much as what is on the screen. Some tests change the
 * simulated robots behind the app's back, so that the loaded list is out of date when a button is
 * pressed.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { FlatList } from 'react-native';
import type { CloudDeviceListItem } from '@/api/robot';
import { openApp, params, pathname, press } from '@/jest/open-app';
import { readRecordParam } from '@/lib/route-record';
import { launchSimulators } from '@/simulator/in-test';
import { useAppLoadingStore } from '@/stores/feedback/loading';
import { isSameRobot } from '@/stores/robot-store';

const sim = launchSimulators();
const LIST = '/robot/deviceList';

/**
 * Reads the list's data, since rows outside the visible part may not be rendered.
 */
const rows = (): CloudDeviceListItem[] => screen.UNSAFE_getByType(FlatList).props.data;
const isCovered = () => useAppLoadingStore.getState().visible;
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** After a rest, as a finger does. */
async function scrollToEnd() {
  await pause(120);
  // 2000 - 1400 - 600 = 0, so this is the very end of the content.
  fireEvent.scroll(screen.UNSAFE_getByType(FlatList), {
    nativeEvent: {
      contentOffset: { y: 1400 },
      contentSize: { height: 2000 },
      layoutMeasurement: { height: 600 },
    },
  });
}

test('a filter that is set while a page is slow shows its own devices alone, page by page', async () => {
  sim.reset('many-robots');
  await openApp(sim, '/all-device', { account: 'demo' });
  await screen.findByText('Lobby robot');
  // Slows down one request only, that for page 2 of the unfiltered list. The filter is set while
  // it is still under way.
  sim.answer({ path: LIST, delay: 150, times: 1 });
  await scrollToEnd();
  await waitFor(() => expect(sim.received.find(LIST)).toHaveLength(2));
  await press('Availability');
  fireEvent.press(await screen.findByRole('radio', { name: 'Free' }));
  // Checked without waiting: the cover must be there as soon as the filter is set.
  expect(isCovered()).toBe(true);
  await waitFor(() => expect(rows()).toHaveLength(20));
  expect(isCovered()).toBe(false);

  // Longer than the delay of 150, so the late unfiltered page has had its time to arrive before
  // the next page is asked for.
  await pause(200);
  await scrollToEnd();
  // 20 rows of the first filtered page and 19 of the second.
  await waitFor(() => expect(rows()).toHaveLength(39));
  // One row of the late page with another status would already make this set larger.
  expect(new Set(rows().map(({ useStatus }) => useStatus))).toEqual(new Set([0]));
  const pages = sim.received.find(LIST).map(({ json }) => [json.useStatus, json.pageNum]);
  expect(pages).toEqual([
    [null, 1],
    [null, 2],
    [0, 1],
    [0, 2],
  ]);

  // A search goes on among them.
  fireEvent.changeText(screen.getByLabelText('Device type or name'), 'hall');
  await press('Search');
  await waitFor(() => expect(sim.received.find(LIST)).toHaveLength(5));
  expect(sim.received.last(LIST)?.json).toMatchObject({
    keyword: 'hall',
    useStatus: 0,
    pageNum: 1,
  });
  // Clearing empties the keyword alone; the filter for free devices stays in the request.
  await press('clear');
  await waitFor(() => expect(sim.received.find(LIST)).toHaveLength(6));
  expect(sim.received.last(LIST)?.json).toMatchObject({ keyword: '', useStatus: 0 });
});

test('whoever leaves while the list is loading finds the app uncovered', async () => {
  // Slow enough to leave the screen while the cover is still up.
  sim.answer({ path: LIST, delay: 300 });
  await openApp(sim, '/', { account: 'demo' });
  await press('All devices');
  await waitFor(() => expect(isCovered()).toBe(true));
  router.back();
  await waitFor(() => expect(isCovered()).toBe(false));
});

test('a device is handed on whole, whatever its name and addresses hold', async () => {
  // "%20" must not turn into a space on the way, nor may the lone percent sign break the reading
  // of the parameter.
  const device = { deviceId: '9', deviceName: '50% & more', avatar: 'http://a/b%20c.png' };
  // The server knows nothing of it.
  jest.spyOn(console, 'warn').mockImplementation();
  sim.answer({ path: LIST, code: 200, data: { list: [device] } });
  await openApp(sim, '/all-device', { account: 'demo' });
  const name = await screen.findByText('50% & more');
  // The device has hardly any fields, and the missing ones mustn't show up as the word
  // "undefined".
  expect(screen.queryByText(/undefined/)).toBeNull();
  fireEvent.press(name);
  await waitFor(() => expect(pathname()).toBe('/all-device/device-info'));
  expect(readRecordParam(params().item)).toEqual(device);
});

test('after another robot was chosen, home asks for it, and nothing reaches the former one', async () => {
  sim.world.live = false;
  await openApp(sim, '/', { account: 'demo' });
  await screen.findByText('Lobby robot');
  await press('All devices');
  await screen.findByText('Car park robot');
  // Holds back the status of the new robot, so that home can be seen in its loading state.
  sim.answer({ path: '/device/usestatus', delay: 100 });
  // From here on the record holds only what is sent after the change began, which the last check
  // depends on.
  sim.received.clear();
  fireEvent.press(screen.getAllByRole('button', { name: 'Use' })[1]!);
  // One request looks whether the robot is still free, the other reloads the list after it was
  // taken.
  await waitFor(() => expect(sim.received.find(LIST)).toHaveLength(2));
  expect(sim.received.last('/device/switchto')?.query.id).toBe('103');
  await waitFor(() => expect(isCovered()).toBe(false));
  expect(isSameRobot('101')).toBe(false);

  router.back();
  await screen.findByText('Loading...');
  expect(screen.queryByText('Lobby robot')).toBeNull();
  await screen.findByText('Car park robot');
  await press('More');
  await press(/Consumables/);
  await waitFor(() => expect(params().id).toBe('103'));
  // Collects the id from the address or the form of each request. That of the former robot, 101,
  // must not be among them.
  const named = sim.received.all.map(({ query, form }) => query.id ?? form.id);
  expect(named).not.toContain('101');
});

test('a robot is taken from another user only after a question, perhaps without an answer', async () => {
  const SWITCH = '/device/switchto';
  await openApp(sim, '/all-device', { account: 'demo' });
  await screen.findByText('Occupied');
  const state = () => rows().find(({ deviceId }) => deviceId === '102')?.useStatus;
  const use = () => fireEvent.press(screen.getAllByRole('button', { name: 'Use' })[0]!);
  use();
  // Declining ends the matter: no request to switch goes out, as the count of used ids further
  // down shows.
  await press('Cancel');
  await pause(0);
  // The server gets the request and acts on it, but its answer is lost. The app must report the
  // failure and yet reload the list, where 102 then has status 1.
  sim.answer({ path: SWITCH, drop: 'answer' });
  use();
  await press('Confirm');
  await screen.findByText(/^Network connection failed/);
  await waitFor(() => expect(state()).toBe(1));
  // Free in the list, but meanwhile somebody drives it; others bear its name; it has got another one.
  const { robots, users } = sim.world;
  const driven = robots.find(({ id }) => id === '103')!;
  const others = Array.from({ length: 25 }, (_, i) => ({
    ...driven,
    id: `other-${i}`,
    name: `${driven.name} ${i}`,
  }));
  // The changes add up. First the robot is found with a driver; then 25 others whose names contain
  // its own stand before it; at last its old name finds it no more. Each time the question must
  // come, and "Cancel" leaves the robot alone.
  for (const change of [
    () => (driven.userOpenid = users[1]!.openid),
    () => robots.unshift(...others),
    () => (driven.name = 'Garage robot'),
  ]) {
    change();
    fireEvent.press(screen.getAllByRole('button', { name: 'Use' }).at(-1)!);
    await press('Cancel');
    await pause(0);
  }
  const used = () => sim.received.find(SWITCH).map(({ query }) => query.id);
  expect(used()).toEqual(['102']);

  // Nobody has it, though others come first.
  Object.assign(driven, { name: 'Car park robot', userOpenid: '' });
  fireEvent.press(screen.getAllByRole('button', { name: 'Use' }).at(-1)!);
  await waitFor(() => expect(used()).toEqual(['102', '103']));
});

test('a robot that got another name has it in the list, too', async () => {
  await openApp(sim, '/all-device', { account: 'demo' });
  fireEvent.press(await screen.findByText('Lobby robot'));
  await press('Device Name');
  fireEvent.changeText(await screen.findByDisplayValue('Lobby robot'), 'Robot of the hall');
  await press('Confirm');
  // Waits until the input is gone before leaving, so that going back doesn't overtake the
  // renaming.
  await waitFor(() => expect(screen.queryByDisplayValue('Robot of the hall')).toBeNull());
  router.back();
  await waitFor(() => expect(pathname()).toBe('/all-device'));
  await waitFor(() => expect(rows()[0]?.deviceName).toBe('Robot of the hall'));
});
