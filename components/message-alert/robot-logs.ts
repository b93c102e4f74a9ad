/*
 * Gives both logs of the robot the same shape, so that one panel can show either. Each `getPage`
 * sends its request, waits for `dataOf` to accept the answer, and then has `readLogPage` turn it
 * into trimmed entries and a total. The two differ in their endpoint and in the field that holds
 * the text.
 */
import { getMalfunctionAlertList, getOperateLogList, type LogQuery } from '@/api-locale/robot';
import { dataOf } from '@/components/page/answers';
import { recordsOf } from '@/lib/values';
import type { TextKey } from '@/locales';

/** Either may be "". */
interface LogEntry {
  text: string;
  time: string;
}

export interface LogPage {
  entries: LogEntry[];
  /** Of the whole period. */
  total: number;
}

export interface RobotLog {
  title: TextKey;
  getPage(query: LogQuery, signal: AbortSignal): Promise<LogPage>;
}

export const alarms: RobotLog = {
  title: 't_error_alarm',
  async getPage(query, signal) {
    const answer = getMalfunctionAlertList(query, { signal });
    // Awaited for its check alone. The result is dropped because the list may lie beside `data`,
    // so the whole answer is read below.
    await dataOf(answer);
    return readLogPage(await answer, 'detail');
  },
};

export const operations: RobotLog = {
  title: 't_operate_log',
  async getPage(query, signal) {
    const answer = getOperateLogList(query, { signal });
    await dataOf(answer);
    return readLogPage(await answer, 'message');
  },
};

type Listing = { list?: unknown; total?: unknown } | null | undefined;

/** Some robots send the list and its total within `data`, others beside it. */
export function readLogPage(answer: { data?: unknown }, textField: string): LogPage {
  // `data` is looked at first. List and total are searched for separately, so each may come from a
  // different place.
  const listings = [answer.data, answer] as Listing[];
  const list = recordsOf<object>(listings.map((listing) => listing?.list).find(Array.isArray));
  const total = listings.map((listing) => listing?.total).find((n) => typeof n === 'number');
  const read = (entry: object, field: string) => String(Reflect.get(entry, field) ?? '').trim();
  return {
    total: total ?? list.length,
    entries: list.map((entry) => ({
      text: read(entry, textField),
      time: read(entry, 'occurTime'),
    })),
  };
}
