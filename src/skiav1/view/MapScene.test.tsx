/*
 * Mounts `MapScene` one or more times against the single shared `sceneManager`, the way stacked
 * screens do. `open` hands back the means to lay a view out, change its focus, claim the scene for
 * it and unmount it. Mode, container size and image live in the manager, so they outlast a view
 * and carry over between tests.
 */
import { act, render } from '@testing-library/react-native';
import { createContext, useContext } from 'react';
import { runOnUIAsync } from 'react-native-worklets';
import { claimScene, type SceneClaim } from '../scene/claim';
import { sceneManager } from '../scene/manager';
import { MapScene } from './MapScene';

const Focus = createContext(true);
/**
 * Jest lifts the mock above the imports and lets its factory refer to outer variables only if
 * their names begin with `mock`.
 */
const mockUseIsFocused = () => useContext(Focus);
jest.mock('expo-router', () => ({ useIsFocused: () => mockUseIsFocused() }));

/**
 * Waits for an empty job on the UI runtime, inside `act` so that state updates it brings about are
 * applied.
 */
const nextFrame = () => act(() => runOnUIAsync(() => {}));

function open(onRasterReady?: () => void) {
  const claim: { current: SceneClaim | null } = { current: null };
  const screen = (isFocused: boolean) => (
    <Focus.Provider value={isFocused}>
      <MapScene manager={sceneManager} claim={claim} onRasterReady={onRasterReady} />
    </Focus.Provider>
  );
  const { root, rerender, unmount } = render(screen(true));
  return {
    unmount,
    focus: (isFocused: boolean) => rerender(screen(isFocused)),
    setUp: () =>
      act(() => {
        // The view holds the same ref, empty until now, and so finds the new claim in it.
        claim.current = claimScene();
        sceneManager.disposeScene();
      }),
    // Nothing is laid out in a test, so the handler is called by hand.
    layOut: (width: number, height: number) =>
      act(() => root.props.onLayout({ nativeEvent: { layout: { width, height } } })),
  };
}

test('editing ends with the view, but not on the screen that came after it', async () => {
  const first = open();
  await nextFrame();
  first.setUp();
  act(() => sceneManager.setMode('editPlanning'));
  first.unmount();
  expect(sceneManager.mode).toBe('navigate');

  // Both views are mounted, and the later claim is the one in force when the covered view goes.
  const covered = open();
  covered.setUp();
  const shown = open();
  shown.setUp();
  act(() => sceneManager.setMode('selectPoint'));
  covered.unmount();
  expect(sceneManager.mode).toBe('selectPoint');
});

test('a map is fitted to the view in front', () => {
  const below = open();
  below.layOut(400, 800);
  below.focus(false);
  const above = open();
  // The view in front has no size yet, and that of the one below must not stand in for it.
  expect(sceneManager.containerSize).toEqual({ width: 0, height: 0 });
  above.layOut(300, 200);
  // A covered view doesn't resize the container, but its new size counts once it has focus again.
  below.layOut(800, 400);
  expect(sceneManager.containerSize).toEqual({ width: 300, height: 200 });
  above.unmount();
  below.focus(true);
  expect(sceneManager.containerSize).toEqual({ width: 800, height: 400 });
});

test('a screen hears of the map that it chose, not of one that it has left', async () => {
  const onRasterReady = jest.fn();
  // The images never answer.
  jest.spyOn(sceneManager, 'setRasterImageFailed').mockReturnValue();
  const { setUp, layOut } = open(onRasterReady);
  layOut(400, 800);
  act(() => sceneManager.setSceneImageSource({ uri: 'slow.png' }));
  await nextFrame();
  // The claim comes after slow.png was chosen, so that image belongs to the time before this
  // screen.
  setUp();
  await nextFrame();
  // A second frame gives a wrong call time to show up.
  await nextFrame();
  expect(onRasterReady).not.toHaveBeenCalled();

  act(() => sceneManager.setSceneImageSource({ uri: 'map.png' }));
  await nextFrame();
  act(() => sceneManager.setRasterImageSize(100, 100));
  await nextFrame();
  await nextFrame();
  expect(onRasterReady).toHaveBeenCalledTimes(1);
});
