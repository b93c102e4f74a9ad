/*
 * Builds the check page for one robot model: it picks the model's catalogue, derives both lists of
 * rows from it, and shows one of two panels below the tabs. Only the chosen panel is mounted, so
 * changing tabs drops the state of the other, such as finished results.
 */
import { useState } from 'react';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { SwipeBack } from '@/components/shell/SwipeBack';
import { colors } from '@/components/theme/colors';
import { designTokens } from '@/components/theme/tokens';
import { SegmentedButtons } from '@/components/widgets/SegmentedButtons';
import type { RobotModel } from '@/config/robots/models';
import { useAppTranslation } from '@/locales';
import { AutoCheckPanel } from './AutoCheckPanel';
import type { DeviceCheck } from './catalogue';
import { rowsOf } from './items';
import { ManualCheckPanel } from './ManualCheckPanel';
import { q7DeviceCheck } from './q7';
import { r9ArovDeviceCheck } from './r9arov';
import { z7OziDeviceCheck } from './z7ozi';

/**
 * The record type demands an entry for each model, so a new model doesn't compile until it has a
 * check.
 */
const CHECKS: Record<RobotModel, DeviceCheck> = {
  Q7: q7DeviceCheck,
  Z7Ozi: z7OziDeviceCheck,
  R9Arov: r9ArovDeviceCheck,
};

/** The robot tests itself, or the user tries its parts one by one. */
export function DeviceCheckScreen({ robotType }: { robotType: RobotModel }) {
  const { t } = useAppTranslation();
  const [tab, setTab] = useState('auto');
  // Built once, on the first render. The automatic panel looks up results by item object, so
  // making new rows on each render would lose them; a changed robotType takes effect only with a
  // new mount.
  const [rows] = useState(() => ({
    auto: rowsOf(CHECKS[robotType].auto, robotType),
    manual: rowsOf(CHECKS[robotType].manual, robotType),
  }));
  return (
    <CommonPage backgroundColor={colors.ground}>
      <SwipeBack enabled={false} />
      <NavBar title={t('t_device_check')} />
      <SegmentedButtons
        list={[
          { value: 'auto', label: t('t_device_check_tab_auto') },
          { value: 'manual', label: t('t_device_check_tab_manual') },
        ]}
        value={tab}
        onValueChange={setTab}
        style={designTokens.COLUMN_VIEW_STYLE}
      />
      {tab === 'auto' ? (
        <AutoCheckPanel cards={rows.auto} />
      ) : (
        <ManualCheckPanel cards={rows.manual} />
      )}
    </CommonPage>
  );
}
