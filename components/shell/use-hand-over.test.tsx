/*
 * Checks that `useHandOver` lets a screen do one thing at a time, from a press until the next
 * screen is open or the steps have ended. A list with three buttons runs inside a real router, and
 * the shared mock `steps` counts the presses that got through. `slowly` holds an answer back, so
 * that a test can press again, cover the screen or go back in between.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { type Href, router, Stack } from 'expo-router';
import { Tabs } from 'expo-router/js-tabs';
import { renderRouter } from 'expo-router/testing-library';
import { Text } from 'react-native';
import { useAppAlertStore } from '@/stores/feedback/alert';
import { useHandOver } from './use-hand-over';

/**
 * What `handOver` takes besides an address: a function that is given `ask` and answers with an
 * address, a function to run, or nothing.
 */
type Steps = Exclude<Parameters<ReturnType<typeof useHandOver>[0]>[0], Href>;

const steps = jest.fn<ReturnType<Steps>, Parameters<Steps>>();

function Button({ name, to = steps }: { name: string; to?: Href | Steps }) {
  const [handOver, busy] = useHandOver();
  return (
    <Text aria-busy={busy} onPress={() => handOver(to)}>
      {name}
    </Text>
  );
}

/**
 * Every button calls the hook for itself, yet a press on one has to block the others on the same
 * screen.
 */
const List = () => (
  <>
    <Button name="Row" />
    <Button name="Bell" />
    <Button name="Viewer" to={'/viewer' as Href} />
  </>
);

const openList = () =>
  renderRouter({
    _layout: () => <Stack />,
    '(tabs)/_layout': () => <Tabs />,
    '(tabs)/index': List,
    '(tabs)/other': () => null,
    alarm: () => null,
    viewer: () => null,
  });

/**
 * Hidden elements count as well, because the tests also press the button of a screen that another
 * one covers.
 */
const button = (name: string) => screen.getByText(name, { includeHiddenElements: true });
const press = (name: string) => act(async () => void fireEvent.press(button(name)));

/** An answer that comes when the test says so. */
function slowly() {
  // Replaced by the real `resolve` when `steps` runs, so the answer has to come after the press;
  // before it, nothing would happen.
  let answer = (_: Awaited<ReturnType<Steps>>) => {};
  steps.mockImplementationOnce(() => new Promise((resolve) => (answer = resolve)));
  return (to: Awaited<ReturnType<Steps>>) => act(async () => answer(to));
}

/** What the router does a moment after it was asked to. */
const settle = () => act(async () => void jest.advanceTimersByTime(0));

beforeEach(() => {
  steps.mockReset();
  useAppAlertStore.setState(useAppAlertStore.getInitialState(), true);
});

test('a screen takes one press at a time, and the next one when it has ended or is back', async () => {
  const app = openList();
  const answer = slowly();
  await press('Row');
  await press('Row');
  await press('Bell');
  // Three presses on two buttons, one call: the first has not been answered yet.
  expect(steps).toHaveBeenCalledTimes(1);
  expect(screen.getByText('Row').props['aria-busy']).toBe(true);

  await answer('/viewer' as Href);
  expect(app.getPathname()).toBe('/viewer');
  // Covered, yet still under the finger while the next screen slides in.
  await press('Row');
  expect(steps).toHaveBeenCalledTimes(1);

  act(() => router.back());
  const log = jest.spyOn(console, 'warn').mockImplementation();
  // The four presses below meet a failure, an empty answer and twice `openWindow`. With the call
  // from before that makes five calls of `steps`, two of `openWindow` and one warning.
  steps.mockRejectedValueOnce(new Error('no answer')).mockResolvedValueOnce(undefined);
  const openWindow = jest.fn();
  steps.mockResolvedValue(openWindow);
  for (let count = 0; count < 4; count++) {
    await press('Row');
    await settle();
  }
  expect(steps).toHaveBeenCalledTimes(5);
  expect(openWindow).toHaveBeenCalledTimes(2);
  expect(log.mock.calls).toEqual([['[hand-over] no answer']]);
  expect(app.getPathname()).toBe('/');
});

test('two taps before the router moves open one screen', async () => {
  const app = openList();
  // Both taps fall into one `act`, so a lock that waited for the next render could come too late
  // for the second.
  await act(async () => {
    fireEvent.press(button('Viewer'));
    fireEvent.press(button('Viewer'));
  });
  expect(app.getPathname()).toBe('/viewer');
  // One step back reaches the list, so there was one screen and not two.
  act(() => router.back());
  expect(app.getPathname()).toBe('/');
});

// "/alarm" lies above the tabs and "/other" is a tab beside the list; either ends what the list
// had begun.
test.each(['/alarm', '/other'])('%s over the screen ends it for good', async (cover) => {
  const app = openList();
  const answer = slowly();
  await press('Row');
  // Keeps the `ask` of the first run, to use it after that run has been given up.
  const [ask] = steps.mock.calls[0]!;
  act(() => router.navigate(cover as Href));
  expect(await ask({ message: 'Sure?' })).toBe(false);

  act(() => router.back());
  const nextAnswer = slowly();
  await press('Row');
  // The list is back and busy again, but the first run gets `false` at once and no alert.
  expect(await ask({ message: 'Sure?' })).toBe(false);
  expect(useAppAlertStore.getState().visible).toBe(false);
  await answer('/viewer' as Href);
  expect(app.getPathname()).toBe('/');
  // The late end of the first one leaves the second one alone.
  await press('Bell');
  // Still two calls: the second run holds the screen although the first has just ended.
  expect(steps).toHaveBeenCalledTimes(2);
  await nextAnswer('/viewer' as Href);
  expect(app.getPathname()).toBe('/viewer');
});
