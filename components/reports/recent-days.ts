import type { CleanReport } from '@/api-locale/task';
import { parseTime } from '@/lib/parse-time';
import { toSafeNumber } from '@/lib/values';
import { getCleanReportStatusVisual } from './robot-report';

/** What a robot did. Areas in m². */
export interface ReportSummary {
  totalCount: number;
  completedCount: number;
  canceledCount: number;
  exceptionCount: number;
  coverArea: number;
  cleanedArea: number;
  /** Spent cleaning. */
  minutes: number;
  averagePercentComplete: number;
}

export interface DailyReportSummary extends ReportSummary {
  /** "2026-04-28". */
  date: string;
}

/** The last days up to today, the oldest first: "2026-04-28". */
export function buildRecentDateLabels(days: number): string[] {
  const today = new Date();
  const [year, month, day] = [today.getFullYear(), today.getMonth(), today.getDate()];
  return Array.from({ length: Math.max(0, days) }, (_, i) =>
    // At noon, since in some places a day begins at one o'clock.
    parseTime(new Date(year, month, day - days + 1 + i, 12), '{y}-{m}-{d}'),
  );
}

/** The robot's own date: no time zone moves a report to another day. */
function dayOf({ startTime }: CleanReport): string {
  const text = String(startTime || '-');
  return text.split(' ')[0] || text;
}

export function filterReportsByRecentDays(reports: CleanReport[], days: number): CleanReport[] {
  const labels = buildRecentDateLabels(days);
  return reports.filter((report) => labels.includes(dayOf(report)));
}

type Figure = 'coverArea' | 'cleanedArea' | 'costTime' | 'percentComplete';

const sum = (reports: CleanReport[], field: Figure) =>
  reports.reduce((total, report) => total + toSafeNumber(report[field]), 0);

export function summarizeReports(reports: CleanReport[]): ReportSummary {
  const count = (outcome: string) =>
    reports.filter(({ status }) => getCleanReportStatusVisual(status).outcome === outcome).length;
  return {
    totalCount: reports.length,
    completedCount: count('completed'),
    canceledCount: count('canceled'),
    exceptionCount: count('exception'),
    coverArea: sum(reports, 'coverArea'),
    cleanedArea: sum(reports, 'cleanedArea'),
    minutes: sum(reports, 'costTime'),
    averagePercentComplete: reports.length && sum(reports, 'percentComplete') / reports.length,
  };
}

/** One for each of the last days, the oldest first. */
export function buildRecentDailySummaries(
  reports: CleanReport[],
  days: number,
): DailyReportSummary[] {
  return buildRecentDateLabels(days).map((date) => ({
    date,
    ...summarizeReports(reports.filter((report) => dayOf(report) === date)),
  }));
}
