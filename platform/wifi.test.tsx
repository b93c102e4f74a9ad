import { Platform } from 'react-native';
import { joinWifi, keepTrafficOnWifi } from './wifi';

const mockCalls: string[] = [];
let mockAnswer: () => void;

jest.mock('react-native-wifi-reborn', () => {
  const call = (text: string) => {
    mockCalls.push(text);
    return Promise.resolve();
  };
  return {
    // As on a phone without a Wi-Fi: it answers once there is one.
    forceWifiUsageWithOptions: (on: boolean) =>
      on
        ? call('bind').then(() => new Promise<void>((answer) => (mockAnswer = answer)))
        : call('unbind'),
    connectToProtectedWifiSSID: ({ ssid }: { ssid: string }) => call(`join ${ssid}`),
    isRemoveWifiNetwork: (ssid: string) => call(`leave ${ssid}`),
    disconnectFromSSID: (ssid: string) => call(`leave ${ssid}`),
  };
});

const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const calls = () => mockCalls.splice(0);

beforeEach(() => {
  jest.useFakeTimers();
  jest.replaceProperty(Platform, 'OS', 'android');
});

test('the app is on the Wi-Fi only as long as somebody needs it, however late the phone answers', async () => {
  const release = keepTrafficOnWifi();
  const releaseSecond = keepTrafficOnWifi();
  await pass(12_000);
  expect(calls()).toEqual(['bind']);
  mockAnswer();
  await pass(5000);
  expect(calls()).toEqual(['bind']);

  await joinWifi('robot', '');
  release();
  await pass(0);
  expect(calls()).toEqual(['join robot']);
  releaseSecond();
  await pass(0);
  expect(calls()).toEqual(['unbind', 'leave robot']);

  mockAnswer();
  await joinWifi('late', '');
  await pass(20_000);
  expect(calls()).toEqual(['join late', 'unbind', 'unbind', 'leave late']);
});

test('an iPhone leaves the network that the app joined, too', async () => {
  jest.replaceProperty(Platform, 'OS', 'ios');
  const release = keepTrafficOnWifi();
  await joinWifi('robot', '');
  await pass(5000);
  expect(calls()).toEqual(['join robot']);
  release();
  await pass(0);
  expect(calls()).toEqual(['leave robot']);
});
