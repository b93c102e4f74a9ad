import { SendInitPoint } from '@/api-locale/robot';
import { isAccepted } from '@/components/page/answers';
import { useSingleFlight } from '@/lib/use-single-flight';
import { useAppStore } from '@/stores';
import { canBePlaced } from './why-not-placed';

/**
 * Lets the robot on its own network look for itself at the origin of its map. `startLocalization` gives
 * whether it has begun; else the user knows why not, unless one was under way already.
 */
export function useRobotLocalization() {
  // The robot says so itself, and tells of the end.
  const isUnderWay = useAppStore(({ isLoading }) => isLoading);
  const [start, busy] = useSingleFlight(() =>
    isAccepted(SendInitPoint(), 't_position_initialization_failed'),
  );
  return {
    isLocalizing: busy || isUnderWay,
    startLocalization: async () =>
      !useAppStore.getState().isLoading && canBePlaced('locale') && (await start()) === true,
  };
}
