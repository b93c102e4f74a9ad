import { useEffect } from 'react';
import { Realtime_WS } from '@/api/realtime';
import { Realtime_WS as Robot_WS } from '@/api-locale/realtime';
import { i18n } from '@/locales';
import { onForeground } from '@/platform/foreground';
import { isRefusal, onReconnected } from '@/platform/network';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';
import { renewRole } from './confirm-session';

/** So many closes without an opening, and the user hears of it. */
const PATIENCE = 5;

/** Whoever comes back to the app soon sees live data again, though the lines died while the phone slept. */
export function useLiveChannels() {
  useEffect(() => {
    let closes = 0;
    const undo = [
      onForeground((inForeground) => {
        if (!inForeground) return;
        closes = 0;
        Realtime_WS.wake();
        Robot_WS.wake();
      }),
      onReconnected(() => Realtime_WS.wake()),
      Realtime_WS.on('open', () => {
        closes = 0;
      }),
      Realtime_WS.on('close', (event?: CloseEvent) => {
        closes++;
        if (closes === PATIENCE) showAppWarningToastV2(i18n.t('t_no_live_data'));
        // The session may have ended while nobody could hear it: then the answer tells the user. A server
        // that is gone would not come back if all phones asked it.
        if (closes > 1 && event && isRefusal(event)) renewRole();
      }),
    ];
    return () => {
      for (const off of undo) off();
    };
  }, []);
}
