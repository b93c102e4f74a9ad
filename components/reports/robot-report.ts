/*
 * Turns what a robot sends about its cleaning jobs into values that screens can show. A job's
 * report is put together from up to three places: its own report, a region sent as JSON text, and
 * plain fields of the job. The area metrics build on that result and fall back to the plain fields
 * when it is null. Status codes, mode codes and operators are mapped to labels and colours apart
 * from this, without shared state.
 */
import type {
  CleanReport,
  CleanReportPage,
  QueueJobReport,
  ReportMapInfo,
  ReportQueueJob,
} from '@/api-locale/task';
import { TASK_MODE } from '@/config/robot-states';
import { isObject, recordsOf, toSafeNumber } from '@/lib/values';
import { hasArea, type JobAreaMetrics, type TaskJobReport, withShares } from './job-report';

/* A robot's own reports. `cloud-report.ts` reads those of the fleet server, by the same names. */

type RemainingRegion = QueueJobReport & { originX?: number; originY?: number };

function readRegion(text: unknown): RemainingRegion {
  if (!text) return {};
  try {
    const region = JSON.parse(String(text));
    // Valid JSON may still be null or a number, and reading a field of null would throw in the
    // caller.
    return isObject(region) ? region : {};
  } catch (error) {
    console.warn('[clean-report-adapter] unreadable region', (error as Error).message);
    return {};
  }
}

function readMapInfo(info: unknown): ReportMapInfo | null {
  if (!isObject(info)) return null;
  const { resolution, originX, originY, mapUrl } = info as ReportMapInfo;
  return {
    resolution: toSafeNumber(resolution),
    originX: toSafeNumber(originX),
    originY: toSafeNumber(originY),
    mapUrl: String(mapUrl || ''),
  };
}

/** Null for a job of which there is nothing to show. */
export function resolveTaskJobReport(job: ReportQueueJob): TaskJobReport<ReportMapInfo> | null {
  const own = job.jobReport ?? {};
  const region = readRegion(job.remainingRegion);
  // `??` passes over null and undefined alone, so a 0 in the job's own report holds even where the
  // region says 5.
  const covered = toSafeNumber(own.covered ?? region.covered ?? job.coverArea);
  const uncovered = toSafeNumber(own.uncovered ?? region.uncovered ?? job.uncoveredArea);
  // A null becomes undefined here, and the sum of both areas is handed on as the fallback: 8
  // covered and 4 uncovered give 12.
  const planned = own.plannedArea ?? region.plannedArea ?? undefined;
  const report = {
    covered,
    uncovered,
    plannedArea: toSafeNumber(planned, covered + uncovered),
    jobImgUrl: String(own.jobImgUrl ?? region.jobImgUrl ?? ''),
    originX: toSafeNumber(region.originX),
    originY: toSafeNumber(region.originY),
    mapInfo: isObject(own.mapInfo) ? own.mapInfo : readMapInfo(region.mapInfo),
  };
  // A map counts only with a picture: one whose `mapUrl` is empty doesn't keep the report from
  // being null.
  return report.jobImgUrl || report.mapInfo?.mapUrl || hasArea(report) ? report : null;
}

export function buildJobAreaMetrics(job: ReportQueueJob): JobAreaMetrics {
  const covered = toSafeNumber(job.coverArea);
  const uncovered = toSafeNumber(job.uncoveredArea);
  // Used when there is no report to show, so that the metrics still have numbers and callers need
  // no null check.
  const flat = { covered, uncovered, plannedArea: covered + uncovered };
  return withShares(resolveTaskJobReport(job) ?? flat);
}

/** Counts the page itself when the robot tells no total. */
export function normalizeCleanReportListData(page: CleanReportPage | null | undefined) {
  const list = recordsOf(page?.list);
  const total = page?.total;
  // A total of 0 or less gives way to the length of the list too, counted after `recordsOf` has
  // filtered it.
  return { list, total: typeof total === 'number' && total > 0 ? total : list.length };
}

export interface CleanReportStatusVisual {
  outcome: 'completed' | 'canceled' | 'exception';
  /** Text key. */
  label: string;
  /** Of the icon and the text. */
  color: string;
  backgroundColor: string;
  iconName: 'checkmark-circle' | 'close-circle' | 'alert-circle';
}

/**
 * One object is handed out for all finished reports, so it must not be changed in place; the same
 * holds for the two below.
 */
const FINISHED: CleanReportStatusVisual = {
  outcome: 'completed',
  label: 't_finished',
  color: '#2ec06d',
  backgroundColor: '#EAF8EF',
  iconName: 'checkmark-circle',
};
const CANCELED: CleanReportStatusVisual = {
  outcome: 'canceled',
  label: 't_canceled',
  color: '#ff914e',
  backgroundColor: '#FFF7E6',
  iconName: 'close-circle',
};
const EXCEPTION: CleanReportStatusVisual = {
  outcome: 'exception',
  label: 't_exceptions',
  color: '#ff584e',
  backgroundColor: '#FDECEC',
  iconName: 'alert-circle',
};

/** A report's status is one of two sets of codes, a job's one of the other: here both count. */
export function getCleanReportStatusVisual(status: number | undefined): CleanReportStatusVisual {
  // Any other code, and a missing one, ends as an exception. Each report thus has exactly one
  // outcome, and the three counts of `summarizeReports` add up to its total.
  if (status === 0 || status === 7) return FINISHED;
  return status === 1 || status === 4 ? CANCELED : EXCEPTION;
}

const MODE_LABELS: Record<number, string> = {
  [TASK_MODE.MOVING]: 't_moving',
  [TASK_MODE.VACUUMING]: 't_vacuuming',
  [TASK_MODE.SCRUBBING]: 't_wash_floor',
  [TASK_MODE.DUST_MOP]: 't_thrust_dust',
  [TASK_MODE.SCRUB_AND_VACUUM]: 't_scrub_and_vacuum',
  [TASK_MODE.CUSTOMIZATION]: 't_custom',
};

/** A text key; of a mode that the app doesn't know, a text that stands for itself. */
export const getCleanModeLabel = (mode: number | null | undefined): string =>
  mode === undefined || mode === null ? '-' : (MODE_LABELS[mode] ?? `mode-${mode}`);

/**
 * `||` also passes over an empty username, which `??` would show as a blank.
 */
export const getOperatorName = ({ operator }: CleanReport): string =>
  operator?.username || operator?.account || '-';
