/*
 * Draws the robot's settings menu from a table: each inner array becomes a group, and each entry a
 * row that leads to its page. The robot's model and name come from the local robot store, so the
 * menu is drawn anew when either changes.
 */
import { Fragment } from 'react';
import { SettingDivider, SettingGroup } from '@/components/robot-settings/rows';
import { SettingPage } from '@/components/robot-settings/SettingPage';
import { MenuRow } from '@/components/widgets/ListRow';
import { getRobotType } from '@/config/robots/models';
import { useAppTranslation } from '@/locales';
import { useLocaleRobotStore } from '@/stores/locale';

/** All that can be looked up and set on the robot itself. */
export function SettingScreen() {
  const { t } = useAppTranslation();
  /** Null for one that this app doesn't know: the check would turn on other parts than it names. */
  const model = useLocaleRobotStore(({ productCode }) => getRobotType(productCode));
  // May be empty; the row for device info then shows "--".
  const name = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotName);

  // A null model spreads an empty array, so the first group has three rows instead of four. That
  // branch needs its own `as const`, because the outer one doesn't reach into a conditional
  // expression. Without the literal types, labels and paths would widen to plain strings.
  const groups = [
    [
      { label: 't_task_manage', icon: 'list-outline', href: '/pages-locale/task-manage' },
      { label: 't_map_manage', icon: 'map-outline', href: '/pages-locale/map-manage' },
      { label: 't_clean_record', icon: 'time-outline', href: '/pages-locale/clean-report' },
      ...(model
        ? ([
            {
              label: 't_device_check',
              icon: 'link-outline',
              href: `/pages-locale/device-check/${model}`,
              note: model,
            },
          ] as const)
        : []),
    ],
    [
      { label: 't_tap_position', icon: 'options-outline', href: '/pages-locale/clean-level' },
      {
        label: 't_advanced_setting',
        icon: 'settings-outline',
        href: '/pages-locale/advanced-setting',
      },
      { label: 't_system_set', icon: 'hardware-chip-outline', href: '/pages-locale/system-set' },
      {
        label: 't_language_setting',
        icon: 'language-outline',
        href: '/pages-locale/language-setting',
      },
    ],
    [
      {
        label: 't_device_info',
        icon: 'information-circle-outline',
        href: '/pages-locale/device-info',
        note: name || '--',
      },
    ],
  ] as const;

  // The first label of a group is its key, so no group may be empty and no two may begin alike.
  // Dividers stand only between rows: four rows get three.
  return (
    <SettingPage title={t('t_device_settings')}>
      {groups.map((rows) => (
        <SettingGroup key={rows[0].label}>
          {rows.map(({ label, ...row }, index) => (
            <Fragment key={label}>
              {index > 0 && <SettingDivider />}
              <MenuRow label={t(label)} {...row} />
            </Fragment>
          ))}
        </SettingGroup>
      ))}
    </SettingPage>
  );
}
