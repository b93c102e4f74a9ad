import { cleanDefaultStartApi, START_CONFIRMATION_CODES } from '@/api/clean';
import { switchNavModeApi, taskactionApi } from '@/api/device';
import { planIssuedApi, taskReachableApi } from '@/api/task';
import { setNavControl } from '@/api-locale/robot';
import {
  getReachable,
  quitTaskNoReturn,
  startDefaultTaskQueue,
  startPlanTask,
} from '@/api-locale/task';
import { dataOf } from '@/components/page/answers';
import { NAV_STATUS } from '@/components/remote-control/robot-link';
import { sendIfUsed, stopIfUsed } from '@/components/robot-commands/is-still-used';
import type { RobotModel } from '@/config/robots/models';
import type { ApiResponse } from '@/lib/client';
import { i18n } from '@/locales';
import { useAppStore, useRobotStore, useUserStore } from '@/stores';
import { useLocaleRobotStore } from '@/stores/locale';

/** What a robot is to do now: a plan by itself, or a task with all that was settled for it. */
export type StartJob =
  | { planId: string; taskMode: number; cleanIntensity: number }
  | { taskId: string };

/**
 * How one robot is told to start. Made when a flow begins, so that all its requests name one robot:
 * `cloudStart()`, `robotStart()`.
 */
export interface TaskStart {
  model: RobotModel;
  /** Both as the robot has reported by now. */
  isBusy(): boolean;
  isLocalised(): boolean;
  endTask(): Promise<ApiResponse>;
  /** Whether the robot can get there; the message is what the user is asked before the start. */
  reach(job: StartJob): Promise<ApiResponse>;
  /** `data` is one of `START_CONFIRMATION_CODES` until `reachChargePoint` is true. */
  start(job: StartJob, reachChargePoint: boolean): Promise<ApiResponse>;
}

/** Over the fleet server; the current robot, unless the screen is about another one. */
export function cloudStart(robotId = useRobotStore.getState().robotInfo?.id ?? ''): TaskStart {
  const identity = useUserStore.getState().getOpenidAndToken();
  const robot = () => {
    const { robotInfo } = useRobotStore.getState();
    return robotInfo?.id === robotId ? robotInfo : null;
  };
  const send = <T>(request: () => Promise<T>) => sendIfUsed(robotId, request);
  return {
    model: useRobotStore.getState().robotModel,
    isBusy: () => robot()?.haveTaskRunning === true,
    isLocalised: () => robot()?.location === true,
    endTask: () => stopIfUsed(robotId, () => taskactionApi({ ...identity, id: robotId, type: 2 })),
    reach: (job) =>
      send(() =>
        taskReachableApi(
          'taskId' in job ? { taskId: job.taskId, robotId } : { planId: job.planId, robotId },
        ),
      ),
    start: (job, reachChargePoint) =>
      send(async () => {
        const off = () => switchNavModeApi({ ...identity, id: robotId, type: 2 });
        await endRemoteControl(robot()?.navStatus, off);
        return 'taskId' in job
          ? cleanDefaultStartApi({ ...identity, id: robotId, ...job, reachChargePoint }).then(
              readQuestion,
            )
          : planIssuedApi({ reachChargePoint, ...job, toRobotId: robotId });
      }),
  };
}

/** A robot that takes a task under remote control stands, and drives off once that ends. */
async function endRemoteControl(navStatus: number | undefined, off: () => Promise<ApiResponse>) {
  if (navStatus === NAV_STATUS.REMOTE) await dataOf(off());
}

/** Of a task's start: its question about the charging point may come with any code. */
const readQuestion = (answer: ApiResponse<number | null>): ApiResponse<number | null> =>
  START_CONFIRMATION_CODES.includes(answer.data) ? { ...answer, code: 200 } : answer;

/** While the robot looks for its place on its map, the user hears so, and it hears nothing. */
const onceLocated = async <T>(request: () => Promise<ApiResponse<T>>) =>
  useAppStore.getState().isLoading
    ? { code: 400, message: i18n.t('t_positioning_please_wait'), data: null }
    : request();

/** The robot on whose own network the phone is. */
export function robotStart(): TaskStart {
  const reported = () => useLocaleRobotStore.getState().realtime;
  return {
    model: useLocaleRobotStore.getState().baseInfo.robotModel,
    isBusy: () => reported().haveTaskRunning,
    isLocalised: () => reported().localization,
    endTask: () => quitTaskNoReturn({ autoReturn: false }),
    reach: (job) => onceLocated(() => getReachable('taskId' in job ? job : { planId: job.planId })),
    start: (job, reachChargePoint) =>
      onceLocated(async () => {
        await endRemoteControl(reported().navStatus, () => setNavControl({ type: 2 }));
        return 'taskId' in job
          ? startDefaultTaskQueue({ ...job, reachChargePoint })
          : startPlanTask({ reachChargePoint, ...job });
      }),
  };
}
