/*
 * Holds an action open to press again meanwhile, then lets it fail.
 */
import { act, renderHook } from '@testing-library/react-native';
import { useSingleFlight } from './use-single-flight';

test('a press while the action runs starts nothing, and a failure frees the button', async () => {
  // The action puts its own reject function here, so the test decides when it ends.
  let fail = (_: Error) => {};
  const action = jest.fn((_name: string) => new Promise<void>((_ok, no) => (fail = no)));
  const { result } = renderHook(() => useSingleFlight(action));
  const [run] = result.current;

  let first: Promise<void> | undefined;
  await act(async () => {
    first = run('first');
    // Comes before any new render: only the ref can turn it away.
    await run('second');
  });
  expect(action.mock.calls).toEqual([['first']]);
  expect(result.current[1]).toBe(true);

  await act(async () => {
    fail(new Error('refused'));
    await expect(first).rejects.toThrow('refused');
  });
  expect(result.current).toEqual([run, false]);
});
