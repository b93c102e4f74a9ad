/*
 * Takes the map id from the robot's local store and has a scene load that map with its zones and
 * points. Without an id, the map doesn't count as loading.
 */
import { robotMaps, SHOWN_POINTS } from '@/components/map-scene/map-sources';
import { useMapScene } from '@/components/map-scene/use-map-scene';
import { useLocaleRobotStore } from '@/stores/locale';
import type { LiveMap } from './mode';

const LOAD = { image: 'fresh', zones: true, points: SHOWN_POINTS } as const;

/** The live map of the robot on its own network. */
export function useRobotMap(): LiveMap {
  const mapId = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotMapId);
  const scene = useMapScene({ source: robotMaps, mapId, liveOverlay: 'locale', load: LOAD });
  return { scene, isLoading: mapId !== '' && scene.isLoading };
}
