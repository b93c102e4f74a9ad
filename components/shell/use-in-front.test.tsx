/*
 * Drives an editor that closes itself through `useInFront` once a request is answered, on a real
 * stack above a list. The editor hands its `save` out through a module variable, so a test can
 * call it from outside the tree, settle the request by hand and then read the path. The guard says
 * no by default, so an editor that still counted as unsaved when it goes back would stay open and
 * fail the test.
 */
import { act } from '@testing-library/react-native';
import { type Href, router, Stack } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { useState } from 'react';
import { useInFront } from './use-in-front';
import { useLeaveGuard } from './use-leave-guard';

const guard = jest.fn(async () => false);
let save: (answer: Promise<unknown>) => Promise<boolean>;

function Editor() {
  const inFront = useInFront();
  const [unsaved, setUnsaved] = useState(true);
  useLeaveGuard(unsaved, guard);
  save = async (answer) => {
    await answer;
    setUnsaved(false);
    const closes = await inFront();
    if (closes) router.back();
    return closes;
  };
  return null;
}

function openEditor() {
  const app = renderRouter({
    _layout: () => <Stack />,
    index: () => null,
    list: () => null,
    editor: Editor,
    alarm: () => null,
  });
  act(() => router.push('/list' as Href));
  act(() => router.push('/editor' as Href));
  return app;
}

/** A request whose answer comes when the test says so. */
function request() {
  // The promise sets the real function at once, before `request` returns.
  let answer = () => {};
  const answered = new Promise<void>((resolve) => (answer = resolve));
  return { answered, answer: () => act(async () => answer()) };
}

// Drops the recorded calls but not the answer: a yes set by `mockResolvedValue` stays until
// another is set.
beforeEach(() => guard.mockClear());

test('a saved screen closes once, and its guard lets it go', async () => {
  const app = openEditor();
  const { answered, answer } = request();
  // Both wait for one answer. The first is told yes and goes back, and the second gets its no when
  // the screen unmounts; a second yes would have closed the list too.
  const closed = Promise.all([save(answered), save(answered)]);
  await answer();
  act(() => jest.runAllTimers());
  expect(app.getPathname()).toBe('/list');
  expect(await closed).toEqual([true, false]);
  expect(guard).not.toHaveBeenCalled();
});

test('one that is about to go closes nothing more, though the router has yet to move', async () => {
  const app = openEditor();
  const { answered, answer } = request();
  const closed = save(answered).then(async (first) => [first, await save(Promise.resolve())]);
  await answer();
  act(() => jest.runAllTimers());
  expect(await closed).toEqual([true, false]);
  expect(app.getPathname()).toBe('/list');
});

test('a covered one closes as soon as it is in front again', async () => {
  const app = openEditor();
  const { answered, answer } = request();
  const closed = save(answered);
  // The editor is out of focus when the answer comes, so its request stays in the queue until the
  // focus event takes the next turn.
  act(() => router.push('/alarm' as Href));
  await answer();
  expect(app.getPathname()).toBe('/alarm');
  await act(async () => router.back());
  expect(app.getPathname()).toBe('/list');
  expect(await closed).toBe(true);
});

test.each(['before', 'after'])('one that has gone %s the answer closes nothing', async (when) => {
  // In the "before" case the edits are still unsaved when `dismissTo` removes the editor, so the
  // guard has to agree.
  guard.mockResolvedValue(true);
  const app = openEditor();
  const { answered, answer } = request();
  const closed = save(answered);
  act(() => router.push('/alarm' as Href));
  // With "after" the request is already queued and the unmount turns it down; with "before" it
  // comes to a screen that is marked as gone.
  if (when === 'after') await answer();
  await act(async () => router.dismissTo('/list' as Href));
  if (when === 'before') await answer();
  expect(await closed).toBe(false);
  expect(app.getPathname()).toBe('/list');
});
