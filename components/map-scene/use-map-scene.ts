import { type RefObject, useCallback, useLayoutEffect, useMemo, useRef, useState } from 'react';
import type { MapInfo } from '@/api-locale/map';
import { logFailure } from '@/lib/log';
import type { BusinessPointDto } from '@/src/skiav1/converters/types';
import type { ShapeStyles } from '@/src/skiav1/graphics/styles';
import { claimScene, type SceneClaim } from '@/src/skiav1/scene/claim';
import { getLiveOverlayStore, type LiveOverlayScope } from '@/src/skiav1/scene/live-overlay-store';
import { type SceneManager, sceneManager } from '@/src/skiav1/scene/manager';
import { useSceneReadyState } from '@/src/skiav1/scene/use-scene-ready-state';
import { type MapImage, mapImageOrigin, mapImageUri } from './map-image';
import type { MapSource } from './map-sources';
import { useVisit, type Visit } from './use-visit';

interface MapSceneOptions {
  source: MapSource;
  /** "" until it is known: then nothing is asked for. */
  mapId: string;
  /**
   * A covered screen drops its scene, and builds it again when it is back. Without it, the screen
   * keeps its scene, edits included, unless another screen takes it.
   */
  followsFocus?: boolean;
  /** Whose robots, plans and recordings show live. */
  liveOverlay?: LiveOverlayScope;
  /** Mode, grid, cross, sampling and what taps may do; without it the map is only looked at. */
  setUp?(manager: SceneManager): void;
  load: {
    /**
     * The map's own image, loaded anew ("fresh") or once a version ("cached"); another one; or
     * none. It may change at any time, and the rest of the scene stays.
     */
    image?: 'fresh' | 'cached' | MapImage | null;
    /** True for the usual styles. */
    zones?: true | ShapeStyles;
    /** Their types, as `SHOWN_POINTS`. */
    points?: readonly number[];
  };
  /** Whose points the fleet server gives; those of the current robot when absent. */
  robotId?: string;
}

/** Of what was asked for. Only a layer that is ready holds all that the backend has. */
export type LayerState = 'loading' | 'ready' | 'failed';

export interface MapSceneState {
  /** There is a scene to show. */
  isReady: boolean;
  /** The map image is on its way; so it stays without a map. */
  isLoading: boolean;
  zones: LayerState;
  points: LayerState;
  /** The points as they came, a new list with each load. */
  pointRecords: BusinessPointDto[];
  /** What the robot says of the map, once it has. */
  record?: MapInfo;
  /**
   * Changes the scene, unless it has been set up anew since. It is another function after each
   * set-up: an effect that draws into the scene depends on it, and a late answer that keeps the
   * former one draws nothing.
   */
  run(action: () => void): void;
  /** Loads zones and points anew, without the loading card; gives whether both are ready. */
  reload(): Promise<boolean>;
  /** Builds everything anew. */
  restart(): void;
  /** For `MapPanel`. */
  view: {
    key: number;
    claim: RefObject<SceneClaim | null>;
    liveOverlayScope: LiveOverlayScope | null;
    onRasterReady(): void;
  };
}

const LOG = '[useMapScene]';

interface Content extends Pick<MapSceneState, 'zones' | 'points' | 'pointRecords' | 'record'> {
  visit: Visit;
}

const NO_POINTS: BusinessPointDto[] = [];

const contentOf = (visit: Visit, held?: Content): Content =>
  held?.visit === visit
    ? held
    : { visit, zones: 'loading', points: 'loading', pointRecords: NO_POINTS };

function lookAt(manager: SceneManager) {
  manager.setFilterMode('linear');
  manager.setGridVisible(false);
}

/** Keeps the settings of a recording, which one screen leaves there for the next. */
function emptyOverlay(scope: LiveOverlayScope, visible: boolean) {
  const overlay = getLiveOverlayStore(scope).getState();
  overlay.clear();
  overlay.setMapRecordingStatusSnapshot(overlay.mapRecordingStatusSnapshot);
  overlay.setVisible(visible);
}

/**
 * The scene of a map screen: sets it up, fills it, and empties it at the end. `MapPanel` shows it.
 * Nothing is thrown, and the user hears of a failure from the client alone.
 */
export function useMapScene(options: MapSceneOptions): MapSceneState {
  const { source, mapId, followsFocus = false, liveOverlay = null, load } = options;
  const [visit, restart] = useVisit({ mapId, followsFocus, showsReturn: source.showsReturn });
  const isReady = !visit.isOver && visit.mapId !== '';
  // By its content: a render may well build the same image anew.
  const image = JSON.stringify(load.image ?? null);
  const { isSceneLoading, handleSceneReady, markSceneLoaded } = useSceneReadyState({
    pageReady: isReady,
    sceneLoadKey: load.image ? String(visit.cardNumber) : '',
  });

  const latest = useRef({ ...options, markSceneLoaded });
  useLayoutEffect(() => {
    latest.current = { ...options, markSceneLoaded };
  });

  const [held, setHeld] = useState<Content>();
  const { zones, points, pointRecords, record } = contentOf(visit, held);
  const change = useCallback(
    (fields: Partial<Content>) => setHeld((last) => ({ ...contentOf(visit, last), ...fields })),
    [visit],
  );

  const run = useCallback((action: () => void) => visit.claim.current?.run(action), [visit]);

  const newestLoad = useRef<AbortController>(null);
  const fillLayers = useCallback(async () => {
    newestLoad.current?.abort();
    const abort = new AbortController();
    newestLoad.current = abort;
    const isWanted = () => !abort.signal.aborted && visit.claim.current?.isHeld() === true;

    /** Gives whether the layer now holds all that the backend has. */
    async function fill<T>(
      layer: 'zones' | 'points',
      request: Promise<T>,
      show: (content: T) => void,
    ) {
      let state: LayerState = 'ready';
      try {
        const content = await request;
        if (isWanted()) show(content);
      } catch (error) {
        state = 'failed';
        if (isWanted()) logFailure(LOG, error);
      }
      if (isWanted()) change({ [layer]: state });
      return isWanted() && state === 'ready';
    }

    const { source, load, robotId } = latest.current;
    const { mapId } = visit;
    const requests: Promise<boolean>[] = [];
    if (load.zones) {
      const styles = load.zones === true ? undefined : load.zones;
      const zones = source.getZones(mapId, styles, abort.signal);
      requests.push(fill('zones', zones, (graphics) => sceneManager.setGraphics(graphics)));
    }
    if (load.points) {
      const points = source.getPoints({ mapId, types: load.points, robotId }, abort.signal);
      const show = (pointRecords: BusinessPointDto[]) => {
        sceneManager.setBusinessPoints(source.toPointViewModels(pointRecords));
        change({ pointRecords });
      };
      requests.push(fill('points', points, show));
    }
    return (await Promise.all(requests)).every(Boolean);
  }, [visit, change]);

  const reload = useCallback(async () => {
    if (!visit.claim.current?.isHeld()) return false;
    change({ zones: 'loading', points: 'loading' });
    return fillLayers();
  }, [visit, change, fillLayers]);

  // Before the view is laid out: what a screen does then must find the scene set up.
  useLayoutEffect(() => {
    if (!isReady) return;
    const { setUp = lookAt, liveOverlay, markSceneLoaded } = latest.current;
    const claim = claimScene();
    visit.claim.current = claim;
    try {
      sceneManager.disposeScene();
      sceneManager.setSceneMapInfo(visit.mapId);
      if (liveOverlay) emptyOverlay(liveOverlay, true);
      setUp(sceneManager);
    } catch (error) {
      logFailure(LOG, error);
      markSceneLoaded();
    }
    fillLayers();
    return () => {
      newestLoad.current?.abort();
      visit.claim.current = null;
      claim.run(() => {
        sceneManager.disposeScene();
        if (liveOverlay) emptyOverlay(liveOverlay, false);
      });
    };
  }, [isReady, visit, fillLayers]);

  useLayoutEffect(() => {
    const wanted: MapSceneOptions['load']['image'] = JSON.parse(image);
    const abort = new AbortController();
    const show = (found: MapImage) =>
      run(() => {
        const uri = mapImageUri(found, source.baseAddress());
        if (uri) return sceneManager.setSceneImageSource({ uri }, mapImageOrigin(found));
        sceneManager.setSceneImageMissing();
        markSceneLoaded();
      });

    async function showOwn(isCached: boolean) {
      try {
        const { image, record } = await source.getMap(visit.mapId, abort.signal);
        if (abort.signal.aborted) return;
        if (record) change({ record });
        show(isCached ? image : { ...image, version: undefined });
      } catch (error) {
        if (abort.signal.aborted) return;
        logFailure(LOG, error);
        show({});
      }
    }

    if (!isReady) return;
    if (!wanted) run(() => sceneManager.setSceneImageSource(null));
    else if (typeof wanted === 'string') showOwn(wanted === 'cached');
    else show(wanted);
    return () => abort.abort();
  }, [isReady, visit, image, source, run, change, markSceneLoaded]);

  return useMemo(
    () => ({
      isReady,
      isLoading: isSceneLoading || mapId === '',
      zones,
      points,
      pointRecords,
      record,
      run,
      reload,
      restart,
      view: {
        key: visit.number,
        claim: visit.claim,
        liveOverlayScope: liveOverlay,
        onRasterReady: handleSceneReady,
      },
    }),
    [
      isReady,
      isSceneLoading,
      mapId,
      zones,
      points,
      pointRecords,
      record,
      run,
      reload,
      restart,
      visit,
      liveOverlay,
      handleSceneReady,
    ],
  );
}
