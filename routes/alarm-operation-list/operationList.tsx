/*
 * Shows the shared log screen, set to the operations kind.
 */
import { LogScreen } from '@/components/alarm-operation-list/LogScreen';
import { operations } from '@/components/alarm-operation-list/log-kinds';

export default function OperationListScreen() {
  return <LogScreen kind={operations} />;
}
