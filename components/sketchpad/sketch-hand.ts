import type { SkImage, SkPicture } from '@shopify/react-native-skia';
import { makeMutable, type SharedValue } from 'react-native-reanimated';
import { scheduleOnRN, scheduleOnUI } from 'react-native-worklets';
import { recordPicture } from '@/src/skiav1/drawing/record';
import type { ViewValues } from '@/src/skiav1/scene/view-values';
import { getScenePoint } from '@/src/skiav1/scene/viewport';
import type { SketchPoint, SketchpadStroke } from './sketch';
import { dragLine, findLineGrip, isNextPoint, type LineGrip } from './sketch-geometry';
import { drawStroke } from './stroke-drawing';

/** Milliseconds after several fingers, in which one that is left or comes back draws nothing. */
const PAUSE = 120;

export type Pen = Pick<SketchpadStroke, 'tool' | 'color' | 'size'>;

/** What one touch has made; touches are counted from 1. */
interface Made {
  touch: number;
  /** Without an id until the screen has it. */
  stroke: SketchpadStroke;
}

interface Draft extends Made {
  /** Where the finger is: only some of its places become points of the stroke. */
  tip: SketchPoint;
}

interface Leaving extends Made {
  /** The edition of the still picture that shows it; 0 as long as there is none. */
  edition: number;
}

interface Grip {
  part: LineGrip;
  from: SketchPoint;
  /** The line as it was then. */
  points: SketchPoint[];
}

interface Cursor {
  /** Screen points. */
  x: number;
  y: number;
  pen: Pen;
}

/** What the fingers draw, as UI-thread values: nothing else takes part until one lifts. */
export interface SketchHand {
  /** The view's, and how many pixels the screen has for one of its points. */
  scale: SharedValue<number>;
  pixelRatio: number;
  pen: SharedValue<Pen>;
  touches: SharedValue<number>;
  /** Until then nothing is drawn; infinite while several fingers are down. */
  pausedUntil: SharedValue<number>;
  draft: SharedValue<Draft | null>;
  /** The line under edit. */
  line: SharedValue<Made | null>;
  grip: SharedValue<Grip | null>;
  /** Finished, but not yet in the still picture. */
  strokes: SharedValue<Leaving[]>;
  keptLine: SharedValue<Leaving | null>;
  /** Below all strokes: what an eraser uncovers. */
  image: SharedValue<SkImage | null>;
  /** Finished strokes and the draft. */
  drawing: SharedValue<SkPicture>;
  cursor: SharedValue<Cursor | null>;
}

export function createSketchHand(scale: SharedValue<number>, pixelRatio: number): SketchHand {
  const pen: Pen = { tool: 'move', color: '#000000', size: 1 };
  return {
    scale,
    pixelRatio,
    pen: makeMutable(pen),
    touches: makeMutable(0),
    pausedUntil: makeMutable(0),
    draft: makeMutable<Draft | null>(null),
    line: makeMutable<Made | null>(null),
    grip: makeMutable<Grip | null>(null),
    strokes: makeMutable<Leaving[]>([]),
    keptLine: makeMutable<Leaving | null>(null),
    image: makeMutable<SkImage | null>(null),
    drawing: makeMutable(recordPicture(() => {})),
    cursor: makeMutable<Cursor | null>(null),
  };
}

/** The stroke up to the finger. */
export function finishDraft({ stroke, tip }: Draft): SketchpadStroke {
  'worklet';
  const last = stroke.points[stroke.points.length - 1]!;
  const isThere = last.x === tip.x && last.y === tip.y;
  return isThere ? stroke : { ...stroke, points: [...stroke.points, tip] };
}

/** A canvas that is set up anew may just be reading it here; it ends on the thread that has made it. */
const release = (drawing: SkPicture) =>
  scheduleOnUI(() => {
    'worklet';
    drawing.dispose();
  });

function showStrokes(hand: SketchHand) {
  'worklet';
  const draft = hand.draft.get();
  const below = { image: hand.image.get(), isSmall: hand.scale.get() * hand.pixelRatio < 1 };
  const drawing = recordPicture((canvas) => {
    for (const { stroke } of hand.strokes.get()) drawStroke(canvas, stroke, below);
    if (draft) drawStroke(canvas, finishDraft(draft), below);
  });
  const spent = hand.drawing.get();
  hand.drawing.set(drawing);
  scheduleOnRN(release, spent);
}

/** Forgets what a finger is drawing; a line that it drags stays where it is. */
function dropTouch(hand: SketchHand) {
  'worklet';
  const line = hand.line.get();
  if (line && hand.grip.get()) hand.line.set(line.stroke.id ? { ...line, touch: 0 } : null);
  hand.grip.set(null);
  hand.cursor.set(null);
  if (!hand.draft.get()) return;
  hand.draft.set(null);
  showStrokes(hand);
}

export function pressSketch(
  hand: SketchHand,
  view: ViewValues,
  x: number,
  y: number,
  fingers: number,
) {
  'worklet';
  if (fingers > 1) {
    hand.pausedUntil.set(Number.POSITIVE_INFINITY);
    dropTouch(hand);
    return;
  }
  const pausedUntil = hand.pausedUntil.get();
  // Infinite with a single finger: it was not told how the others lifted.
  if (pausedUntil !== Number.POSITIVE_INFINITY && Date.now() < pausedUntil) return;
  hand.pausedUntil.set(0);
  const point = getScenePoint(view, x, y);
  const pen = hand.pen.get();
  const touch = hand.touches.get() + 1;
  const stroke: SketchpadStroke = { ...pen, id: '', opacity: 1, points: [point] };
  if (pen.tool === 'line') {
    const line = hand.line.get()?.stroke;
    const part = line ? findLineGrip(line.points, line.size, point, view.scale.get()) : 'end';
    if (!part) return;
    const points = line?.points ?? [point, point];
    hand.line.set({ touch, stroke: line ?? { ...stroke, points } });
    hand.grip.set({ part, from: point, points });
    if (!line) hand.cursor.set({ x, y, pen });
  } else {
    hand.draft.set({ touch, stroke, tip: point });
    hand.cursor.set({ x, y, pen });
    showStrokes(hand);
  }
  hand.touches.set(touch);
}

export function moveOnSketch(hand: SketchHand, view: ViewValues, x: number, y: number) {
  'worklet';
  const point = getScenePoint(view, x, y);
  const cursor = hand.cursor.get();
  if (cursor) hand.cursor.set({ ...cursor, x, y });
  const draft = hand.draft.get();
  const line = hand.line.get();
  const grip = hand.grip.get();
  if (draft) {
    const { points, size } = draft.stroke;
    const isNext = isNextPoint(points[points.length - 1]!, point, size, view.scale.get());
    const stroke = isNext ? { ...draft.stroke, points: [...points, point] } : draft.stroke;
    hand.draft.set({ ...draft, stroke, tip: point });
    showStrokes(hand);
  } else if (line && grip) {
    const points = dragLine(grip.points, grip.part, grip.from, point);
    hand.line.set({ ...line, stroke: { ...line.stroke, points } });
  }
}

/** Moves the draft to the finished strokes, where it is seen until the still picture has it. */
function finishTouch(hand: SketchHand): Made | null {
  'worklet';
  const draft = hand.draft.get();
  const line = hand.grip.get() ? hand.line.get() : null;
  hand.cursor.set(null);
  hand.grip.set(null);
  if (!draft) return line;
  const made = { touch: draft.touch, stroke: finishDraft(draft) };
  hand.strokes.set([...hand.strokes.get(), { ...made, edition: 0 }]);
  hand.draft.set(null);
  showStrokes(hand);
  return made;
}

/** `fingers` are still down. */
export function liftFromSketch(
  hand: SketchHand,
  fingers: number,
  onMade: (touch: number, stroke: SketchpadStroke) => void,
) {
  'worklet';
  if (hand.pausedUntil.get() === Number.POSITIVE_INFINITY) {
    if (fingers <= 1) hand.pausedUntil.set(Date.now() + PAUSE);
    return;
  }
  const made = finishTouch(hand);
  if (made) scheduleOnRN(onMade, made.touch, made.stroke);
}

/** The system has taken the touch away. */
export function cancelTouch(hand: SketchHand) {
  'worklet';
  dropTouch(hand);
  if (hand.pausedUntil.get() === Number.POSITIVE_INFINITY) hand.pausedUntil.set(Date.now() + PAUSE);
}

/** The screen has taken what the touches up to this one have made, also when one still draws. */
export function endTouches(hand: SketchHand, touch: number) {
  'worklet';
  if (hand.touches.get() <= touch) finishTouch(hand);
}

/** The still picture has come to this edition: what it shows is no longer drawn above it. */
export function leaveToPicture(hand: SketchHand, edition: number) {
  'worklet';
  const hasLeft = (made: Leaving) => made.edition > 0 && made.edition <= edition;
  const line = hand.keptLine.get();
  if (line && hasLeft(line)) hand.keptLine.set(null);
  const strokes = hand.strokes.get();
  const left = strokes.filter((made) => !hasLeft(made));
  if (left.length === strokes.length) return;
  hand.strokes.set(left);
  showStrokes(hand);
}

/**
 * The screen has answered to the touches up to `touch`, with an edition of its strokes and the line under
 * edit. A line that has become one of the strokes is seen until the still picture has it.
 */
export function settleSketch(
  hand: SketchHand,
  touch: number,
  edition: number,
  line: SketchpadStroke | null,
  isLineKept: boolean,
) {
  'worklet';
  hand.strokes.set(
    hand.strokes
      .get()
      .map((made) => (made.edition === 0 && made.touch <= touch ? { ...made, edition } : made)),
  );
  const own = hand.line.get();
  // A finger has gone on with it since.
  if (own && own.touch > touch) return;
  if (own && !line && isLineKept) hand.keptLine.set({ ...own, edition });
  hand.line.set(line && { touch: 0, stroke: line });
}
