import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function OperationListScreen() {
  return <PlaceholderScreen title="t_operate_log" />;
}
