/*
 * Shows the shared log screen, set to the alarms kind.
 */
import { LogScreen } from '@/components/alarm-operation-list/LogScreen';
import { alarms } from '@/components/alarm-operation-list/log-kinds';

export default function AlarmListScreen() {
  return <LogScreen kind={alarms} />;
}
