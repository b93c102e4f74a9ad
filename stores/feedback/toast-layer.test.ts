/*
 * Checks which toasts stand in the store, and in what order, as they are raised, replaced, timed
 * out or tied to a promise. Fake timers move the clock by hand, and each test starts from a list
 * emptied through `dismissAppToast`, because the store and its timers outlive a single test.
 */
import {
  dismissAppToast,
  showAppErrorToast,
  showAppPromiseToast,
  showAppSuccessToast,
  showAppToast,
  useAppToastStore,
} from './toast-layer';

const items = () => useAppToastStore.getState().items;
const titles = () => items().map((item) => item.title);

beforeEach(() => {
  jest.useFakeTimers();
  dismissAppToast();
});

test('one centre message and one notice at a time, each with a time of its own', () => {
  showAppToast('card', { duration: 0 });
  showAppToast('old notice', { channel: 'ws', duration: 1000 });
  showAppToast('notice', { channel: 'ws' });
  showAppErrorToast('old centre');
  jest.advanceTimersByTime(1000);
  showAppSuccessToast('centre', { style: { textColor: '#000000' } });
  expect(titles()).toEqual(['centre', 'notice', 'card']);
  expect(items()[0]!.style).toEqual({
    backgroundColor: 'rgba(22, 163, 74, 0.86)',
    textColor: '#000000',
  });

  // The replaced message would have ended now.
  jest.advanceTimersByTime(1000);
  // The clock is at 2000 ms: 'old centre' was due at 1800, while 'centre' is due at 1000 + 1800 =
  // 2800 and 'notice' at 3000.
  expect(titles()).toEqual(['centre', 'notice', 'card']);
  jest.advanceTimersByTime(60_000);
  expect(titles()).toEqual(['card']);
});

test('a toast raised again under its id moves to the front and starts its time again', () => {
  showAppToast('first', { id: 'x', duration: 1000 });
  showAppToast('other', { duration: 0 });
  jest.advanceTimersByTime(900);
  showAppToast('again', { id: 'x', duration: 1000 });
  jest.advanceTimersByTime(900);
  // At 1800 ms the timer of 'first', due at 1000, has gone with its item; that of 'again' is due
  // at 900 + 1000 = 1900.
  expect(titles()).toEqual(['again', 'other']);
  jest.advanceTimersByTime(100);
  expect(titles()).toEqual(['other']);
});

const failure = new Error('no route');

test.each([
  ['work that succeeds', async () => 3, 'success', 'got 3'],
  ['work that rejects', () => Promise.reject(failure), 'error', 'no route'],
  [
    'work that throws at once',
    () => {
      throw failure;
    },
    'error',
    'no route',
  ],
])('%s ends its loading card', async (_, work: () => Promise<number>, type, title) => {
  // The check inside the callback proves that the ending card is up before `finally` runs; if it
  // failed, `outcome` would reject with that error instead.
  const ended = jest.fn(() => expect(titles()).toEqual([title]));
  const outcome = showAppPromiseToast(work, {
    loading: 'working',
    success: (result) => `got ${result}`,
    error: (reason) => (reason as Error).message,
    finally: ended,
  });
  // Nothing was awaited yet, so the loading card must come up synchronously, even for work that
  // throws at once.
  expect(items()).toMatchObject([{ type: 'loading', title: 'working', dismissible: false }]);

  if (type === 'success') await expect(outcome).resolves.toBe(3);
  else await expect(outcome).rejects.toBe(failure);
  expect(items()).toMatchObject([{ type, title, placement: 'center' }]);
  expect(ended).toHaveBeenCalledTimes(1);
});
