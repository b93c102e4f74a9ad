/*
 * Shows a picture with the strokes drawn on it, lets the fingers draw and move the view, and hands
 * both to the export. The image and the strokes from the props form the still layer, with all
 * strokes recorded into one drawing. What is being drawn comes live from `hand`, which the
 * gesture, the live layer and the cursor share. `useSketchHand` also gives the two editions that
 * go to the canvas, and each new `edition` makes the still layer anew. The view's shared values
 * are fitted to the picture once both sizes are known.
 */
import { Picture, type SkImage, type SkPicture } from '@shopify/react-native-skia';
import {
  type Ref,
  useCallback,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useState,
} from 'react';
import { StyleSheet, View } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';
import { scheduleOnUI } from 'react-native-worklets';
import { i18n } from '@/locales';
import { SceneCanvas } from '@/src/skiav1/canvas/SceneCanvas';
import type { CanvasView } from '@/src/skiav1/canvas/types';
import { PlacedImage } from '@/src/skiav1/drawing/PlacedImage';
import { useRelease } from '@/src/skiav1/drawing/use-release';
import { useLastingImage } from '@/src/skiav1/drawing/use-scene-image';
import type { RasterSceneMetrics } from '@/src/skiav1/graphics/types';
import { createViewValues, writeView } from '@/src/skiav1/scene/view-values';
import { TouchSurface } from '@/src/skiav1/view/TouchSurface';
import type { SketchpadCanvasHandle, SketchpadCanvasProps } from './canvas-types';
import { exportSketch } from './export-sketch';
import { LiveLine, TouchCursor } from './LiveSketch';
import { SKETCHPAD_MIN_SCALE } from './sketch';
import { fitSketch } from './sketch-geometry';
import { createSketchRecorder, GROUND } from './stroke-drawing';
import { useSketchHand } from './use-sketch-hand';
import { useSketchTouch } from './use-sketch-touch';

const sizeOf = (image: SkImage) => ({ width: image.width(), height: image.height() });

interface Props extends SketchpadCanvasProps {
  ref?: Ref<SketchpadCanvasHandle>;
}

/** The map's picture under the fingers. */
export function SketchpadCanvas({
  ref,
  imageUri,
  tool,
  strokeColor,
  strokeSize,
  strokes,
  editingLine,
  viewResetToken,
  onCommitStroke,
  onChangeEditingLine,
  onImage,
}: Props) {
  // Created once and kept: the hand, the gesture and the canvas all work on these same shared
  // values.
  const [view] = useState(createViewValues);
  const { image, isLoading } = useLastingImage(imageUri, onImage);
  const { hand, edition, shownEdition, takeOver, flush } = useSketchHand({
    image,
    scale: view.scale,
    pen: { tool, color: strokeColor, size: strokeSize },
    strokes,
    editingLine,
    onCommitStroke,
    onChangeEditingLine,
  });

  useImperativeHandle(
    ref,
    () => ({
      flushInteractivePreview: flush,
      async exportSnapshotFile() {
        const line = hand.line.get();
        // An image at hand is not enough while one is still loading. The method is async, so the
        // caller gets this as a rejected promise.
        if (!image || isLoading) {
          throw new Error(i18n.t('t_sketchpad_export_image_not_ready'));
        }
        // The line under edit is not among `strokes` yet, so it is added as the last: two strokes
        // and an open line make three. The array from the props stays as it is.
        return exportSketch(image, line ? [...strokes, line.stroke] : strokes);
      },
    }),
    [hand, image, isLoading, strokes, flush],
  );

  // Zero until the first layout, and until then nothing is fitted.
  const [{ width, height }, setSize] = useState({ width: 0, height: 0 });
  // One object for the life of the canvas. It holds the same shared values as `view`, so what is
  // written there shows here too; only `rasterMetrics` is replaced later, in place.
  const [canvasView] = useState<CanvasView & { rasterMetrics: RasterSceneMetrics | null }>(() => ({
    ...view,
    rasterMetrics: null,
  }));
  // Null without an image or an area to fit it into, so no scale is worked out from a width or
  // height of 0.
  const fitted = useMemo(
    () => (image && width > 0 && height > 0 ? fitSketch({ width, height }, sizeOf(image)) : null),
    [image, width, height],
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: another token asks for it
  useLayoutEffect(() => {
    // Runs for a new image, a new size or another token, and each time puts the view back to the
    // fitted one, whatever the user had zoomed or moved. The token's value is never read, only its
    // change counts.
    if (!image || !fitted) return;
    // The offsets are 0 because the picture lies at the origin of the scene, one unit to a pixel,
    // as `still` places it.
    canvasView.rasterMetrics = { offsetX: 0, offsetY: 0, ...sizeOf(image) };
    const { translateX, translateY, scale, rotation } = fitted;
    // One call on the UI thread sets all four, so no frame shows the new scale with the old
    // position.
    scheduleOnUI(writeView, view, translateX, translateY, scale, rotation);
  }, [view, canvasView, image, fitted, viewResetToken]);

  const [recorder] = useState(createSketchRecorder);
  // The recorder lives as long as the canvas and is disposed of when that unmounts.
  useEffect(() => () => recorder.dispose(), [recorder]);
  // Recorded again for another array only: a stroke pushed into the same one would not appear.
  const drawing = useMemo(() => recorder.record(strokes), [recorder, strokes]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each edition is drawn anew
  const still = useCallback(
    (scale: SharedValue<number>) => (
      <>
        {image && (
          <PlacedImage
            picture={{ image, far: null, ...sizeOf(image) }}
            rect={{ x: 0, y: 0, ...sizeOf(image) }}
            filter="nearest"
            scale={scale}
          />
        )}
        <Strokes drawing={drawing} />
      </>
    ),
    [image, drawing, edition],
  );

  // A large picture may fit only below the usual minimum, and zooming must still reach that scale:
  // were the minimum 0.5 and the fit 0.2, the limit would be 0.2. Before the fit is known, 1 takes
  // its place.
  const minScale = Math.min(SKETCHPAD_MIN_SCALE, fitted?.scale ?? 1);
  const gesture = useSketchTouch(hand, view, minScale, tool, takeOver);
  // A line left under edit loses its handles while another tool is chosen, though it is still
  // drawn.
  const hasHandles = tool === 'line' && editingLine !== null;
  return (
    <View style={styles.fill} onLayout={({ nativeEvent }) => setSize(nativeEvent.layout)}>
      <SceneCanvas
        view={canvasView}
        ground={GROUND}
        still={still}
        edition={edition}
        shownEdition={shownEdition}
        live={(scale) => (
          <>
            <LiveLine hand={hand} scale={scale} hasHandles={hasHandles} />
            <Picture picture={hand.drawing} />
          </>
        )}
        screen={<TouchCursor hand={hand} scale={view.scale} />}
      />
      <TouchSurface gesture={gesture} />
    </View>
  );
}

/** Releases them as part of the canvas, which draws anew some time after the screen has rendered. */
function Strokes({ drawing }: { drawing: SkPicture }) {
  useRelease(drawing);
  return <Picture picture={drawing} />;
}

/**
 * Clips what is drawn beyond the area once the picture is zoomed or moved.
 */
const styles = StyleSheet.create({ fill: { flex: 1, overflow: 'hidden' } });
