/*
 * Shows a menu of settings in groups and opens the chosen item's section in one window over it.
 * Which item is open is a single state: a press on a row sets it, so does the `section` parameter
 * of the route, and closing the window clears it. The section is drawn without its own title
 * because the window already carries one.
 */
import { useLocalSearchParams } from 'expo-router';
import { Fragment, useState } from 'react';
import { SettingDivider, SettingGroup } from '@/components/robot-settings/rows';
import { SettingPage, SettingWindow } from '@/components/robot-settings/SettingPage';
import { ValueRow } from '@/components/widgets/ListRow';
import { normalizeRouteParam } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { dismissAppToastV2ByChannel } from '@/stores/feedback/toasts';
import { useLocaleRobotStore } from '@/stores/locale';
import { ADVANCED_SETTING_GROUPS, type AdvancedSettingItem } from './sections';

/** What concerns the robot's hardware and its networks; each part opens over the menu. */
export function AdvancedSettingScreen() {
  const { t } = useAppTranslation();
  const section = normalizeRouteParam(useLocalSearchParams().section);
  const featureFlag = useLocaleRobotStore(({ realtime }) => realtime.featureFlag);
  const [open, setOpen] = useState<AdvancedSettingItem>();

  // The address opens a section again once the robot tells other features, but over no other one.
  const [applied, setApplied] = useState<{ section: string; featureFlag: unknown }>();
  // Runs while rendering, not in an effect. Setting state here makes React render again at once,
  // and the pair stored first makes the condition false on that pass, which ends the repetition.
  if (applied?.section !== section || applied.featureFlag !== featureFlag) {
    setApplied({ section, featureFlag });
    const named = ADVANCED_SETTING_GROUPS.flat().find(({ key }) => key === section);
    // A new section name replaces whatever is open, while a mere change of the flag opens the
    // named item only if the window is closed. A name that matches no item leaves the window as it
    // is.
    if (named && (applied?.section !== section || !open)) setOpen(named);
  }

  const close = () => {
    dismissAppToastV2ByChannel('default');
    setOpen(undefined);
  };

  return (
    <>
      <SettingPage title={t('t_advanced_setting')}>
        {ADVANCED_SETTING_GROUPS.map((items) => (
          <SettingGroup key={items[0]?.key}>
            {items
              .filter(({ isOffered }) => isOffered?.() ?? true)
              .map((item, index) => (
                <Fragment key={item.key}>
                  {index > 0 && <SettingDivider />}
                  <ValueRow icon={item.icon} label={t(item.title)} onPress={() => setOpen(item)} />
                </Fragment>
              ))}
          </SettingGroup>
        ))}
      </SettingPage>
      <SettingWindow
        visible={open !== undefined}
        title={t(open?.title ?? 't_advanced_setting')}
        onClose={close}
      >
        {open && <open.Section showTitle={false} />}
      </SettingWindow>
    </>
  );
}
