import { useCallback, useLayoutEffect, useRef } from 'react';
import { readFor } from '@/lib/client';
import { logFailure } from '@/lib/log';
import type { BusinessPointDto } from '@/src/skiav1/converters/types';
import type { ShapeStyles } from '@/src/skiav1/graphics/styles';
import { sceneManager } from '@/src/skiav1/scene/manager';
import type { MapSource, ZoneRecord } from './map-sources';
import { useVisitState, type Visit } from './use-visit';

/** Of what was asked for. Only a layer that is ready holds all that the backend has. */
export type LayerState = 'loading' | 'ready' | 'failed';

export interface Layers {
  zones: LayerState;
  points: LayerState;
  /** The zones as they came, a new list with each load. */
  zoneRecords: ZoneRecord[];
  /** The points, likewise. */
  pointRecords: BusinessPointDto[];
}

export interface LayerOptions {
  source: MapSource;
  load: {
    /** True for the usual styles. */
    zones?: true | ShapeStyles;
    /** Their types, as `SHOWN_POINTS`. */
    points?: readonly number[];
  };
  /** Whose map and points the fleet server gives; those of the current robot when absent. */
  robotId?: string;
}

const LOADING: Layers = { zones: 'loading', points: 'loading', zoneRecords: [], pointRecords: [] };

/** Fills the scene of a visit with zones and points, at its beginning and whenever asked to. */
export function useLayers(visit: Visit, options: LayerOptions) {
  const latest = useRef(options);
  useLayoutEffect(() => {
    latest.current = options;
  });
  const [layers, change] = useVisitState(visit, LOADING);
  const newest = useRef<AbortController>(null);

  const load = useCallback(async () => {
    newest.current?.abort();
    const abort = new AbortController();
    newest.current = abort;
    const isWanted = () => !abort.signal.aborted && visit.claim.current?.isHeld() === true;

    async function fill<T>(
      layer: 'zones' | 'points',
      ask: () => Promise<T>,
      show: (content: T) => void,
    ) {
      let state: LayerState = 'ready';
      try {
        const content = await readFor({ signal: abort.signal }, ask);
        if (isWanted()) show(content);
      } catch (error) {
        state = 'failed';
        if (isWanted()) logFailure('[map-scene]', error);
      }
      if (isWanted()) change({ [layer]: state });
      return isWanted() && state === 'ready';
    }

    const { source, load, robotId } = latest.current;
    const { mapId } = visit;
    const filled: Promise<boolean>[] = [];
    if (load.zones) {
      const styles = load.zones === true ? undefined : load.zones;
      const show = (zoneRecords: ZoneRecord[]) => {
        sceneManager.setGraphics(source.toGraphics(zoneRecords, styles));
        change({ zoneRecords });
      };
      filled.push(fill('zones', () => source.getZones(mapId), show));
    }
    if (load.points) {
      const types = load.points;
      const show = (pointRecords: BusinessPointDto[]) => {
        sceneManager.setBusinessPoints(source.toPointViewModels(pointRecords));
        change({ pointRecords });
      };
      filled.push(fill('points', () => source.getPoints({ mapId, types, robotId }), show));
    }
    return (await Promise.all(filled)).every(Boolean);
  }, [visit, change]);

  const reload = useCallback(async () => {
    if (!visit.claim.current?.isHeld()) return false;
    change({ zones: 'loading', points: 'loading' });
    return load();
  }, [visit, change, load]);

  useLayoutEffect(() => {
    if (!visit.claim.current) return;
    load();
    return () => newest.current?.abort();
  }, [visit, load]);

  return { ...layers, reload };
}
