/*
 * Lets the user set two battery levels and an automatic charging switch, which reach the robot in
 * different ways. The sliders only enter their value into the form of useSectionForm, and saving
 * sends both levels together. The switch is written at once and put into the form after the robot
 * has accepted it. Levels are held and sent as decimals but shown as percentages, so they are
 * converted in both directions.
 */
import { robotPort } from '@/api-locale/params';
import { CardActionRow } from '@/components/robot-settings/cards';
import {
  SectionTitle,
  SettingActionButton,
  SettingDivider,
  SettingGroup,
  SettingToggleRow,
} from '@/components/robot-settings/rows';
import { quietRobotEndings, useChanges } from '@/components/robot-settings/use-changes';
import { SettingSliderRow } from '@/components/robot-settings/ValueSlider';
import { decimalToPercent, percentToDecimal } from '@/components/robot-settings/values';
import { ROBOT_MODULE_TYPES } from '@/config/robot-states';
import type { Order } from '@/lib/order';
import { useAppTranslation } from '@/locales';
import { showAppInfoToastV2 } from '@/stores/feedback/toasts';
import { SectionState } from './SectionState';
import { type SectionProps, useSectionForm } from './use-section';

const MODULE = ROBOT_MODULE_TYPES.ROBOT_CONFIG;
const SAVED = { tone: 'info', text: 't_save_success' } as const;

/** At which levels the robot calls its battery low and full, and whether it charges by itself. */
export function BatterySection({ showTitle = true }: SectionProps) {
  const { t } = useAppTranslation();
  const { values, loading, isRead, read, readAgain, enter, put, send } = useSectionForm(MODULE, {
    endings: quietRobotEndings,
  });
  const { change, isPending } = useChanges('locale');

  // A level that converts to 0 or NaN gives way to the opening value, as 0 lies below the sliders'
  // minimum of 1. If neither level is usable, the sliders stand at 30 and 50.
  const percentOf = (key: string, opening: number) => decimalToPercent(values[key]) || opening;
  const low = percentOf('lowBatteryThreshold', 30);
  const high = percentOf('highBatteryThreshold', 50);
  const saving = isPending('save');

  const save = async () => {
    // Equal levels are refused too: 50 and 50 stops here without a request, 49 and 50 goes on.
    if (low >= high) {
      showAppInfoToastV2(t('t_advanced_setting_temperature_threshold_invalid'));
      return;
    }
    // Built from the levels on display, not from the raw values, so an opening value that the user
    // has left alone is stored as well.
    const keys = {
      lowBatteryThreshold: percentToDecimal(low),
      highBatteryThreshold: percentToDecimal(high),
    };
    await change('save', send(keys), SAVED);
  };
  const recharge = async (autoCharge: boolean) => {
    // Shadows the form's send on purpose of scope: this request carries autoCharge alone, so
    // slider values that are entered but not saved stay out of it.
    const send = (order: Order) => robotPort.write(MODULE, { autoCharge }, order);
    if (await change('autoCharge', send, SAVED, readAgain)) put({ autoCharge });
  };

  return (
    <>
      {showTitle && <SectionTitle title={t('t_battery')} />}
      <SettingGroup>
        {!isRead ? (
          <SectionState loading={loading} read={read} />
        ) : (
          <>
            <SettingSliderRow
              label={t('t_battery_alarm_threshold')}
              value={low}
              min={1}
              max={100}
              step={1}
              unit="%"
              disabled={saving}
              onChange={(percent) => enter({ lowBatteryThreshold: percentToDecimal(percent) })}
            />
            <SettingDivider />
            <SettingSliderRow
              label={t('t_battery_upper_threshold')}
              value={high}
              min={1}
              max={100}
              step={1}
              unit="%"
              disabled={saving}
              onChange={(percent) => enter({ highBatteryThreshold: percentToDecimal(percent) })}
            />
            <SettingDivider />
            <SettingToggleRow
              title={t('t_auto_recharge')}
              value={!!values.autoCharge}
              pending={isPending('autoCharge')}
              onChange={recharge}
            />
            <SettingDivider />
            <CardActionRow>
              <SettingActionButton label={t('t_save')} pending={saving} onPress={save} />
            </CardActionRow>
          </>
        )}
      </SettingGroup>
    </>
  );
}
