import { useEffect, useRef } from 'react';
import { Realtime_WS } from '@/api/realtime';

/**
 * Whether another user has taken the robot since the screen opened: what it does is his from then on,
 * and the app goes home by itself. For leave guards, which would ask before they are rendered again.
 */
export function useRobotTaken() {
  const isTaken = useRef(false);
  useEffect(
    () =>
      Realtime_WS.on('deviceLoginOut', () => {
        isTaken.current = true;
      }),
    [],
  );
  return isTaken;
}
