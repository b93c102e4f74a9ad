import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function TaskManageScreen() {
  return <PlaceholderScreen title="t_task_manage" />;
}
