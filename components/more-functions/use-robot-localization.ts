import { SendInitPoint } from '@/api-locale/robot';
import { isAccepted } from '@/components/page/answers';
import { type Addressee, addressee, command } from '@/components/robot/command';
import { useRobotNow } from '@/components/robot/known';
import { useSingleFlight } from '@/lib/use-single-flight';

/** The origin of its map. */
const START = { position: { x: 0, y: 0, z: 0 }, orientation: { x: 0, y: 0, z: 0, w: 1 } };

/**
 * Lets the robot on its own network look for itself at the origin of its map. `startLocalization` gives
 * whether it has begun; else the user knows why not.
 */
export function useRobotLocalization() {
  // The robot says so itself, and tells of the end.
  const isUnderWay = useRobotNow('locale', ({ isLocating }) => isLocating);
  const [start, busy] = useSingleFlight((to: Addressee) =>
    isAccepted(
      command(to, 'place', (order) => SendInitPoint(START, order)),
      't_position_initialization_failed',
    ),
  );
  return {
    isLocalizing: busy || isUnderWay,
    startLocalization: async (to = addressee('locale')) => (await start(to)) === true,
  };
}
