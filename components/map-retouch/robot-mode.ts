/*
 * Supplies the correction screen with its map, progress and commands when the phone talks to the
 * robot directly. The map is fetched from the robot by id, while process and progress come from
 * the same store that holds the result. Its visit rules decide what leaving costs the user,
 * depending on whether a result is there to lose.
 */
import { useLocalSearchParams } from 'expo-router';
import { getMapInfo, retouchingApi } from '@/api-locale/map';
import { isRobotMapFree } from '@/components/map-edit/free-map';
import { robotMaps } from '@/components/map-scene/map-sources';
import { dataOf } from '@/components/page/answers';
import { useLoad } from '@/components/page/use-load';
import { addressee, command } from '@/components/robot/command';
import { normalizeRouteParam, textOf, wordsOf } from '@/lib/values';
import { useLocaleRobotStore } from '@/stores/locale';
import { useMapRetouchStore } from '@/stores/retouch-store';
import { alertFailure, tellUncertainEnd } from './failures';
import type { RetouchMode } from './mode';

/** The robot on whose own network the phone is. */
export const robotRetouch: RetouchMode = {
  maps: robotMaps,
  store: useMapRetouchStore,
  isFree: isRobotMapFree,
  mapPage: '/pages-locale/map-page',

  useMap() {
    const asked = normalizeRouteParam(useLocalSearchParams().mapId);
    // The map named in the route wins over the one the robot is using.
    const id = useLocaleRobotStore(({ baseInfo }) =>
      wordsOf(asked || baseInfo.mapId || baseInfo.robotMapId),
    );
    const load = (signal: AbortSignal) => dataOf(getMapInfo({ mapId: id }, { signal }));
    // Without an id nothing is asked; a new id loads again.
    const { data: map, state } = useLoad(id ? load : undefined, [id]);
    // A blank path is trimmed to nothing, so that `mapUrl` takes its place.
    const address = textOf(map?.config?.imagePath).trim() || map?.mapUrl;
    return {
      id,
      name: map?.mapName,
      image: address ? { address, origin: map?.config?.origin } : null,
      isLoading: state === 'loading',
    };
  },

  useProcess: () => useMapRetouchStore(({ mapRetouchingStatus }) => mapRetouchingStatus),
  useProgress: () => useMapRetouchStore(({ refineProgress }) => refineProgress),
  // Never null, unlike over the fleet server: there is no other robot to mistake it for.
  useSend: () => (mapId, status) =>
    command(addressee('locale'), 'set', (order) => retouchingApi({ mapId, status }, order)),

  useVisit({ status, inFront }) {
    const hasResult = status === 'completed';
    return {
      asksFirst: status !== 'idle',
      question: hasResult ? 't_map_retouch_unsaved_result_leave_confirm' : 't_cancel_tip',
      // The agreed cancellation is the end here, so the screen goes at once.
      onCancelled: () => true,
      onCancelFailed(error) {
        if (hasResult) alertFailure(error, inFront);
        else tellUncertainEnd();
        // With a result the screen stays, so that it can still be saved. Without one it goes,
        // though the robot may be working on. After a failure, `useRetouch` no longer waits for
        // the answer on the next try.
        return !hasResult;
      },
    };
  },
};
