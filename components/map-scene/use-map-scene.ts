import {
  type RefObject,
  useCallback,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import type { MapInfo } from '@/api-locale/map';
import { logFailure } from '@/lib/log';
import { claimScene, type SceneClaim } from '@/src/skiav1/scene/claim';
import { getLiveOverlayStore, type LiveOverlayScope } from '@/src/skiav1/scene/live-overlay-store';
import { type SceneManager, sceneManager } from '@/src/skiav1/scene/manager';
import { useSceneReadyState } from '@/src/skiav1/scene/use-scene-ready-state';
import { showKnownRobot } from './known-robot';
import { type LayerOptions, type Layers, useLayers } from './use-layers';
import { useMapImage, type WantedImage } from './use-map-image';
import { useVisit, type Visit } from './use-visit';

interface MapSceneOptions extends LayerOptions {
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
  /** What is wanted. Of all these, the image alone may change during a visit. */
  load: LayerOptions['load'] & { image?: WantedImage };
}

export interface MapSceneState extends Layers {
  /** It is known which map to show. */
  hasMap: boolean;
  /** There is a scene to show. */
  isReady: boolean;
  /** The map image is on its way; so it stays without a map. */
  isLoading: boolean;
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
  /** Loads the map image alone anew, with the loading card. */
  reloadImage(): void;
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

/** Milliseconds until a live map asks once more for the zones or points that it lacks. */
const RETRY_MS = 5000;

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
 * The scene of a map screen: sets it up, fills it, and empties it at the end.
 *
 *     const load = { image: 'fresh', zones: true, points: SHOWN_POINTS } as const;
 *     const scene = useMapScene({ source: cloudMaps, mapId, followsFocus: true, load });
 *     return <MapPanel scene={scene} mapName={name} />;
 *
 * Nothing is thrown, and the user hears of a failure from the client alone.
 */
export function useMapScene(options: MapSceneOptions): MapSceneState {
  const { source, mapId, followsFocus = false, liveOverlay = null } = options;
  const { image = null } = options.load;
  const [visit, restart] = useVisit({ mapId, followsFocus, showsReturn: source.showsReturn });
  const [imageTurn, setImageTurn] = useState(0);
  const reloadImage = useCallback(() => setImageTurn((turn) => turn + 1), []);
  const isReady = !visit.isOver && visit.mapId !== '';
  const { isSceneLoading, handleSceneReady, markSceneLoaded } = useSceneReadyState({
    pageReady: isReady,
    sceneLoadKey: image ? `${visit.cardNumber} ${imageTurn}` : '',
  });

  const latest = useRef({ ...options, markSceneLoaded });
  useLayoutEffect(() => {
    latest.current = { ...options, markSceneLoaded };
  });

  // Before the view is laid out: what a screen does then must find the scene set up. And before the
  // scene is filled, by the hooks below.
  useLayoutEffect(() => {
    if (!isReady) return;
    const { setUp = lookAt, liveOverlay, robotId, markSceneLoaded } = latest.current;
    const claim = claimScene();
    visit.claim.current = claim;
    try {
      sceneManager.disposeScene();
      sceneManager.setSceneMapInfo(visit.mapId);
      if (liveOverlay) emptyOverlay(liveOverlay, true);
      setUp(sceneManager);
    } catch (error) {
      logFailure('[map-scene]', error);
      markSceneLoaded();
    }
    const stopShowing = liveOverlay && showKnownRobot(liveOverlay, robotId);
    return () => {
      stopShowing?.();
      visit.claim.current = null;
      claim.run(() => {
        sceneManager.disposeScene();
        if (liveOverlay) emptyOverlay(liveOverlay, false);
      });
    };
  }, [isReady, visit]);

  const { zones, points, zoneRecords, pointRecords, reload } = useLayers(visit, options);
  // Nobody opens a live map anew because it lacks the zones that are forbidden to the robot.
  const isIncomplete = liveOverlay !== null && (zones === 'failed' || points === 'failed');
  const retried = useRef<Visit>(undefined);
  useEffect(() => {
    if (!isIncomplete || retried.current === visit) return;
    const timer = setTimeout(() => {
      retried.current = visit;
      reload();
    }, RETRY_MS);
    return () => clearTimeout(timer);
  }, [isIncomplete, visit, reload]);

  const record = useMapImage(visit, source, image, options.robotId, markSceneLoaded);
  const run = useCallback((action: () => void) => visit.claim.current?.run(action), [visit]);

  return useMemo(
    () => ({
      hasMap: mapId !== '',
      isReady,
      isLoading: isSceneLoading || mapId === '',
      zones,
      points,
      zoneRecords,
      pointRecords,
      record,
      run,
      reload,
      reloadImage,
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
      zoneRecords,
      pointRecords,
      record,
      run,
      reload,
      reloadImage,
      restart,
      visit,
      liveOverlay,
      handleSceneReady,
    ],
  );
}
