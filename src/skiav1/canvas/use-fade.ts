import { Skia, type SkPaint } from '@shopify/react-native-skia';
import { type DerivedValue, useDerivedValue } from 'react-native-reanimated';

/**
 * For `layer` of a group: fades all that is in it. `opacity` would leave recorded pictures as they are.
 */
export const useFade = (opacity?: DerivedValue<number>) =>
  useDerivedValue<SkPaint | undefined>(() => {
    const visible = opacity?.get() ?? 1;
    if (visible === 1) return undefined;
    const paint = Skia.Paint();
    paint.setAlphaf(visible);
    return paint;
  });
