import { useEffect } from 'react';
import { getNetworkStatus, isConnected } from '@/api-locale/network';
import { robotPort } from '@/api-locale/params';
import { dataOf } from '@/components/page/answers';
import { useRead } from '@/components/robot-settings/use-read';
import { ROBOT_MODULE_TYPES } from '@/config/robot-states';
import { getRobotConfigManage } from '@/config/robots/models';
import { useAppTranslation } from '@/locales';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';
import { useLocaleRobotStore } from '@/stores/locale';

/** Robots that tell nothing of their network parts may have it. */
export function hasHostWifi(): boolean {
  const manager = getRobotConfigManage();
  return !manager?.hasConfigField('networkComponents') || manager.shouldShow('hasNetwork4gRouting');
}

/** How the robot stands in its Wi-Fi network, and whether its computer has a Wi-Fi of its own. */
export function useWlan(offersHostWifi: boolean) {
  const { t } = useAppTranslation();
  // Without endings: the robot's client alone tells.
  const status = useRead({ isOn: false, name: '' }, async (signal) => {
    const status = (await dataOf(getNetworkStatus({ signal }))) ?? {};
    const name = isConnected(status) ? String(status.wifiName || '') : '';
    return { isOn: !!status.wifiStatus, name };
  });
  const hostWifi = useRead({ hostWifiEnabled: false }, async (signal) => {
    const config = await dataOf(robotPort.read(ROBOT_MODULE_TYPES.SECURE_CONFIG, signal));
    return { hostWifiEnabled: !!config?.hostWifiEnabled };
  });
  const isLoading =
    status.isRead === undefined || (offersHostWifi && hostWifi.isRead === undefined);

  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each opening
  useEffect(() => {
    let isTold = false;
    const tellOnce = () => {
      if (isTold) return;
      isTold = true;
      showAppWarningToastV2(t('t_failed_to_get_data'), {
        description: t('t_common_try_again_later'),
      });
    };
    status.read(tellOnce);
    if (offersHostWifi) hostWifi.read(tellOnce);
  }, []);

  // A network that the robot was told to join takes it some seconds later.
  const connection = useWlanConnection();
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever the robot tells another one
  useEffect(() => {
    if (!isLoading) status.read();
  }, [connection]);

  return { status, hostWifi, isLoading };
}

/** Changes whenever the robot tells of another connection. */
export const useWlanConnection = () =>
  useLocaleRobotStore(({ realtime }) => String(realtime.wifiStatusVo?.connectedStatus));
