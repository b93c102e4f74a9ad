/*
 * Lets the user set the top speed within the range of the robot's model. The slider shows the
 * reported speed until it is moved, and then the user's own. Saving and restoring are the same
 * write with different speeds, and readAgain brings both this page and the settings below it up to
 * what the robot holds.
 */
import { useState } from 'react';
import type { RobotParamModule } from '@/api/params';
import { dataOf } from '@/components/page/answers';
import {
  CardDivider,
  CardSliderRow,
  RestoreSaveRow,
  SettingCard,
} from '@/components/robot-settings/cards';
import { speedRange } from '@/components/robot-settings/options';
import { SettingPage } from '@/components/robot-settings/SettingPage';
import { SwipeBack } from '@/components/shell/SwipeBack';
import { ROBOT_MODULES_CONFIG } from '@/config/robot-states';
import type { Order } from '@/lib/order';
import { toSafeNumber } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { refreshPage } from './refresh';
import { useRobotActions, useRobotModule } from './use-robot-module';
import { forShownRobot } from './use-shown-robot';

/** How fast the robot may drive. */
export const SpeedScreen = forShownRobot(({ robot }) => {
  const { t } = useAppTranslation();
  const { port, load, values } = useRobotModule(robot, ROBOT_MODULES_CONFIG.LOCAL_PLANNER);
  const { isPending, busy, save } = useRobotActions(robot);
  const range = speedRange(robot.model);
  // A robot that reports no speed is shown at its model's maximum. Takes the record as an
  // argument, because readAgain has one that isn't in values.
  const speedOf = ({ trajOptMaxVel }: RobotParamModule) =>
    toSafeNumber(trajOptMaxVel ?? range.max, range.max);
  // Undefined until the user moves the slider, so a speed that is read later still shows.
  const [moved, setMoved] = useState<number>();
  const speed = moved ?? speedOf(values);

  /** Also for the settings below, where the user may be by then. */
  const readAgain = async () => {
    const held = await dataOf(port.read(ROBOT_MODULES_CONFIG.LOCAL_PLANNER));
    // Without an answer the slider stays where the user left it.
    if (!held) return;
    // Has to replace the moved speed, which would otherwise hide the one just read.
    setMoved(speedOf(held));
    refreshPage(robot.id, held);
  };
  // Sends the speed as text: 0.6 goes out as '0.6'. Restoring is no request of its own but saves
  // the model's maximum; its name tells the two buttons apart while one is pending.
  const saveSpeed = (metresASecond: number, name?: 'restore') => {
    const saved = { trajOptMaxVel: String(metresASecond) };
    const send = (order: Order) => port.write(ROBOT_MODULES_CONFIG.LOCAL_PLANNER, saved, order);
    return save(send, { saved, name, readAgain });
  };

  return (
    <>
      <SwipeBack enabled={false} />
      <SettingPage title={t('t_move_speed')} load={load}>
        <SettingCard>
          <CardSliderRow
            label={`${t('t_move_speed')}(m/s)`}
            value={speed}
            unit="m/s"
            {...range}
            disabled={busy}
            onValueChange={setMoved}
          />
          <CardDivider />
          <RestoreSaveRow
            isPending={isPending}
            onRestore={() => saveSpeed(range.max, 'restore')}
            onSave={() => saveSpeed(speed)}
          />
        </SettingCard>
      </SettingPage>
    </>
  );
});
