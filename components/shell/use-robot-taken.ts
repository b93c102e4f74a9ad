import { usePathname } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { Realtime_WS } from '@/api/realtime';
import { isLocalMode } from './first-route';

/**
 * Whether another user has taken the robot since the screen opened: what it does is his from then on,
 * and the app goes home by itself. For leave guards, which would ask before they are rendered again.
 * Nobody takes a robot on its own network.
 */
export function useRobotTaken() {
  const isTaken = useRef(false);
  const [isOnRobot] = useState(isLocalMode(usePathname()));
  useEffect(
    () =>
      Realtime_WS.on('deviceLoginOut', () => {
        isTaken.current = !isOnRobot;
      }),
    [isOnRobot],
  );
  return isTaken;
}
