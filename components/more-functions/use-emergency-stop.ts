import { useState } from 'react';
import { closeEmergencyStop, robotControl } from '@/api-locale/robot';
import { isAccepted } from '@/components/page/answers';
import { addressee, command } from '@/components/robot/command';
import type { Kind } from '@/components/robot/kinds';
import { useRobotNow } from '@/components/robot/known';
import { ROBOT_STATE_CODE } from '@/config/robot-states';
import type { ApiResponse } from '@/lib/client';
import type { Order } from '@/lib/order';
import { useSingleFlight } from '@/lib/use-single-flight';
import { type TextKey, useAppTranslation } from '@/locales';
import { showAppSuccessToastV2 } from '@/stores/feedback/toasts';
import { useFeatureFlag, useLocaleRobotStore } from '@/stores/locale';
import { isPartOn, setPartOn, useSwitchedParts } from '@/stores/locale/switched-parts';

type Action = 'reset' | 'push';

/**
 * What can be done about an emergency stop of the robot on its own network, one command at a time.
 * Whether it has ended the robot alone tells; wheels that were freed here can be locked before it reports them.
 */
export function useEmergencyStop() {
  const { t } = useAppTranslation();
  // By its last word, also while it is out of reach: wheels that are free have to be locked.
  const isStopped = useRobotNow('locale', ({ state }) => state === ROBOT_STATE_CODE.STOP);
  const wheels = `${useLocaleRobotStore(({ baseInfo }) => baseInfo.robotBatch)} wheels`;
  const areFree = () => {
    const { chassisStatus } = useLocaleRobotStore.getState().realtime;
    return isPartOn(wheels, chassisStatus?.emergencyStopManual === true);
  };
  useSwitchedParts(areFree);
  const isPushed = useLocaleRobotStore(areFree);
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
      const isDone = await isAccepted(command(addressee('locale'), kind, request));
      if (isDone) showAppSuccessToastV2(t(done));
      return isDone;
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
    async togglePushing() {
      const isDone = await send(
        'push',
        isPushed ? 'off' : 'set',
        (order) => robotControl({ controlType: 9, emergencyStopType: isPushed ? 0 : 1 }, order),
        isPushed ? 't_robot_state_emergency_stop' : 't_loose_shaft',
      );
      if (isDone) setPartOn(wheels, !isPushed);
    },
  };
}
