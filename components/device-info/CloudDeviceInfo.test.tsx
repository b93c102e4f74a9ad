/*
 * Tests the device page of the fleet server by rendering it in a small router against simulated
 * servers. Each test opens the page through `show`, bends single answers with `sim.answer`, and
 * then checks the texts on the screen and, where it matters, the requests the simulator received.
 * The cases cover which software is listed, how failed parts are loaded again, and how a new name
 * is saved, refused or left without an answer.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { Stack } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { AppOverlayHost } from '@/components/feedback/AppOverlayHost';
import { writeRecordParam } from '@/lib/route-record';
import { launchSimulators } from '@/simulator/in-test';
import { useUserStore } from '@/stores';
import { hideAppAlert } from '@/stores/feedback/alert';
import { DeviceInfoScreen } from './CloudDeviceInfo';

const sim = launchSimulators();

// The session is registered in the simulated world under the same token and openid that `show`
// puts in the user store. An alert left over from an earlier test would still be in its store, so
// it is closed here.
beforeEach(() => {
  sim.world.sessions.set('token', 'openid-demo');
  jest.spyOn(console, 'warn').mockImplementation();
  hideAppAlert();
});

/**
 * Without an item the address has no parameter at all, which is how the page is opened for no
 * device.
 */
function show(item?: object, is_admin = '1') {
  useUserStore.setState({
    token: 'token',
    userInfo: { openid: 'openid-demo', is_admin } as never,
  });
  renderRouter(
    {
      _layout: () => (
        <>
          <Stack />
          <AppOverlayHost />
        </>
      ),
      'device-info': DeviceInfoScreen,
    },
    { initialUrl: `/device-info${item ? `?item=${writeRecordParam(item)}` : ''}` },
  );
  // `renderRouter` turns on Jest's fake timers, so this has to come after it. With them a plain
  // `setTimeout` wait, as in the test without a device, would never end.
  jest.useRealTimers();
}

const press = (name: string) =>
  act(async () => void fireEvent.press(screen.getByRole('button', { name })));
const RENAME = 'Device Name';

// The two serial numbers differ in one digit, 04 against 05, and that alone decides whether the
// onboard version 3.4.1 is listed.
test.each([
  ['Q9 mini', '103', '230103DRR04AA0003', ['2.9.17'], ['3.4.1']],
  ['a later one', '103', '230103DRR05AA0003', ['2.9.17', '3.4.1'], []],
])('the software of %s', async (_, deviceId, deviceSN, shown, hidden) => {
  const undo = sim.answer({ path: '/device/info', code: 400, message: 'No hardware' });
  show({ deviceId, deviceSN });
  await screen.findByText('12840㎡');
  for (const version of shown) await screen.findByText(version);
  for (const version of hidden) expect(screen.queryByText(version)).toBeNull();
  // The five dashes are the five hardware rows, whose request was refused.
  await waitFor(() => expect(screen.getAllByText('——')).toHaveLength(5));
  undo();
  const asked = sim.received.find('/device/info').length;
  await press('Reload');
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Reload' })).toBeNull());
  // The device status had loaded, so the button belongs to the hardware section and asks once more
  // for that part.
  expect(sim.received.find('/device/info')).toHaveLength(asked + 1);
});

// The changed answer has an onboard version but no `robotId`, and the page takes the latter as the
// sign that there are versions to show.
test('without versions there is no software, without a device no request', async () => {
  sim.answer({ path: '/version/partial', code: 200, data: { onboardVersion: '3.4.1' } });
  show({ deviceId: '101', deviceSN: '230101DRQ00AA0001' });
  await screen.findByText('900 x 700 x 1100 mm');
  expect(screen.queryByText('Software')).toBeNull();

  screen.unmount();
  sim.received.clear();
  show();
  // The three are the totals, which fall back to 0 area, 0 hours and 0 times. The short wait after
  // them gives a stray request time to reach the simulator.
  expect(screen.getAllByText(/^0/)).toHaveLength(3);
  await act(() => new Promise((resolve) => setTimeout(resolve, 30)));
  expect(sim.received.all).toEqual([]);
});

test('what failed together shows no names and totals, and is loaded again together', async () => {
  const undo = ['/device/usestatus', '/device/info'].map((path) =>
    sim.answer({ path, status: 500 }),
  );
  show({ deviceId: '103', deviceSN: '230103DRR04AA0003' });
  await screen.findByText('Load failed');
  // Totals of 0 would look like real figures, so after a failure the rows must be gone and not
  // merely empty.
  expect(screen.queryAllByText(/^0/)).toEqual([]);
  expect(screen.queryByRole('button', { name: RENAME })).toBeNull();
  for (const end of undo) end();
  await press('Reload');
  await screen.findByText('12840㎡');
  await waitFor(() => expect(screen.queryByText('——')).toBeNull());
});

test('an administrator renames it; a refusal keeps what was typed', async () => {
  show({ deviceId: '101', deviceSN: '230101DRQ00AA0001' });
  await screen.findByText('Lobby robot');
  await press(RENAME);
  fireEvent.changeText(screen.getByDisplayValue('Lobby robot'), ' Lobby 2');
  const undo = sim.answer({ path: '/device/updatename', code: 400, message: 'Name in use' });
  await press('Confirm');
  await waitFor(() => expect(screen.getAllByText('Name in use')).not.toHaveLength(0));
  act(hideAppAlert);
  // The dialog is still open with the typed text, leading space included.
  screen.getByDisplayValue(' Lobby 2');
  undo();
  await press('Confirm');
  await screen.findByText(' Lobby 2');
  expect(screen.queryByDisplayValue(' Lobby 2')).toBeNull();
  expect(sim.world.robots[0]?.name).toBe(' Lobby 2');

  await press(RENAME);
  fireEvent.changeText(screen.getByDisplayValue(' Lobby 2'), 'Lobby 3');
  // The request arrives but its answer is lost, so the page reports a network problem although the
  // robot has its new name. After Cancel the page must show that name all the same, because it
  // reads the device again.
  sim.answer({ path: '/device/updatename', drop: 'answer', times: 1 });
  await press('Confirm');
  await screen.findByText(/^Network connection/);
  act(hideAppAlert);
  await press('Cancel');
  await screen.findByText('Lobby 3');

  screen.unmount();
  show({ deviceId: '101', deviceSN: '230101DRQ00AA0001' }, '2');
  await screen.findByText('Lobby 3');
  expect(screen.queryByRole('button', { name: RENAME })).toBeNull();
});
