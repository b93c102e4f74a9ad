import { useEffect, useImperativeHandle } from 'react';
import type {
  SketchpadCanvasHandle,
  SketchpadCanvasProps,
} from '@/components/sketchpad/canvas-types';
import { createInitialStroke } from '@/components/sketchpad/sketch';

/* Stands in for the sketchpad's canvas, as in its own tests: its picture is a note of what it would show. */

// biome-ignore lint/suspicious/noExplicitAny: the simulators
type Any = any;

/** What the robot has of a map: how often it was corrected, and the strokes over that. */
export const pictureOf = ({
  drawn,
  corrections,
}: Any): { corrections: number; strokes: number[] } =>
  drawn ? JSON.parse(drawn.toString()) : { corrections, strokes: [] };

export const paper = {
  /** The server's map, from which the picture comes. */
  map: () => ({}) as Any,
  held: { corrections: 0, strokes: [] as number[] },
  props: undefined as SketchpadCanvasProps | undefined,
  strokes: () => {
    const own = paper.props?.strokes.map(({ points }) => points[0]!.x) ?? [];
    return [...new Set([...paper.held.strokes, ...own])].sort((a, b) => a - b);
  },
  draw: (x: number) =>
    paper.props?.onCommitStroke(createInitialStroke('brush', '#000000', 4, { x, y: 1 })),
};

export function SketchpadCanvas(
  props: SketchpadCanvasProps & { ref: React.Ref<SketchpadCanvasHandle> },
) {
  const { imageUri, onImage, ref } = props;
  paper.props = props;
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each picture
  useEffect(() => {
    if (!imageUri) return;
    paper.held = pictureOf(paper.map());
    onImage(imageUri, true);
  }, [imageUri]);
  useImperativeHandle(ref, () => ({
    flushInteractivePreview: () => ({ editingLine: paper.props!.editingLine }),
    exportSnapshotFile: async () => {
      const note = JSON.stringify({ ...paper.held, strokes: paper.strokes() });
      return { uri: `data:image/png;base64,${btoa(note)}`, name: 'picture.png', type: 'image/png' };
    },
  }));
  return null;
}
