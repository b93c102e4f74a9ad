import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function OperationLogScreen() {
  return <PlaceholderScreen />;
}
