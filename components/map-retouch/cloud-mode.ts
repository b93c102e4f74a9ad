/*
 * Supplies the correction screen with its map, progress and commands when the robot is reached
 * through the fleet server. Reports come from the robot store, while the result and the original
 * image come from the cloud retouch store. Both the process and the commands are tied to the first
 * robot's id.
 */
import { mapRetouchingApi } from '@/api/map';
import { isCloudMapFree } from '@/components/map-edit/free-map';
import { cloudMaps } from '@/components/map-scene/map-sources';
import { addressee, command } from '@/components/robot/command';
import { useFirstRobotId } from '@/components/shell/use-first-robot-id';
import { wordsOf } from '@/lib/values';
import { useRobotStore } from '@/stores';
import { addressOf, useCloudMapRetouchStore } from '@/stores/retouch-store';
import type { RetouchMode } from './mode';
import { processOf, useServerVisit } from './use-server-visit';

/** Over the fleet server. */
export const cloudRetouch: RetouchMode = {
  maps: cloudMaps,
  store: useCloudMapRetouchStore,
  isFree: isCloudMapFree,
  mapPage: '/map-page',

  useMap() {
    const map = useRobotStore(({ baseInfo }) => baseInfo);
    const robotMapId = useRobotStore((state) => state.robotMapId);
    // The map record goes first; the id the robot reports stands in while there is none.
    const id = wordsOf(map?.id || robotMapId);
    // The server may name another image of the map than its list does.
    const corrected = useCloudMapRetouchStore((data) =>
      data.mapRetouchingMapId === id ? data.originalMapConfig : undefined,
    );
    const { x, y } = map?.original ?? {};
    // Address and origin fall back separately: a corrected address without an origin is still
    // placed by the record's x and y.
    const address = addressOf(corrected ?? {}) || map?.avatar;
    return {
      id,
      name: map?.name,
      image: address ? { address, origin: corrected?.origin ?? [x, y] } : null,
    };
  },

  useProcess() {
    const robotId = useFirstRobotId();
    // A report from another robot counts as none, which `statusOf` reads as idle unless there is a
    // result.
    return useRobotStore((state) =>
      state.robotInfo?.id === robotId ? processOf(state) : undefined,
    );
  },
  useProgress: () => useRobotStore(({ robotInfo }) => robotInfo?.mapRetouchingProgress),
  useSend() {
    const robotId = useFirstRobotId();
    return (mapId, status) => {
      // Read at the moment of sending, not of drawing, since the robot may have changed in
      // between. Null makes `accepted` throw and `start` show an alert.
      if (useRobotStore.getState().robotInfo?.id !== robotId) return null;
      return command(addressee('cloud', robotId), 'set', (order) =>
        mapRetouchingApi({ robotId, mapId, status }, order),
      );
    };
  },
  useVisit: useServerVisit,
};
