/*
 * Shows the shared screen of devices with logs, set to the alarms kind.
 */
import { LogDevicesScreen } from '@/components/alarm-operation-list/LogDevicesScreen';
import { alarms } from '@/components/alarm-operation-list/log-kinds';

export default function AbnormityWarningScreen() {
  return <LogDevicesScreen kind={alarms} />;
}
