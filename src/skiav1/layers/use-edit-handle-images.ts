import { createIconHook } from '../drawing/bundled-files';

/** The icons of the handles; the same record until one of them changes. */
export const useEditHandleImages = createIconHook({
  rotateImage: require('../images/img_map_rotate.png'),
  closeImage: require('../images/img_map_close.png'),
  scaleImage: require('../images/img_map_scale.png'),
});

/** Each is null until it has loaded. */
export type EditHandleImages = ReturnType<typeof useEditHandleImages>;
