/*
 * Shows and changes the self-cleaning values of one robot module, without a save button. Each
 * control goes through write, which sends its keys and puts them into the held values only after
 * the robot has accepted them. The distance and the suction switch go through writeBoth, which
 * adds the current value of the partner. For that reason each of the two is disabled while the
 * other is on its way: a value sent along from before that change could undo it.
 */
import { useState } from 'react';
import { robotPort } from '@/api-locale/params';
import { SUCTION_DISTANCES } from '@/components/robot-settings/options';
import type { RobotParamModule } from '@/components/robot-settings/port';
import {
  SectionTitle,
  SettingDisclosureRow,
  SettingDivider,
  SettingGroup,
  SettingToggleRow,
} from '@/components/robot-settings/rows';
import { useChanges } from '@/components/robot-settings/use-changes';
import { ChoiceSheet } from '@/components/widgets/ChoiceSheet';
import { ROBOT_MODULE_TYPES } from '@/config/robot-states';
import type { Order } from '@/lib/order';
import { numberOr } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { useFeatureFlag } from '@/stores/locale';
import { SectionState } from './SectionState';
import { type SectionProps, useSection } from './use-section';

const MODULE = ROBOT_MODULE_TYPES.APPLICATION_HANDLE;

/**
 * The label is derived from the value itself, so 0.8 reads '0.8 m', just as in the row that opens
 * the sheet.
 */
const DISTANCES = SUCTION_DISTANCES.map((value) => ({ value, label: `${value} m` }));

/** How the robot cleans itself: each change is sent at once. */
export function SelfCleaningSection({ showTitle = true }: SectionProps) {
  const { t } = useAppTranslation();
  // Hides only the first switch; the distance and the suction remain for robots without this
  // feature.
  const canCleanItself = useFeatureFlag('SELF_CLEAN_SUPPORT');
  const { values, loading, isRead, read, readAgain, put } = useSection(MODULE);
  const { change, isPending } = useChanges('locale');
  const [choosing, setChoosing] = useState(false);
  // The fallback of 0.8 is more than display: it is also sent along when the user changes only the
  // suction.
  const distance = numberOr(values.finishTaskDistanceToGoal, 0.8);
  // A missing value counts as off. Turning this off at a distance of 0.8 sends 0.8 and false,
  // because the changed key is spread last and replaces the current one.
  const keepsSucking = !!values.keepSuckingInReturning;

  // The name is what isPending is asked for, so it has to match the one used by the row that shows
  // the change.
  const write = async (name: string, keys: RobotParamModule) => {
    const send = (order: Order) => robotPort.write(MODULE, keys, order);
    const toast = { tone: 'success', text: 't_save_success' } as const;
    // A refused change leaves the held values alone, so the row goes on showing what was there
    // before.
    if (await change(name, send, toast, readAgain)) put(keys);
  };
  /** Each of these two is sent with the other one. */
  const writeBoth = (name: 'distance' | 'suction', keys: RobotParamModule) =>
    write(name, {
      finishTaskDistanceToGoal: distance,
      keepSuckingInReturning: keepsSucking,
      ...keys,
    });

  return (
    <>
      {showTitle && <SectionTitle title={t('t_self_cleaning')} />}
      <SettingGroup>
        {!isRead ? (
          <SectionState loading={loading} read={read} />
        ) : (
          <>
            {canCleanItself && (
              <>
                <SettingToggleRow
                  title={t('t_self_cleaning')}
                  value={!!values.selfClean}
                  pending={isPending('selfClean')}
                  onChange={(selfClean) => write('selfClean', { selfClean })}
                />
                <SettingDivider />
              </>
            )}
            <SettingDisclosureRow
              title={t('t_reverse_suction_in_advance')}
              value={`${distance} m`}
              pending={isPending('distance')}
              disabled={isPending('suction')}
              onPress={() => setChoosing(true)}
            />
            <SettingDivider />
            <SettingToggleRow
              title={t('t_maintain_suction_in_Returning')}
              value={keepsSucking}
              pending={isPending('suction')}
              disabled={isPending('distance')}
              onChange={(on) => writeBoth('suction', { keepSuckingInReturning: on })}
            />
          </>
        )}
      </SettingGroup>
      <ChoiceSheet
        visible={choosing}
        title={t('t_reverse_suction_in_advance')}
        choices={DISTANCES}
        chosen={distance}
        onChoose={(metres) => writeBoth('distance', { finishTaskDistanceToGoal: metres })}
        onClose={() => setChoosing(false)}
      />
    </>
  );
}
