import { Skia } from '@shopify/react-native-skia';
import { SkiaSGRoot } from '@shopify/react-native-skia/lib/module/sksg/Reconciler';
import { act } from '@testing-library/react-native';
import type { ReactNode } from 'react';

type Place = [x: number, y: number];

/** Scene units from the middle of what is drawn to its edges. */
const REACH = 200;

/**
 * For plain tests: draws what stands on a canvas. Gives the colours at scene points, as "red green
 * blue", and "" where nothing is drawn; each call draws anew.
 */
export function draw(drawing: ReactNode) {
  const root = new SkiaSGRoot(Skia as never);
  return async (...places: Place[]) => {
    let drawn: Promise<void> | undefined;
    await act(async () => {
      drawn = root.render(drawing);
    });
    await drawn;
    const surface = Skia.Surface.Make(2 * REACH, 2 * REACH)!;
    const canvas = surface.getCanvas();
    canvas.translate(REACH, REACH);
    root.drawOnCanvas(canvas as never);
    const pixels = surface.makeImageSnapshot().readPixels()!;
    return places.map(([x, y]) => {
      const at = ((Math.floor(y) + REACH) * 2 * REACH + Math.floor(x) + REACH) * 4;
      const [red, green, blue, alpha] = pixels.slice(at, at + 4);
      return alpha ? `${red} ${green} ${blue}` : '';
    });
  };
}
