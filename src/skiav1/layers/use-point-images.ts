import type { SkImage } from '@shopify/react-native-skia';

/** By point type; null until it has loaded. */
export type PointImages = Readonly<Record<number, SkImage | null>>;

const none: PointImages = {};

/** The icons of the business points; the same record until one of them changes. */
export function usePointImages(): PointImages {
  return none;
}
