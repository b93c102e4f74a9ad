/*
 * Draws the map on a phone from a picture that the UI thread plays into a native view. React
 * elements are recorded in two parts: the first root node is drawn into textures, the others are
 * played again whenever a value they read changes. Recording starts in layout effects on the JS
 * thread; the steps, the size and the edition then go to the UI thread, which owns the textures.
 * Between two drawings, the last texture is moved to follow the view. A covered canvas keeps its
 * view and opacity.
 */
import {
  Fill,
  FilterMode,
  Group,
  Image,
  MipmapMode,
  SkiaPictureView,
} from '@shopify/react-native-skia';
import { type ReactNode, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { PixelRatio, StyleSheet, View } from 'react-native';
import {
  type DerivedValue,
  startMapper,
  stopMapper,
  useAnimatedReaction,
  useDerivedValue,
  useSharedValue,
} from 'react-native-reanimated';
import { scheduleOnUI } from 'react-native-worklets';
import { onForeground } from '@/platform/foreground';
import type { SceneTransform } from '../graphics/types';
import { createCanvasTree } from './canvas-tree';
import { createPhonePicture, type PhonePicture, type Shot } from './phone-picture';
import { CANVAS_COLOR, type CanvasView, OVERVIEW_DELAY, type SceneCanvasProps } from './types';
import { useCovered } from './use-covered';
import { useFade } from './use-fade';
import { getOverview, getPictureShift, toTransforms } from './view-matrix';

/**
 * The drawing of the map, filling its parent. The library's canvas would draw everything anew in each
 * frame in which anything moves; here a finished picture of what rests moves with the view.
 */
export function SceneCanvas({
  view,
  still,
  live,
  screen,
  opacity,
  active = true,
  claim,
  ground = CANVAS_COLOR,
  edition = 0,
  shownEdition,
}: SceneCanvasProps) {
  const { shown, visible } = useShown(view, opacity, active);
  const [picture] = useState(() =>
    createPhonePicture(shown, visible, shown.get(), PixelRatio.get(), shownEdition),
  );
  const { viewId, scale, place, sharp, overview, setSize } = picture;
  const isCovered = useCovered(active);
  const [isTaken, setTaken] = useState(false);
  const fade = useFade(visible);
  const transform = useDerivedValue(() => toTransforms(shown.get()));

  const style = { ...styles.canvas, backgroundColor: ground } as const;

  // The outer group makes ground and map a single root node, because only the first node counts as
  // the still part. Memoised, it stays the same element when just `live` or `screen` changes, so
  // the tree reports null for it and the texture is kept.
  const resting = useMemo(
    () => (
      <Group>
        <Fill color={ground} />
        <Group transform={place}>{!isTaken && still(scale)}</Group>
      </Group>
    ),
    [still, scale, place, isTaken, ground],
  );
  // `resting` must come first: the tree splits off the first node. The sharp shot covers the
  // overview, which shows where the sharp one doesn't reach. One layer fades shots and live part
  // together, while `screen` lies outside and doesn't fade.
  useTree(
    picture,
    view,
    <>
      {resting}
      <Group layer={fade}>
        <MovedShot shot={overview} shown={shown} />
        <MovedShot shot={sharp} shown={shown} />
        {!isCovered && <Group transform={transform}>{live?.(view.scale)}</Group>}
      </Group>
      {!isCovered && screen}
    </>,
    active,
    claim,
    setTaken,
    edition,
  );

  return (
    <View
      style={style}
      onLayout={({ nativeEvent: { layout } }) => {
        // Points, not pixels: at a density of 3, a layout of 390 by 800 gives a sharp texture of
        // 1170 by 2400. As long as a side is 0, no texture is made.
        scheduleOnUI(setSize, { width: layout.width, height: layout.height });
      }}
    >
      <SkiaPictureView nativeID={`${viewId}`} style={style} />
    </View>
  );
}

/**
 * What the canvas shows of the scene. All screens have one scene: a covered one keeps the view that it
 * had.
 */
function useShown(view: CanvasView, opacity: DerivedValue<number> | undefined, active: boolean) {
  const { translateX, translateY, scale, rotation } = view;
  const kept = useSharedValue<{ view: SceneTransform; opacity: number } | null>(null);
  const shown = useDerivedValue<SceneTransform>(
    () =>
      kept.get()?.view ?? {
        translateX: translateX.get(),
        translateY: translateY.get(),
        scale: scale.get(),
        rotation: rotation.get(),
      },
  );
  const visible = useDerivedValue<number>(() => kept.get()?.opacity ?? opacity?.get() ?? 1);
  useLayoutEffect(() => {
    scheduleOnUI(() => {
      'worklet';
      // While covered, `shown` already yields the kept view, so running this again keeps the same
      // one. Null lets both values follow the scene again.
      kept.set(active ? null : { view: shown.get(), opacity: visible.get() });
    });
  }, [active, kept, shown, visible]);
  return { shown, visible };
}

/** Hands what the drawing records to the picture. */
function useTree(
  picture: PhonePicture,
  view: CanvasView,
  drawing: ReactNode,
  active: boolean,
  claim: SceneCanvasProps['claim'],
  /** Told when the scene of a covered canvas has become another screen's. */
  setTaken: (isTaken: boolean) => void,
  edition: number,
) {
  const tree = useRef<ReturnType<typeof createCanvasTree>>(null);
  const isActive = useRef(active);

  useLayoutEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    let mapper: number | undefined;
    const created = createCanvasTree((still, moving) => {
      // Without a held claim, a covered canvas takes no new still steps and keeps its texture;
      // `setTaken` then empties the still part of the drawing.
      const isTaken = !isActive.current && !claim?.current?.isHeld();
      if (still && isTaken) setTaken(true);
      scheduleOnUI(picture.setSteps, still, moving, isTaken);
      // Each recording reads its own values, so the mapper that watched the former ones has to be
      // replaced.
      if (mapper !== undefined) stopMapper(mapper);
      mapper = startMapper(picture.draw, moving.values);
      if (!still) return;
      // Several still changes in a row lead to one overview, `OVERVIEW_DELAY` after the last of
      // them.
      clearTimeout(timer);
      timer = setTimeout(() => {
        if (!view.rasterMetrics) return;
        const { view: whole, size } = getOverview(view.rasterMetrics);
        scheduleOnUI(picture.drawOverview, whole, size);
      }, OVERVIEW_DELAY);
    });
    tree.current = created;
    // The timer and the mapper stop first, so that neither asks for a drawing once the picture has
    // let go of its images.
    return () => {
      clearTimeout(timer);
      if (mapper !== undefined) stopMapper(mapper);
      created.dispose();
      scheduleOnUI(picture.dispose);
    };
  }, [picture, view, claim, setTaken]);

  // Stands between creating the tree and rendering into it, as effects run in this order: the
  // steps of this render are then judged by the new `active`.
  useLayoutEffect(() => {
    isActive.current = active;
    if (active) setTaken(false);
  }, [active, setTaken]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another edition is another drawing
  useLayoutEffect(() => {
    // The edition follows its steps. If the texture is still stale by then, `refresh` reports the
    // edition after drawing; otherwise `setEdition` does so at once.
    tree.current?.render(drawing).then(() => scheduleOnUI(picture.setEdition, edition));
  }, [drawing]);
  useEffect(
    () => onForeground((isInFront) => isInFront && scheduleOnUI(picture.drawAnew)),
    [picture],
  );

  const { viewChanged, shown, visible } = picture;
  // Each move restarts the rest timer, so a moving map is drawn sharply only after it has stopped.
  useAnimatedReaction(
    () => [shown.get(), visible.get()],
    () => viewChanged(),
  );
}

const smooth = { filter: FilterMode.Linear, mipmap: MipmapMode.None };

/** A finished picture, moved to where the view shows its content. */
function MovedShot({
  shot: { image, rect, view },
  shown,
}: {
  shot: Shot;
  shown: DerivedValue<SceneTransform>;
}) {
  // Follows both the moving view and a new texture, since `take` sets the shot's view along with
  // its image.
  const transform = useDerivedValue(() => toTransforms(getPictureShift(view.get(), shown.get())));
  return (
    <Group transform={transform}>
      <Image image={image} rect={rect} fit="fill" sampling={smooth} />
    </Group>
  );
}

const styles = StyleSheet.create({
  canvas: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
  },
});
