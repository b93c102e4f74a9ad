import { useEffect, useRef } from 'react';
import type { RobotParamModule } from '@/api/params';
import { EventEmitter } from '@/lib/emitter';

const channel = new EventEmitter();

/** By then the settings are in front again. */
const DELAY_MS = 500;

/** A page hands what it has saved back to the settings, after it has closed itself. */
export const refreshPage = (robotId: string, saved: RobotParamModule) =>
  setTimeout(() => channel.emit('refresh', robotId, saved), DELAY_MS);

/** Takes what pages have saved for this robot, while the screen is there. */
export function useRouterRefreshOldPage(
  robotId: string,
  fetchData: (saved: RobotParamModule) => void,
) {
  const latest = useRef(fetchData);
  useEffect(() => {
    latest.current = fetchData;
  });
  useEffect(
    () =>
      channel.on('refresh', (of: string, saved: RobotParamModule) => {
        if (of === robotId) latest.current(saved);
      }),
    [robotId],
  );
}
