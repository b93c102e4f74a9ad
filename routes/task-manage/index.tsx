import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function TaskManagementScreen() {
  return <PlaceholderScreen title="t_task_manage" />;
}
