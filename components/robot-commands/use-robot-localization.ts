import { SendInitPoint } from '@/api-locale/robot';
import { isAccepted } from '@/components/page/answers';
import type { ApiResponse } from '@/lib/client';
import { useSingleFlight } from '@/lib/use-single-flight';
import { useAppStore } from '@/stores';

interface LocalizationOptions {
  /** Without it the robot on its own network looks for itself at the origin of its map. */
  request?: () => Promise<ApiResponse<unknown>>;
}

/**
 * Lets a robot find its place on its map. `startLocalization` gives whether the robot has begun; else
 * the user knows why not, unless one was under way already.
 */
export function useRobotLocalization({
  request = () => SendInitPoint(),
}: LocalizationOptions = {}) {
  // The robot says so itself, and tells of the end.
  const isUnderWay = useAppStore(({ isLoading }) => isLoading);
  const [start, busy] = useSingleFlight(() =>
    isAccepted(request(), 't_position_initialization_failed'),
  );
  return {
    isLocalizing: busy || isUnderWay,
    startLocalization: async () => !useAppStore.getState().isLoading && (await start()) === true,
  };
}
