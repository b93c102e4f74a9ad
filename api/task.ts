import { myServerUrlObj } from '@/config/servers';
import { getQuery, postJson } from './verbs';

export interface TaskJobRequest {
  planId: string;
  repetition: number;
  cleanParameterVo?: {
    jobMode: number;
    jobIntensity: number;
    /** m/s */
    maxVelocity: number;
    jobId: string;
  };
}

export interface TaskRequest {
  arrangeCode: number;
  arrangeTime: string;
  cleanIntensity: number;
  startTime: string;
  endTime: string;
  repetition: number;
  taskCode: string;
  taskMode: number;
  daySpan: number | null;
  carpetType: number | null;
  robotId: string;
  jobList: TaskJobRequest[];
}

export type TaskQueueSaveRequest = TaskRequest & { taskId: string };

/** A scheduled task as the server holds it. */
export interface TaskRecord extends Partial<Omit<TaskRequest, 'jobList'>> {
  taskId: string;
  jobList: Record<string, unknown>[];
  [field: string]: unknown;
}

export type CleanReportJob = Record<string, unknown>;

/** 200: reachable; the message is what the user is asked before the start. */
export const taskReachableApi = (params: {
  robotId: string;
  planId?: string | null;
  taskId?: string | null;
}) => getQuery('/task/plan/reachable', params);

/** Answers with one of `START_CONFIRMATION_CODES` until `reachChargePoint` is true. */
export const planIssuedApi = (data: {
  reachChargePoint: boolean;
  planId: string;
  taskMode: number;
  cleanIntensity: number;
  toRobotId: string;
}) => postJson<number | null>('/task/planIssued', data);

/** The new task's id: the text itself, or `taskId` or `id` of a record. */
export const addTaskApi = (data: TaskRequest) =>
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
