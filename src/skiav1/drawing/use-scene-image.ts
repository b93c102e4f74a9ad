import { type SkImage, Skia } from '@shopify/react-native-skia';
import { useEffect, useState } from 'react';
import type { ImageSource } from '../graphics/types';
import { useRelease } from './use-release';

/** Milliseconds: a robot that left its Wi-Fi may never answer. */
const TIME_LIMIT = 30_000;

interface Callbacks {
  onLoaded?(width: number, height: number): void;
  onFailed?(): void;
}

async function loadImage({ uri }: ImageSource): Promise<SkImage | null> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const timeout = new Promise<never>((_, fail) => {
    timer = setTimeout(() => fail(new Error('No answer')), TIME_LIMIT);
  });
  try {
    const data = await Promise.race([Skia.Data.fromURI(uri), timeout]);
    const image = Skia.Image.MakeImageFromEncoded(data);
    data.dispose();
    return image;
  } finally {
    clearTimeout(timer);
  }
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
    let isWanted = true;
    loadImage(source)
      .catch(() => null)
      .then((image) => {
        if (isWanted) setLoaded({ source, image });
        else image?.dispose();
      });
    return () => {
      isWanted = false;
      // Its image is released: a source that comes back is loaded again.
      setLoaded(undefined);
    };
  }, [source]);

  const current = loaded?.source === source ? loaded : undefined;
  const image = current?.image ?? null;
  useRelease(image);
  useEffect(() => {
    if (!current) return;
    if (image) onLoaded?.(image.width(), image.height());
    else onFailed?.();
  }, [current, image, onLoaded, onFailed]);
  return image;
}
