import { useLayoutEffect } from 'react';
import type { MapInfo } from '@/api-locale/map';
import { readFor } from '@/lib/client';
import { logFailure } from '@/lib/log';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { type MapImage, mapImageOrigin, mapImageUri } from './map-image';
import type { MapSource } from './map-sources';
import { useVisitState, type Visit } from './use-visit';

/**
 * The map's own image, loaded anew ("fresh") or once a version ("cached"); one of the screen's; or
 * none. It may change at any time, and the rest of the scene stays.
 */
export type WantedImage = 'fresh' | 'cached' | MapImage | null;

const NOTHING: { record?: MapInfo } = {};

/**
 * Shows the map image; gives what the robot says of the map. `onMissing`: there is none to wait for.
 * Another such function loads the image anew.
 */
export function useMapImage(
  visit: Visit,
  source: MapSource,
  wanted: WantedImage,
  robotId: string | undefined,
  onMissing: () => void,
) {
  const [{ record }, change] = useVisitState(visit, NOTHING);
  // By its content: a render may well build the same image anew.
  const key = JSON.stringify(wanted);

  useLayoutEffect(() => {
    const { claim, mapId } = visit;
    if (!claim.current) return;
    const wanted: WantedImage = JSON.parse(key);
    const abort = new AbortController();

    const miss = (isFailure: boolean) =>
      claim.current?.run(() => {
        sceneManager.setSceneImageMissing(isFailure);
        onMissing();
      });
    const show = (image: MapImage) => {
      const uri = mapImageUri(image, source.baseAddress());
      if (!uri) return miss(false);
      claim.current?.run(() => sceneManager.setSceneImageSource({ uri }, mapImageOrigin(image)));
    };

    async function showOwn(isCached: boolean) {
      try {
        const { image, record } = await readFor({ signal: abort.signal }, () =>
          source.getMap({ mapId, robotId }),
        );
        if (abort.signal.aborted) return;
        change({ record });
        show(isCached ? image : { ...image, version: undefined });
      } catch (error) {
        if (abort.signal.aborted) return;
        logFailure('[map-scene]', error);
        miss(true);
      }
    }

    if (typeof wanted === 'string') showOwn(wanted === 'cached');
    else if (wanted) show(wanted);
    else claim.current.run(() => sceneManager.setSceneImageSource(null));
    return () => abort.abort();
  }, [visit, key, source, robotId, change, onMissing]);

  return record;
}
