/*
 * Checks what the end of one session does to screens that work on a robot. `open` signs in to the
 * robot and pushes the given paths above `/`; a test then empties a token and emits the event that
 * goes with it. The editor's guard always says no, so it gives way only where the guard is not
 * holding it at all.
 */
import { act } from '@testing-library/react-native';
import { type Href, router, Stack } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { Realtime_WS } from '@/api/realtime';
import { Realtime_WS as Robot_WS } from '@/api-locale/realtime';
import { useUserStore } from '@/stores';
import { dismissAppToastV2, useToastV2Store } from '@/stores/feedback/toasts';
import { useLocaleUserStore } from '@/stores/locale';
import { BusBox } from './BusBox';
import { useLeaveGuard } from './use-leave-guard';

const HOME = '/pages-locale/home';
const EDITOR = '/pages-locale/point-edit';
const ask = jest.fn(async () => false);

function Editor() {
  useLeaveGuard(true, ask);
  return null;
}

function open(paths: string[]) {
  // Set before the render, since the guard compares with the token that it saw when the editor
  // opened.
  useLocaleUserStore.setState({ token: 'token' });
  const app = renderRouter(
    {
      _layout: () => (
        <BusBox>
          <Stack />
        </BusBox>
      ),
      index: () => null,
      login: () => null,
      'pages-locale/home': () => null,
      'pages-locale/point-edit': Editor,
    },
    { initialUrl: '/' },
  );
  for (const path of paths) act(() => router.push(path as Href));
  return app;
}

// Each row gives the screens to push, the path afterwards and the number of toasts. In the last
// row nobody is on a robot any more, so the late event must neither move the app nor tell
// anything.
test.each([
  ['above its home', [HOME, EDITOR], HOME, 1],
  ['without its home', [EDITOR], HOME, 1],
  ['on its home', [HOME], HOME, 1],
  ['in the cloud again', [], '/', 0],
])('the robot ends a sign-in %s', async (_, paths, expected, told) => {
  // The store outlives a test, and a toast left by the row before would spoil the count.
  dismissAppToastV2();
  const app = open(paths);
  await act(async () => {
    useLocaleUserStore.getState().clearAuth();
    Robot_WS.emit('logout');
  });
  expect(app.getPathname()).toBe(expected);
  expect(useToastV2Store.getState().toasts).toHaveLength(told);
  expect(ask).not.toHaveBeenCalled();
  // One step back has to reach `/`: a second home or a left-over editor in the stack would show
  // here.
  if (expected === HOME) act(() => router.back());
  expect(app.getPathname()).toBe('/');
});

test('what ends with the server leaves work on a robot alone, and its edits', async () => {
  // Both sessions exist at first. On a robot's path the guard follows the robot's token alone, so
  // emptying this one leaves it holding.
  useUserStore.setState({ token: 'token' });
  const app = open([HOME, EDITOR]);
  await act(async () => {
    Realtime_WS.emit('deviceLoginOut', { name: 'Ann' });
    useUserStore.getState().SET_TOKEN('');
    Realtime_WS.emit('logout');
  });
  expect(app.getPathname()).toBe(EDITOR);
  await act(async () => router.back());
  expect(ask).toHaveBeenCalledTimes(1);
  expect(app.getPathname()).toBe(EDITOR);
});
