import { type SkCanvas, Skia, type SkPicture } from '@shopify/react-native-skia';

/** Scene units: more than any map. */
const REACH = 100_000;
export const SCENE_BOUNDS = { x: -REACH, y: -REACH, width: 2 * REACH, height: 2 * REACH };

/** Records drawing in scene units. The picture belongs to the caller. */
export function recordPicture(draw: (canvas: SkCanvas) => void): SkPicture {
  'worklet';
  const recorder = Skia.PictureRecorder();
  try {
    draw(recorder.beginRecording(SCENE_BOUNDS));
    return recorder.finishRecordingAsPicture();
  } finally {
    recorder.dispose();
  }
}
