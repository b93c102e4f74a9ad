import { type SkCanvas, Skia, type SkPicture } from '@shopify/react-native-skia';

/** Scene units: more than any map. */
const REACH = 100_000;

/** Records drawing in scene units. The picture belongs to the caller. */
export function recordPicture(draw: (canvas: SkCanvas) => void): SkPicture {
  const recorder = Skia.PictureRecorder();
  try {
    draw(recorder.beginRecording(Skia.XYWHRect(-REACH, -REACH, 2 * REACH, 2 * REACH)));
    return recorder.finishRecordingAsPicture();
  } finally {
    recorder.dispose();
  }
}
