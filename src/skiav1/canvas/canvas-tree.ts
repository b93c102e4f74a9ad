import { type JsiRecorder, Skia } from '@shopify/react-native-skia';
import type { ReactNode } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import { ReanimatedRecorder, SkiaSGRoot, visit } from './skia-parts';

type Nodes = Parameters<typeof visit>[1];

/** A recorded drawing, for the UI thread to play, and the values that it reads then. */
export interface Steps {
  recorder: JsiRecorder;
  values: SharedValue<unknown>[];
}

function record(nodes: Nodes): Steps {
  const recorder = new ReanimatedRecorder(Skia);
  visit(recorder, nodes);
  return { recorder: recorder.getRecorder(), values: recorder.getSharedValues() };
}

/**
 * The drawing components of a canvas, in two parts that change in one step: the first of those that are
 * rendered, and all others. `onSteps` takes the first only when it has changed.
 */
export function createCanvasTree(onSteps: (first: Steps | null, others: Steps) => void) {
  const root = new SkiaSGRoot(Skia);
  const { container } = root as unknown as { container: { root: Nodes; redraw(): void } };
  let drawn: Nodes = container.root;
  // Called after each commit, and once more after `render`. By itself it would draw all in one.
  container.redraw = () => {
    const nodes = container.root;
    if (nodes === drawn) return;
    // A node is replaced when anything in it has changed.
    const isFirstNew = nodes[0] !== drawn[0];
    drawn = nodes;
    onSteps(isFirstNew ? record(nodes.slice(0, 1)) : null, record(nodes.slice(1)));
  };
  return {
    /** Resolves when `onSteps` has had its steps. */
    render: (drawing: ReactNode) => root.render(drawing),
    /** What was drawn last stays: it is seen until the screen has gone. */
    dispose() {
      container.redraw = () => {};
      root.unmount();
    },
  };
}
