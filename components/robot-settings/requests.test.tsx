/*
 * Drives the settings hooks and the request functions of both clients against simulated servers,
 * and checks what the user is told and in which order requests end. A test sets an answer by path
 * through `sim.answer`, renders a hook or calls a request function, then compares results, toasts
 * and the alert. Changes are tried over the fleet server and on the robot itself, then the order
 * of writes and reads, then overlapping calls of `useChanges` and `useModules`. Login, robot,
 * toasts and alert live in stores outside the hooks, so they are set anew before each test.
 */
import { act, renderHook } from '@testing-library/react-native';
import * as device from '@/api/device';
import { cloudPort } from '@/api/params';
import { getRobotSecureConfigApi, updateSecureConfigApi } from '@/api/robot';
import * as network from '@/api-locale/network';
import { robotPort } from '@/api-locale/params';
import * as robot from '@/api-locale/robot';
import { order } from '@/jest/order';
import type { Order } from '@/lib/order';
import { i18n } from '@/locales';
import { launchSimulators } from '@/simulator/in-test';
import { useRobotStore, useUserStore } from '@/stores';
import { useAppAlertStore } from '@/stores/feedback/alert';
import { dismissAppToastV2, useToastV2Store } from '@/stores/feedback/toasts';
import { useLocaleUserStore } from '@/stores/locale';
import { cloudEndings, useChanges } from './use-changes';
import { useModules } from './use-modules';

const sim = launchSimulators();
const port = cloudPort('101');
const path = '/params/robot/101';

/**
 * As a flat list, `toEqual` checks number and order too: a failure told both by the client and by
 * the endings would show up as a second entry.
 */
const toasts = () =>
  useToastV2Store.getState().toasts.map(({ type, title }) => `${type}: ${title}`);

beforeEach(async () => {
  await i18n.changeLanguage('en_US');
  await useUserStore.getState().login({ username: 'demo', password: btoa('demo') });
  // `useChanges` takes the robot's id at its first render and keeps it, so the robot is set before
  // a hook is rendered.
  useRobotStore.getState().SET_ROBOT_INFO({ id: '101' });
  // Comes after the login, so that a toast shown by that doesn't count.
  dismissAppToastV2();
  // `true` replaces the state instead of merging into it, so an alert left open by the test before
  // is gone.
  useAppAlertStore.setState(useAppAlertStore.getInitialState(), true);
  jest.spyOn(console, 'warn').mockImplementation();
});

// The last two columns are the toasts and whether the alert is open: in these rows a failure
// brings one or the other, not both.
test.each([
  ['is accepted', { code: 200, message: 'Done' }, ['info: Done'], false],
  ['is accepted without a word', { code: 200 }, ['info: success'], false],
  ['is refused', { code: 400, message: 'Not now' }, ['warning: Not now'], false],
  ['is refused without a word', { code: 400 }, ['warning: OPERATION FAILED'], false],
  ['fails on the server', { status: 500 }, ['warning: OPERATION FAILED'], false],
  ['ends the session', { code: 504, message: 'Who?' }, [], true],
  ['gets HTTP status 401', { status: 401 }, [], true],
  ['gets no answer', { drop: true }, [], true],
])('a change that %s is told once', async (_, answer, told, asked) => {
  sim.answer({ path, ...answer });
  const { result } = renderHook(() => useChanges('cloud'));
  const send = (order: Order) => port.write(1, { outOfVirtualWalls: false }, order);
  // The text given here is the fallback: "Done" is shown as it came, while an answer without a
  // message gives "success".
  const accepted = await act(() =>
    result.current.change('walls', send, { tone: 'info', text: 't_save_success' }),
  );
  // Rows with `status` or `drop` have no `code`, hence the `in`; they must resolve to false like a
  // refusal, not reject.
  expect(accepted).toBe('code' in answer && answer.code === 200);
  expect(toasts()).toEqual(told);
  expect(useAppAlertStore.getState().visible).toBe(asked);
});

// No column for the alert: it is expected exactly where no toast is.
test.each([
  ['is refused', { code: 400, message: 'Not now' }, []],
  [
    'is refused while the client is silent',
    { code: 1121, message: 'Busy' },
    ['warning: OPERATION FAILED'],
  ],
  ['is refused without a word', { code: 400 }, ['warning: OPERATION FAILED']],
  ['fails on the robot', { status: 500 }, ['warning: OPERATION FAILED']],
  // Perhaps it was done.
  ['gets no answer', { drop: true }, []],
])('on the robot itself a change that %s is told once, too', async (_, answer, told) => {
  await useLocaleUserStore.getState().login({ account: 'demo', password: 'demo' });
  // This second login ran after the toasts were cleared in `beforeEach`, so they are cleared
  // again.
  dismissAppToastV2();
  sim.answer({ path: '/robot/param', ...answer });
  const { result } = renderHook(() => useChanges('locale'));
  const send = (order: Order) => robotPort.write(1, { outOfVirtualWalls: false }, order);
  expect(await act(() => result.current.change('walls', send))).toBe(false);
  expect(toasts()).toEqual(told);
  expect(useAppAlertStore.getState().visible).toBe(told.length === 0);
});

const id = { openid: '', token: '', id: '101' };
const passwords = { robotId: '101', screenLockPassword: '', securePassword: '' };

test.each<[string, () => Promise<unknown>, () => Promise<unknown>]>([
  [path, () => port.write(1, {}, order), () => port.read(1)],
  ['/device/battery/recovery', () => device.recoveryBatteryApi(id, order), () => port.read(100)],
  [
    '/device/cleanmode/update',
    () => device.updateCleanmodeApi({ ...id, type: 2, mode: '' }, order),
    () => device.getCleanmodeApi({ ...id, type: 2 }),
  ],
  [
    '/robot/secureConfig',
    () => updateSecureConfigApi(passwords, order),
    () => getRobotSecureConfigApi('101'),
  ],
  ['/robot/param', () => robotPort.write(1, {}, order), () => robotPort.read(1)],
  [
    '/robot/param/chassis/reset/2/1',
    () => robot.resetChassisParam({ modeType: 2, cleanIntensityType: 1 }, order),
    () => robot.getRobotModeConfig({ moduleType: 0, modeType: 2 }),
  ],
  ['/robot/timeZones', () => robot.setTimeZone({ timeZoneStr: '' }, order), robot.getTimeZoneList],
  [
    '/wifi/controlWifi',
    () => network.switchWifi({ wifiStaConnection: 1 }, order),
    network.getNetworkStatus,
  ],
  [
    '/telCall/telCallConfig',
    () => network.delTelCallConfig({ configId: '', robotId: '' }, order),
    () => network.getTelCallConfig({ telCallType: 0 }),
  ],
])('what %s writes is read after its end, even without an answer', async (path, write, read) => {
  // Just the first request to this path is held for 60 ms and then dropped; a read that uses the
  // same path gets its usual answer.
  sim.answer({ path, delay: 60, drop: true, times: 1 });
  const ended: string[] = [];
  // The `catch` comes before the `then`, so a write that loses its answer is still noted as ended.
  const run = (name: string, request: () => Promise<unknown>) =>
    request()
      .catch(() => {})
      .then(() => ended.push(name));
  const written = run('write', write);
  // The write must have arrived before the read starts, or the order would prove nothing. A read
  // that didn't wait would then end within the 60 ms and come first.
  await sim.received.until((request) => request.path === path);
  await Promise.all([written, run('read', read)]);
  expect(ended).toEqual(['write', 'read']);
});

// The exception to the order above: joining takes 5 seconds here, and the status must be readable
// meanwhile.
test('no read waits while the robot joins a network', async () => {
  sim.answer({ path: '/wifi/connectWifi', delay: 5000 });
  const ended: string[] = [];
  const joined = network
    .connectWifi({ wifiName: '', wifiPassword: '', channel: 1, mac: 'A0:03' }, order)
    .then(() => ended.push('join'));
  await network.getNetworkStatus();
  ended.push('read');
  await joined;
  expect(ended).toEqual(['read', 'join']);
});

test('one change a key at a time, and several keys at once', async () => {
  sim.answer({ path, delay: 50 });
  const { result } = renderHook(() => useChanges('cloud'));
  const { change } = result.current;
  const turn = (key: string, on: boolean) =>
    change(key, (order) => port.write(1, { [key]: on }, order));
  let answers: Promise<boolean[]> | undefined;
  // The braces keep the promise from being returned, so `act` ends at once and the busy state can
  // be seen while the requests still run.
  act(() => {
    answers = Promise.all([
      turn('outOfVirtualWalls', false),
      turn('outOfVirtualWalls', true),
      turn('hybridPlannerUseAntiFall', false),
    ]);
  });
  // `isPending` is a new function after each change of state, so it is taken from `result.current`
  // on every call; `change` stays the same.
  const pending = () =>
    ['outOfVirtualWalls', 'hybridPlannerUseAntiFall'].map(result.current.isPending);
  expect(pending()).toEqual([true, true]);
  // The second call finds its key running and gives false at once; the other key isn't held up.
  expect(await act(() => answers!)).toEqual([true, false, true]);
  expect(pending()).toEqual([false, false]);
  // Two requests for three calls: the one turned away was not sent.
  expect(sim.received.find(path)).toHaveLength(2);
});

test('of a module the newest read counts, and a change is not undone by a read before it', async () => {
  const read = '/params/robot';
  const { result } = renderHook(() => useModules(port, cloudEndings));
  const modules = () => result.current;
  expect(modules().state(1)).toBe('unread');

  sim.answer({ path: read, code: 400, times: 1 });
  await act(() => modules().read(1));
  expect([modules().state(1), toasts()]).toEqual(['failed', ['warning: OPERATION FAILED']]);

  // Forgets the failed read, so that the wait below is for the late one.
  sim.received.clear();
  sim.answer({ path: read, delay: 100, code: 200, data: { old: 1 }, times: 1 });
  const late = modules().read(1);
  await sim.received.until((request) => request.path === read);
  // The newer read of module 1 aborts the late one, so `old` is dropped although its answer has
  // code 200. Module 5 has a signal of its own and aborts nothing here.
  await act(() => Promise.all([late, modules().read(1), modules().read(5)]));
  expect(modules().values).toMatchObject({ trajOptMaxVel: 0.5, coveragePathPlanning: 1 });
  expect(modules().values).not.toHaveProperty('old');

  // By the clock in `useModules` this read begins at 5 and the put follows at 6. As 6 < 5 is
  // false, the read's 0.5 is left out and 0.7 stays, while keys that weren't put are still taken
  // from it.
  await act(async () => {
    const before = modules().read(1);
    modules().put({ trajOptMaxVel: 0.7 });
    await before;
  });
  expect(modules().values).toMatchObject({ trajOptMaxVel: 0.7, attachExtraDistance: 0.04 });
  // This read begins at 7, after the put at 6, so the server's value counts again.
  await act(() => modules().read(1));
  expect(modules().values.trajOptMaxVel).toBe(0.5);

  // What was read once stays.
  sim.answer({ path: read, drop: true });
  await act(() => modules().read(1));
  expect([modules().state(1), modules().values.trajOptMaxVel]).toEqual(['ready', 0.5]);
});
