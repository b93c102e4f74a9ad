import type { SkImage } from '@shopify/react-native-skia';
import { useCallback, useLayoutEffect, useRef, useState } from 'react';
import { PixelRatio } from 'react-native';
import { type SharedValue, useAnimatedReaction, useSharedValue } from 'react-native-reanimated';
import { scheduleOnUI } from 'react-native-worklets';
import type { SketchpadCanvasProps } from './canvas-types';
import { cloneStroke, createInitialStroke, type SketchpadStroke } from './sketch';
import {
  createSketchHand,
  endTouches,
  finishDraft,
  leaveToPicture,
  type Pen,
  settleSketch,
} from './sketch-hand';

type Options = Pick<
  SketchpadCanvasProps,
  'strokes' | 'editingLine' | 'onCommitStroke' | 'onChangeEditingLine'
> & {
  image: SkImage | null;
  /** The view's. */
  scale: SharedValue<number>;
  pen: Pen;
};

/** What fingers have drawn reaches the screen from here, once, and what the screen says to it the hand. */
export function useSketchHand({
  image,
  scale,
  pen: { tool, color, size },
  strokes,
  editingLine,
  onCommitStroke,
  onChangeEditingLine,
}: Options) {
  const [hand] = useState(() => createSketchHand(scale, PixelRatio.get()));
  useLayoutEffect(() => hand.image.set(image), [hand, image]);
  const { pen } = hand;
  useLayoutEffect(() => {
    pen.set({ tool, color, size });
  }, [pen, tool, color, size]);

  const latest = useRef({ onCommitStroke, onChangeEditingLine });
  useLayoutEffect(() => {
    latest.current = { onCommitStroke, onChangeEditingLine };
  });

  /** The touches that the screen knows of. */
  const known = useRef(0);
  /** The id of the newest line: once it is among the strokes, the screen has kept it. */
  const lineId = useRef('');
  // Changes in one step with what the screen makes of a touch: this render is its answer.
  const [answer, setAnswer] = useState({ touch: 0, edition: 1 });
  const awaitAnswer = useCallback(() => {
    const touch = known.current;
    setAnswer(({ edition }) => ({ touch, edition: edition + 1 }));
  }, []);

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

  const flush = useCallback(() => {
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
  }, [hand, takeOver, awaitAnswer, name]);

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
  return { hand, edition: answer.edition, shownEdition, takeOver, flush };
}
