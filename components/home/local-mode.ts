import { Realtime_WS } from '@/api/realtime';
import { confirmSession } from '@/components/shell/confirm-session';
import { keepTrafficOnWifi } from '@/platform/wifi';
import { useUserStore } from '@/stores';
import { forgetRobot } from '@/stores/locale/session';

let visits = 0;

/**
 * Until the returned function is called, the app works with one robot on the robot's own network,
 * and hears nothing of the fleet server.
 */
export function enterLocalMode(): () => void {
  visits++;
  Realtime_WS.disconnect();
  const releaseWifi = keepTrafficOnWifi();
  return () => {
    visits--;
    releaseWifi();
    forgetRobot();
    const { userInfo } = useUserStore.getState();
    if (Realtime_WS.currentServerAddr) Realtime_WS.connect();
    // The app was opened in this mode, and nobody has asked yet whether the session still holds.
    else if (userInfo) confirmSession(userInfo, { isLocalMode: () => visits > 0 });
  };
}
