/*
 * Runs the sheet and the locating window together in a small routed app against the simulated
 * fleet server. Presses go through the visible texts; the tests then look at the toasts, at what
 * is still on the screen and at the requests that the simulator received. Robot records are put
 * straight into the store, and result frames are emitted on the socket object, so a test decides
 * when the app hears of a change. The socket and the stores are shared by the tests, which is why
 * they are set up again before each one.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router, Stack, useLocalSearchParams } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { useRef, useState } from 'react';
import { Text } from 'react-native';
import type { CloudRobotInfo } from '@/api/device';
import { Realtime_WS } from '@/api/realtime';
import { AppOverlayHost } from '@/components/feedback/AppOverlayHost';
import { myServerUrlObj } from '@/config/servers';
import { readRecordParam } from '@/lib/route-record';
import { pressBack } from '@/platform/back';
import { launchSimulators } from '@/simulator/in-test';
import { idle } from '@/simulator/world/robots';
import { useRobotStore, useUserStore } from '@/stores';
import { hideAppAlert } from '@/stores/feedback/alert';
import { dismissAppToastV2, useToastV2Store } from '@/stores/feedback/toasts';
import { LocatingDialog, type LocatingDialogHandle } from './LocatingDialog';
import { MoreFuncDialog } from './MoreFuncDialog';

const sim = launchSimulators();
const STOP = '/robot/emergencyStop';
const LOCATE = '/device/mapinit';
/**
 * The percent signs and the ampersand have to survive the way through a route parameter: the first
 * test compares the whole record on the other side.
 */
const robot: CloudRobotInfo = {
  id: '101',
  sn: '230101DRQ00AA0001',
  name: '50% & more',
  avatar: 'http://fleet/a%20b.png',
  robotFeature: { controllingEmergencyStopEnabled: true },
};

/**
 * Offers two ways to the same window: "Locate robot" in the sheet asks first, while the bare
 * "Locate" opens it directly. The sheet has a fixed id, but the window follows the store, so a
 * missing record reaches it as no robot at all.
 */
function Home() {
  const [open, setOpen] = useState(true);
  const dialog = useRef<LocatingDialogHandle>(null);
  const id = useRobotStore(({ robotInfo }) => robotInfo?.id);
  return (
    <>
      <Text onPress={() => dialog.current?.open()}>Locate</Text>
      <MoreFuncDialog
        robotId="101"
        visible={open}
        onClose={() => setOpen(false)}
        onOpenLocatingDialog={(to) => dialog.current?.open(to)}
      />
      <LocatingDialog ref={dialog} robotId={id} />
    </>
  );
}

const Device = () => <Text>{JSON.stringify(readRecordParam(useLocalSearchParams().item))}</Text>;

/**
 * `null` means that no robot has reported; an empty object gives the plain one. The record is in
 * the store before the first drawing.
 */
function show(changes: Partial<CloudRobotInfo> | null = {}) {
  useRobotStore.getState().SET_ROBOT_INFO(changes && { ...robot, ...changes });
  const app = renderRouter({
    _layout: () => (
      <>
        <Stack />
        <AppOverlayHost />
      </>
    ),
    index: Home,
    'all-device/device-info': Device,
    'device-material': () => null,
  });
  // The tests below wait for real milliseconds and for delayed answers, which fake timers would
  // hold up.
  jest.useRealTimers();
  return app;
}

/**
 * The async `act` also lets the promises that the press has set off move on before the test
 * continues.
 */
const press = (name: string) => act(async () => void fireEvent.press(screen.getByText(name)));
const isOpen = (text: string) => screen.queryByText(text) !== null;
const told = () => useToastV2Store.getState().toasts.map(({ title }) => title);
/**
 * The body may be JSON or a form: the stop keeps its number 2, while the locating call arrives
 * with strings such as '1'.
 */
const asked = (path: string) => sim.received.find(path).map(({ form, json }) => json ?? form);

// The socket, the alert, the toasts and the stores live outside the drawn app and would carry over
// from one test to the next. The session is entered on both sides, in the simulator and in the
// user's store.
beforeEach(() => {
  Realtime_WS.end();
  sim.world.sessions.set('token', 'openid-demo');
  useUserStore.setState({ token: 'token', userInfo: { openid: 'openid-demo' } as never });
  jest.spyOn(console, 'warn').mockImplementation();
  hideAppAlert();
  dismissAppToastV2();
});

describe('the sheet', () => {
  const RESET = 'Reset emergency stop';

  test('hands on the whole robot, and waits for one', async () => {
    show(null);
    expect(isOpen(RESET)).toBe(false);
    // There is no record to hand on yet, so the press must leave the sheet as it is.
    await press('My device');
    expect(isOpen('My device')).toBe(true);

    act(() => useRobotStore.getState().SET_ROBOT_INFO(robot));
    await press('My device');
    const item = { ...robot, deviceId: robot.id, deviceSN: robot.sn, useStatus: 1 };
    await screen.findByText(JSON.stringify(item));
    act(() => router.back());
    expect(isOpen('My device')).toBe(false);
  });

  test('leads to the wear parts of a robot that has not reported yet', async () => {
    const app = show(null);
    await press('Consumables &\u00a0maintenance');
    await waitFor(() => expect(app.getPathnameWithParams()).toBe('/device-material?id=101'));
  });

  // The columns after the state: the toast, whether the sheet stays, and the ids that get the
  // command. The status comes as a number or as a string, and both 5 and '10' count as stopped.
  test.each([
    ['a working robot', { robotStatus: 2 }, /not in emergency stop/, false, []],
    ['one pushed by hand', { robotStatus: '10', emergencyStopManual: true }, /manual/, false, []],
    ['a stopped one', { robotStatus: '10' }, /^Success$/, false, ['101']],
    ['one paused on its way back', { robotStatus: 5 }, /^Success$/, false, ['101']],
    ['one that refuses', { robotStatus: 10, id: '999' }, /No such robot/, true, ['999']],
  ])('resets the emergency stop of %s', async (_, state, message, stays, robots) => {
    show(state);
    const item = screen.getByText(RESET);
    // Two presses in one go must act as one: a single toast or a single question.
    await act(async () => {
      fireEvent.press(item);
      fireEvent.press(item);
    });
    // Only a robot without an obstacle gets a question. The no must send nothing; the yes after it
    // accounts for the one request that is expected at the end.
    if (robots.length > 0) {
      await press('Cancel');
      expect(asked(STOP)).toEqual([]);
      await press(RESET);
      await press('Confirm');
    }
    await waitFor(() => expect(told()).toEqual([expect.stringMatching(message)]));
    expect(isOpen(RESET)).toBe(stays);
    expect(asked(STOP)).toEqual(robots.map((robotId) => ({ robotId, emergencyType: 2 })));
  });

  test('a yes resets no emergency stop of a robot that is pushed by hand since the question', async () => {
    show({ robotStatus: 10 });
    await press(RESET);
    // The first look at the record found no obstacle. This one arrives while the question is open,
    // so only the second look, after the yes, can stop the command.
    const pushed = { ...robot, robotStatus: 10, emergencyStopManual: true };
    act(() => useRobotStore.getState().SET_ROBOT_INFO(pushed));
    await press('Confirm');
    await waitFor(() => expect(told()).toEqual([expect.stringMatching(/manual/)]));
    expect(asked(STOP)).toEqual([]);
  });

  test.each([
    [RESET, STOP],
    ['Locate robot', LOCATE],
  ])('"%s": a yes reaches no robot that is lost since the question', async (name, path) => {
    show({ robotStatus: 10 });
    await press(name);
    // The question was about 101, so a yes must not be turned into a command to 102.
    act(() => useRobotStore.getState().SET_ROBOT_INFO({ ...robot, id: '102' }));
    await press('Confirm');
    await waitFor(() => expect(told()).toEqual(['Not done: you no longer use that device.']));

    // To a colleague, and nobody has heard of it.
    show({ robotStatus: 10 });
    await press(name);
    // With the link cut, the app can't be told of the new user: the loss has to come out at the
    // yes, before the command goes.
    Realtime_WS.disconnect();
    sim.world.robots[0]!.userOpenid = 'openid-manager';
    await press('Confirm');
    await waitFor(() => expect(useRobotStore.getState().usedRobotId).toBe(''));
    // Covers both halves of the test, as the requests of the first one would be listed here, too.
    expect(asked(path)).toEqual([]);
  });
});

test('a robot that drives by itself is not told where it is, a paused one is', async () => {
  const report = (robotStatus: number, haveTaskRunning = true) =>
    act(() => useRobotStore.getState().SET_ROBOT_INFO({ ...robot, robotStatus, haveTaskRunning }));
  const refusal = ['The robot is driving by itself. Please stop it first.'];
  show({ robotStatus: 2 });
  await press('Locate robot');
  // The refusal comes in place of the question, not after it.
  expect([told(), isOpen('Confirm')]).toEqual([refusal, false]);

  dismissAppToastV2();
  report(4);
  await press('Locate');
  await screen.findByText('Stop locating');
  // Closes the window without a cancel, so that the count of requests below stays at the one
  // start.
  act(() => Realtime_WS.emit('deviceLoginOut'));
  expect(asked(LOCATE)).toHaveLength(1);

  // On its way to its charging point, or at work in a state that the app doesn't know.
  for (const [state, hasTask] of [
    [3, false],
    [17, true],
  ] as const) {
    dismissAppToastV2();
    report(state, hasTask);
    await press('Locate');
    expect([told(), asked(LOCATE).length]).toEqual([refusal, 1]);
  }

  // It was sent on while nobody heard it.
  dismissAppToastV2();
  // The same report let the command through above; now, after the disconnect, it must be refused
  // all the same.
  report(4);
  Realtime_WS.disconnect();
  await press('Locate');
  await waitFor(() => expect(told()).toEqual(refusal));
  expect(asked(LOCATE)).toHaveLength(1);
});

describe('the waiting window', () => {
  const CANCEL = 'Stop locating';
  // Emits the frame to the app's own listeners, without a connection. A frame's fields stand
  // beside the type.
  const result = (frame: object) =>
    act(async () => Realtime_WS.emit('locationed', { type: 'location_result', ...frame }));
  const start = async () => {
    show();
    await press('Locate robot');
    await press('Confirm');
    await screen.findByText(CANCEL);
  };

  // The status in the content goes before the frame's own: in the second case 2 alone would mean
  // that the robot still looks, but 3 ends the wait. A missing status differs from 2 as well, so
  // it is an end.
  test.each([
    ['its own status', { status: 1 }],
    ['the status of its content', { status: 2, content: { status: 3 } }],
    ['no status', {}],
  ])('stays until a result comes with %s', async (_, frame) => {
    await start();
    expect(asked(LOCATE)).toMatchObject([{ id: '101', type: '1', status: '1', token: 'token' }]);
    await result({ content: { status: 2 } });
    expect(isOpen(CANCEL)).toBe(true);
    await result(frame);
    expect(isOpen(CANCEL)).toBe(false);
  });

  test('never opens when the result was quicker than the answer, or the start is refused', async () => {
    show();
    // Holds the answer back for 60 ms, which leaves room for the result to come in between.
    const undo = sim.answer({ path: LOCATE, code: 200, delay: 60 });
    await press('Locate');
    await sim.received.until(({ path }) => path === LOCATE);
    await result({ status: 1 });
    // Outlasts the delayed answer: a window that opened wrongly after it would be seen by now.
    await act(() => new Promise((resolve) => setTimeout(resolve, 120)));
    expect(isOpen(CANCEL)).toBe(false);

    undo();
    sim.answer({ path: LOCATE, code: 500, message: 'Not on this map' });
    await press('Locate');
    await waitFor(() => expect(told()).toEqual(['Not on this map']));
    expect(isOpen(CANCEL)).toBe(false);
  });

  // A refused cancel leaves the window open only while the socket is connected, so the tests of
  // the cancel need a real link.
  const connect = async () => {
    sim.world.live = false;
    Realtime_WS.connect(`${myServerUrlObj.baseWsUrl}/openid-demo/token`);
    await waitFor(() => expect(Realtime_WS.connected).toBe(true));
  };

  test('goes with an accepted cancel, or with the second press after a refused one', async () => {
    await connect();
    await start();
    // The back press takes the same way as the button: it sends a cancel and doesn't just hide the
    // window.
    await act(async () => void pressBack());
    await waitFor(() => expect(isOpen(CANCEL)).toBe(false));

    await press('Locate');
    await screen.findByText(CANCEL);
    sim.answer({ path: LOCATE, code: 500, message: 'Busy' });
    await press(CANCEL);
    await waitFor(() => expect(told()).toEqual(['Busy']));
    expect(isOpen(CANCEL)).toBe(true);
    // This cancel gets no answer at all. After a refused one the window doesn't wait for it, so it
    // is gone right after the press.
    sim.answer({ path: LOCATE, drop: true });
    await press(CANCEL);
    expect(isOpen(CANCEL)).toBe(false);
    // In order: start and cancel, then start, refused cancel and second cancel.
    await waitFor(() => expect(asked(LOCATE).map(({ type }) => type)).toEqual([...'10100']));
  });

  test('goes 3 s after a cancel that hangs, and the next one can be cancelled, too', async () => {
    await connect();
    await start();
    // Far longer than the 3 s that a cancel may take. It holds for one request only, so the later
    // ones are answered as usual.
    sim.answer({ path: LOCATE, code: 200, delay: 15_000, times: 1 });
    await press(CANCEL);
    await act(() => new Promise((passed) => setTimeout(passed, 3100)));
    expect(isOpen(CANCEL)).toBe(false);
    // The first cancel request is still hanging here; it must block neither the new start nor its
    // cancel.
    await press('Locate');
    await screen.findByText(CANCEL);
    await press(CANCEL);
    await waitFor(() => expect(isOpen(CANCEL)).toBe(false));
  });

  test('goes when its result came unheard, and without a connection with the first refused cancel', async () => {
    const wait = (ms: number) => act(() => new Promise((passed) => setTimeout(passed, ms)));
    Object.assign(sim.world.robots[0]!, idle);
    await start();
    await connect();
    // The connection has started the 5 s of patience. The frame after 3 s says that the robot
    // still looks and stops that timer, so 6 s later the window must still be there.
    await wait(3000);
    await result({ status: 2 });
    await wait(6000);
    expect(isOpen(CANCEL)).toBe(true);
    // A new connection starts the 5 s again, and this time no frame comes: 6 s are enough for the
    // window to go.
    Realtime_WS.disconnect();
    await connect();
    await wait(6000);
    expect(isOpen(CANCEL)).toBe(false);

    await press('Locate');
    await screen.findByText(CANCEL);
    // Without a link no result could be heard, so the first failed cancel already closes the
    // window; a connected app would need a second press.
    Realtime_WS.disconnect();
    sim.answer({ path: LOCATE, drop: true });
    await press(CANCEL);
    await waitFor(() => expect(isOpen(CANCEL)).toBe(false));
  });

  test('never opens after a no', async () => {
    show();
    await press('Locate robot');
    await press('Cancel');
    // Gives a request that was wrongly sent the time to arrive.
    await act(() => new Promise((resolve) => setTimeout(resolve, 60)));
    expect(asked(LOCATE)).toEqual([]);
  });

  test('outlasts a lost link, and ends with the loss of the robot', async () => {
    const follow = (record: CloudRobotInfo | null) =>
      act(() => useRobotStore.getState().SET_ROBOT_INFO(record));
    await start();
    // No record means no id, which isn't another robot: the wait goes on.
    follow(null);
    expect(isOpen(CANCEL)).toBe(true);
    act(() => Realtime_WS.emit('deviceLoginOut'));
    expect(isOpen(CANCEL)).toBe(false);
    // The same robot is back, but the wait was ended for good and must not come up again.
    follow(robot);
    expect(isOpen(CANCEL)).toBe(false);

    await press('Locate');
    await screen.findByText(CANCEL);
    // Another id in place of the one that is waited for ends the wait without any message from the
    // socket.
    follow({ ...robot, id: '102' });
    expect(isOpen(CANCEL)).toBe(false);
  });

  test('is not for somebody without a robot', async () => {
    show(null);
    await press('Locate');
    expect([told(), asked(LOCATE)]).toEqual([['Please select a device'], []]);
  });
});
