import type { TaskRecord } from '@/api/task';
import { sendHttp } from '@/lib/http';
import type { Order } from '@/lib/order';
import { afterWrites, writing } from '@/lib/writes';
import { type LocalRequestOptions, TOKEN_HEADER } from './request';
import { robotLink } from './session';
import { del, get, post, put } from './verbs';

type OfTask = { taskId: string };

/** A past run of a task, as the robot lists it. Areas in m², times as "2026-04-28 18:50:18". */
export interface CleanReport {
  reportId: string;
  /** The task's name, or "". */
  taskCode?: string;
  /** 0 and 7 finished, 1 and 4 canceled, any other an exception. */
  status?: number;
  startTime?: string;
  endTime?: string;
  /** A `TASK_MODE`. */
  cleanMode?: number;
  /** The task's area times its cycles. */
  taskArea?: number;
  /** What all cycles cleaned, added up. */
  cleanedArea?: number;
  /** What was cleaned at least once, and what never. */
  coverArea?: number;
  uncoveredArea?: number;
  /** Minutes spent cleaning. */
  costTime?: number;
  percentComplete?: number;
  /** m² an hour. */
  cleanEfficiency?: number;
  /** In Wh and mL, whatever their names say. */
  powerUsageKwh?: number;
  waterUsageLitre?: number;
  /** Who started it. */
  operator?: { username?: string; account?: string } | null;
  map?: { mapId?: string; mapName?: string } | null;
}

/** A page of them; `total` counts all that the robot has. */
export interface CleanReportPage {
  list?: CleanReport[];
  total?: number;
}

/** The map under a job's picture. */
export interface ReportMapInfo {
  resolution?: number;
  /** Where the image's lower left corner lies, metres. */
  originX?: number;
  originY?: number;
  /** An address, or a path. */
  mapUrl?: string;
}

/** What a job covered, m²; each field may be missing. */
export interface QueueJobReport {
  covered?: number | null;
  uncovered?: number | null;
  plannedArea?: number | null;
  /** An address, or a path. */
  jobImgUrl?: string | null;
  mapInfo?: ReportMapInfo | null;
}

/** One plan that a past run worked on. */
export interface ReportQueueJob {
  jobId: string;
  planId?: string;
  planName?: string;
  mapId?: string;
  mapName?: string;
  /** As that of a `CleanReport`. */
  status?: number;
  startTime?: string;
  endTime?: string;
  /** m², for a job without the two reports below. */
  coverArea?: number;
  uncoveredArea?: number;
  jobReport?: QueueJobReport | null;
  /** JSON text of a `QueueJobReport`, with `originX` and `originY`: where its picture lies, metres. */
  remainingRegion?: string | null;
}

const TASKS = 'tasks of the robot';

export const getAllTasks = () => afterWrites(TASKS, () => get<TaskRecord[]>('/task/tasks'));

export const getTaskDetail = (params: OfTask) => get<TaskRecord>('/task/taskDetail', params);

/** A task or a task queue. */
export const saveTask = (data: object) => post('/task/setTask', data);

/** Another name; screens take `saveTask`. */
export const setTaskQueue = saveTask;

export const canEditTask = (data: OfTask) => put<boolean>('/task/canEdit', data);

export const delTaskQueue = (data: OfTask) => writing(TASKS, del('/task/delTask', data));

export const activeTaskQueue = (data: OfTask) => writing(TASKS, post('/task/activeTask', data));

export const inActiveTaskQueue = (data: OfTask) => writing(TASKS, put('/task/inActiveTask', data));

/** The tasks that use any of the maps. */
export const getMapAssociationTask = (mapIds: string[]) =>
  post<unknown[]>('/task/mapAssociationTask', mapIds);

/** How many tasks use the plans. */
export const getPlanAffectedTaskCount = (data: { planId: string }[]) =>
  put<number>('/task/editInfluenceTask', data);

/** 200: reachable; the message is what the user is asked before the start. */
export const getReachable = (params: { planId?: string; taskId?: string }, order: Order) =>
  get('/task/plan/reachable', params, order);

/**
 * `data` is one of `START_CONFIRMATION_CODES` until `reachChargePoint` is true. Without an answer the
 * robot may have begun: the caller looks first, and tells.
 */
export const startPlanTask = (
  data: {
    reachChargePoint: boolean;
    planId: string;
    taskMode: number;
    cleanIntensity: number;
  },
  order: Order,
) => post<number | null>('/task/planIssued', data, { noNetworkAlert: true, ...order });

/** Answers as `startPlanTask`. */
export const startDefaultTaskQueue = (
  params: OfTask & { reachChargePoint: boolean },
  order: Order,
) => get<number | null>('/task/defaultTask', params, { noNetworkAlert: true, ...order });

/** 0 continue, 1 pause, 3 return to the charging point. */
export const taskAction = (params: { type: 0 | 1 | 3 }, order: Order) =>
  get('/task/action', params, order);

/** The task ends and the robot stays where it is. */
export const quitTaskNoReturn = (params: { autoReturn: false }, order: Order) =>
  get('/task/quit', params, order);

export const getCleanTotalData = () =>
  get<{ totalArea: number; totalTime: number; totalCount: number }>('/task/cleanTotalData');

export const getHistoryTackDetailList = (
  params: { pageNo: number; pageSize: number },
  options?: LocalRequestOptions,
) => get<CleanReportPage>('/task/report', params, options);

export const getReportQueue = (params: { reportId: string }) =>
  get<ReportQueueJob[]>('/task/reportQueue', params);

/**
 * The reports as the bytes of a spreadsheet, however long the robot takes. Rejects when it sends
 * none; the caller tells the user.
 */
export async function taskReportExcelApi(reportIds: string[]) {
  const answer = await sendHttp({
    url: `${robotLink().baseHttpUrl()}/task/report/excel`,
    method: 'post',
    headers: { [TOKEN_HEADER]: robotLink().asker().token },
    data: reportIds,
    responseType: 'bytes',
    timeout: 0,
    canWait: true,
  });
  const problem = readRefusal(answer.body as Uint8Array);
  if (problem) throw new Error(problem);
  return answer;
}

/** The robot's words when the bytes are one of its usual answers in place of a file. */
function readRefusal(bytes: Uint8Array): string | null {
  // A phone takes seconds to decode a long file.
  if (bytes[0] !== '{'.charCodeAt(0)) return null;
  try {
    const { code, message } = JSON.parse(new TextDecoder().decode(bytes));
    return typeof code === 'number' && code !== 200 ? message || `code ${code}` : null;
  } catch {
    return null;
  }
}
