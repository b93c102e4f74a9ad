/*
 * Shows the map in a browser as two sheets, the still one below the live one. For each, `useSheet`
 * creates the sheet and a tree that turns React elements into pictures for it, passes on the size
 * of the host element and disposes of both at the end. Moves of the view are told to the still
 * sheet, whereas the live drawing holds the view's transforms itself.
 */
import { Group } from '@shopify/react-native-skia';
import { type ReactNode, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  makeMutable,
  useAnimatedReaction,
  useAnimatedStyle,
} from 'react-native-reanimated';
import { LiveSheet } from './live-sheet';
import type { Sheet } from './sheet';
import { createSkiaTree } from './skia-tree';
import { StillSheet } from './still-sheet';
import { CANVAS_COLOR, type SceneCanvasProps } from './types';
import { useFade } from './use-fade';

/** The drawing of the map, filling its parent. */
export function SceneCanvas({ active = true, ...sheets }: SceneCanvasProps) {
  // An inactive canvas is unmounted, which disposes of its sheets; becoming active builds them
  // anew.
  return active ? <Sheets {...sheets} /> : null;
}

function Sheets({
  view,
  still,
  live,
  screen,
  opacity,
  ground = CANVAS_COLOR,
  edition = 0,
  shownEdition,
}: SceneCanvasProps) {
  // The still drawing gets this scale instead of `view.scale`, so zooming alone doesn't change
  // what it reads. Its sheet holds the same value.
  const [drawnScale] = useState(() => makeMutable(view.scale.get()));
  const [stillHost, stillSheet] = useSheet(
    (host) => new StillSheet(host, view, drawnScale, ground),
    useMemo(() => still(drawnScale), [still, drawnScale]),
    (sheet) => sheet.onceShown(() => shownEdition?.set(edition)),
  );
  const liveFade = useFade(opacity);
  // The translation is the outer group, so content is scaled and turned first and then shifted in
  // screen points. `screen` stands outside both groups and neither moves nor fades.
  const [liveHost] = useSheet(
    (host) => new LiveSheet(host),
    <>
      <Group transform={view.translateTransform} layer={liveFade}>
        <Group transform={view.scaleRotateTransform}>{live?.(view.scale)}</Group>
      </Group>
      {screen}
    </>,
  );

  const { translateX, translateY, scale, rotation } = view;
  useAnimatedReaction(
    () => [translateX.get(), translateY.get(), scale.get(), rotation.get()],
    () => stillSheet.current?.viewChanged(),
  );
  // Fades the still sheet only. The live element also carries `screen`, so its fade is a layer
  // within the picture.
  const fade = useAnimatedStyle(() => ({ opacity: opacity?.get() ?? 1 }));

  return (
    <View style={[styles.sheet, styles.ground, { backgroundColor: ground }]}>
      <Animated.View style={[styles.sheet, fade]}>
        <div ref={stillHost} style={hostStyle} />
      </Animated.View>
      <div ref={liveHost} style={hostStyle} />
    </View>
  );
}

/** A sheet that shows `drawing`, in the element that takes `host`. */
function useSheet<S extends Sheet>(
  create: (host: HTMLElement) => S,
  drawing: ReactNode,
  /** Called when the sheet has the drawing. */
  onDrawn?: (sheet: S) => void,
) {
  const host = useRef<HTMLDivElement>(null);
  const tree = useRef<ReturnType<typeof createSkiaTree>>(null);
  const sheet = useRef<S>(null);
  // Keeps the function of the first render, since the sheet is created once per mount.
  const createSheet = useRef(create);

  useLayoutEffect(() => {
    const element = host.current!;
    const created = createSheet.current(element);
    const drawn = createSkiaTree((picture) => created.setPicture(picture));
    const observer = new ResizeObserver(() => {
      const { clientWidth: width, clientHeight: height } = element;
      // The observer also reports once after `observe`, which gives the sheet its first size. An
      // element without width or height is passed over, and the sheet keeps the size it had.
      if (width > 0 && height > 0) created.setSize({ width, height }, devicePixelRatio);
    });
    observer.observe(element);
    sheet.current = created;
    tree.current = drawn;
    // What feeds the sheet, sizes and pictures, ends before the sheet itself.
    return () => {
      observer.disconnect();
      drawn.dispose();
      created.dispose();
    };
  }, []);

  // biome-ignore lint/correctness/useExhaustiveDependencies: told of each drawing, not of each render
  useLayoutEffect(() => {
    tree.current?.render(drawing).then(() => sheet.current && onDrawn?.(sheet.current));
  }, [drawing]);

  return [host, sheet] as const;
}

/**
 * Lets touches through to what handles them, as the sheets only show.
 */
const hostStyle = { position: 'absolute', inset: 0, pointerEvents: 'none' } as const;

const styles = StyleSheet.create({
  sheet: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 },
  ground: { overflow: 'hidden' },
});
