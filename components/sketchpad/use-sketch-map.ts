import { useEffect, useRef, useState } from 'react';
import { getMapDetail } from '@/api-locale/map';
import type { LocalRequestOptions } from '@/api-locale/request';
import { mapImageUri } from '@/components/map-scene/map-image';
import { reasonOf } from '@/components/page/answers';
import { TransportError } from '@/lib/http';
import { isCanceledRequest, useRequestCancel } from '@/lib/request-cancel';
import { useAppTranslation } from '@/locales';
import { useApiConfigStore } from '@/stores/locale';

/** Where the robot keeps the first picture of a map. */
export function buildOriginalImagePath(path: string): string {
  const dot = path.lastIndexOf('.');
  return dot > 0 ? `${path.slice(0, dot)}_origin.png` : path;
}

interface Picture {
  name: string;
  /** Of the map's present picture, as the robot tells it. */
  path: string;
  /** Address of the one to show. */
  uri: string;
}

/** The map's picture; a load ends once the canvas shows it, and rejects when it never will. */
export function useSketchMap(mapId: string) {
  const { t } = useAppTranslation();
  const baseUrl = useApiConfigStore(({ baseHttpUrl }) => baseHttpUrl);
  const { getRequestSignal } = useRequestCancel();
  const [picture, setPicture] = useState<Picture>({ name: '', path: '', uri: '' });
  /** Address of the picture that the canvas has shown last. */
  const [shownUri, setShownUri] = useState('');
  const shown = useRef('');
  const waiting = useRef<{ uri: string; end: (isShown: boolean) => void }>(undefined);

  const untilShown = (uri: string, onShown?: () => void) =>
    new Promise<boolean>((settle) => {
      const end = (isShown: boolean) => {
        if (isShown) onShown?.();
        settle(isShown);
      };
      waiting.current?.end(false);
      waiting.current = undefined;
      if (uri === shown.current) end(true);
      else waiting.current = { uri, end };
    });
  const onImage = (uri: string, isShown: boolean) => {
    if (isShown) {
      shown.current = uri;
      setShownUri(uri);
    }
    if (waiting.current?.uri !== uri) return;
    waiting.current.end(isShown);
    waiting.current = undefined;
  };

  /** The map as the robot has it by now. Rejects with what the user is to read, if anybody knows. */
  const read = async (options?: LocalRequestOptions) => {
    const answer = await getMapDetail({ mapId }, options);
    const map = answer.data?.baseMap;
    if (answer.code !== 200 || !map?.config) {
      throw new Error((answer.code !== 200 && answer.message) || t('t_sketchpad_load_map_failed'));
    }
    const path = map.config.imagePath || map.mapUrl || '';
    const version = map.lastUpdated || map.version || null;
    const uriOf = (address: string) => mapImageUri({ address, version }, baseUrl);
    return { name: map.mapName ?? '', path, uriOf, ownUri: uriOf(path) };
  };
  /** Address of the map's own picture when one was shown or saved here last: another one is somebody else's. */
  const knownUri = useRef<string | Promise<string>>('');

  /**
   * False when a newer load has taken its place; rejects with what the user is to read, if anybody
   * knows. `onShown` is called in one step with the new picture.
   */
  const load = async (path?: string, onShown?: () => void): Promise<boolean> => {
    const signal = getRequestSignal('map');
    const map = await read({ signal }).catch((error) => {
      if (!signal.aborted && !isCanceledRequest(error)) throw error;
    });
    if (!map || signal.aborted) return false;
    const uri = map.uriOf(path || map.path);
    if (!uri) throw new Error(t('t_sketchpad_load_map_failed'));
    setPicture({ name: map.name, path: map.path, uri });
    const isShown = await untilShown(uri, onShown);
    if (signal.aborted) return false;
    if (isShown) {
      knownUri.current = map.ownUri;
      return true;
    }
    // The former one stays.
    setPicture((held) => ({ ...held, uri: shown.current }));
    throw new Error();
  };

  const latest = useRef(load);
  useEffect(() => {
    latest.current = load;
  });
  useEffect(() => () => waiting.current?.end(false), []);

  return {
    ...picture,
    /** The robot's address is known a little after the app has started. */
    isReady: mapId !== '' && baseUrl !== '',
    isShown: picture.uri !== '' && picture.uri === shownUri,
    /** Also while another one loads. */
    hasPicture: () => shown.current !== '',
    baseUrl,
    load: (...how: Parameters<typeof load>) => latest.current(...how),
    /** Somebody else has given the map another picture. */
    hasChanged: async () => (await read()).ownUri !== (await knownUri.current),
    /** The map's picture is now the one that was saved here. */
    markSaved() {
      const former = knownUri.current;
      knownUri.current = read({ silent: true }).then(
        ({ ownUri }) => ownUri,
        () => former,
      );
    },
    onImage,
  };
}

/** In words for the user, or the given ones. */
export const messageOf = (error: unknown, otherwise: string) =>
  (error instanceof Error && !(error instanceof TransportError)
    ? error.message
    : reasonOf(error)) || otherwise;
