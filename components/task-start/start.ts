import { cleanDefaultStartApi, START_CONFIRMATION_CODES } from '@/api/clean';
import { taskactionApi } from '@/api/device';
import { planIssuedApi, taskReachableApi } from '@/api/task';
import {
  getReachable,
  quitTaskNoReturn,
  startDefaultTaskQueue,
  startPlanTask,
} from '@/api-locale/task';
import { type Addressee, addressee, command } from '@/components/robot/command';
import { robotNow } from '@/components/robot/known';
import { links } from '@/components/robot/links';
import type { RobotModel } from '@/config/robots/models';
import type { ApiResponse } from '@/lib/client';
import type { Order } from '@/lib/order';
import { useRobotStore } from '@/stores';
import { useLocaleRobotStore } from '@/stores/locale';

/** What a robot is to do now: a plan by itself, or a task with all that was settled for it. */
export type StartJob =
  | { planId: string; taskMode: number; cleanIntensity: number }
  | { taskId: string };

export interface StartOptions {
  /** The user has agreed to the way over the charging point. */
  reachChargePoint?: boolean;
  /** He has agreed to end what somebody else drives. */
  endsDrive?: boolean;
}

/**
 * How one robot is told to start. Made when a flow begins, so that all its requests name one robot:
 * `cloudStart()`, `robotStart()`.
 */
export interface TaskStart {
  to: Addressee;
  model: RobotModel;
  /** Both as the robot has reported by now. */
  isBusy(): boolean;
  isLocalised(): boolean;
  /** Asks its server for both, where that can tell them. */
  renew(): void;
  endTask(): Promise<ApiResponse>;
  /** Whether the robot can get there; the message is what the user is asked before the start. */
  reach(job: StartJob): Promise<ApiResponse>;
  /** `data` is one of `START_CONFIRMATION_CODES` until the user has agreed to that way. */
  start(job: StartJob, options: StartOptions): Promise<ApiResponse>;
}

interface Requests {
  endTask(order: Order): Promise<ApiResponse>;
  reach(job: StartJob, order: Order): Promise<ApiResponse>;
  start(job: StartJob, reachChargePoint: boolean, order: Order): Promise<ApiResponse>;
}

const startOf = (to: Addressee, requests: Requests) => ({
  to,
  isBusy() {
    const { id, hasTask } = robotNow(to.scope);
    return id === to.id && hasTask;
  },
  renew: () => void links[to.scope].renew?.(),
  endTask: () => command(to, 'stop', requests.endTask),
  reach: (job: StartJob) => command(to, 'set', (order) => requests.reach(job, order)),
  start: (job: StartJob, { reachChargePoint = false, endsDrive }: StartOptions) =>
    command(to, 'start', (order) => requests.start(job, reachChargePoint, order), { endsDrive }),
});

/** Of a task's start: its question about the charging point may come with any code. */
const readQuestion = (answer: ApiResponse<number | null>): ApiResponse<number | null> =>
  START_CONFIRMATION_CODES.includes(answer.data) ? { ...answer, code: 200 } : answer;

/** Over the fleet server; the current robot, unless the screen is about another one. */
export function cloudStart(robotId?: string): TaskStart {
  const to = addressee('cloud', robotId);
  const { id } = to;
  return {
    model: useRobotStore.getState().robotModel,
    isLocalised() {
      const { robotInfo } = useRobotStore.getState();
      return robotInfo?.id === id && robotInfo.location === true;
    },
    ...startOf(to, {
      endTask: (order) => taskactionApi({ id, type: 2 }, order),
      reach: (job, order) =>
        taskReachableApi(
          'taskId' in job
            ? { taskId: job.taskId, robotId: id }
            : { planId: job.planId, robotId: id },
          order,
        ),
      start: (job, reachChargePoint, order) =>
        'taskId' in job
          ? cleanDefaultStartApi({ id, ...job, reachChargePoint }, order).then(readQuestion)
          : planIssuedApi({ reachChargePoint, ...job, toRobotId: id }, order),
    }),
  };
}

/** The robot on whose own network the phone is. */
export const robotStart = (): TaskStart => ({
  model: useLocaleRobotStore.getState().baseInfo.robotModel,
  isLocalised: () => useLocaleRobotStore.getState().realtime.localization,
  ...startOf(addressee('locale'), {
    endTask: (order) => quitTaskNoReturn({ autoReturn: false }, order),
    reach: (job, order) => getReachable('taskId' in job ? job : { planId: job.planId }, order),
    start: (job, reachChargePoint, order) =>
      'taskId' in job
        ? startDefaultTaskQueue({ ...job, reachChargePoint }, order)
        : startPlanTask({ reachChargePoint, ...job }, order),
  }),
});
