/*
 * Lets the user set a lower and an upper temperature, which are stored together. The sliders enter
 * their values into the form of useSectionForm, and nothing reaches the robot until the user saves
 * or restores. Saving sends the two values on display, while restoring asks first and then sends
 * the fixed pair in DELIVERED, whatever the form holds.
 */
import { RestoreSaveRow } from '@/components/robot-settings/cards';
import { SectionTitle, SettingDivider, SettingGroup } from '@/components/robot-settings/rows';
import { useChanges } from '@/components/robot-settings/use-changes';
import { SettingSliderRow } from '@/components/robot-settings/ValueSlider';
import { clampNumber } from '@/components/robot-settings/values';
import { ROBOT_MODULE_TYPES } from '@/config/robot-states';
import { numberOr } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { SectionState } from './SectionState';
import { type SectionProps, useSectionForm } from './use-section';

const MODULE = ROBOT_MODULE_TYPES.TEMPERATURE_CONFIG;

/**
 * Serves twice: as the fallback for a value that the robot doesn't give, and as what restoring
 * sends. Both numbers must lie within the slider ranges below.
 */
const DELIVERED = { lowTemperatureThreshold: 50, highTemperatureThreshold: 70 };

/** Between which temperatures the robot works. */
export function TemperatureSection({ showTitle = true }: SectionProps) {
  const { t } = useAppTranslation();
  const { values, loading, isRead, read, readAnew, enter, send } = useSectionForm(MODULE);
  const { change, isPending } = useChanges('locale');

  const { lowTemperatureThreshold, highTemperatureThreshold } = DELIVERED;
  // The bounds repeat those of the slider. A held 38 is shown as 40, and saving then sends 40.
  const low = clampNumber(
    numberOr(values.lowTemperatureThreshold, lowTemperatureThreshold),
    40,
    50,
  );
  // The ranges don't overlap: low ends at 50 and high starts at 60, so low is below high without a
  // check in save. Widening either range would call for one.
  const high = clampNumber(
    numberOr(values.highTemperatureThreshold, highTemperatureThreshold),
    60,
    100,
  );
  // Locks the sliders during both changes, so the values on display can't move away from those
  // being sent.
  const busy = isPending('save') || isPending('restore');

  const save = () => {
    const keys = { lowTemperatureThreshold: low, highTemperatureThreshold: high };
    return change('save', send(keys), {
      tone: 'success',
      text: 't_save_success',
    });
  };
  const restore = async () => {
    const question = { title: 't_tip', message: 't_restore_default_setting' };
    // Declining ends here, with the form and the robot unchanged.
    if (!(await confirmAppAlert(question))) return;
    const toast = { tone: 'success', text: 't_reset_success' } as const;
    // Sends the constant and not the form, so values entered but not saved have no part in it. The
    // form is to be read anew rather than keep them.
    await change('restore', send(DELIVERED), toast, readAnew);
  };

  return (
    <>
      {showTitle && <SectionTitle title={t('t_temperature_set')} />}
      <SettingGroup>
        {!isRead ? (
          <SectionState loading={loading} read={read} />
        ) : (
          <>
            <SettingSliderRow
              label={t('t_low_temperature_safety_threshold')}
              value={low}
              min={40}
              max={50}
              step={1}
              unit="°C"
              disabled={busy}
              onChange={(degrees) => enter({ lowTemperatureThreshold: degrees })}
            />
            <SettingDivider />
            <SettingSliderRow
              label={t('t_high_temperature_protection_threshold')}
              value={high}
              min={60}
              max={100}
              step={1}
              unit="°C"
              disabled={busy}
              onChange={(degrees) => enter({ highTemperatureThreshold: degrees })}
            />
            <SettingDivider />
            <RestoreSaveRow isPending={isPending} onRestore={restore} onSave={save} />
          </>
        )}
      </SettingGroup>
    </>
  );
}
