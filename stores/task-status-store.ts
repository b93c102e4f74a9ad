import { create } from 'zustand';

/** The running task as the fleet server last reported it. */
export interface TaskStatusBaseInfo {
  robotid: string;
  hour: number;
  name: string;
  time: string;
  /** "" while no task runs. */
  taskId: string;
  taskStatus: number;
  [field: string]: unknown;
}

const emptyTask = {
  baseInfo: {
    robotid: '',
    hour: 0,
    name: '',
    time: '',
    taskId: '',
    taskStatus: 0,
  } as TaskStatusBaseInfo,
  /** Stays as it is; screens take `baseInfo`. */
  realtime: {
    msg: '',
    area: '',
    planType: 0,
    type: '',
    robotid: '',
    uuid: '',
    percent: 0,
    globalPlanPath: [] as unknown[],
    hour: 0,
    name: '',
    time: '',
    planPoints: [] as unknown[],
    taskId: '',
    taskStatus: 0,
    planId: '',
  },
};
export type TaskStatusRealtime = (typeof emptyTask)['realtime'];

interface TaskStatusActions {
  /** Lays the fields over the stored ones. */
  setTaskBaseInfo(patch: Record<string, unknown>): void;
  resetTaskStatus(): void;
}

export const useTaskStatusStorage = create<typeof emptyTask & TaskStatusActions>((set) => ({
  ...emptyTask,
  setTaskBaseInfo: (patch) => set(({ baseInfo }) => ({ baseInfo: { ...baseInfo, ...patch } })),
  resetTaskStatus: () => set(emptyTask),
}));
