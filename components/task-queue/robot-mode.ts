/*
 * Supplies the queue editor with what differs when the phone talks to a robot directly: local
 * stores, the robot's own requests and the spelling of its stored jobs. In `useFinish`,
 * `findTasks` and `getTask` work as a pair: the first gives the ids of one name, the second the
 * records to compare.
 */
import type { TaskRecord } from '@/api/task';
import { getMaps, getPlans } from '@/api-locale/map';
import { Realtime_WS } from '@/api-locale/realtime';
import { getRobotParam, ROBOT_MODULE_TYPES } from '@/api-locale/robot';
import { getAllTasks, getTaskDetail, saveTask } from '@/api-locale/task';
import { useModeOptions } from '@/components/clean-mode/gears';
import { mapImageUri } from '@/components/map-scene/map-image';
import { robotMaps } from '@/components/map-scene/map-sources';
import { dataOf, listOf } from '@/components/page/answers';
import { robotStart } from '@/components/task-start/start';
import { recordsOf, wordsOf } from '@/lib/values';
import { useFeatureFlag, useLocaleRobotStore } from '@/stores/locale';
import { useTaskQueueDraftStore } from '@/stores/locale/task-queue-draft';
import type { QueueMode } from './mode';
import { buildTaskQueueSavePayload, robotJobs } from './queue-jobs';
import { robotQueueScene } from './scene-modes';

/** The robot on whose own network the phone is. */
export const robotQueue: QueueMode = {
  list: '/pages-locale/task-manage',
  drafts: useTaskQueueDraftStore,
  scene: robotQueueScene,
  spelling: robotJobs,
  choosesFirst: false,
  countsJobs: false,
  translatesNames: true,

  // Calls hooks, so it must be called like one: on every render, never behind a condition.
  useRobot: () => ({
    mapId: useLocaleRobotStore(({ baseInfo }) => baseInfo.robotMapId),
    mapName: useLocaleRobotStore(({ baseInfo }) => baseInfo.robotMapName),
    modeOptions: useModeOptions(
      useLocaleRobotStore(({ baseInfo }) => baseInfo.robotModel),
      useFeatureFlag('DUST_MOP_VACUUM_PARAMS_SUPPORT'),
    ),
  }),
  onReconnect: (listener) => Realtime_WS.on('open', listener),

  getTask: (taskId) => getTaskDetail({ taskId }),
  async findTasks(name) {
    // Some robots hold the list in a record.
    const answer = await dataOf<TaskRecord[] | { tasks?: TaskRecord[] }>(getAllTasks());
    const tasks = recordsOf(Array.isArray(answer) ? answer : answer?.tasks);
    // Several tasks may share a name, so every match is returned and `findAdded` tells them apart
    // by times and plans. One without an id is dropped, as it could not be fetched.
    return tasks.flatMap(({ taskCode, taskId }) =>
      taskId && wordsOf(taskCode) === name ? [taskId] : [],
    );
  },
  async getMaps() {
    const maps = await listOf(getMaps());
    // The picture's version is the last update or, if that is blank, the version number: a 0 still
    // counts as '0', and '' remains only when both are absent.
    return maps.map(({ mapId, mapName, floorNum, mapUrl, lastUpdated, version }) => ({
      id: mapId,
      name: mapName,
      floor: floorNum,
      picture: mapImageUri(
        { address: mapUrl, version: wordsOf(lastUpdated).trim() || String(version ?? '') },
        robotMaps.baseAddress(),
      ),
    }));
  },
  getSpeed: () => getRobotParam({ moduleType: ROBOT_MODULE_TYPES.LOCAL_PLANNER }),
  getPlans: (_, mapId, signal) => getPlans({ mapId }, { signal }),

  // A new task has the id '', so its record goes out as it is; otherwise the given id replaces the
  // record's own.
  save: (task, queue, { taskId }) =>
    saveTask(buildTaskQueueSavePayload(taskId ? { ...task, taskId } : task, queue)),
  start: robotStart,
};
