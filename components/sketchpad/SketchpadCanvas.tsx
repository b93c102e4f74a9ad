import { Image, Picture } from '@shopify/react-native-skia';
import {
  type Ref,
  useCallback,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { StyleSheet, View } from 'react-native';
import { useAnimatedReaction, useSharedValue } from 'react-native-reanimated';
import { scheduleOnUI } from 'react-native-worklets';
import { i18n } from '@/locales';
import { SceneCanvas } from '@/src/skiav1/canvas/SceneCanvas';
import type { CanvasView } from '@/src/skiav1/canvas/types';
import { getSampling } from '@/src/skiav1/drawing/sampling';
import { useRelease } from '@/src/skiav1/drawing/use-release';
import { useLastingImage } from '@/src/skiav1/drawing/use-scene-image';
import type { RasterSceneMetrics } from '@/src/skiav1/graphics/types';
import { createViewValues, writeView } from '@/src/skiav1/scene/view-values';
import { TouchSurface } from '@/src/skiav1/view/TouchSurface';
import type { SketchpadCanvasHandle, SketchpadCanvasProps } from './canvas-types';
import { exportSketch } from './export-sketch';
import { GROUND, LiveLine, LiveStrokes, TouchCursor } from './LiveSketch';
import { cloneStroke, createInitialStroke, type SketchpadStroke } from './sketch';
import { fitSketch } from './sketch-geometry';
import {
  createSketchHand,
  endTouches,
  finishDraft,
  leaveToPicture,
  settleSketch,
} from './sketch-hand';
import { createSketchRecorder } from './stroke-drawing';
import { useSketchTouch } from './use-sketch-touch';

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
  const [view] = useState(createViewValues);
  const [hand] = useState(createSketchHand);
  const shown = useLastingImage(imageUri, onImage);
  const { image } = shown;

  const { pen } = hand;
  useLayoutEffect(() => {
    pen.set({ tool, color: strokeColor, size: strokeSize });
  }, [pen, tool, strokeColor, strokeSize]);

  const latest = useRef({ strokes, onCommitStroke, onChangeEditingLine });
  useLayoutEffect(() => {
    latest.current = { strokes, onCommitStroke, onChangeEditingLine };
  });

  /** The touches that the screen knows of. */
  const known = useRef(0);
  /** The id of the newest line: once it is among the strokes, the screen has kept it. */
  const lineId = useRef('');
  // Changes in one step with what the screen makes of a touch: this render is its answer.
  const [answer, setAnswer] = useState({ touch: 0, edition: 1 });
  const awaitAnswer = useCallback(
    () => setAnswer(({ edition }) => ({ touch: known.current, edition: edition + 1 })),
    [],
  );

  const name = useCallback((stroke: SketchpadStroke): SketchpadStroke => {
    const { tool, color, size, points } = stroke;
    const named = stroke.id
      ? cloneStroke(stroke)
      : { ...createInitialStroke(tool, color, size, points[0]!), points: [...points] };
    if (tool === 'line') lineId.current = named.id;
    return named;
  }, []);

  const takeOver = useCallback(
    (touch: number, stroke: SketchpadStroke) => {
      if (touch <= known.current) return;
      known.current = touch;
      const { onCommitStroke, onChangeEditingLine } = latest.current;
      (stroke.tool === 'line' ? onChangeEditingLine : onCommitStroke)(name(stroke));
      awaitAnswer();
    },
    [name, awaitAnswer],
  );

  useImperativeHandle(
    ref,
    () => ({
      flushInteractivePreview() {
        // In this order: whatever a finger finishes in between is found at least once.
        const touches = hand.touches.get();
        const draft = hand.draft.get();
        const line = hand.line.get();
        for (const { touch, stroke } of hand.strokes.get()) takeOver(touch, stroke);
        if (draft) takeOver(draft.touch, finishDraft(draft));
        known.current = Math.max(known.current, touches, line?.touch ?? 0);
        scheduleOnUI(endTouches, hand, known.current);
        awaitAnswer();
        return { editingLine: line && name(line.stroke) };
      },
      async exportSnapshotFile() {
        const line = hand.line.get();
        if (!image || shown.uri !== imageUri) {
          throw new Error(i18n.t('t_sketchpad_export_image_not_ready'));
        }
        return exportSketch(image, line ? [...strokes, line.stroke] : strokes);
      },
    }),
    [hand, image, shown, imageUri, strokes, takeOver, awaitAnswer, name],
  );

  // biome-ignore lint/correctness/useExhaustiveDependencies: the strokes are those of the answer
  useLayoutEffect(() => {
    const isLineKept = strokes.some(({ id }) => id === lineId.current);
    scheduleOnUI(settleSketch, hand, answer.touch, answer.edition, editingLine, isLineKept);
  }, [hand, answer, editingLine]);

  const shownEdition = useSharedValue(0);
  useAnimatedReaction(
    () => shownEdition.get(),
    (edition) => leaveToPicture(hand, edition),
  );

  const [size, setSize] = useState({ width: 0, height: 0 });
  const [canvasView] = useState<CanvasView & { rasterMetrics: RasterSceneMetrics | null }>(() => ({
    ...view,
    rasterMetrics: null,
  }));
  // biome-ignore lint/correctness/useExhaustiveDependencies: another token asks for it
  useLayoutEffect(() => {
    if (!image || size.width <= 0 || size.height <= 0) return;
    const picture = { width: image.width(), height: image.height() };
    canvasView.rasterMetrics = { offsetX: 0, offsetY: 0, ...picture };
    const { translateX, translateY, scale, rotation } = fitSketch(size, picture);
    scheduleOnUI(writeView, view, translateX, translateY, scale, rotation);
  }, [view, canvasView, image, size, viewResetToken]);

  const [recorder] = useState(createSketchRecorder);
  useEffect(() => () => recorder.dispose(), [recorder]);
  const drawing = useMemo(() => recorder.record(strokes), [recorder, strokes]);
  useRelease(drawing);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each answer is seen anew
  const still = useCallback(
    () => (
      <>
        {image && (
          <Image
            image={image}
            width={image.width()}
            height={image.height()}
            fit="fill"
            sampling={getSampling('nearest')}
          />
        )}
        <Picture picture={drawing} />
      </>
    ),
    [image, drawing, answer],
  );

  const hasHandles = tool === 'line' && editingLine !== null;
  return (
    <View
      style={styles.fill}
      onLayout={({ nativeEvent: { layout } }) =>
        setSize({ width: layout.width, height: layout.height })
      }
    >
      <SceneCanvas
        view={canvasView}
        ground={GROUND}
        still={still}
        edition={answer.edition}
        shownEdition={shownEdition}
        live={(scale) => (
          <>
            <LiveLine hand={hand} scale={scale} hasHandles={hasHandles} />
            <LiveStrokes hand={hand} image={image} />
          </>
        )}
        screen={<TouchCursor hand={hand} scale={view.scale} />}
      />
      <TouchSurface gesture={useSketchTouch(hand, view, tool, takeOver)} />
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1, overflow: 'hidden' } });
