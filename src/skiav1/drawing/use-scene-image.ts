import { type SkImage, Skia } from '@shopify/react-native-skia';
import { useEffect, useMemo, useState } from 'react';
import type { ImageSource } from '../graphics/types';
import { decodeImage } from './decode-image';
import { afterDrawing } from './use-release';

/** Milliseconds: a robot that left its Wi-Fi may never answer. */
const PATIENCE = 30_000;

interface Callbacks {
  onLoaded?(width: number, height: number): void;
  /** Also when the image takes too long; it may still come. */
  onFailed?(): void;
}

async function loadImage({ uri }: ImageSource, signal: AbortSignal): Promise<SkImage | null> {
  const answer = await fetch(uri, { signal });
  if (!answer.ok) throw new Error(`HTTP ${answer.status}`);
  const bytes = new Uint8Array(await answer.arrayBuffer());
  // Android hands out the first part of a body that was cut as if it were whole.
  const length = answer.headers.get('Content-Length');
  const isCut = length && !answer.headers.get('Content-Encoding') && bytes.length < Number(length);
  if (isCut || signal.aborted) throw new Error('Not whole');
  return decodeImage(Skia.Data.fromBytes(bytes));
}

/** The same record while the address is the same, for images that are loaded once an address. */
export function useAddress(source: ImageSource | null | undefined): ImageSource | null {
  const uri = source?.uri;
  return useMemo(() => (uri === undefined ? null : { uri }), [uri]);
}

/**
 * The image of a source, null until it is there. Another record is another load, even of the same
 * address, and what an earlier one still brings is dropped.
 */
export function useSceneImage(source: ImageSource | null | undefined, callbacks: Callbacks = {}) {
  const [loaded, setLoaded] = useState<{ source: ImageSource; image: SkImage | null }>();
  const { onLoaded, onFailed } = callbacks;

  useEffect(() => {
    if (!source) return;
    const abort = new AbortController();
    const timer = setTimeout(() => setLoaded({ source, image: null }), PATIENCE);
    const image = loadImage(source, abort.signal).catch(() => null);
    image.then((found) => {
      clearTimeout(timer);
      if (!abort.signal.aborted) setLoaded({ source, image: found });
    });
    return () => {
      clearTimeout(timer);
      abort.abort();
      // A source that comes back is loaded again.
      setLoaded(undefined);
      afterDrawing(() => image.then((found) => found?.dispose()));
    };
  }, [source]);

  const current = loaded?.source === source ? loaded : undefined;
  const image = current?.image ?? null;
  useEffect(() => {
    if (!current) return;
    if (image) onLoaded?.(image.width(), image.height());
    else onFailed?.();
  }, [current, image, onLoaded, onFailed]);
  return image;
}
