/*
 * Opens the shared task queue in cloud mode, passed as a prop.
 */
import { cloudQueue } from '@/components/task-queue/cloud-mode';
import { TaskQueueScreen } from '@/components/task-queue/TaskQueueScreen';

export default function CloudTaskQueue() {
  return <TaskQueueScreen mode={cloudQueue} />;
}
