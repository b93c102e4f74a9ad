import { useEffect, useState } from 'react';
import { getNetworkStatus, isConnected } from '@/api-locale/network';
import { robotPort } from '@/api-locale/params';
import { dataOf } from '@/components/page/answers';
import { robotEndings } from '@/components/robot-settings/use-changes';
import { ROBOT_MODULE_TYPES } from '@/config/robot-states';
import { getRobotConfigManage } from '@/config/robots/models';
import { isCanceledRequest, useRequestCancel } from '@/lib/request-cancel';
import { useAppTranslation } from '@/locales';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';
import { useRobotStore } from '@/stores/locale';

/** Robots that tell nothing of their network parts may have it. */
export function hasHostWifi(): boolean {
  const manager = getRobotConfigManage();
  return !manager?.hasConfigField('networkComponents') || manager.shouldShow('hasNetwork4gRouting');
}

interface Wlan {
  isLoading: boolean;
  isOn: boolean;
  /** Of the network that the robot is on, or "". */
  name: string;
  /** The Wi-Fi of the robot's computer. */
  hostWifiEnabled: boolean;
}

/** How the robot stands in its Wi-Fi network. */
export function useWlan(offersHostWifi: boolean) {
  const { t } = useAppTranslation();
  const { getRequestSignal } = useRequestCancel();
  const [wlan, setWlan] = useState<Wlan>({
    ...{ isLoading: true, isOn: false, name: '', hostWifiEnabled: false },
  });
  const change = (news: Partial<Wlan>) => setWlan((held) => ({ ...held, ...news }));

  const fetchStatus = async () => {
    const status = (await dataOf(getNetworkStatus({ signal: getRequestSignal() }))) ?? {};
    const name = isConnected(status) ? String(status.wifiName || '') : '';
    change({ isOn: !!status.wifiStatus, name });
  };
  /** Without a kind a failure is told by the robot's client alone. */
  const readStatus = (kind?: 'read' | 'write') =>
    fetchStatus().catch((error) => {
      if (kind && !isCanceledRequest(error)) robotEndings(error, kind);
    });
  const fetchHostWifi = async () => {
    const signal = getRequestSignal();
    const config = await dataOf(robotPort.read(ROBOT_MODULE_TYPES.SECURE_CONFIG, signal));
    change({ hostWifiEnabled: !!config?.hostWifiEnabled });
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each opening
  useEffect(() => {
    Promise.all([fetchStatus(), offersHostWifi && fetchHostWifi()])
      .catch((error) => {
        if (isCanceledRequest(error)) return;
        showAppWarningToastV2(t('t_failed_to_get_data'), {
          description: t('t_common_try_again_later'),
        });
      })
      .finally(() => change({ isLoading: false }));
  }, []);

  // A network that the robot was told to join takes it some seconds later.
  const connection = useRobotStore(({ realtime }) =>
    String(realtime.wifiStatusVo?.connectedStatus),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever the robot tells another one
  useEffect(() => {
    if (!wlan.isLoading) readStatus();
  }, [connection]);

  return { wlan, change, readStatus };
}
