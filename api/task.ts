import { myServerUrlObj } from '@/config/servers';
import type { Order } from '@/lib/order';
import { recordsOf, toSafeNumber } from '@/lib/values';
import type { CloudMapRecord } from './map';
import { getQuery, postJson } from './verbs';

/** How a robot cleans during one job. */
export interface CleanParameter {
  /** A `TASK_MODE`. */
  jobMode: number;
  /** 1 standard, 2 strong. */
  jobIntensity: number;
  /** m/s */
  maxVelocity: number;
  jobId: string;
}

/** What both backends keep of a job while its task runs, and the app only hands back. */
interface JobHistory {
  jobCode: string;
  reportId: string | null;
  robotId: string | null;
  issuedBy: string;
  startTime: string | null;
  endTime: string | null;
  finishedCycles: number | null;
  jobPoints: string;
  jobDesc: unknown;
  status: number;
  deleted: number;
  listJobPoint: unknown[];
  remainingRegion: unknown;
  remainingRegionPoints: unknown;
  /** Square metres. */
  jobArea: number;
  coverArea: number;
  uncoveredArea: number;
  /** Percent. */
  percentCoverArea: number;
  percentComplete: number;
  reservedField: unknown;
  jobReport: unknown;
  patrolJob: boolean;
  regionalJob: boolean;
  routeJob: boolean;
}

/** One plan in the queue of a task. */
export interface TaskJob extends JobHistory {
  jobId: string;
  taskId: string;
  /** Its place in the queue, from 1. */
  serialNum: number;
  planId: string;
  planName: string;
  mapId: string;
  mapName: string;
  /** The plan's `PLAN_TYPE`. */
  jobType: number;
  /** How often the plan is run each time that the task is. */
  repetition: number;
  /** The parameters as JSON text: the fleet server's form. */
  cleanParameter?: string;
  cleanParameterVo: CleanParameter | null;
}

/** A job as it comes: the robot names its plan's type `planType`, the fleet server `type`. */
export type StoredTaskJob = { [field in keyof TaskJob]?: unknown } & {
  planType?: unknown;
  type?: unknown;
};

/** As they run: backends may list them in any order, and number them from 1. */
export const inRunOrder = (jobs: unknown): StoredTaskJob[] =>
  recordsOf(jobs as StoredTaskJob[]).sort(
    (a, b) => toSafeNumber(a.serialNum) - toSafeNumber(b.serialNum),
  );

/** When and how a task runs; any field may be missing. */
interface TaskTiming {
  /** Its name. */
  taskCode?: string;
  /** "HH:MM:SS" */
  startTime?: string;
  endTime?: string;
  /** 1: it ends on the day after its start. */
  daySpan?: number | null;
  repetition?: number;
  /** An `ARRANGE_CODE`. */
  arrangeCode?: number;
  /** The chosen dates or weekdays of the codes that have any, joined by commas. */
  arrangeTime?: string;
  /** A `TASK_MODE`. */
  taskMode?: number;
  cleanIntensity?: number;
  /** The ground: 0 hard, 1 carpet with a strong pile, 2 with a soft one. The fleet server's alone. */
  carpetType?: number | null;
}

/** A scheduled task as both backends hold it. */
export interface TaskRecord extends TaskTiming {
  /** "" or none while it has never been saved. */
  taskId?: string;
  /** 1: its schedule is switched on. */
  activated?: number;
  robotId?: string;
  jobList?: StoredTaskJob[];
  [field: string]: unknown;
}

/** Some answers hold a record of nothing: no task is without both a name and times. */
export const isTask = (record: TaskRecord | null): record is TaskRecord =>
  Boolean(record?.taskCode || record?.startTime);

interface TaskJobRequest {
  planId: string;
  repetition: number;
  cleanParameterVo?: CleanParameter;
}

/** Without an id for a new task. */
export interface TaskQueueSaveRequest extends TaskTiming {
  taskId?: string;
  robotId: string;
  jobList: TaskJobRequest[];
}

/** One plan that a past run worked on. What else the server sends travels on with it. */
export interface CleanReportJob {
  id?: string;
  /** The plan's name and type. */
  name?: string;
  type?: number;
  /** 7 finished, 4 canceled, 8 exception. */
  status?: number | string;
  finishedCycles?: number;
  /** Planned cycles. */
  repetition?: number;
  /** m² of the plan. */
  planCovered?: number;
  planUncovered?: number;
  /** Pictures of what was covered: an address, or a path. The second one stands in for the first. */
  reportImgUrl?: string | null;
  mergedImgUrl?: string | null;
  /** Where the picture's lower left corner lies on the map, metres. */
  origin?: { x?: number; y?: number } | null;
  mapInfo?: CloudMapRecord | null;
}

/** 200: reachable; the message is what the user is asked before the start. */
export const taskReachableApi = (
  params: { robotId: string; planId?: string | null; taskId?: string | null },
  order: Order,
) => getQuery('/task/plan/reachable', params, order);

/**
 * Answers with one of `START_CONFIRMATION_CODES` until `reachChargePoint` is true. Without an answer the
 * robot may have begun: the caller looks first, and tells.
 */
export const planIssuedApi = (
  data: {
    reachChargePoint: boolean;
    planId: string;
    taskMode: number;
    cleanIntensity: number;
    toRobotId: string;
  },
  order: Order,
) => postJson<number | null>('/task/planIssued', data, { noNetworkAlert: true, ...order });

/** The new task's id: the text itself, or `taskId` or `id` of a record. */
export const addTaskApi = (data: TaskQueueSaveRequest) =>
  postJson<string | { taskId?: string; id?: string }>('/task/task', data);

export const saveTask = (data: TaskQueueSaveRequest) =>
  postJson('/task/task', data, {
    headers: { 'Content-Type': 'application/json; charset=utf-8', 'Robot-Id': data.robotId },
  });

/** Read at the server's root, unlike the two writes above. */
export const getTaskById = (params: { taskId: string }) =>
  getQuery<TaskRecord>('/task/task', params, { baseURL: myServerUrlObj.baseHost });

export const getTaskReportApi = (params: { reportId: string }) =>
  getQuery<CleanReportJob[]>('/task/report', params);
