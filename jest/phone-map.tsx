import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { AlphaType, ColorType, Skia, type SkPicture } from '@shopify/react-native-skia';
import { Platform } from '@shopify/react-native-skia/lib/module/Platform';
import { fireEvent, render } from '@testing-library/react-native';
import { createContext, useContext } from 'react';
import type { ComposedGesture } from 'react-native-gesture-handler';
import { createEditScene } from '@/dev/edit-scene';
import { createHand } from '@/dev/hand';
import { drawLikePhone } from '@/dev/phone-drawing';
import { pause } from '@/lib/pause';
import { CANVAS_COLOR } from '@/src/skiav1/canvas/types';
import type { SceneMode, Size } from '@/src/skiav1/graphics/types';
import { claimScene } from '@/src/skiav1/scene/claim';
import { useLiveOverlayStore } from '@/src/skiav1/scene/live-overlay-store';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { MapScene } from '@/src/skiav1/view/MapScene';

type Place = [x: number, y: number];

const PHONE = { width: 390, height: 700 };

const PIXEL = {
  width: 1,
  height: 1,
  colorType: ColorType.RGBA_8888,
  alphaType: AlphaType.Unpremul,
};

/** What the phone shows, and how many frames it has drawn. */
export const shown: { frame: SkPicture | null; frames: number } = { frame: null, frames: 0 };

function mockShow(_view: number, _name: string, picture: SkPicture) {
  shown.frame = picture;
  shown.frames += 1;
}

// Everywhere else nothing is painted.
jest.mock('@/src/skiav1/canvas/SceneCanvas', () => {
  Object.assign(globalThis, { SkiaViewApi: { setJsiProperty: mockShow } });
  return jest.requireActual('@/src/skiav1/canvas/SceneCanvas.tsx');
});
jest.mock('@/src/skiav1/canvas/skia-parts', () =>
  jest.requireActual('@/src/skiav1/canvas/skia-parts.web'),
);
const Focus = createContext(true);
const mockUseIsFocused = () => useContext(Focus);
jest.mock('expo-router', () => ({ useIsFocused: () => mockUseIsFocused() }));

drawLikePhone();
// Images that come with the app.
Object.assign(Platform, { resolveAsset: ({ testUri }: { testUri: string }) => testUri });
Skia.Data.fromURI = async (uri) =>
  Skia.Data.fromBytes(readFileSync(join(__dirname, '..', uri.replace(/^(\.\.\/)+/, ''))));

interface Options {
  mode?: SceneMode;
  /** Nothing on the map. */
  isEmpty?: boolean;
  /** Screen points: a small view costs less. */
  size?: Size;
  onRasterReady?(): void;
}

/**
 * The map of the screens, drawn as a phone draws it, with one of everything that can be edited, and a hand
 * above it. Places are scene points.
 */
export async function openPhoneMap({
  mode = 'navigate',
  isEmpty,
  size = PHONE,
  onRasterReady,
}: Options = {}) {
  // React draws in its own time, not when the test lets it.
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
  const claim = { current: claimScene() };
  const manager = sceneManager;
  manager.disposeScene();
  useLiveOverlayStore.setState(useLiveOverlayStore.getInitialState(), true);
  if (!isEmpty) {
    const { zones, points, plans, areaPathGroups } = createEditScene();
    manager.setGraphics(zones);
    manager.setBusinessPoints(points);
    manager.setPlanningGraphics(plans);
    manager.setPlanningAreaPathGroups(areaPathGroups);
  }
  manager.setMode(mode);

  const screen = (isFocused: boolean) => (
    <Focus.Provider value={isFocused}>
      <MapScene manager={manager} claim={claim} onRasterReady={onRasterReady} />
    </Focus.Provider>
  );
  const { root, rerender, unmount } = render(screen(true));
  for (const view of root.findAll(
    ({ type, props }) => typeof type === 'string' && props.onLayout,
  )) {
    fireEvent(view, 'layout', { nativeEvent: { layout: size } });
  }
  manager.setSceneTransform({ translateX: 0, translateY: 550, scale: 0.95, rotation: 0 });
  await pause(300);

  const placeOf = ([x, y]: Place): Place => {
    const { translateX, translateY, scale, rotation } = manager.getSceneTransform();
    const [cos, sin] = [Math.cos(rotation) * scale, Math.sin(rotation) * scale];
    return [translateX + x * cos - y * sin, translateY + x * sin + y * cos];
  };
  const findGesture = (): ComposedGesture =>
    root.findAll(({ props }) => props.gesture)[0]!.props.gesture;
  const surface = Skia.Surface.Make(1, 1)!;
  /** What the phone shows at points of its screen, as "red green blue". */
  const colorsOnScreen = (points: Place[]) =>
    points.map(([x, y]) => {
      const canvas = surface.getCanvas();
      canvas.clear(Skia.Color(CANVAS_COLOR));
      canvas.save();
      canvas.translate(-Math.floor(x), -Math.floor(y));
      canvas.drawPicture(shown.frame!);
      canvas.restore();
      return canvas.readPixels(0, 0, PIXEL)!.slice(0, 3).join(' ');
    });
  const colorsAt = (places: Place[]) => colorsOnScreen(places.map(placeOf));

  return {
    manager,
    placeOf,
    colorsAt,
    colorsOnScreen,
    hand: createHand(() => findGesture().toGestureArray()),
    /** Another screen comes over this one, or goes. */
    focus: (isFocused: boolean) => rerender(screen(isFocused)),
    close: unmount,
    /** The different looks that the frames have in the meantime. */
    async looksDuring(places: Place[], change: () => Promise<unknown>) {
      const looks = new Set<string>();
      let isOver = false;
      const look = () => {
        if (isOver) return;
        // A texture may be a shade off.
        looks.add(
          `${colorsAt(places).map((color) => color.split(' ').map((value) => +value >> 3))}`,
        );
        requestAnimationFrame(look);
      };
      look();
      await change();
      isOver = true;
      return [...looks];
    },
  };
}
