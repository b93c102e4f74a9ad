/*
 * Shows two parameters of one module: the distance before the goal, picked in a dialog, and a
 * switch for the suction on the way back. Both go through write, which sends the keys and puts
 * them into the shown values after success. Each row is disabled while the other one's change is
 * pending, because a new distance carries the switch's value along.
 */
import { useState } from 'react';
import type { RobotParamModule } from '@/api/params';
import {
  CardDisclosureRow,
  CardDivider,
  CardToggleRow,
  SettingCard,
} from '@/components/robot-settings/cards';
import { SUCTION_DISTANCES } from '@/components/robot-settings/options';
import { SettingPage } from '@/components/robot-settings/SettingPage';
import { ROBOT_MODULES_CONFIG } from '@/config/robot-states';
import type { Order } from '@/lib/order';
import { toSafeNumber } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { DistanceDialog } from './DistanceDialog';
import { SAVED, useRobotActions, useRobotModule } from './use-robot-module';
import { forShownRobot } from './use-shown-robot';

/**
 * The dialog offers the first four distances of the shared list.
 */
const OFFERED = SUCTION_DISTANCES.slice(0, 4);

/** How the robot cleans itself at the end of a task. */
export const SelfCleaningScreen = forShownRobot(({ robot }) => {
  const { t } = useAppTranslation();
  const { port, load, values, put, readAnew } = useRobotModule(
    robot,
    ROBOT_MODULES_CONFIG.APPLICATION_HANDLE,
  );
  const { change, isPending } = useRobotActions(robot);
  const { finishTaskDistanceToGoal, keepSuckingInReturning } = values;
  const distance = toSafeNumber(finishTaskDistanceToGoal);
  const [picking, setPicking] = useState(false);

  // The name decides which row shows the change as pending. When it isn't accepted the shown
  // values stay, and readAnew is there to ask the robot.
  const write = async (name: 'distance' | 'suction', keys: RobotParamModule) => {
    const send = (order: Order) => port.write(ROBOT_MODULES_CONFIG.APPLICATION_HANDLE, keys, order);
    if (await change(name, send, SAVED, readAnew)) put(keys);
  };

  return (
    <>
      <SettingPage title={t('t_self_cleaning')} load={load}>
        <SettingCard>
          <CardDisclosureRow
            label={t('t_reverse_suction_in_advance')}
            value={`${distance}m`}
            pending={isPending('distance')}
            // It is sent together with the other one.
            disabled={isPending('suction')}
            onPress={() => setPicking(true)}
          />
          <CardDivider />
          <CardToggleRow
            label={t('t_maintain_suction_in_Returning')}
            value={!!keepSuckingInReturning}
            pending={isPending('suction')}
            disabled={isPending('distance')}
            onValueChange={(on) => write('suction', { keepSuckingInReturning: on })}
          />
        </SettingCard>
      </SettingPage>
      <DistanceDialog
        visible={picking}
        title={t('t_reverse_suction_in_advance')}
        choices={OFFERED}
        value={distance}
        onPick={(metres) => {
          setPicking(false);
          // Sends the suction as well, if the robot reported it. False is a report and goes along:
          // picking 2 with the switch off sends both 2 and false. An undefined one is left out, so
          // the robot isn't told something it never said. The switch, in turn, sends its own key
          // alone.
          write('distance', {
            finishTaskDistanceToGoal: metres,
            ...(keepSuckingInReturning !== undefined && { keepSuckingInReturning }),
          });
        }}
        onClose={() => setPicking(false)}
      />
    </>
  );
});
