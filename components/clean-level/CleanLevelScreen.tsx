/*
 * Lists the task modes that can be tuned on this robot and opens a sheet for the one pressed. The
 * list is worked out on each render from the robot's model, its serial number and two abilities.
 * The chosen mode is the only state: setting it mounts the sheet over the page, and clearing it
 * takes the sheet away.
 */
import { Fragment, useState } from 'react';
import { cleanModeDrawing } from '@/components/clean-mode/clean-mode-drawings';
import { SettingDivider, SettingGroup } from '@/components/robot-settings/rows';
import { SettingPage } from '@/components/robot-settings/SettingPage';
import { colors } from '@/components/theme/colors';
import { ValueRow } from '@/components/widgets/ListRow';
import { getRobotConfigManageByRobotType, ROBOT_TYPES } from '@/config/robots/models';
import { useAppTranslation } from '@/locales';
import { dismissAppToastV2ByChannel } from '@/stores/feedback/toasts';
import { useFeatureFlag, useLocaleRobotStore } from '@/stores/locale';
import { CleanLevelModeSheet } from './CleanLevelModeSheet';
import { type CleanLevelMode, cleanLevelModes } from './clean-levels';

/** Leads to the gears of each task mode that the robot has. */
export function CleanLevelScreen() {
  const { t } = useAppTranslation();
  // Model and serial number are selected one by one, so other changes in baseInfo don't alter what
  // is selected here.
  const model = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotModel);
  const robotBatch = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotBatch);
  const dustMopVacuumParamsSupport = useFeatureFlag('DUST_MOP_VACUUM_PARAMS_SUPPORT');
  const [chosen, setChosen] = useState<CleanLevelMode>();
  // The side brush is looked up for the Q7 whatever the robot is, which does no harm:
  // cleanLevelModes heeds it only when the model is a Q7. A missing configuration counts as no
  // side brush.
  const modes = cleanLevelModes({
    model,
    robotBatch,
    dustMopVacuumParamsSupport,
    hasBrushSide: !!getRobotConfigManageByRobotType(ROBOT_TYPES.Q7)?.shouldShow('hasBrushSide'),
  });

  // Unmounting the sheet discards its tab and its unsaved moves, so the next opening starts from
  // what the robot holds. The message goes too, so that it doesn't outlast the sheet it came from.
  const close = () => {
    setChosen(undefined);
    dismissAppToastV2ByChannel('default');
  };

  return (
    <>
      <SettingPage title={t('t_tap_position')}>
        <SettingGroup>
          {modes.map((mode, index) => {
            // Capitalised because JSX takes a lower-case name for a built-in element.
            const Drawing = cleanModeDrawing(mode.modeType, mode.icon);
            return (
              <Fragment key={mode.title}>
                {index > 0 && <SettingDivider />}
                <ValueRow
                  icon={<Drawing width={36} height={36} color={colors.tint} />}
                  label={t(mode.title)}
                  onPress={() => setChosen(mode)}
                />
              </Fragment>
            );
          })}
        </SettingGroup>
      </SettingPage>
      {chosen && <CleanLevelModeSheet mode={chosen} onClose={close} />}
    </>
  );
}
