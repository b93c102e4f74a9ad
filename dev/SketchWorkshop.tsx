/*
 * Runs the sketch canvas with its state held outside it in one object. The canvas reports finished
 * strokes and the line being edited through callbacks, and both return to it as props. Before a
 * button changes anything, it has the canvas hand over what a finger left unfinished. State,
 * canvas handle and setter are mirrored in a global object for runs in the browser.
 */
import { type RefObject, useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import type { SketchpadCanvasHandle } from '@/components/sketchpad/canvas-types';
import { SketchpadCanvas } from '@/components/sketchpad/SketchpadCanvas';
import {
  SKETCHPAD_COLOR_PALETTE,
  SKETCHPAD_TOOLS,
  type SketchpadStroke,
} from '@/components/sketchpad/sketch';
import { Pressable } from '@/components/widgets/Pressable';
import { drawFloor } from './floor-image';

const FLOOR = { width: 800, height: 1000, columns: 2, rows: 2 };

/**
 * The line being edited is kept apart from the strokes; keepLine is what moves it over.
 */
const start = {
  imageUri: '',
  tool: 'brush' as (typeof SKETCHPAD_TOOLS)[number],
  strokeColor: SKETCHPAD_COLOR_PALETTE[0] as string,
  strokeSize: 12,
  strokes: [] as SketchpadStroke[],
  editingLine: null as SketchpadStroke | null,
  viewResetToken: 0,
};

/** What the runs in the browser ask and set. */
export const sketch = {
  state: start,
  canvas: { current: null } as RefObject<SketchpadCanvasHandle | null>,
  /** "shown" or "failed", with the address. */
  images: [] as string[],
  // Does nothing until the component has mounted and put its own setter here.
  set(_change: Partial<typeof start>) {},
  drawFloor: () => drawFloor(FLOOR),
};
Object.assign(globalThis, { sketch });

/** The canvas of a sketch by itself. */
export function SketchWorkshop() {
  const [state, setState] = useState(start);
  const canvas = useRef<SketchpadCanvasHandle>(null);
  const change = (next: Partial<typeof start>) => setState((last) => ({ ...last, ...next }));
  // Has no dependency list, so it runs after each render and the global state matches what was
  // last rendered.
  useEffect(() => {
    Object.assign(sketch, { state, canvas, set: change });
  });
  useEffect(() => {
    // Merges into the latest state, so strokes drawn while the floor was being made are kept.
    drawFloor(FLOOR).then((imageUri) => setState((last) => ({ ...last, imageUri })));
  }, []);

  /** What a finger has not finished comes first, then the button's own change. */
  const flush = (next: Partial<typeof start>) => {
    const { editingLine } = canvas.current!.flushInteractivePreview();
    setState((last) => ({ ...last, editingLine, ...next }));
  };
  const keepLine = (next: Partial<typeof start> = {}) => {
    // Called outside the updater because it acts on the canvas, and React may run an updater
    // twice.
    const { editingLine } = canvas.current!.flushInteractivePreview();
    setState(({ strokes, ...last }) => ({
      ...last,
      strokes: editingLine ? [...strokes, editingLine] : strokes,
      editingLine: null,
      ...next,
    }));
  };
  // Drops the line being edited if there is one, otherwise the last stroke. With three strokes and
  // a line, the first press leaves three strokes and the second two. On an empty list it changes
  // nothing.
  const undo = () => {
    const { editingLine } = canvas.current!.flushInteractivePreview();
    setState(({ strokes, ...last }) => ({
      ...last,
      strokes: editingLine ? strokes : strokes.slice(0, -1),
      editingLine: null,
    }));
  };

  // The tool buttons and "keep" turn the edited line into a stroke, while the colours and "fit"
  // leave it open for editing.
  const buttons: [string, () => void][] = [
    ...SKETCHPAD_TOOLS.map((tool): [string, () => void] => [tool, () => keepLine({ tool })]),
    ['black', () => flush({ strokeColor: '#000000' })],
    ['white', () => flush({ strokeColor: '#FFFFFF' })],
    ['keep', () => keepLine()],
    ['undo', undo],
    ['fit', () => flush({ viewResetToken: state.viewResetToken + 1 })],
  ];
  return (
    <View style={styles.fill}>
      <ScrollView horizontal style={styles.bar} contentContainerStyle={styles.buttons}>
        {buttons.map(([label, onPress]) => (
          <Pressable key={label} role="button" onPress={onPress} style={styles.button}>
            <Text>{label}</Text>
          </Pressable>
        ))}
      </ScrollView>
      <SketchpadCanvas
        {...state}
        ref={canvas}
        onCommitStroke={(stroke) =>
          setState((last) => ({ ...last, strokes: [...last.strokes, stroke] }))
        }
        onChangeEditingLine={(editingLine) => setState((last) => ({ ...last, editingLine }))}
        onImage={(uri, isShown) => sketch.images.push(`${isShown ? 'shown' : 'failed'} ${uri}`)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  bar: { flexGrow: 0 },
  buttons: { gap: 6, padding: 6 },
  button: { padding: 10, borderRadius: 8, backgroundColor: '#E4E8EE' },
});
