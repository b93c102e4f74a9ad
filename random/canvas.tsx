import { type Ref, useEffect, useImperativeHandle } from 'react';
import type {
  SketchpadCanvasHandle,
  SketchpadCanvasProps,
} from '@/components/sketchpad/canvas-types';
import { createInitialStroke } from '@/components/sketchpad/sketch';
import type { World } from '@/simulator/world';

/* Stands in for the sketchpad's canvas, as in its own tests: its picture is a note of what it would show. */

interface Picture {
  corrections: number;
  strokes: number[];
}

export const lobbyOf = ({ maps }: World) => maps.find(({ id }) => id === '11')!;

/** What the robot has of the lobby's map: how often it was corrected, and the strokes over that. */
export function pictureOf(world: World): Picture {
  const { drawn, corrections } = lobbyOf(world);
  return drawn ? JSON.parse(drawn.toString()) : { corrections, strokes: [] };
}

export const paper = {
  /** Where the picture comes from. */
  world: {} as World,
  held: { corrections: 0, strokes: [] } as Picture,
  props: {} as SketchpadCanvasProps,
  strokes() {
    const own = paper.props.strokes.map(({ points }) => points[0]!.x);
    return [...new Set([...paper.held.strokes, ...own])].sort((one, other) => one - other);
  },
  draw: (x: number) =>
    paper.props.onCommitStroke(createInitialStroke('brush', '#000000', 4, { x, y: 1 })),
};

export function SketchpadCanvas(props: SketchpadCanvasProps & { ref: Ref<SketchpadCanvasHandle> }) {
  const { imageUri, onImage, ref } = props;
  paper.props = props;
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each picture
  useEffect(() => {
    if (!imageUri) return;
    paper.held = pictureOf(paper.world);
    onImage(imageUri, true);
  }, [imageUri]);
  useImperativeHandle(ref, () => ({
    flushInteractivePreview: () => ({ editingLine: paper.props.editingLine }),
    async exportSnapshotFile() {
      const note = JSON.stringify({ ...paper.held, strokes: paper.strokes() });
      return { uri: `data:image/png;base64,${btoa(note)}`, name: 'picture.png', type: 'image/png' };
    },
  }));
  return null;
}
