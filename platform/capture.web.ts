import type { View } from 'react-native';

const TIMEOUT_MS = 30_000;

/** Draws the page anew from its elements: only those around and inside the view. */
export async function captureJpeg(view: View): Promise<Uint8Array> {
  const element = view as unknown as HTMLElement;
  // Most visits need none of it.
  const { default: html2canvas } = await import('html2canvas-pro');
  const canvas = await html2canvas(element, {
    useCORS: true,
    logging: false,
    signal: AbortSignal.timeout(TIMEOUT_MS),
    // Else it would load the pictures of covered screens once more, and wait for them.
    ignoreElements: (other) =>
      document.body.contains(other) && !other.contains(element) && !element.contains(other),
  });
  const picture = await new Promise<Blob | null>((done) => canvas.toBlob(done, 'image/jpeg', 0.85));
  if (!picture) throw new Error('the page is too large for a picture');
  return new Uint8Array(await picture.arrayBuffer());
}
