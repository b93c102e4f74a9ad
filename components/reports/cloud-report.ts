import type { CloudMapRecord } from '@/api/map';
import type { CleanReportJob } from '@/api/task';
import { isObject, toSafeNumber } from '@/lib/values';
import { hasArea, type JobAreaMetrics, type TaskJobReport, withShares } from './job-report';

/* The fleet server's reports. `robot-report.ts` reads those of a robot, by the same names. */

function areasOf({ planCovered, planUncovered }: CleanReportJob) {
  const covered = toSafeNumber(planCovered);
  const uncovered = toSafeNumber(planUncovered);
  return { covered, uncovered, plannedArea: covered + uncovered };
}

/** Null for a job of which there is nothing to show, also when its map is known. */
export function resolveTaskJobReport(job: CleanReportJob): TaskJobReport<CloudMapRecord> | null {
  const { reportImgUrl, origin, mapInfo } = job;
  const report = {
    ...areasOf(job),
    jobImgUrl: String(reportImgUrl ?? ''),
    originX: toSafeNumber(origin?.x),
    originY: toSafeNumber(origin?.y),
    mapInfo: isObject(mapInfo) ? mapInfo : null,
  };
  return report.jobImgUrl || hasArea(report) ? report : null;
}

export const buildJobAreaMetrics = (job: CleanReportJob): JobAreaMetrics =>
  withShares(areasOf(job));
