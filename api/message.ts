import { type AskedBy, withUser } from './session';
import { askForm, putJson } from './verbs';

export interface MessageCategory {
  id: string | number;
  /** 2: operation log, 3: fault alarm; there are others. */
  type: number;
  /** Address of its picture, or "". */
  icon?: string;
  title: string;
  /** The newest one. */
  msg: string;
  unreads?: number;
}

/** A device with its newest entry in one of the logs. */
export interface MessageDeviceSummary {
  device?: { id: string; name: string };
  /** For `parseTime`. */
  timestamp?: string | number;
  msg: string;
  unreads?: number;
}

export interface MessageLogRecord {
  msg: string;
  /** For `parseTime`. */
  timestamp?: string | number;
}

export type LogPage = AskedBy & {
  /** The device. */
  id: string;
  /** From 1. */
  page: number;
  pageSize: number;
  /** One of `LOG_PERIODS`, or 0. */
  type: number;
};

/** The time stamp keeps every cache on the way from answering. */
export function getMessageNewlistApi(data: AskedBy & { timestamp: string }) {
  const url = `/message/newlist?timestamp=${data.timestamp}`;
  return askForm<MessageCategory[]>(url, withUser(data), {
    headers: {
      timestamp: data.timestamp,
      'Cache-Control': 'no-store, no-cache, must-revalidate',
      Pragma: 'no-cache',
    },
  });
}

/** Marks every notice read. */
export const clearNoticeApi = () => putJson('/notice/unread');

/** `type` 3: fault alarms, 2: operation logs. */
export const getMessageNewdevicelistApi = (data: AskedBy & { type: number }) =>
  askForm<MessageDeviceSummary[]>('/message/newdevicelist', withUser(data));

export const getMessageWarnlogApi = (data: LogPage) =>
  askForm<MessageLogRecord[]>('/message/warnlog', withUser(data));

export const getMessageOperationlogApi = (data: LogPage) =>
  askForm<MessageLogRecord[]>('/message/operationlog', withUser(data));
