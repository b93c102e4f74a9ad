/*
 * Yields square pictures as files behind object URLs, one drawn in code and one cut from an image
 * that the user chose. Both go through `drawSquare`, which encodes the canvas; the URL it makes
 * holds the picture in memory until someone revokes it.
 */
import { launchImageLibraryAsync } from 'expo-image-picker';
import type { LocalFile } from './file-part';
import { standIns } from './stand-ins';

/** What `draw` puts onto a square, as a file. */
async function drawSquare(
  side: number,
  name: string,
  type: string,
  draw: (ground: OffscreenCanvasRenderingContext2D) => void,
): Promise<LocalFile> {
  const canvas = new OffscreenCanvas(side, side);
  const ground = canvas.getContext('2d');
  if (!ground) throw new Error('No canvas to draw on');
  draw(ground);
  const picture = await canvas.convertToBlob({ type, quality: 0.8 });
  // The type comes from the blob, as a browser that can't encode the wanted one makes a PNG
  // instead.
  return { uri: URL.createObjectURL(picture), name, type: picture.type };
}

/** In place of the camera: a drawn picture. */
export async function takePicture(): Promise<LocalFile> {
  if (standIns.camera.fails) throw new Error('The stand-in fails');
  return drawSquare(320, 'camera.jpg', 'image/jpeg', (ground) => {
    ground.fillStyle = '#9DC7F2';
    ground.fillRect(0, 0, 320, 320);
    ground.fillStyle = '#F2B705';
    ground.arc(160, 160, 90, 0, 2 * Math.PI);
    ground.fill();
  });
}

/** A browser has no editor for pictures: takes the square in the middle. */
export async function choosePicture(): Promise<LocalFile | null> {
  const { assets } = await launchImageLibraryAsync({ mediaTypes: ['images'] });
  const [chosen] = assets ?? [];
  if (!chosen?.file) return null;
  const { file, uri } = chosen;
  // From here on only `file` is read, so the picker's URL can go.
  URL.revokeObjectURL(uri);
  const picture = await createImageBitmap(file);
  const side = Math.min(picture.width, picture.height);
  const type = file.type === 'image/png' ? 'image/png' : 'image/jpeg';
  // The overhang falls outside the canvas: 400 × 300 gives a side of 300, drawn at x = -50 and y =
  // 0, so 50 pixels are lost on the left and on the right.
  return drawSquare(side, file.name, type, (ground) =>
    ground.drawImage(picture, (side - picture.width) / 2, (side - picture.height) / 2),
  );
}
