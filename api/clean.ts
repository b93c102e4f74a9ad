import type { Identity } from './account';
import type { CloudMapRecord } from './map';
import { postForm, postJson } from './verbs';

export interface CleanTaskItem {
  id: string;
  name: string;
  start: string;
  end: string;
  time: string;
  daySpan: number;
  /** 1: active, 0: inactive. */
  status: number;
  scheType: number;
  scheDate: string;
  mode: number;
  modeType: number;
  carpetType: number;
  repeat: number;
}

/** The whole entry, or its `status` alone. */
export type CleanUpdate = Identity & { id: string } & (
    | { status: 0 | 1 }
    | {
        name: string;
        /** Times of day with seconds. */
        start: string;
        end: string;
        repet: number;
        daySpan: number | null;
        carpetType: number | null;
        mode: number;
        mode_type: number;
        sche_type: number;
        /** The chosen dates for the schedule codes 2 and 4, else "". */
        sche_date: string;
      }
  );

/** `data` of a task start that the user must first confirm, since the robot goes to charge. */
export const START_CONFIRMATION_CODES: unknown[] = [1146, 1147];

export interface CleanRecordItem {
  id: string;
  startTime: string;
  endTime: string;
  [field: string]: unknown;
}

export interface CleanLogDetail {
  /** Coverage. */
  percent: number;
  [field: string]: unknown;
}

export interface SevenDayCleanData {
  /** One row a clean mode. */
  total: Record<string, unknown>[];
  times: unknown[];
  plan: unknown[];
  actual: unknown[];
  curveThree: unknown[];
  curveFour: unknown[];
  curveFive: unknown[];
}

export const getCleanListApi = (
  data: Identity & { id: string; page: number; pageSize: number; type: 0 },
) => postForm<CleanTaskItem[]>('/clean/list', data);

export const cleanUpdateApi = (data: CleanUpdate, robotId: string) =>
  postForm('/clean/update', data, { headers: { 'Robot-Id': robotId } });

/** `id`: one entry, or several joined by commas. */
export const cleanRemoveApi = (data: Identity & { id: string }) => postForm('/clean/remove', data);

/** Answers with one of `START_CONFIRMATION_CODES` until `reachChargePoint` is true. */
export const cleanDefaultStartApi = (
  data: Identity & { id: string; taskId: string; reachChargePoint: boolean },
) => postForm<number | null>('/clean/default/start', data);

export const cleanQueueListApi = (data: Identity & { taskid: string; id: string }) =>
  postForm<{ mapinfo: CloudMapRecord }[]>('/clean/queue/list', data);

/** Without `page` and `pageSize` while a date range is chosen. */
export const getCleanLogslistApi = (
  data: Identity & {
    id: string;
    page?: number;
    pageSize?: number;
    start_date: string;
    end_date: string;
  },
) => postForm<CleanRecordItem[]>('/clean/logslist', data);

/** The server expects the record's id as "Robot-Id" too. */
export const getCleanLogsDetailApi = (data: Identity & { id: string }) =>
  postForm<CleanLogDetail>('/clean/logsdetail', data, { headers: { 'Robot-Id': data.id } });

export const getCleanLogsreportweekdataApi = (data: Identity & { id: string }) =>
  postForm<SevenDayCleanData>('/clean/logsreportweekdata', data);

/** The address of a spreadsheet of the chosen records. */
export const getCleanReportExcelApi = (recordIds: string[]) =>
  postJson<string>('/clean/report/excel', recordIds);
