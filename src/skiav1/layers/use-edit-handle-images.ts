import type { SkImage } from '@shopify/react-native-skia';

/** Each is null until it has loaded. */
export interface EditHandleImages {
  rotateImage: SkImage | null;
  closeImage: SkImage | null;
  scaleImage: SkImage | null;
}

const none: EditHandleImages = { rotateImage: null, closeImage: null, scaleImage: null };

/** The icons of the handles; the same record until one of them changes. */
export function useEditHandleImages(): EditHandleImages {
  return none;
}
