import { useIsFocused } from 'expo-router';
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { getDeviceUsemapApi } from '@/api/device';
import { type CloudSocketEnvelope, Realtime_WS } from '@/api/realtime';
import { cloudMaps } from '@/components/map-scene/map-sources';
import { type MapSceneState, useMapScene } from '@/components/map-scene/use-map-scene';
import { dataOf } from '@/components/page/answers';
import { type Load, useLoad } from '@/components/page/use-load';
import { PointType } from '@/config/point-types';
import { wordsOf } from '@/lib/values';
import type { SceneClaim } from '@/src/skiav1/scene/claim';
import { useRobotStore } from '@/stores';
import { useTaskStatusStorage } from '@/stores/task-status-store';
import { clearTaskStatusLivePlanningScene, syncTaskStatusLivePlanningScene } from './cloud-plan';
import type { LiveMap } from './mode';

const ALL_POINTS = Object.values(PointType);

/** The map that a robot uses. The store learns it, too, unless it knows another robot by then. */
async function loadMap(robotId: string, isWatched: boolean, signal: AbortSignal) {
  const answer = await dataOf(getDeviceUsemapApi({ id: robotId }));
  const { robot_name, mapinfo: record } = answer ?? {};
  const mapinfo = record && { ...record, id: wordsOf(record.id), name: wordsOf(record.name) };
  const store = useRobotStore.getState();
  if (!signal.aborted && (isWatched || store.lastRobot?.id === robotId)) {
    store.SET_ROBOT_NAME(robot_name ?? '');
    if (mapinfo) {
      store.SET_ROBOT_MAP_NAME(mapinfo.name);
      store.UPDATE_MAP_DATA(mapinfo);
      store.SET_ROBOT_MAP_ID(mapinfo.id);
    }
  }
  return mapinfo;
}

/** The robot whose map shows: the current one, unless another is only watched. */
function useShownRobotId(watchedId?: string) {
  const currentId = useRobotStore(({ robotInfo }) => robotInfo?.id);
  const id = watchedId ?? currentId;
  const isFocused = useIsFocused();
  const [shownId, setShownId] = useState('');
  // A robot that drops out may well return, and under another screen nothing changes.
  if (id && id !== shownId && isFocused) setShownId(id);
  return shownId;
}

/** Shows the plan of the running task on the map. */
function useRunningPlan(mapId: string) {
  const latestMapId = useRef(mapId);
  useLayoutEffect(() => {
    latestMapId.current = mapId;
  });
  useEffect(() => {
    const { getState, subscribe } = useTaskStatusStorage;
    const stopListening = Realtime_WS.on('devicestasktatus', (frame: CloudSocketEnvelope) => {
      if (frame.taskId) syncTaskStatusLivePlanningScene(frame, latestMapId.current);
      else getState().resetTaskStatus();
    });
    const stopWatching = subscribe(({ baseInfo }) => {
      if (!baseInfo.taskId) clearTaskStatusLivePlanningScene();
    });
    return () => {
      stopListening();
      stopWatching();
      clearTaskStatusLivePlanningScene();
    };
  }, []);
}

/** Calls back when the user returns to the screen, and another one has taken its scene meanwhile. */
function useSceneLoss({ view: { claim } }: MapSceneState, onLoss: () => void) {
  const isFocused = useIsFocused();
  const latest = useRef({ claim, onLoss });
  useLayoutEffect(() => {
    latest.current = { claim, onLoss };
  });
  const left = useRef<{ claim: SceneClaim | null }>(null);
  useEffect(() => {
    if (!isFocused) return;
    if (left.current && !left.current.claim?.isHeld()) latest.current.onLoss();
    return () => {
      left.current = { claim: latest.current.claim.current };
    };
  }, [isFocused]);
}

/**
 * When to ask again, in ms: the server may hear of the new map after the screen does. Only of the last time
 * the user hears that it has failed.
 */
const [LATER, LAST] = [3000, 10_000];

/** Loads the map anew when the robot goes on on another one, as by lift. */
function useMapChange(
  robotId: string,
  mapId: string,
  map: Pick<Load<unknown>, 'state' | 'renew' | 'reload'>,
) {
  const isFocused = useIsFocused();
  /** "" where the status names none. */
  const reported = useRobotStore(({ robotInfo }) =>
    robotInfo?.id === robotId ? wordsOf(robotInfo.mapId) : mapId,
  );
  /** The map that the robot has left by the last word of it. */
  const [left, setLeft] = useState<string>();
  const leave = useEffectEvent(() => setLeft(mapId));
  useEffect(() => Realtime_WS.on('switch_map', () => leave()), []);
  // The first answer was still under way, and may name the former map.
  if (left === '' && mapId !== '') setLeft(mapId);

  const ask = useEffectEvent((by: 'renew' | 'reload') => {
    if (map.state !== 'loading') map[by]();
  });
  const isOther = reported === '' ? left === mapId : reported !== mapId;
  // biome-ignore lint/correctness/useExhaustiveDependencies: each map that is reported, or comes, is compared
  useEffect(() => {
    if (!isFocused || !isOther) return;
    ask('renew');
    const timers = [setTimeout(() => ask('renew'), LATER), setTimeout(() => ask('reload'), LAST)];
    return () => {
      for (const timer of timers) clearTimeout(timer);
    };
  }, [isFocused, isOther, reported, mapId]);
}

/** The live map of a robot over the fleet server. */
export function useCloudMap(watchedId?: string): LiveMap {
  const robotId = useShownRobotId(watchedId);
  const map = useLoad(
    robotId ? (signal) => loadMap(robotId, watchedId !== undefined, signal) : null,
    [robotId],
    { log: '[realtime]' },
  );
  const { id: mapId = '', name: mapName, avatar, original } = map.data ?? {};
  const scene = useMapScene({
    source: cloudMaps,
    mapId,
    robotId,
    liveOverlay: 'cloud',
    load: {
      image: { address: avatar, origin: [original?.x, original?.y] },
      zones: true,
      points: ALL_POINTS,
    },
  });
  useRunningPlan(mapId);
  useMapChange(robotId, mapId, map);
  // By now the robot may use another map.
  useSceneLoss(scene, () => map.state !== 'loading' && map.renew());

  return {
    scene,
    isLoading: mapId ? scene.isLoading : map.state === 'loading',
    onReload: map.state === 'failed' ? map.reload : undefined,
    mapName,
  };
}
