/*
 * Shows, stores and deletes the one telephone gateway entry that belongs to the current robot.
 * useTelCall reads the entry into a form, the text fields enter their changes into that form, and
 * faultsOf judges it anew with each render. Saving and deleting both run through useChanges and
 * read the entry again after a 200 answer, so that the form holds the id under which the entry is
 * stored. That id decides whether there is anything to delete.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  delTelCallConfig,
  getTelCallConfig,
  setTelCallConfig,
  type TelCallConfig,
} from '@/api-locale/network';
import { FormItem } from '@/components/form/FormItem';
import { fieldStyles } from '@/components/form/field-styles';
import { listOf } from '@/components/page/answers';
import { CardActionRow } from '@/components/robot-settings/cards';
import {
  SectionTitle,
  SettingActionButton,
  SettingBlock,
  SettingDivider,
  SettingGroup,
  SettingTextField,
} from '@/components/robot-settings/rows';
import { robotEndings, useChanges } from '@/components/robot-settings/use-changes';
import { useRead } from '@/components/robot-settings/use-read';
import { isValidPhoneNumber, sanitizePhoneNumber } from '@/components/robot-settings/values';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import type { Order } from '@/lib/order';
import { textOf } from '@/lib/values';
import { type TextKey, useAppTranslation } from '@/locales';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';
import { useLocaleRobotStore } from '@/stores/locale';
import { SectionState } from './SectionState';
import type { SectionProps } from './use-section';

/**
 * The fields that the user types; the ids and the robot's serial number travel in the same form
 * but are never edited by hand.
 */
type Field = 'deviceSn' | 'regionCode' | 'phoneNum';

/** What is wrong with each field, if anything. */
function faultsOf({ deviceSn, regionCode, phoneNum }: Pick<TelCallConfig, Field>) {
  // A field without a fault has no key here, so save can simply count the keys.
  const faults: Partial<Record<Field, TextKey>> = {};
  // Blanks alone count as empty, which matches save: it trims this field before sending it.
  if (!deviceSn.trim()) faults.deviceSn = 't_gateway_sn_tip';
  if (!regionCode.trim()) faults.regionCode = 't_region_code_tip';
  // An empty number gets only the request to fill it in; the format is checked once there is
  // something to check.
  if (!phoneNum.trim()) faults.phoneNum = 't_phone_number_tip';
  else if (!isValidPhoneNumber(phoneNum)) faults.phoneNum = 't_phone_number_validator_tip';
  return faults;
}

/** The telephone line over which the robot calls. */
export function GatewaySection({ showTitle = true }: SectionProps) {
  const { t } = useAppTranslation();
  const { robotSn, form, isRead, isReading, enter, read, readAgain } = useTelCall();
  const { change, isPending } = useChanges('locale');
  // Either change locks the fields and both buttons, so the form can't be edited or sent a second
  // time while its entry is being stored or deleted.
  const busy = isPending('save') || isPending('delete');
  const faults = faultsOf(form);

  // Called as a plain function and not used as a component: a component type created inside the
  // render would be new each time, and React would remount the field and lose its focus while the
  // user types.
  const fieldOf = (key: Field, label: TextKey, placeholder: TextKey) => {
    const fault = faults[key];
    return (
      <SettingTextField
        label={t(label)}
        placeholder={t(placeholder)}
        value={form[key]}
        onChangeText={(text) => enter({ [key]: text })}
        editable={!busy}
        errorText={fault && t(fault)}
        keyboardType={key === 'phoneNum' ? 'phone-number' : 'name'}
      />
    );
  };

  const save = async () => {
    // The serial number comes from the store and not from a field, so the user can't mend its
    // absence in the form; it gets a message of its own.
    if (!robotSn) {
      showAppWarningToastV2(t('t_common_not_null', { val: t('t_robot_sn') }));
      return;
    }
    if (Object.keys(faults).length > 0) {
      showAppWarningToastV2(t('t_advanced_setting_gateway_form_invalid'));
      return;
    }
    // The spread brings configId and robotId along, and the keys after it win over the form's own.
    // The form keeps the text as typed, so ' 86 ' stays in the field until the next read while
    // '86' is sent.
    const config = {
      ...form,
      robotSn,
      deviceSn: form.deviceSn.trim(),
      regionCode: form.regionCode.trim(),
      phoneNum: sanitizePhoneNumber(form.phoneNum),
    };
    const send = async (order: Order) => {
      const answer = await setTelCallConfig(config, order);
      // Awaited before the answer is handed on, so change() learns of the success only after the
      // form has been read again, with the id that a later save or delete needs.
      if (answer.code === 200) await read();
      return answer;
    };
    /** A second save needs the id of what the first has stored; what was typed stays. */
    const readAgain = async () => {
      await read();
      enter({ deviceSn: form.deviceSn, regionCode: form.regionCode, phoneNum: form.phoneNum });
    };
    await change('save', send, { tone: 'success', text: 't_save_success' }, readAgain);
  };
  const remove = async () => {
    // Taken before the question is asked, so the entry that was on display when the button was
    // pressed is the one deleted, even if another has been read meanwhile.
    const { configId, robotId } = form;
    const question = { title: 't_tip', message: 't_del_telephone_gateway_tip' };
    if (!(await confirmAppAlert(question))) return;
    const send = async (order: Order) => {
      const answer = await delTelCallConfig({ configId, robotId }, order);
      if (answer.code === 200) {
        // Emptied before the read: should that read fail, the form must not go on showing an entry
        // that is gone. The empty configId also disables the delete button.
        enter({ configId: '', deviceSn: '', regionCode: '', phoneNum: '' });
        await read();
      }
      return answer;
    };
    await change('delete', send, { tone: 'success', text: 't_delete_success' }, readAgain);
  };

  return (
    <>
      {showTitle && <SectionTitle title={t('t_telephone_gateway')} />}
      <SettingGroup>
        {!isRead ? (
          <SectionState loading={isReading || isRead === undefined} read={read} />
        ) : (
          <>
            <SettingBlock description={t('t_base_info')}>
              <FormItem label={t('t_robot_sn')}>
                <View style={[fieldStyles.row, fieldStyles.box]}>
                  <ThemedText isFramed style={styles.serial}>
                    {robotSn}
                  </ThemedText>
                </View>
              </FormItem>
              {fieldOf('deviceSn', 't_gateway_sn', 't_gateway_sn_tip')}
              {fieldOf('regionCode', 't_region_code', 't_region_code_tip')}
              {fieldOf('phoneNum', 't_phone_number', 't_phone_number_tip')}
            </SettingBlock>
            <SettingDivider />
            <CardActionRow>
              <SettingActionButton
                danger
                ghost
                label={t('t_delete')}
                disabled={!form.configId || busy}
                pending={isPending('delete')}
                onPress={remove}
              />
              <SettingActionButton
                label={t('t_save_config')}
                disabled={busy}
                pending={isPending('save')}
                onPress={save}
              />
            </CardActionRow>
          </>
        )}
      </SettingGroup>
    </>
  );
}

/**
 * The form before the first answer. The empty configId keeps deletion disabled until an entry with
 * an id has been read.
 */
const NONE = { configId: '', deviceSn: '', regionCode: '', phoneNum: '' };

/** What the robot holds; read again when the robot tells another id or serial number. */
function useTelCall() {
  const robotId = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotId);
  const robotSn = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotBatch);
  const {
    data: form,
    isRead,
    isReading,
    read,
    readAgain,
    put: enter,
  } = useRead(
    { ...NONE, robotId, robotSn },
    async () => {
      // Only the first entry of the list is used. With an empty list the default object keeps the
      // lines below from failing on undefined, and robotId then comes from the store.
      const [entry = {}] = await listOf(getTelCallConfig({ telCallType: 0 }));
      return {
        configId: textOf(entry.configId),
        deviceSn: textOf(entry.deviceSn),
        regionCode: textOf(entry.regionCode),
        phoneNum: textOf(entry.phoneNum),
        robotId: textOf(entry.robotId) || robotId,
        robotSn,
      };
    },
    robotEndings,
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: for each robot
  useEffect(() => {
    // Runs on mount and whenever either value changes; if both change in one render, there is a
    // single read. The values must stay in the dependencies, or the form would keep the entry of
    // the previous robot.
    read();
  }, [robotId, robotSn]);

  return { robotSn, form, isRead, isReading, enter, read, readAgain };
}

const styles = StyleSheet.create({
  serial: { flex: 1, color: designTokens.TEXT_COLOR_SECONDARY },
});
