/*
 * Lists links to the gear pages and opens the pressed one through the hand-over hook. Which links
 * appear depends only on the shown robot's model.
 */
import type { Href } from 'expo-router';
import { Fragment } from 'react';
import { CardDisclosureRow, CardDivider, SettingCard } from '@/components/robot-settings/cards';
import { SettingPage } from '@/components/robot-settings/SettingPage';
import { useHandOver } from '@/components/shell/use-hand-over';
import { type TextKey, useAppTranslation } from '@/locales';
import { useShownRobot } from './use-shown-robot';

/**
 * The address carries the type of the gears in its query, so a label has to be kept in step with
 * both the path and the type.
 */
interface GearPageLink {
  label: TextKey;
  href: Href;
}

const PAGES: readonly GearPageLink[] = [
  { label: 't_wash_floor_level', href: '/highSetting-content/floorWashingGear?type=3' },
  { label: 't_suck_dust_level', href: '/highSetting-content/suctionGear?type=2' },
];
const DUST_MOP: GearPageLink = {
  label: 't_dust_wiping',
  href: '/highSetting-content/dustPushGear?type=4',
};

/** Leads to the gears of each task mode that the robot has. */
export function CleanGearSettingScreen() {
  const { t } = useAppTranslation();
  const [handOver] = useHandOver();
  const { model } = useShownRobot();
  // Two rows for 'R9Arov', three for another model, with dust wiping last. A model that is not
  // known also gets three.
  const pages = model === 'R9Arov' ? PAGES : [...PAGES, DUST_MOP];
  return (
    <SettingPage title={t('t_clean_gear_setting')}>
      <SettingCard>
        {pages.map(({ label, href }, index) => (
          <Fragment key={label}>
            {index > 0 && <CardDivider />}
            <CardDisclosureRow label={t(label)} onPress={() => handOver(href)} />
          </Fragment>
        ))}
      </SettingCard>
    </SettingPage>
  );
}
