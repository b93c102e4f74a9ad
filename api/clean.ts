import type { Order } from '@/lib/order';
import { afterWrites, writing } from '@/lib/writes';
import type { CloudMapRecord } from './map';
import { type AskedBy, withUser } from './session';
import { askForm, postForm, postJson } from './verbs';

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
  modeType?: number | null;
  carpetType?: number | null;
  repeat: number;
}

/** The whole entry, or its `status` alone. */
export type CleanUpdate = AskedBy & { id: string } & (
    | { status: 0 | 1 }
    | {
        name: string;
        /** Times of day with seconds. */
        start: string;
        end: string;
        repet: number;
        daySpan: number | null;
        carpetType?: number | null;
        mode: number;
        mode_type?: number | null;
        sche_type: number;
        /** The chosen dates for the schedule codes 2 and 4, else "". */
        sche_date: string;
      }
  );

/** `data` of a task start that the user must first confirm, since the robot goes to charge. */
export const START_CONFIRMATION_CODES: unknown[] = [1146, 1147];

/** A past run of a task, as the list has it. What else the server sends travels on with it. */
export interface CleanRecordItem {
  id: string;
  /** The task's. */
  name?: string;
  /** A label in the server's words. */
  type?: string;
  /** 0 finished, 1 canceled, any other an exception. */
  status?: number;
  /** In any form that `parseTime` reads. */
  startTime: string | number;
  endTime: string | number;
}

/** The figures of a run. Areas in m², over all its jobs. */
export interface CleanLogDetail {
  id?: string;
  /** The task's. */
  name?: string;
  /** Who started it. */
  author?: string;
  /** A label in the server's words, as `mode`. */
  status?: string;
  mode?: string;
  /** How much of the task is done. */
  percent?: number;
  executedCircle?: number;
  totalCircle?: number;
  /** Minutes from start to end, and those spent cleaning. */
  workingDuration?: number;
  costTime?: number;
  /** The task's area times its cycles. */
  plan_area?: number;
  /** What all cycles cleaned, added up. */
  cleanedArea?: number;
  /** What was cleaned at least once, and what never. */
  coveredArea?: number;
  uncoveredArea?: number;
  /** m² an hour. */
  effect?: number;
  /** kWh. */
  ele_consumer?: number;
  /** mL; spelt as the server does. */
  water_comsumer?: number;
}

/** What a robot did in seven days in one mode; 100 stands for all modes together. */
export interface SevenDayModeTotal {
  mode: number;
  /** m². */
  area?: number;
  hour?: number;
  count?: number;
  /** m² an hour. */
  effect?: number;
  /** Wh a m². */
  battery?: number;
  /** mL a m². */
  water?: number;
}

/** Values by day: each list follows `times`, the days' labels. */
export interface SevenDaySeries {
  times?: string[];
  plan?: number[];
  actual?: number[];
  curveThree?: number[];
  curveFour?: number[];
  curveFive?: number[];
}

export interface SevenDayCleanData {
  total?: SevenDayModeTotal[];
  /** Planned and actual m² of a mode: scrubbing, vacuuming, both at once, dust pushing. */
  cleanarea?: SevenDaySeries;
  vacuumingarea?: SevenDaySeries;
  scrubVacuumArea?: SevenDaySeries;
  dustPushArea?: SevenDaySeries;
  /** mL, in three parts: `actual`, `curveFour`, `curveFive`. */
  waters?: SevenDaySeries;
  /** Wh: `plan` scrubbing, `actual` vacuuming, `curveFour` both at once, `curveThree` dust pushing. */
  electrics?: SevenDaySeries;
}

const TASKS = 'tasks of the fleet server';

export function getCleanListApi(
  data: AskedBy & { id: string; page: number; pageSize: number; type: 0 },
) {
  const fields = withUser(data);
  return afterWrites(TASKS, () => askForm<CleanTaskItem[]>('/clean/list', fields));
}

export const cleanUpdateApi = (data: CleanUpdate, robotId: string) =>
  writing(TASKS, postForm('/clean/update', withUser(data), { headers: { 'Robot-Id': robotId } }));

/** `id`: one entry, or several joined by commas. */
export const cleanRemoveApi = (data: AskedBy & { id: string }) =>
  writing(TASKS, postForm('/clean/remove', withUser(data)));

/** Answers with one of `START_CONFIRMATION_CODES` until `reachChargePoint` is true. */
export const cleanDefaultStartApi = (
  data: AskedBy & { id: string; taskId: string; reachChargePoint: boolean },
  order: Order,
) =>
  postForm<number | null>('/clean/default/start', withUser(data), {
    noNetworkAlert: true,
    ...order,
  });

export const cleanQueueListApi = (data: AskedBy & { taskid: string; id: string }) =>
  askForm<{ mapinfo: CloudMapRecord }[]>('/clean/queue/list', withUser(data));

/** Without `page` and `pageSize` while a date range is chosen. */
export const getCleanLogslistApi = (
  data: AskedBy & {
    id: string;
    page?: number;
    pageSize?: number;
    start_date: string;
    end_date: string;
  },
) => askForm<CleanRecordItem[]>('/clean/logslist', withUser(data));

/** The server expects the record's id as "Robot-Id" too. */
export const getCleanLogsDetailApi = (data: AskedBy & { id: string }) =>
  askForm<CleanLogDetail>('/clean/logsdetail', withUser(data), {
    headers: { 'Robot-Id': data.id },
  });

export const getCleanLogsreportweekdataApi = (data: AskedBy & { id: string }) =>
  askForm<SevenDayCleanData>('/clean/logsreportweekdata', withUser(data));

/** The address of a spreadsheet of the chosen records. */
export const getCleanReportExcelApi = (recordIds: string[]) =>
  postJson<string>('/clean/report/excel', recordIds);
