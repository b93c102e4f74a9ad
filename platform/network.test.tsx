import * as Network from 'expo-network';
import { isRefusal, onReconnected } from './network';

test('a phone that began without a network hears of its first one, and once', () => {
  const listen = jest.spyOn(Network, 'addNetworkStateListener');
  const reconnected = jest.fn();
  onReconnected(reconnected);
  const tell = (isConnected: boolean) => listen.mock.calls[0]![0]({ isConnected } as never);
  tell(true);
  tell(true);
  expect(reconnected).toHaveBeenCalledTimes(1);
  tell(false);
  tell(true);
  expect(reconnected).toHaveBeenCalledTimes(2);
});

test.each([
  [1006, "Expected HTTP 101 response but was '401 Unauthorized'", true],
  [1006, 'Received bad response code from server: 403.', true],
  [1008, 'Session ended', true],
  [1006, 'Failed to connect to /127.0.0.1:28080', false],
  [1006, "Expected HTTP 101 response but was '502 Bad Gateway'", false],
  [1006, '', false],
])('a websocket that closes with %i "%s" was refused: %s', (code, reason, refused) => {
  expect(isRefusal({ code, reason })).toBe(refused);
});
