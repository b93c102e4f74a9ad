/*
 * Runs the list of wear parts and the page of one part in a real router against a simulated
 * server. The setup walks from the list to the page and presses the button there, so every test
 * begins with the confirmation question open and has to answer or cancel it first. The tests then
 * look at the requests that the simulator received and at the screen the user ends up on.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { type Href, router, Stack } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { ActivityIndicator, Text } from 'react-native';
import { AppOverlayHost } from '@/components/feedback/AppOverlayHost';
import { writeRecordParam } from '@/lib/route-record';
import { launchSimulators } from '@/simulator/in-test';
import { useRobotStore, useUserStore } from '@/stores';
import { DeviceMaterialScreen } from './DeviceMaterialScreen';
import { MaterialInfoScreen } from './MaterialInfoScreen';

const sim = launchSimulators();
const RESET = '/robot/consumables/reset';

const press = (text: string) => act(async () => void fireEvent.press(screen.getByText(text)));
const spinner = () => screen.UNSAFE_queryByType(ActivityIndicator);
/**
 * Lets real time go by inside `act`, so that state changes from timers and answers are applied.
 */
const pass = (ms: number) => act(() => new Promise((resolve) => setTimeout(resolve, ms)));

beforeEach(async () => {
  sim.world.sessions.set('token', 'openid-demo');
  useUserStore.setState({ token: 'token', userInfo: { openid: 'openid-demo' } as never });
  // The store already holds the robot of the route, so the setup needs no request for its model.
  useRobotStore.getState().SET_ROBOT_INFO({ id: '101', sn: '230101DRQ00AA0001' });
  jest.spyOn(console, 'warn').mockImplementation();
  renderRouter(
    {
      _layout: () => (
        <>
          <Stack />
          <AppOverlayHost />
        </>
      ),
      'device-material/index': DeviceMaterialScreen,
      'device-material/materialInfo': MaterialInfoScreen,
      // A screen to open over the part's page, for the last test.
      alarm: () => <Text>Alarm</Text>,
    },
    { initialUrl: '/device-material?id=101' },
  );
  // `renderRouter` switches to fake timers. The simulated delays and the 500 ms before closing
  // need real ones.
  jest.useRealTimers();
  await screen.findByText('Roller brush');
  await press('Roller brush');
  await press("I've replaced it");
});

test('a replaced part is as new in the list, to which the screen returns by itself', async () => {
  await press('Cancel');
  expect(sim.received.find(RESET)).toEqual([]);

  // Refuses each reset until `undo` is called, which shows that the page stays open and the button
  // usable after a refusal.
  const undo = sim.answer({ path: RESET, code: 400, message: 'The robot is busy' });
  await press("I've replaced it");
  await press('Confirm');
  await screen.findByText('The robot is busy');
  undo();

  await press("I've replaced it");
  await press('Confirm');
  // Fits only a row of the list, as the part's page sets label and figure in separate texts; `\s`
  // also matches a no-break space.
  await screen.findByText(/^Remaining\s100%$/);
  expect(sim.received.last(RESET)).toMatchObject({
    headers: { 'robot-id': '101' },
    json: { robotId: '101', consumablesConfig: { rollerBrushUsageTime: -1, hepausageTime: 0 } },
  });
});

test('who leaves before the answer finds the part as new, too', async () => {
  sim.answer({ path: RESET, delay: 200, times: 1 });
  await press('Confirm');
  // Leaving earlier could end the run before the order is sent. Here the order is out and its
  // answer still 200 ms away.
  await waitFor(() => expect(sim.received.find(RESET)).toHaveLength(1));
  act(() => router.back());
  await screen.findByText(/^Remaining\s100%$/);
});

// The null name must come out as an empty title, not break the page.
test('a part without a name has its page, too', async () => {
  await press('Cancel');
  const item = writeRecordParam({ id: '101', type: 0, name: null, percent: 7 });
  act(() => router.replace({ pathname: '/device-material/materialInfo', params: { item } }));
  await screen.findByText(/^7/);
  screen.getByText("I've replaced it");
});

test('a robot that does not report is asked for its model, which decides what is reset', async () => {
  await press('Cancel');
  // With the store empty, the model can come only from a request.
  useRobotStore.getState().SET_ROBOT_INFO(null);
  // Another serial number than in the setup, so the expected counters prove that the server's
  // answer decided.
  sim.world.robots[0]!.serial = '230102DRZ02AA0002';
  await press("I've replaced it");
  // The question appears only after the robot's data has arrived, so it has to be waited for.
  fireEvent.press(await screen.findByText('Confirm'));
  await waitFor(() => expect(sim.received.find(RESET)).toHaveLength(1));
  expect(sim.received.last(RESET)?.json.consumablesConfig).toMatchObject({
    rollerBrushUsageTime: -1,
    frontRollerBrushUsageTime: 0,
  });
});

test('nobody resets a part of a model that the app does not know', async () => {
  await press('Cancel');
  // The store changes while the page is open; the button must vanish without a new visit.
  act(() => useRobotStore.getState().SET_ROBOT_INFO({ id: '101', sn: '230199DRX99AA0001' }));
  expect(screen.queryByText("I've replaced it")).toBeNull();
});

test('the button spins from the answer to its question on; a screen opened meanwhile stays', async () => {
  await screen.findByText('Confirm');
  expect(spinner()).toBeNull();
  sim.answer({ path: RESET, delay: 50, times: 1 });
  await press('Confirm');
  expect(spinner()).toBeTruthy();
  await waitFor(() => expect(sim.received.find(RESET)).toHaveLength(1));
  act(() => router.push('/alarm' as Href));
  // Outlasts the delay of 50 ms and the 500 ms before closing, 550 in all: a `back()` without the
  // check for the front would have closed the alarm screen by now.
  await pass(700);
  screen.getByText('Alarm');
  act(() => router.back());
  await screen.findByText(/^Remaining\s100%$/);
});
