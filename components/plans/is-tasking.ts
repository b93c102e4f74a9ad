import { cleanQueueListApi } from '@/api/clean';
import { useRobotStore } from '@/stores';
import { useTaskStatusStorage } from '@/stores/task-status-store';

/** Whether the task that the robot runs also works on this map. Rejects when there is no answer. */
export async function isTasking(mapId: string): Promise<boolean> {
  const { taskId } = useTaskStatusStorage.getState().baseInfo;
  if (!taskId) return false;
  const { code, data } = await cleanQueueListApi({
    taskid: taskId,
    // Its record is gone while it is offline; its task is not.
    id: useRobotStore.getState().lastRobot?.id ?? '',
  });
  return (
    code === 200 && Boolean(data?.some(({ mapinfo }) => String(mapinfo?.id) === String(mapId)))
  );
}
