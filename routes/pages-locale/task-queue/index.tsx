import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function TaskQueueScreen() {
  return <PlaceholderScreen title="t_queue_edit" />;
}
