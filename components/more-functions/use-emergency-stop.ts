import { useState } from 'react';
import { closeEmergencyStop, robotControl } from '@/api-locale/robot';
import { isAccepted } from '@/components/page/answers';
import { addressee, command } from '@/components/robot/command';
import type { Kind } from '@/components/robot/kinds';
import { ROBOT_STATE_CODE } from '@/config/robot-states';
import type { ApiResponse } from '@/lib/client';
import type { Order } from '@/lib/order';
import { useSingleFlight } from '@/lib/use-single-flight';
import { type TextKey, useAppTranslation } from '@/locales';
import { showAppSuccessToastV2 } from '@/stores/feedback/toasts';
import { useFeatureFlag, useLocaleRobotStore } from '@/stores/locale';

type Action = 'reset' | 'push';

/**
 * What can be done about an emergency stop of the robot on its own network, one command at a time.
 * Nothing here changes before the robot reports it.
 */
export function useEmergencyStop() {
  const { t } = useAppTranslation();
  const isStopped = useLocaleRobotStore(
    ({ realtime }) => realtime.robotState === ROBOT_STATE_CODE.STOP,
  );
  const isPushed = useLocaleRobotStore(
    ({ realtime }) => realtime.chassisStatus?.emergencyStopManual === true,
  );
  const canReset = useFeatureFlag('CONTROLLING_EMERGENCY_STOP_ENABLED');
  const [sent, setSent] = useState<Action>();
  const [send, busy] = useSingleFlight(
    async (
      action: Action,
      kind: Kind,
      request: (order: Order) => Promise<ApiResponse>,
      done: TextKey,
    ) => {
      setSent(action);
      if (await isAccepted(command(addressee('locale'), kind, request))) {
        showAppSuccessToastV2(t(done));
      }
    },
  );

  return {
    isStopped,
    /** The wheels are free, so that the robot can be pushed by hand. */
    isPushed,
    canReset,
    busy,
    /** Which of them it is that runs. */
    resetting: busy && sent === 'reset',
    toggling: busy && sent === 'push',
    reset: () =>
      send(
        'reset',
        'set',
        (order) => closeEmergencyStop({ emergencyStopType: 2 }, order),
        't_reset_success',
      ),
    togglePushing: () =>
      send(
        'push',
        isPushed ? 'off' : 'set',
        (order) => robotControl({ controlType: 9, emergencyStopType: isPushed ? 0 : 1 }, order),
        isPushed ? 't_robot_state_emergency_stop' : 't_loose_shaft',
      ),
  };
}
