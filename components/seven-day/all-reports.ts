import { type CleanReport, getHistoryTackDetailList } from '@/api-locale/task';
import { dataOf } from '@/components/page/answers';
import { normalizeCleanReportListData } from '@/components/reports/robot-report';

const PAGE_SIZE = 50;
const MOST_PAGES = 200;

/** Every report that the robot holds, page after page. The signal ends it. */
export async function fetchAllCleanReports(signal: AbortSignal): Promise<CleanReport[]> {
  // One that moves on to the next page while they are read comes twice.
  const reports = new Map<string, CleanReport>();
  let count = 0;
  for (let pageNo = 1; pageNo <= MOST_PAGES && !signal.aborted; pageNo++) {
    const answer = await dataOf(
      getHistoryTackDetailList({ pageNo, pageSize: PAGE_SIZE }, { signal }),
    );
    const { list, total } = normalizeCleanReportListData(answer);
    for (const report of list) reports.set(report.reportId, report);
    count += list.length;
    if (list.length === 0 || count >= total) break;
  }
  return [...reports.values()];
}
