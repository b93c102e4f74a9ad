import { type RefObject, useRef, useState } from 'react';
import type { SketchpadCanvasHandle } from './canvas-types';
import { cloneStroke, type SketchpadStroke } from './sketch';

interface Sketch {
  /** In drawing order. */
  strokes: readonly SketchpadStroke[];
  /** Taken back; the last one at the end. */
  redo: readonly SketchpadStroke[];
  /** Its ends can still be moved. */
  line: SketchpadStroke | null;
}

const EMPTY: Sketch = { strokes: [], redo: [], line: null };

/**
 * By content: a stroke that was drawn and undone leaves nothing unsaved. Only a line ever changes, and
 * the points of all others are too many to be read at each render.
 */
const signatureOf = (strokes: readonly SketchpadStroke[]) =>
  JSON.stringify(strokes.map(({ id, tool, points }) => (tool === 'line' ? [id, points] : id)));

/** What has been drawn, and how far it is saved. */
export function useSketch(canvas: RefObject<SketchpadCanvasHandle | null>) {
  const [sketch, setSketch] = useState(EMPTY);
  const [saved, setSaved] = useState(signatureOf([]));
  /** A flush changes the sketch before the next render. */
  const latest = useRef(sketch);
  const change = (changes: Partial<Sketch>) => {
    latest.current = { ...latest.current, ...changes };
    setSketch(latest.current);
  };

  const add = (stroke: SketchpadStroke) =>
    change({ strokes: [...latest.current.strokes, cloneStroke(stroke)], redo: [] });

  /** Ends what a finger is doing, and takes the line over as it is by now. */
  const flush = () => {
    const line = canvas.current?.flushInteractivePreview().editingLine ?? latest.current.line;
    change({ line: line && cloneStroke(line) });
    return line;
  };
  const keepLine = () => {
    const line = flush();
    if (!line) return;
    add(line);
    change({ line: null });
  };

  const { strokes, redo, line } = sketch;
  const all = line ? [...strokes, line] : strokes;
  return {
    strokes,
    line,
    canUndo: line !== null || strokes.length > 0,
    canRedo: line === null && redo.length > 0,
    isSaved: signatureOf(all) === saved,
    add,
    setLine: (next: SketchpadStroke) => change({ line: cloneStroke(next) }),
    flush,
    keepLine,
    dropLine: () => {
      flush();
      change({ line: null });
    },
    undo: () => {
      if (flush()) return change({ line: null });
      const { strokes, redo } = latest.current;
      const last = strokes.at(-1);
      if (last) change({ strokes: strokes.slice(0, -1), redo: [...redo, last] });
    },
    redo: () => {
      if (flush()) return;
      const { strokes, redo } = latest.current;
      const next = redo.at(-1);
      if (next) change({ strokes: [...strokes, next], redo: redo.slice(0, -1) });
    },
    clear: () => change(EMPTY),
    /** All that a save takes along: the canvas has the strokes of the last render, and the line. */
    takeForSave: () => {
      const line = flush();
      if (line) {
        add(line);
        change({ line: null });
      }
      return signatureOf(line ? [...strokes, line] : strokes);
    },
    markSaved: (signature = signatureOf([])) => setSaved(signature),
  };
}
