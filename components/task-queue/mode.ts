import type { TaskRecord } from '@/api/task';
import type { TaskStart } from '@/components/task-start/start';
import type { TaskModeOption } from '@/config/robot-features';
import type { ApiResponse } from '@/lib/client';
import type { PlanningDto } from '@/src/skiav1/converters/types';
import type { useTaskQueueDraftStore } from '@/stores/task-queue-draft';
import type { JobSpelling, QueueJobDraft } from './queue-jobs';
import type { QueueMap, QueueSceneMode } from './scene-modes';

export interface QueueRobot {
  /** On the fleet server alone: "" until it is known. */
  robotId?: string;
  /** The map that the robot works on, "" while it is unknown. */
  mapId: string;
  mapName: string;
  modeOptions: TaskModeOption[];
}

/** What the queue editor does not share between the fleet server and a robot itself. */
export interface QueueMode {
  /** Where the tasks are listed. */
  list: '/task-manage' | '/pages-locale/task-manage';
  /** Brings a new task from its timing editor. */
  drafts: typeof useTaskQueueDraftStore;
  scene: QueueSceneMode;
  spelling: JobSpelling;
  /** A map shows its first plan until the user selects one. */
  choosesFirst: boolean;
  /** The tab of the queue says how many jobs there are. */
  countsJobs: boolean;
  /** Names of plans and maps may be keys of texts. */
  translatesNames: boolean;
  useRobot(): QueueRobot;
  /** Calls back each time that the connection is there again. Returns its own undo. */
  onReconnect(listener: () => void): () => void;

  getTask(taskId: string): Promise<ApiResponse<TaskRecord | null>>;
  /** The ids of the robot's tasks of this name. */
  findTasks(name: string, robot: QueueRobot): Promise<string[]>;
  getMaps(robot: QueueRobot): Promise<QueueMap[]>;
  /** The robot's parameters, with its highest speed in m/s. */
  getSpeed(robot: QueueRobot): Promise<ApiResponse<{ trajOptMaxVel?: unknown } | null>>;
  getPlans(
    robot: QueueRobot,
    mapId: string,
    signal: AbortSignal,
  ): Promise<ApiResponse<PlanningDto[] | null>>;
  /** Answers with the id of a new task: the text itself, or `taskId` or `id` of a record. */
  save(
    task: TaskRecord,
    queue: QueueJobDraft[],
    of: { taskId: string; robot: QueueRobot },
  ): Promise<ApiResponse<unknown>>;
  start(robot: QueueRobot): TaskStart;
}
