import { useEffect } from 'react';
import { Realtime_WS } from '@/api/realtime';
import { Realtime_WS as Robot_WS } from '@/api-locale/realtime';
import { onForeground } from '@/platform/foreground';

/** Whoever comes back to the app soon sees live data again, though the lines died while the phone slept. */
export function useLiveChannels() {
  useEffect(
    () =>
      onForeground((inForeground) => {
        if (!inForeground) return;
        Realtime_WS.wake();
        Robot_WS.wake();
      }),
    [],
  );
}
