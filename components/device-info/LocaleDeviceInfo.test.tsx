/*
 * Tests the device page that talks to the robot directly, against a simulated robot. Besides the
 * texts on the screen it checks a side effect: loading the page may change which robot model the
 * app works with. Each test therefore starts from product code '04' and compares the stores
 * afterwards through `taken`. The last case tests the reading of the system version alone, without
 * a screen.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import * as clipboard from 'expo-clipboard';
import { router, Stack } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { Text } from 'react-native';
import { getCurrentRobotModel, initRobotConfigManage } from '@/config/robots/models';
import { launchSimulators } from '@/simulator/in-test';
import { hideAppAlert } from '@/stores/feedback/alert';
import { useToastV2Store } from '@/stores/feedback/toasts';
import { useLocaleRobotStore, useLocaleUserStore } from '@/stores/locale';
import { DeviceInfoScreen } from './LocaleDeviceInfo';
import { systemVersionOf } from './robot-record';

const sim = launchSimulators();
const HARDWARE = '/robot/hwConf';

// The simulated robot is of another model than the '04' set here, both in the configuration and in
// the store. Only so can a test tell hardware that was taken in from hardware that stayed.
beforeEach(() => {
  sim.reset('other-robot');
  sim.world.robotToken = 'token';
  useLocaleUserStore.setState({ token: 'token' });
  initRobotConfigManage({ productCode: '04' });
  useLocaleRobotStore.setState({ productCode: '04' });
  jest.spyOn(console, 'warn').mockImplementation();
  hideAppAlert();
});

/**
 * The index route gives the test that leaves the page somewhere to go. Real timers have to return
 * after `renderRouter`, as the waits below use `setTimeout`.
 */
function show() {
  renderRouter(
    { _layout: () => <Stack />, index: () => <Text>Settings</Text>, info: DeviceInfoScreen },
    { initialUrl: '/info' },
  );
  jest.useRealTimers();
}

/**
 * The model is kept in three places: the configuration, the product code and the base info.
 * Comparing them together shows whether they changed as one.
 */
const taken = () => {
  const { productCode, baseInfo } = useLocaleRobotStore.getState();
  return [getCurrentRobotModel(), productCode, baseInfo.robotModel];
};

test('shows what the robot tells, and takes in its hardware', async () => {
  show();
  await screen.findByText('Office robot');
  for (const text of ['z7ozi', 'Station', '12840㎡', '2026.11', '3.4.1', 'M83K9RX2', '571mm']) {
    screen.getByText(text);
  }
  expect(taken()).toEqual(['Z7Ozi', '02', 'Z7Ozi']);

  // The first attempt reports that nothing was copied, and then no toast may claim success.
  const copy = jest.spyOn(clipboard, 'setStringAsync').mockResolvedValue(false);
  const press = () => act(async () => void fireEvent.press(screen.getByLabelText('Copy')));
  await press();
  expect(useToastV2Store.getState().toasts).toEqual([]);
  copy.mockResolvedValue(true);
  await press();
  expect(copy).toHaveBeenLastCalledWith('230102DRZ02AA0002');
  expect(useToastV2Store.getState().toasts).toMatchObject([{ title: 'Copied' }]);
});

// The kept name, serial number and model come from the store, where they are set before the page
// opens.
test('refused parts are missing; the hardware stays as it was known', async () => {
  useLocaleRobotStore.getState().setRobotBaseInfo({
    robotName: 'Kept name',
    robotBatch: '230103DRR04AA0003',
    robotModel: 'R9Arov',
  });
  for (const path of ['/robot/robotInfo', '/task/cleanTotalData']) {
    sim.answer({ path, code: 400, message: 'Not now' });
  }
  // Its software may not know the request.
  sim.answer({ path: HARDWARE, status: 404 });
  show();
  await screen.findByText('Kept name');
  for (const text of ['r9arov', '3.4.0']) screen.getByText(text);
  // Organisation and project are missing with the refused robot info, and the three totals with
  // the refused totals, which makes five.
  expect(screen.getAllByText('--')).toHaveLength(5);
  expect(screen.queryByText('3.4.1')).toBeNull();
  expect(taken()).toEqual(['R9Arov', '04', 'R9Arov']);
});

test('a robot of an unknown model has no measures', async () => {
  sim.answer({ path: HARDWARE, code: 200, data: { productCode: '99' } });
  show();
  await screen.findByText('Length');
  // Waiting for the label first makes sure that the rows are drawn; otherwise the absence of a
  // measure would prove nothing.
  expect(screen.queryByText('503mm')).toBeNull();
});

// The first load fails as a whole because one request gets no answer, so it takes in no hardware
// and the code is still '04' at the retry.
test('a missing answer fails all, until a retry; a closed screen takes in nothing', async () => {
  sim.answer({ path: '/version/detail', drop: true, times: 1 });
  show();
  await screen.findByText('Failed to load device info');
  screen.getByText(/^Network connection/);

  sim.answer({ path: HARDWARE, code: 200, data: { productCode: '00' }, delay: 80 });
  // Cleared so that the hardware request found below can only be that of the retry. It is answered
  // after 80 ms, the page is left before that, and the wait of 160 ms lets the late answer arrive.
  sim.received.clear();
  await act(async () => void fireEvent.press(screen.getByText('Reload')));
  await waitFor(() => expect(sim.received.find(HARDWARE)).toHaveLength(1));
  act(() => router.replace('/'));
  await act(() => new Promise((resolve) => setTimeout(resolve, 160)));
  expect(taken()[1]).toBe('04');
});

test('the version of the system comes as a text or in a record', () => {
  // In a record a blank `unifyNumber` gives way to `versionNumber`. A record with neither, null
  // and an empty text all give the empty text.
  const answers = ['1.2', { unifyNumber: ' ', versionNumber: '1.3' }, { value: 4 }, null, ''];
  expect(answers.map(systemVersionOf)).toEqual(['1.2', '1.3', '', '', '']);
});
