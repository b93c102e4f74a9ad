import { Stack } from 'expo-router';
import { useState } from 'react';
import {
  CardDivider,
  CardSliderRow,
  RestoreSaveRow,
  SettingCard,
} from '@/components/robot-settings/cards';
import { speedRange } from '@/components/robot-settings/options';
import { SettingPage } from '@/components/robot-settings/SettingPage';
import { ROBOT_MODULES_CONFIG } from '@/config/robot-states';
import { toSafeNumber } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { useRobotActions, useRobotModule } from './use-robot-module';
import { forShownRobot } from './use-shown-robot';

/** How fast the robot may drive. */
export const SpeedScreen = forShownRobot(({ robot }) => {
  const { t } = useAppTranslation();
  const { port, load, values } = useRobotModule(robot, ROBOT_MODULES_CONFIG.LOCAL_PLANNER);
  const { isPending, save } = useRobotActions(robot);
  const range = speedRange(robot.model);
  const [moved, setMoved] = useState<number>();
  const speed = moved ?? toSafeNumber(values.trajOptMaxVel ?? range.max, range.max);

  const saveSpeed = (metresASecond: number, name?: 'restore') => {
    const keys = { trajOptMaxVel: String(metresASecond) };
    return save(() => port.write(ROBOT_MODULES_CONFIG.LOCAL_PLANNER, keys), keys, name);
  };

  return (
    <>
      <Stack.Screen options={{ gestureEnabled: false }} />
      <SettingPage title={t('t_move_speed')} load={load}>
        <SettingCard>
          <CardSliderRow
            label={`${t('t_move_speed')}(m/s)`}
            value={speed}
            unit="m/s"
            {...range}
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
