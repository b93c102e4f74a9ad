/*
 * Opens the shared task queue in robot mode, passed as a prop.
 */
import { robotQueue } from '@/components/task-queue/robot-mode';
import { TaskQueueScreen } from '@/components/task-queue/TaskQueueScreen';

export default function RobotTaskQueue() {
  return <TaskQueueScreen mode={robotQueue} />;
}
