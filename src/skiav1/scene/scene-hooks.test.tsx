/*
 * Tests the hooks that end a mode with its view and that tell whether a scene is loading. The
 * first test works on the shared `sceneManager`, so the mode carries over from screen to screen.
 */
import { act, render, renderHook } from '@testing-library/react-native';
import { useEffect } from 'react';
import type { SceneMode } from '../graphics/types';
import { claimScene } from './claim';
import { sceneManager } from './manager';
import { useNavigateOnUnmount } from './use-navigate-on-unmount';
import { useSceneReadyState } from './use-scene-ready-state';

function View() {
  useNavigateOnUnmount(sceneManager);
  return null;
}

function Screen({ mode, showsView = true }: { mode: SceneMode; showsView?: boolean }) {
  useEffect(() => {
    // Claims before setting the mode, so that the newest screen owns the scene.
    claimScene();
    sceneManager.setMode(mode);
  }, [mode]);
  return showsView && <View />;
}

test('editing ends with the view, but not on the screen that came after it', async () => {
  const first = render(<Screen mode="editPlanning" />);
  await act(async () => {});
  // Takes away the view alone; its screen stays mounted and still has the claim.
  first.rerender(<Screen mode="editPlanning" showsView={false} />);
  expect(sceneManager.mode).toBe('navigate');

  const covered = render(<Screen mode="editPoint" />);
  await act(async () => {});
  render(<Screen mode="selectPoint" />);
  // The newer screen has claimed the scene by now, so this late unmount must leave its mode alone.
  covered.unmount();
  expect(sceneManager.mode).toBe('selectPoint');
});

test('a screen waits for its scene once a key', () => {
  const { result, rerender } = renderHook(useSceneReadyState, {
    initialProps: { pageReady: false, sceneLoadKey: 'a', waitForRasterReady: true },
  });
  const isLoading = (sceneLoadKey: string, waitForRasterReady = true) => {
    rerender({ pageReady: true, sceneLoadKey, waitForRasterReady });
    return result.current.isSceneLoading;
  };
  expect(result.current.isSceneLoading).toBe(false);
  // In turn: no key, no waiting for the raster, and a key that is waited for.
  expect([isLoading(''), isLoading('a', false), isLoading('a')]).toEqual([false, false, true]);
  act(result.current.handleSceneReady);
  expect([isLoading('a'), isLoading('b')]).toEqual([false, true]);
  act(result.current.markSceneLoaded);
  // "a" was ready once, but loads again after "b" has taken its place.
  expect([isLoading('b'), isLoading('a')]).toEqual([false, true]);
});
