import { type SkCanvas, Skia, type SkPaint, type SkPicture } from '@shopify/react-native-skia';
import { createDrawingContext } from '@shopify/react-native-skia/lib/module/sksg/Recorder/DrawingContext';
import { replay } from '@shopify/react-native-skia/lib/module/sksg/Recorder/Player';
import { Recorder } from '@shopify/react-native-skia/lib/module/sksg/Recorder/Recorder';

/** As on a phone, nothing is drawn of a picture that is moved left of the canvas or above it. */
const BOUNDS = { x: 0, y: 0, width: 2_000_000, height: 2_000_000 };

function record(draw: (canvas: SkCanvas) => void) {
  const recorder = Skia.PictureRecorder();
  draw(recorder.beginRecording(BOUNDS));
  const picture = recorder.finishRecordingAsPicture();
  recorder.dispose();
  return picture;
}

/** Plays the part of a phone's recorder, which is no JavaScript. */
class PhoneRecorder extends Recorder {
  private readonly paints: SkPaint[] = [];

  /** The values are read when the steps are played. */
  applyUpdates() {}

  play(picture: SkPicture) {
    const played = record((canvas) =>
      replay(createDrawingContext(Skia as never, this.paints, canvas), this.commands),
    );
    picture.dispose();
    Object.assign(picture, { ref: (played as unknown as { ref: object }).ref });
  }

  reset() {
    this.commands = [];
  }
}

const phoneParts = {
  recorder: { Recorder: () => new PhoneRecorder() },
  picture: { MakePicture: () => record(() => {}) },
};

/** Gives the browser's drawing library what it has on phones alone. */
export function drawLikePhone() {
  Object.assign(Skia, phoneParts.recorder);
  Object.assign(Skia.Picture, phoneParts.picture);
  // Without a graphics chip: a browser can't share textures between its canvases.
  Object.assign(Skia.Surface, { MakeOffscreen: Skia.Surface.Make });
}
