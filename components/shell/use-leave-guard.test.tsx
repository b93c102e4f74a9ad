/*
 * Puts an editor that is always unsaved on top of a list and a home screen, inside `BusBox`, and
 * checks what gets it to leave. Going back depends on what the mocked `ask` answers. Events
 * emitted on `Realtime_WS` play the server's part, and there the tests look at the path, at the
 * stack left behind and at how often the question came.
 */
import { act } from '@testing-library/react-native';
import { router, Stack } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { Text } from 'react-native';
import { Realtime_WS } from '@/api/realtime';
import { useUserStore } from '@/stores';
import { BusBox } from './BusBox';
import { useLeaveGuard } from './use-leave-guard';

const ask = jest.fn<Promise<boolean>, []>();

function Editor() {
  useLeaveGuard(true, ask);
  return <Text>Unsaved edits</Text>;
}

function openEditor() {
  // Has to be there before the editor renders: the guard counts a session as ended only if it saw
  // one at the start.
  useUserStore.setState({ token: 'token' });
  const app = renderRouter(
    {
      _layout: () => (
        <BusBox>
          <Stack />
        </BusBox>
      ),
      index: () => <Text>Home</Text>,
      list: () => <Text>List</Text>,
      login: () => <Text>Login</Text>,
      editor: Editor,
    },
    { initialUrl: '/' },
  );
  act(() => router.push('/list' as '/'));
  act(() => router.push('/editor' as '/'));
  expect(app.getPathname()).toBe('/editor');
  return app;
}

// Takes the answers away as well, so each test gives its own; without one `ask` returns undefined,
// which holds the screen like a no.
beforeEach(() => ask.mockReset());

test('leaving waits for a yes, and asks once', async () => {
  const app = openEditor();
  ask.mockResolvedValueOnce(false);
  await act(async () => router.back());
  expect(app.getPathname()).toBe('/editor');

  ask.mockResolvedValueOnce(true);
  await act(async () => router.back());
  expect(app.getPathname()).toBe('/list');
  expect(ask).toHaveBeenCalledTimes(2);
});

test('a robot that another user has taken leads home, and asks once before', async () => {
  const app = openEditor();
  // A lasting yes, so that a second question would pass unseen but for the count below.
  ask.mockResolvedValue(true);
  await act(async () => Realtime_WS.emit('deviceLoginOut', { name: 'Robot 1' }));
  expect(app.getPathname()).toBe('/');
  expect(router.canGoBack()).toBe(false);
  expect(ask).toHaveBeenCalledTimes(1);
});

test.each([
  ['a sign-in elsewhere', () => Realtime_WS.emit('otherlogin', { message: 'Elsewhere' })],
  [
    'a confirmed sign-out',
    () => {
      // The guard goes by the token and not by the event, so the token is emptied first.
      useUserStore.getState().SET_TOKEN('');
      Realtime_WS.emit('logout');
    },
  ],
])('%s leaves unsaved edits for the login screen', async (_, end) => {
  const app = openEditor();
  await act(async () => end());
  expect(app.getPathname()).toBe('/login');
  expect(router.canGoBack()).toBe(false);
  expect(ask).not.toHaveBeenCalled();
});
