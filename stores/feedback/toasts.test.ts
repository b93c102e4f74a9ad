/*
 * Checks the order, the limits and the lifetimes of the toasts in `toasts.ts`, reading the titles
 * from the store, oldest first. Time is faked, and the shared store is emptied before each test.
 */
import {
  dismissAppToastV2,
  dismissAppToastV2ByChannel,
  showAppErrorToastV2,
  showAppInfoToastV2,
  showAppLoadingToastV2,
  showAppWarningToastV2,
  useToastV2Store,
} from './toasts';

const titles = () => useToastV2Store.getState().toasts.map((toast) => toast.title);

beforeEach(() => {
  jest.useFakeTimers();
  dismissAppToastV2();
});

test('a full channel drops its oldest toasts, but neither running work nor another channel', () => {
  showAppInfoToastV2('notice', { channel: 'ws' });
  showAppInfoToastV2('a');
  showAppInfoToastV2('b');
  showAppInfoToastV2('c');
  // With a limit of 2, 'c' finds 'a' and 'b' there: 2 - 2 + 1 = 1 toast has to go, the oldest.
  expect(titles()).toEqual(['notice', 'b', 'c']);

  showAppLoadingToastV2('work');
  showAppErrorToastV2('d');
  expect(titles()).toEqual(['notice', 'work', 'd']);

  showAppLoadingToastV2('more work');
  // Both places are now held by loading toasts, which are never dropped, so the channel goes over
  // its limit to three.
  showAppWarningToastV2('e');
  expect(titles()).toEqual(['notice', 'work', 'more work', 'e']);
});

test('a toast ends after its time; running work stays until it is dismissed', () => {
  const work = showAppLoadingToastV2('work');
  showAppInfoToastV2('short');
  showAppInfoToastV2('long', { channel: 'ws', duration: 5000 });

  // One millisecond short of the default duration of 2000, which 'short' takes by giving none.
  jest.advanceTimersByTime(1999);
  expect(titles()).toEqual(['work', 'short', 'long']);
  jest.advanceTimersByTime(1);
  expect(titles()).toEqual(['work', 'long']);
  jest.advanceTimersByTime(60_000);
  expect(titles()).toEqual(['work']);
  dismissAppToastV2(work);
  expect(titles()).toEqual([]);
});

test('dismissing reaches one channel, or without an id every toast', () => {
  showAppLoadingToastV2('work');
  showAppInfoToastV2('notice', { channel: 'ws' });
  dismissAppToastV2ByChannel('default');
  expect(titles()).toEqual(['notice']);
  showAppLoadingToastV2('work');
  dismissAppToastV2();
  expect(titles()).toEqual([]);
});
