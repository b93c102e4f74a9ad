/*
 * Turns wheel and touch input into small changes of one shared view. Each event carries only what
 * changed since the last, and is applied to the values the view has at that moment, so gestures
 * that run at the same time add up.
 */
import { useEffect, useMemo } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { type ViewValues, writeView } from '@/src/skiav1/scene/view-values';

/** Scales and turns the view about a point of the screen, and shifts it. */
function moveView(
  view: ViewValues,
  { x = 0, y = 0, factor = 1, turn = 0, shiftX = 0, shiftY = 0 },
) {
  const scale = Math.max(0.1, Math.min(view.scale.get() * factor, 10));
  // Taken from the limited scale, not from the factor: at scale 8 a factor of 2 stops at 10, so
  // the ratio is 1.25. With the bare factor the map would slide at the limits.
  const ratio = scale / view.scale.get();
  const cos = Math.cos(turn) * ratio;
  const sin = Math.sin(turn) * ratio;
  // Turning and scaling the offset from x, y keeps the map's place under that point still.
  const dx = view.translateX.get() - x;
  const dy = view.translateY.get() - y;
  writeView(
    view,
    x + dx * cos - dy * sin + shiftX,
    y + dx * sin + dy * cos + shiftY,
    scale,
    view.rotation.get() + turn,
  );
}

/** Moves the map by finger, mouse and wheel; with the Alt key the wheel turns it. */
export function useViewGestures(view: ViewValues) {
  useEffect(() => {
    const onWheel = (event: WheelEvent) => {
      event.preventDefault();
      const { clientX: x, clientY: y, deltaY, altKey } = event;
      moveView(
        view,
        altKey ? { x, y, turn: deltaY / 500 } : { x, y, factor: Math.exp(-deltaY / 500) },
      );
    };
    // Browsers may treat wheel listeners on the window as passive, and then preventDefault has no
    // effect.
    addEventListener('wheel', onWheel, { passive: false });
    return () => removeEventListener('wheel', onWheel);
  }, [view]);

  return useMemo(
    () =>
      Gesture.Simultaneous(
        Gesture.Pan().onChange(({ changeX, changeY }) =>
          moveView(view, { shiftX: changeX, shiftY: changeY }),
        ),
        Gesture.Pinch().onChange(({ focalX: x, focalY: y, scaleChange: factor }) =>
          moveView(view, { x, y, factor }),
        ),
        Gesture.Rotation().onChange(({ anchorX: x, anchorY: y, rotationChange: turn }) =>
          moveView(view, { x, y, turn }),
        ),
      ),
    [view],
  );
}
