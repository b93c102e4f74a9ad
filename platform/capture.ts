import { File } from 'expo-file-system';
import type { View } from 'react-native';
import { captureRef, releaseCapture } from 'react-native-view-shot';

/**
 * A picture of a view, in the phone's own pixels. The view may lie outside the window, but needs
 * `collapsable={false}`.
 */
export async function captureJpeg(view: View): Promise<Uint8Array> {
  const address = await captureRef(view, {
    format: 'jpg',
    quality: 0.85,
    // In the other way an iPhone gives a blank picture of a high view, and no error.
    useRenderInContext: true,
  });
  try {
    // An iPhone gives a bare path.
    return await new File(address.replace(/^\//, 'file:///')).bytes();
  } finally {
    releaseCapture(address);
  }
}
