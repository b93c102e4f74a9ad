/*
 * Fills in `QueueMode` with calls to the fleet server. `useRobot` collects the robot's data while
 * a component renders, and the other methods get that robot handed back, mostly for its `robotId`.
 * That id is optional in `QueueRobot`, so calls that need a text give it a default.
 */
import { getCleanListApi } from '@/api/clean';
import { getPlannerConfigApi } from '@/api/device';
import { getAvailableMapsApi, getPlanListApi } from '@/api/map';
import { Realtime_WS } from '@/api/realtime';
import { addTaskApi, getTaskById, saveTask } from '@/api/task';
import { useModeOptions } from '@/components/clean-mode/gears';
import { listOf } from '@/components/page/answers';
import { useFirstRobotId } from '@/components/shell/use-first-robot-id';
import { cloudStart } from '@/components/task-start/start';
import { wordsOf } from '@/lib/values';
import { useRobotStore } from '@/stores';
import { useRobotFeature, useRobotModel } from '@/stores/robot-store';
import { useTaskQueueDraftStore } from '@/stores/task-queue-draft';
import type { QueueMode } from './mode';
import { buildTaskQueueSaveRequest, cloudJobs } from './queue-jobs';
import { cloudQueueScene } from './scene-modes';

/** Over the fleet server. */
export const cloudQueue: QueueMode = {
  list: '/task-manage',
  drafts: useTaskQueueDraftStore,
  scene: cloudQueueScene,
  spelling: cloudJobs,
  choosesFirst: true,
  countsJobs: true,
  translatesNames: false,

  // Each field comes from a hook, so this may be called only where hooks may, and always in the
  // same order.
  useRobot: () => ({
    robotId: useFirstRobotId(),
    mapId: useRobotStore(({ robotMapId }) => wordsOf(robotMapId)),
    mapName: useRobotStore(({ robotMapName }) => robotMapName),
    modeOptions: useModeOptions(useRobotModel(), useRobotFeature('dustMopVacuumParamsSupport')),
  }),
  onReconnect: (listener) => Realtime_WS.on('open', listener),

  getTask: (taskId) => getTaskById({ taskId }),
  // The request does not carry the name: tasks are compared here, by exact match after `wordsOf`.
  // Several tasks can share a name, hence a list of ids.
  async findTasks(name, { robotId = '' }) {
    const tasks = await listOf(getCleanListApi({ id: robotId, page: 1, pageSize: 2, type: 0 }));
    return tasks.filter((task) => wordsOf(task.name) === name).map(({ id }) => id);
  },
  getMaps: ({ robotId = '' }) => listOf(getAvailableMapsApi({ robotId })),
  getSpeed: ({ robotId = '' }) => getPlannerConfigApi(robotId),
  // Takes no abort signal, so aborting does not end this request.
  getPlans: ({ robotId = '' }, id) => getPlanListApi({ robotId, id }),

  // An empty `taskId` means a new task, which is added; any other id saves over the task that has
  // it.
  save(task, queue, { taskId, robot: { robotId = '' } }) {
    const body = buildTaskQueueSaveRequest(task, queue, { taskId, robotId });
    return taskId ? saveTask(body) : addTaskApi(body);
  },
  start: ({ robotId }) => cloudStart(robotId),
};
