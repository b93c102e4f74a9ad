/*
 * Runs one mounted hook through changing keys and flags, so the key it has stored carries over
 * from each step to the next.
 */
import { act, renderHook } from '@testing-library/react-native';
import { useSceneReadyState } from './use-scene-ready-state';

test('a screen waits for its scene once a key, and a late end of one ends no other', () => {
  const { result, rerender } = renderHook(useSceneReadyState, {
    initialProps: { pageReady: false, sceneLoadKey: 'a', waitForRasterReady: true },
  });
  const isLoading = (sceneLoadKey: string, waitForRasterReady = true) => {
    rerender({ pageReady: true, sceneLoadKey, waitForRasterReady });
    return result.current.isSceneLoading;
  };
  expect(result.current.isSceneLoading).toBe(false);
  expect([isLoading(''), isLoading('a', false), isLoading('a')]).toEqual([false, false, true]);
  // Both calls stay bound to 'a', so using one after 'b' has come stores a key that 'b' doesn't
  // match.
  const { handleSceneReady: endA, markSceneLoaded: giveUpA } = result.current;
  act(endA);
  expect([isLoading('a'), isLoading('b')]).toEqual([false, true]);
  act(giveUpA);
  expect(isLoading('b')).toBe(true);
  // Only one key is remembered: storing 'b' drops 'a', which then waits again.
  act(result.current.markSceneLoaded);
  expect([isLoading('b'), isLoading('a')]).toEqual([false, true]);
});
