/*
 * Holds the connected robot's task in three parts: base info, live values, and the raw record with
 * its unknown fields. Frames are merged in piece by piece, so a partial frame leaves the other
 * values standing, and a reset brings back the empty ones.
 */
import { create } from 'zustand';
import type { RobotRecord } from './readers';
import type { Update } from './robot-store';

const emptyTask = {
  baseInfo: { serial: '', taskId: '', taskCode: '', issuedBy: '', planId: '' },
  realtime: {
    serial: '',
    /** "" while no task runs. */
    taskId: '',
    /** The task's name. */
    taskCode: '',
    issuedBy: '',
    planId: '',
    arrangeType: 0,
    cleanMode: 0,
    actualCleanMode: 0,
    taskStatus: 0,
    /** Percent. */
    percentage: 0,
    totalCircle: 0,
    currCircle: 0,
    mileAge: 0,
    startTime: '',
    /** Minutes. */
    workingTime: 0,
    totalWorkingTime: 0,
    /** Square metres. */
    cleanArea: 0,
    jobTrace: [] as RobotRecord[],
    jobGlobalPlanRoute: null as unknown,
    jobList: null as unknown,
    /** It cleans again what was left out. */
    additionalTask: false,
  },
  meta: { rawTaskStatus: null as RobotRecord | null, extraTaskStatus: {} as RobotRecord },
};
export type LocalTaskStatus = (typeof emptyTask)['realtime'];

/**
 * Taken from the empty live values, so a field added there is known here at once.
 */
export const TASK_FIELDS: ReadonlySet<string> = new Set(Object.keys(emptyTask.realtime));

export type TaskStatusUpdate = Update<LocalTaskStatus> & {
  rawTaskStatus?: RobotRecord | null;
  extraTaskStatus?: RobotRecord;
};

interface LocalTaskStatusActions {
  setTaskBaseInfo(patch: Partial<(typeof emptyTask)['baseInfo']>): void;
  /** A missing value keeps the stored one. */
  updateTaskStatus(update: TaskStatusUpdate): void;
  resetTaskStatus(): void;
}

/** Null is a value of theirs. */
const MAY_BE_NULL: ReadonlySet<string> = new Set(['jobTrace', 'jobGlobalPlanRoute', 'jobList']);

/** The task that the connected robot is working on. */
export const useTaskStatusStorage = create<typeof emptyTask & LocalTaskStatusActions>((set) => ({
  ...emptyTask,
  setTaskBaseInfo: (patch) => set(({ baseInfo }) => ({ baseInfo: { ...baseInfo, ...patch } })),
  // The raw and extra records are split off for meta; the rest is filtered and laid over the live
  // values. With 40 percent stored, an update of percentage null and jobList null leaves 40 but
  // sets the list to null.
  updateTaskStatus: ({ rawTaskStatus, extraTaskStatus, ...fields }) =>
    set(({ realtime, meta }) => ({
      realtime: {
        ...realtime,
        ...Object.fromEntries(
          Object.entries(fields).filter(
            ([key, value]) => value !== undefined && (value !== null || MAY_BE_NULL.has(key)),
          ),
        ),
      },
      meta: {
        rawTaskStatus: rawTaskStatus === undefined ? meta.rawTaskStatus : rawTaskStatus,
        extraTaskStatus: { ...meta.extraTaskStatus, ...extraTaskStatus },
      },
    })),
  // Zustand merges the three parts into the state, so the actions survive. The same emptyTask
  // object is used again each time, so it must not be changed in place.
  resetTaskStatus: () => set(emptyTask),
}));
