import { AppState, Linking, Platform } from 'react-native';
import { nextFrame } from '@/lib/next-frame';
import { visitAppSettings } from './app-settings';
import { onForeground } from './foreground';
import { onForeground as onForegroundOfPage } from './foreground.web';

test.each([
  // The control centre, then another app.
  ['ios', ['inactive', 'active', 'inactive', 'background', 'active'], [false, true, false, true]],
  // The notification panel, then the settings of the system out of a modal window.
  [
    'android',
    ['blur', 'focus', 'blur', 'background', 'active', 'focus'],
    [false, true, false, true],
  ],
])('on %s, %j is told as %j', (os, events, told) => {
  jest.replaceProperty(Platform, 'OS', os as typeof Platform.OS);
  const listeners = new Map<string, (state: string) => void>();
  const remove = jest.fn();
  jest.spyOn(AppState, 'addEventListener').mockImplementation((type, listener) => {
    listeners.set(type, listener as () => void);
    return { remove };
  });

  const heard: boolean[] = [];
  const stop = onForeground((inForeground) => heard.push(inForeground));
  for (const event of events)
    listeners.get(event === 'blur' || event === 'focus' ? event : 'change')?.(event);
  expect(heard).toEqual(told);
  stop();
  expect(remove).toHaveBeenCalledTimes(listeners.size);
});

test('whoever is sent to the settings is waited for', async () => {
  let turn = (_: string) => {};
  jest.spyOn(AppState, 'addEventListener').mockImplementation((type, listener) => {
    if (type === 'change') turn = listener as typeof turn;
    return { remove: () => {} };
  });
  jest.spyOn(Linking, 'openSettings').mockResolvedValue();
  let isBack = false;
  const visit = visitAppSettings().then(() => (isBack = true));
  turn('background');
  await nextFrame();
  expect(isBack).toBe(false);
  turn('active');
  await visit;
});

test('a page tells when it is hidden or its window loses the focus', () => {
  const page = Object.assign(new EventTarget(), { hidden: false });
  const tab = new EventTarget();
  Object.assign(globalThis, { document: page, window: tab });

  const heard: boolean[] = [];
  const stop = onForegroundOfPage((inForeground) => heard.push(inForeground));
  const turn = (hidden: boolean) => {
    page.hidden = hidden;
    page.dispatchEvent(new Event('visibilitychange'));
  };
  tab.dispatchEvent(new Event('blur'));
  turn(true);
  turn(false);
  tab.dispatchEvent(new Event('focus'));
  expect(heard).toEqual([false, true]);
  stop();
  turn(true);
  expect(heard).toHaveLength(2);
});
