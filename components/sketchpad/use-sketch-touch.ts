import { useMemo } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { useSharedValue } from 'react-native-reanimated';
import type { TouchStart } from '@/src/skiav1/scene/touch-start';
import type { ViewValues } from '@/src/skiav1/scene/view-values';
import { useSceneTransform } from '@/src/skiav1/view/use-scene-transform';
import { SKETCHPAD_MAX_SCALE, type SketchpadStroke, type SketchpadTool } from './sketch';
import {
  cancelTouch,
  liftFromSketch,
  moveOnSketch,
  pressSketch,
  type SketchHand,
} from './sketch-hand';

/** One finger draws, two move the picture; without a tool for drawing one is enough. */
export function useSketchTouch(
  hand: SketchHand,
  view: ViewValues,
  minScale: number,
  tool: SketchpadTool,
  onMade: (touch: number, stroke: SketchpadStroke) => void,
) {
  const touch = useSharedValue<ReturnType<TouchStart['get']>>(null);
  const isDrawing = tool !== 'move';
  const [pan, pinch, rotation] = useSceneTransform({
    view,
    touch,
    minScale,
    maxScale: SKETCHPAD_MAX_SCALE,
    panFingers: isDrawing ? 2 : 1,
  });
  const drawing = useMemo(
    () =>
      // Its touch events: the events of the pan itself would leave out a dot.
      Gesture.Pan()
        .enabled(isDrawing)
        .minDistance(0)
        .onTouchesDown(({ changedTouches: [finger], numberOfTouches }) => {
          if (finger) pressSketch(hand, view, finger.x, finger.y, numberOfTouches);
        })
        .onTouchesMove(({ changedTouches: [finger] }) => {
          if (finger) moveOnSketch(hand, view, finger.x, finger.y);
        })
        .onTouchesUp(({ numberOfTouches }) => liftFromSketch(hand, numberOfTouches, onMade))
        .onTouchesCancelled(() => cancelTouch(hand)),
    [hand, view, isDrawing, onMade],
  );
  return useMemo(() => {
    const composed = Gesture.Simultaneous(pan!, pinch!, rotation!, drawing);
    // The library adds up the relations of gestures that stay.
    for (const gesture of composed.toGestureArray()) {
      gesture.config = { ...gesture.config, simultaneousWith: [], requireToFail: [] };
    }
    return composed;
  }, [pan, pinch, rotation, drawing]);
}
