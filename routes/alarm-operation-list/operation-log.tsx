/*
 * Shows the shared screen of devices with logs, set to the operations kind.
 */
import { LogDevicesScreen } from '@/components/alarm-operation-list/LogDevicesScreen';
import { operations } from '@/components/alarm-operation-list/log-kinds';

export default function OperationLogScreen() {
  return <LogDevicesScreen kind={operations} />;
}
