import { type SkData, type SkImage, Skia } from '@shopify/react-native-skia';
import { useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { sendInTurn } from '@/lib/connections';
import { readWhole } from '@/lib/http';
import type { ImageSource } from '../graphics/types';
import { decodeImage, decodeMap, type MapPicture } from './decode-image';
import { afterDrawing, useRelease } from './use-release';

/** Milliseconds: a robot that left its Wi-Fi may never answer. */
const PATIENCE = 30_000;

interface Callbacks {
  onLoaded?(width: number, height: number): void;
  /** Also when the image takes too long; it may still come. */
  onFailed?(): void;
}

async function loadImage<Image>(
  { uri }: ImageSource,
  signal: AbortSignal,
  decode: (data: SkData) => Image,
) {
  const bytes = await sendInTurn(uri, signal, async (signal) => {
    const answer = await fetch(uri, { signal });
    if (!answer.ok) throw new Error(`HTTP ${answer.status}`);
    return readWhole(answer);
  });
  return decode(Skia.Data.fromBytes(bytes));
}

/** The same record while the address is the same, for images that are loaded once an address. */
export function useAddress(source: ImageSource | null | undefined): ImageSource | null {
  const uri = source?.uri;
  return useMemo(() => (uri === undefined ? null : { uri }), [uri]);
}

/**
 * The map picture of a source, null until it is there. Another record is another load, even of the same
 * address, and what an earlier one still brings is dropped.
 */
export function useSceneImage(source: ImageSource | null | undefined, callbacks: Callbacks = {}) {
  const [loaded, setLoaded] = useState<{ source: ImageSource; picture: MapPicture | null }>();
  const { onLoaded, onFailed } = callbacks;

  useEffect(() => {
    if (!source) return;
    const abort = new AbortController();
    const timer = setTimeout(() => setLoaded({ source, picture: null }), PATIENCE);
    const picture = loadImage(source, abort.signal, decodeMap).catch(() => null);
    picture.then((found) => {
      clearTimeout(timer);
      if (!abort.signal.aborted) setLoaded({ source, picture: found });
    });
    return () => {
      clearTimeout(timer);
      abort.abort();
      // A source that comes back is loaded again.
      setLoaded(undefined);
      afterDrawing(() => picture.then((found) => found?.dispose()));
    };
  }, [source]);

  const current = loaded?.source === source ? loaded : undefined;
  const picture = current?.picture ?? null;
  useEffect(() => {
    if (!current) return;
    if (picture) onLoaded?.(picture.width, picture.height);
    else onFailed?.();
  }, [current, picture, onLoaded, onFailed]);
  return picture;
}

/**
 * The image of the newest address that had one: it stays until another has come. `onSettled` tells in
 * the same step that the image of an address is shown, or that it won't be.
 */
export function useLastingImage(uri: string, onSettled: (uri: string, isShown: boolean) => void) {
  const [{ image, settled, shown }, setState] = useState({
    image: null as SkImage | null,
    /** The last address that has been shown or given up. */
    settled: '',
    shown: '',
  });
  const latest = useRef({ shown, onSettled });
  useLayoutEffect(() => {
    latest.current = { shown, onSettled };
  });
  useRelease(image);

  useEffect(() => {
    if (!uri || latest.current.shown === uri) {
      setState((last) => ({ image: uri ? last.image : null, settled: uri, shown: uri }));
      if (uri) latest.current.onSettled(uri, true);
      return;
    }
    const abort = new AbortController();
    const settle = (found: SkImage | null) => {
      if (abort.signal.aborted) {
        found?.dispose();
        return;
      }
      clearTimeout(timer);
      // Once given up, it must not come after all.
      abort.abort();
      setState((last) =>
        found ? { image: found, settled: uri, shown: uri } : { ...last, settled: uri },
      );
      latest.current.onSettled(uri, found !== null);
    };
    const timer = setTimeout(() => settle(null), PATIENCE);
    loadImage({ uri }, abort.signal, decodeImage).then(settle, () => settle(null));
    return () => {
      clearTimeout(timer);
      abort.abort();
    };
  }, [uri]);
  return { image, isLoading: settled !== uri };
}
