/*
 * Switches between two logs of the robot with a row of tabs. The chosen tab's key picks the log
 * from `LOGS` and is also the React key of the panel, so a switch mounts a new panel that starts
 * at its first period and page, with no rows left from the other log.
 */
import { useState } from 'react';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { SwipeBack } from '@/components/shell/SwipeBack';
import { colors } from '@/components/theme/colors';
import { designTokens } from '@/components/theme/tokens';
import { SegmentedButtons } from '@/components/widgets/SegmentedButtons';
import { useAppTranslation } from '@/locales';
import { LogPanel } from './LogPanel';
import { alarms, operations } from './robot-logs';

/**
 * The order here is the order of the tabs, and the first tab's key must match the initial state
 * below.
 */
const LOGS = { alarms, operations };

/** The alarms and operations that the robot itself remembers. */
export function MessageAlertScreen() {
  const { t } = useAppTranslation();
  const [tab, setTab] = useState('alarms');
  return (
    <CommonPage backgroundColor={colors.ground}>
      <SwipeBack enabled={false} />
      <NavBar title={t('t_message_alert_title')} />
      <SegmentedButtons
        list={Object.entries(LOGS).map(([value, { title }]) => ({ value, label: t(title) }))}
        value={tab}
        onValueChange={setTab}
        style={designTokens.COLUMN_VIEW_STYLE}
      />
      <LogPanel key={tab} log={LOGS[tab as keyof typeof LOGS]} />
    </CommonPage>
  );
}
