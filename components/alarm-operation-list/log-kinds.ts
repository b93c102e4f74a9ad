import {
  getMessageOperationlogApi,
  getMessageWarnlogApi,
  type LogPage,
  type MessageLogRecord,
} from '@/api/message';
import { dataOf } from '@/components/page/answers';
import type { TextKey } from '@/locales';

/** What the two logs of a robot do not share. */
export interface LogKind {
  /** As the server counts them. */
  type: 2 | 3;
  title: TextKey;
  getPage: typeof getMessageWarnlogApi;
  /** The screen with all entries of a robot, and the link to it. */
  whole: '/alarm-operation-list/alarmList' | '/alarm-operation-list/operationList';
  wholeTitle: TextKey;
}

export const alarms: LogKind = {
  type: 3,
  title: 't_error_alarm',
  getPage: getMessageWarnlogApi,
  whole: '/alarm-operation-list/alarmList',
  wholeTitle: 't_history_error_record',
};

export const operations: LogKind = {
  type: 2,
  title: 't_operate_log',
  getPage: getMessageOperationlogApi,
  whole: '/alarm-operation-list/operationList',
  wholeTitle: 't_all_operation_record',
};

/** Entries of a robot's log, the newest first; none when there is no robot. */
export async function getEntries(
  kind: LogKind,
  page: Pick<LogPage, 'id' | 'page' | 'pageSize' | 'type'>,
): Promise<MessageLogRecord[]> {
  if (!page.id) return [];
  return (await dataOf(kind.getPage(page))) ?? [];
}
