/*
 * Reads, edits and saves the mobile access point of one of two hardware parts. `useApn` holds the
 * chosen part and its form: choosing a part starts a read through the `HARDWARE` table, and typing
 * changes only the held form. Saving checks the texts, sends the form through the same table and,
 * on success, reads it back. The form can be saved only once the part on show has been read.
 */
import { useEffect, useState } from 'react';
import {
  type ApnConf,
  get5GApnConf,
  getApnAuthType,
  getApnConf,
  save5GApnConf,
  saveApnConf,
} from '@/api-locale/network';
import { dataOf } from '@/components/page/answers';
import { CardActionRow } from '@/components/robot-settings/cards';
import {
  SectionTitle,
  SettingActionButton,
  SettingBlock,
  SettingDivider,
  SettingGroup,
  SettingLoadingView,
  SettingTextField,
} from '@/components/robot-settings/rows';
import { quietRobotEndings, useChanges } from '@/components/robot-settings/use-changes';
import { useRead } from '@/components/robot-settings/use-read';
import { ThemedText } from '@/components/theme/ThemedText';
import { ChoiceField } from '@/components/widgets/ChoiceField';
import type { Choice } from '@/components/widgets/ChoiceSheet';
import { getRobotConfigManage } from '@/config/robots/models';
import { logFailure } from '@/lib/log';
import type { Order } from '@/lib/order';
import { wordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { showAppInfoToastV2 } from '@/stores/feedback/toasts';
import { SectionState } from './SectionState';
import type { SectionProps } from './use-section';

type HardwareType = 'router' | '5gModule';

/**
 * Label, read and save of a part stand together, so a form is saved to the same kind of hardware
 * that it was read from.
 */
const HARDWARE = {
  router: { label: 't_router', read: getApnConf, save: saveApnConf },
  '5gModule': { label: 't_5g_module', read: get5GApnConf, save: save5GApnConf },
} as const;

const OFF_OR_ON = [
  { label: 't_device_check_released', value: 0 },
  { label: 't_device_check_pressed', value: 1 },
];

const AUTH_TYPES: Choice<number>[] = [
  { label: '-', value: 0 },
  { label: 'PAP', value: 1 },
  { label: 'CHAP', value: 2 },
];

/**
 * The order counts twice: the fields are drawn in it, and the check before saving names the first
 * blank one.
 */
const TEXTS = [
  { key: 'apnName', label: 't_apn_name' },
  { key: 'apnUsername', label: 't_user_name' },
  { key: 'apnPassword', label: 't_pwd_blank' },
] as const;

/** The parts of the robot that reach a mobile network. */
export function fittedHardware(): HardwareType[] {
  // Without a known model there are no capabilities and the list is empty. With both parts fitted
  // the router comes first, so it is the one chosen at the start.
  const capabilities = getRobotConfigManage()?.getCapabilities();
  return [
    ...(capabilities?.hasZhongyiRouter ? (['router'] as const) : []),
    ...(capabilities?.hasCellularModule ? (['5gModule'] as const) : []),
  ];
}

/**
 * A type that is not a number becomes null, not 0, since 0 is a type of its own in `AUTH_TYPES`.
 * Null means that nothing was chosen, and the first listed type then shows.
 */
const formOf = (conf: ApnConf = {}) => ({
  apnEnabled: conf.apnEnabled ? 1 : 0,
  apnName: wordsOf(conf.apnName),
  apnUsername: wordsOf(conf.apnUsername),
  apnPassword: wordsOf(conf.apnPassword),
  apnAuthType: typeof conf.apnAuthType === 'number' ? conf.apnAuthType : null,
});

/** The access point of the robot's mobile network. */
export function ApnSection({ showTitle = true }: SectionProps) {
  const { t } = useAppTranslation();
  // React calls the function on the first render only, so the list stays the same for as long as
  // the section is mounted.
  const [fitted] = useState(fittedHardware);
  const { hardware, form, isLoading, isRead, authTypes, enter, choose, read } = useApn(fitted);
  const { change, isPending } = useChanges('locale', quietRobotEndings);
  /** The first type counts until another one is chosen. */
  const apnAuthType = form.apnAuthType ?? authTypes[0]?.value;

  const save = async () => {
    // Texts are required only while the access point is on. Blanks alone count as missing, but the
    // trimming serves this check only: the text is sent as typed.
    const missing = form.apnEnabled ? TEXTS.find(({ key }) => !form[key].trim()) : undefined;
    if (missing) {
      showAppInfoToastV2(t('t_please_input') + t(missing.label));
      return;
    }
    // The form's 0 or 1 becomes a boolean. When on, the type on show is sent: with null held and
    // `AUTH_TYPES` in use, that is 0. When off, the held fields go along unchecked, and the type
    // may still be null.
    const conf = form.apnEnabled
      ? { ...form, apnEnabled: true, apnAuthType }
      : { ...form, apnEnabled: false };
    const send = (order: Order) => HARDWARE[hardware].save(conf, order);
    const isSaved = await change('save', send, { tone: 'info', text: 't_save_success' });
    // After a failed save nothing is read, as the answer would replace what the user has typed.
    if (isSaved) await read();
  };

  const isSaving = isPending('save');
  // Offered only where there is a choice. It is drawn in the form and also beside a failed read,
  // so that the user can still switch to the other part.
  const hardwareField = fitted.length > 1 && (
    <ChoiceField
      label={t('t_hardware_type')}
      choices={fitted.map((value) => ({ value, label: HARDWARE[value].label }))}
      chosen={hardware}
      disabled={isSaving}
      onChoose={choose}
    />
  );

  return (
    <>
      {showTitle && <SectionTitle title={t('t_apn_settings')} />}
      <SettingGroup>
        {isLoading ? (
          <SettingLoadingView text={t('t_apn_settings')} />
        ) : fitted.length > 0 && !isRead ? (
          <>
            {hardwareField && <SettingBlock>{hardwareField}</SettingBlock>}
            <SectionState loading={false} read={read} />
          </>
        ) : (
          <>
            <SettingBlock>
              {fitted.length === 0 ? (
                <ThemedText>{t('t_advanced_setting_apn_no_supported_hardware')}</ThemedText>
              ) : (
                <ChoiceField
                  label={t('t_apn')}
                  choices={OFF_OR_ON}
                  chosen={form.apnEnabled}
                  disabled={isSaving}
                  onChoose={(apnEnabled) => enter({ apnEnabled })}
                />
              )}
              {form.apnEnabled === 1 && (
                <>
                  {hardwareField}
                  {TEXTS.map(({ key, label }) => (
                    <SettingTextField
                      key={key}
                      label={t(label)}
                      placeholder={t(label)}
                      value={form[key]}
                      onChangeText={(text) => enter({ [key]: text })}
                      editable={!isSaving}
                      keyboardType={key === 'apnPassword' ? 'foreign-password' : 'name'}
                      secureTextEntry={key === 'apnPassword'}
                    />
                  ))}
                  <ChoiceField
                    label={t('t_apn_authentication')}
                    choices={authTypes}
                    chosen={apnAuthType}
                    disabled={isSaving}
                    onChoose={(apnAuthType) => enter({ apnAuthType })}
                  />
                </>
              )}
            </SettingBlock>
            <SettingDivider />
            <CardActionRow>
              <SettingActionButton
                label={t('t_save')}
                disabled={!isRead}
                pending={isSaving}
                onPress={save}
              />
            </CardActionRow>
          </>
        )}
      </SettingGroup>
    </>
  );
}

/** What one of these parts holds. */
function useApn(fitted: HardwareType[]) {
  // Each choice is one of its own, also of the same part.
  const [chosen, choose] = useState({ hardware: fitted[0] ?? 'router' });
  const { hardware } = chosen;
  const [authTypes, setAuthTypes] = useState(AUTH_TYPES);
  // `of` records which part the form belongs to. After a switch the form of the previous part may
  // still be held, and this tells the two apart.
  const { data, isRead, isReading, read, put } = useRead(
    { of: hardware, form: formOf() },
    async () => {
      const conf = await dataOf(HARDWARE[hardware].read());
      return { of: hardware, form: formOf(conf ?? undefined) };
    },
    quietRobotEndings,
  );
  const isFitted = fitted.length > 0;

  useEffect(() => {
    // With nothing fitted neither effect sends a request.
    if (!isFitted) return;
    dataOf(getApnAuthType())
      .then((table) => {
        // Values that are not numbers are dropped: { PAP: 1, CHAP: '2' } gives the single choice
        // PAP with 1.
        const types = Object.entries(table ?? {}).flatMap(([label, value]) =>
          typeof value === 'number' ? [{ label, value }] : [],
        );
        // An empty table, like a failed request, leaves the built-in types in place.
        if (types.length > 0) setAuthTypes(types);
      })
      .catch((error) => logFailure('[ApnSection] no authentication types:', error));
  }, [isFitted]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: for each choice
  useEffect(() => {
    if (isFitted) read();
  }, [chosen]);

  // `isFitted` has to guard the loading state: without hardware no read starts, `isRead` stays
  // undefined, and the section would show as loading forever.
  return {
    hardware,
    form: data.form,
    isLoading: isFitted && (isReading || isRead === undefined),
    /** Of the part that shows. */
    isRead: isRead && data.of === hardware,
    authTypes,
    // New fields are laid over the held form, so switching the access point off and on again keeps
    // the name and password already typed.
    enter: (fields: Partial<typeof data.form>) => put({ form: { ...data.form, ...fields } }),
    // The new object is what makes the effect above run, so choosing the same part again reads it
    // again.
    choose: (hardware: HardwareType) => choose({ hardware }),
    read,
  };
}
