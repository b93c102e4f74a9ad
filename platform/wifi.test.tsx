/*
 * Runs ./wifi against a mocked phone under fake timers. The mocked library writes down what it was
 * asked to do, except for looks at the list of networks, and the `mock...` variables decide how
 * the phone behaves. Most tests share one copy of ./wifi with its holders, open binding and joined
 * names, so they have to release what they took and drain the calls before the next one. The last
 * test loads fresh copies, to play several runs of the app.
 */
import { Platform } from 'react-native';
import { getWifiPermission, joinWifi, keepTrafficOnWifi, untilTrafficIsOnWifi } from './wifi';

/**
 * Jest lifts jest.mock above the imports, and lets its factory use outer variables like these
 * because their names begin with `mock`.
 */
const mockCalls: string[] = [];
let mockAnswer: () => void;
let mockInRange: readonly string[] | null;
let mockRefusal: string | undefined;
let mockMeanwhile: (() => void) | undefined;
let mockJoining: Promise<void> | undefined;
let mockAddress: string;

jest.mock('react-native-wifi-reborn', () => {
  const call = (text: string) => {
    mockCalls.push(text);
    return Promise.resolve();
  };
  // The call is recorded first; then `mockMeanwhile` acts while the join is still open, and
  // `mockJoining` can keep it open for good.
  const join = async (text: string) => {
    await call(`join ${text}`);
    mockMeanwhile?.();
    await mockJoining;
    if (mockRefusal) throw Object.assign(new Error(), { code: mockRefusal });
  };
  return {
    // As on a phone without a Wi-Fi: it answers once there is one.
    forceWifiUsageWithOptions: (on: boolean) =>
      on
        ? call('bind').then(() => new Promise<void>((answer) => (mockAnswer = answer)))
        : call('unbind'),
    loadWifiList: async () => {
      if (!mockInRange) throw new Error('not allowed');
      return mockInRange.map((SSID) => ({ SSID }));
    },
    // It never ends, so the search goes on only through its own limit of five seconds.
    reScanAndLoadWifiList: () => call('search').then(() => new Promise(() => {})),
    connectToProtectedWifiSSID: ({ ssid }: { ssid: string }) => join(ssid),
    connectToProtectedSSIDPrefix: (beginning: string) => join(`${beginning}...`),
    isRemoveWifiNetwork: (ssid: string) => call(`leave ${ssid}`),
    disconnectFromSSID: (ssid: string) => call(`leave ${ssid}`),
  };
});

let mockPermission: object;
let mockLocationOn: boolean;
jest.mock('expo-location', () => ({
  getForegroundPermissionsAsync: async () => mockPermission,
  hasServicesEnabledAsync: async () => mockLocationOn,
}));
jest.mock('expo-network', () => ({ getIpAddressAsync: async () => mockAddress }));

// Outlives the run of an app.
jest.mock('./plain-storage', () => require('./plain-storage.web'));

/**
 * The async form also settles promises, so pass(0) lets waiting steps run without moving the
 * clock.
 */
const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);
/**
 * Empties the list: a check sees just what has come since the last one.
 */
const calls = () => mockCalls.splice(0);

beforeEach(() => {
  jest.useFakeTimers();
  jest.replaceProperty(Platform, 'OS', 'android');
  mockInRange = ['robot', 'second', 'late'];
  mockRefusal = mockMeanwhile = undefined;
  mockAddress = '10.42.0.7';
});

test('the app is on the Wi-Fi only as long as somebody needs it, however late the phone answers', async () => {
  const release = keepTrafficOnWifi();
  const releaseSecond = keepTrafficOnWifi();
  // Both holders' timers fire at 5 s and 10 s, but share the binding that is still open: one
  // 'bind'.
  await pass(12_000);
  expect(calls()).toEqual(['bind']);
  mockAnswer();
  // The answer closed that binding, so the timers at 15 s ask anew, again once for both.
  await pass(5000);
  expect(calls()).toEqual(['bind']);

  await joinWifi(['robot'], '');
  await joinWifi(['second'], '');
  release();
  await pass(0);
  expect(calls()).toEqual(['join robot', 'join second']);
  releaseSecond();
  await pass(0);
  expect(calls()).toEqual(['unbind', 'leave robot', 'leave second']);

  // The binding from 15 s answers only now, with no holder left: the first 'unbind'. The join that
  // nobody holds brings the second, and leaves its network.
  mockAnswer();
  await joinWifi(['late'], '');
  await pass(20_000);
  expect(calls()).toEqual(['unbind', 'join late', 'unbind', 'leave late']);
});

test('whoever looks for a robot waits for the Wi-Fi, but no longer than a second', async () => {
  let began = '';
  const look = (name: string) => untilTrafficIsOnWifi().then(() => (began = name));
  for (const [name, isThere] of [
    ['on it', true],
    ['without one', false],
  ] as const) {
    const release = keepTrafficOnWifi();
    look(name);
    // Without an answer, the limit of 1000 ms decides: nothing at 999, the start at 1000.
    await pass(isThere ? 0 : 999);
    expect(began).not.toBe(name);
    if (isThere) mockAnswer();
    await pass(isThere ? 0 : 1);
    expect(began).toBe(name);
    release();
    await pass(0);
  }
  // The second round's binding is still open. Left so, the next bind() would share it instead of
  // asking the phone.
  mockAnswer();
  await pass(0);
  calls();
});

test.each([
  ['granted', { granted: true, android: { accuracy: 'fine' } }, true],
  ['approximate', { granted: true, canAskAgain: true, android: { accuracy: 'coarse' } }, true],
  ['open', { granted: false, canAskAgain: true }, true],
  ['denied', { granted: false, canAskAgain: false }, true],
  // So an iPhone says it then, whatever its user has allowed.
  ['locationOff', { granted: false, canAskAgain: false }, false],
])('whether networks can be seen: %s', async (expected, permission, isOn) => {
  mockPermission = permission;
  // The rows 'denied' and 'locationOff' have the same permission; this switch alone tells them
  // apart.
  mockLocationOn = isOn;
  expect(await getWifiPermission()).toBe(expected);
});

describe('the phone asks once', () => {
  let release: () => void;
  beforeEach(async () => {
    // With a holder, a join doesn't release at its end, so the lists below show the asking alone.
    release = keepTrafficOnWifi();
    await pass(0);
    calls();
  });
  afterEach(async () => {
    release();
    mockAnswer?.();
    await pass(0);
    calls();
  });

  const NAMES = ['robot', 'robot_R', 'robotA'];

  test.each([
    ['about the name that Android sees', 'android', ['lobby', 'robot_R'], ['join robot_R']],
    ['about the likeliest when it sees none', 'android', ['lobby'], ['search', 'join robot']],
    ['about the likeliest when it may not look', 'android', null, ['join robot']],
    ['about all of them on an iPhone', 'ios', [], ['join robot...']],
  ] as const)('%s', async (_, system, inRange, expected) => {
    jest.replaceProperty(Platform, 'OS', system);
    mockInRange = inRange;
    const outcome = joinWifi(NAMES, '');
    // Long enough for the search that never ends; after it the list is read once more, and the
    // first name is tried.
    await pass(5000);
    expect(await outcome).toBe('joined');
    expect(calls().filter((call) => call !== 'bind')).toEqual(expected);
  });

  test.each([
    ['userDenied', 'refused'],
    ['didNotFindNetwork', 'refused'],
    ['couldNotEnableWifi', 'wifiOff'],
    ['locationServicesOff', 'locationOff'],
    ['unableToConnect', 'joined'],
  ])('and "%s" counts as %s', async (code, outcome) => {
    jest.spyOn(console, 'warn').mockImplementation(() => {});
    mockRefusal = code;
    // Codes without an entry in OUTCOMES become 'refused'. Android takes 'unableToConnect' as
    // joined without looking for an address.
    expect(await joinWifi(NAMES, '')).toBe(outcome);
    expect(calls()).toEqual(['join robot']);
  });

  test('an iPhone that is on no Wi-Fi soon after has joined none', async () => {
    jest.spyOn(console, 'warn').mockImplementation(() => {});
    jest.replaceProperty(Platform, 'OS', 'ios');
    mockRefusal = 'unableToConnect';
    mockAddress = '0.0.0.0';
    const late = joinWifi(NAMES, '');
    // The address is looked for once a second, for ten seconds: still missing at 5 s, it is found
    // within the next one.
    await pass(5000);
    mockAddress = '10.42.0.7';
    await pass(1000);
    expect(await late).toBe('joined');

    mockAddress = '0.0.0.0';
    const none = joinWifi(NAMES, '');
    // The look at 10 s meets the deadline and gives up.
    await pass(11_000);
    expect(await none).toBe('noWifi');
  });

  test('whoever gives up meanwhile is left where he was', async () => {
    const giveUp = new AbortController();
    mockMeanwhile = () => giveUp.abort();
    // They run one after another. The first is aborted during its join and leaves again, the
    // second ends before it asks the phone, and the third has no signal and stays.
    await Promise.all([
      joinWifi(NAMES, '', giveUp.signal),
      joinWifi(['late'], '', giveUp.signal),
      joinWifi(['second'], ''),
    ]);
    expect(calls()).toEqual(['join robot', 'leave robot', 'join second']);
  });
});

test.each([
  ['which the app joined', false],
  ['which it joins only then', true],
])('an iPhone leaves the network %s, whichever it was', async (_, isLate) => {
  jest.replaceProperty(Platform, 'OS', 'ios');
  const release = keepTrafficOnWifi();
  // The last holder goes before the names count as joined, so the join itself has to leave them at
  // its end.
  if (isLate) mockMeanwhile = release;
  await joinWifi(['robot', 'robot_R'], '');
  await pass(5000);
  if (!isLate) {
    expect(calls()).toEqual(['join robot...']);
    release();
    await pass(0);
  }
  expect(calls().slice(-2)).toEqual(['leave robot', 'leave robot_R']);
});

test('an iPhone that never answers keeps nobody from the next attempt', async () => {
  jest.replaceProperty(Platform, 'OS', 'ios');
  const release = keepTrafficOnWifi();
  mockJoining = new Promise(() => {});
  const first = joinWifi(['robot'], '');
  // Brings the first join to its endless wait; clearing `mockJoining` then affects the second
  // alone.
  await pass(0);
  mockJoining = undefined;
  const second = joinWifi(['second'], '');
  await pass(60_000);
  expect([await first, await second]).toEqual(['refused', 'joined']);
  release();
  await pass(0);
  calls();
});

test('an iPhone on which the app ended at a robot leaves that network later', async () => {
  jest.replaceProperty(Platform, 'OS', 'ios');
  const run = (steps: (wifi: typeof import('./wifi')) => Promise<unknown>) =>
    jest.isolateModulesAsync(async () => {
      const wifi: typeof import('./wifi') = require('./wifi');
      // Lets the new copy finish reading the stored names before the steps begin.
      await pass(0);
      await steps(wifi);
      await pass(0);
    });
  const endAtRobot = () =>
    run(async (wifi) => {
      // Nobody calls the returned function, as when an app ends: the names stay in storage.
      wifi.keepTrafficOnWifi();
      // It ends while the phone still joins, too.
      mockMeanwhile = () => expect(localStorage.getItem('joined-wifi-networks')).toMatch('robot_R');
      await wifi.joinWifi(['robot', 'robot_R'], '');
      calls();
    });

  await endAtRobot();
  await run((wifi) => wifi.leaveFormerWifi());
  expect(calls()).toEqual(['leave robot', 'leave robot_R']);
  // Leaving has stored an empty list, so a further run finds nothing to leave.
  await run((wifi) => wifi.leaveFormerWifi());
  expect(calls()).toEqual([]);

  await endAtRobot();
  await run(async ({ keepTrafficOnWifi, leaveFormerWifi }) => {
    const release = keepTrafficOnWifi();
    // A holder is there, so this leaves nothing; the release below takes the restored names along.
    await leaveFormerWifi();
    expect(calls()).toEqual([]);
    release();
  });
  expect(calls()).toEqual(['leave robot', 'leave robot_R']);
});
