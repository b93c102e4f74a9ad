import { create } from 'zustand';
import type { CleanReport, ReportQueueJob } from '@/api-locale/task';

/** A page of a robot's reports. */
export interface ReportPage {
  reports: CleanReport[];
  /** Counted from 1. */
  pageNo: number;
  /** Of all that the robot has. */
  total: number;
}

interface RobotReports {
  /** As the list last showed it. */
  page?: ReportPage;
  /** The report opened last, with its jobs. */
  opened?: { report: CleanReport; jobs: ReportQueueJob[] };
}

export type SummaryTab = 'statistics' | 'execution';

interface CleanReportState extends RobotReports {
  /** Serial number of the robot that the reports are from. */
  robotBatch: string;
  summaryTab: SummaryTab;
  /** What is held of another robot goes. */
  keep: (robotBatch: string, reports: RobotReports) => void;
}

/** What the report screens of the robot's own network hand on, and show again on the next visit. */
export const useCleanReportStore = create<CleanReportState>((set) => ({
  robotBatch: '',
  summaryTab: 'statistics',
  keep: (robotBatch, reports) =>
    set((held) => ({
      ...(held.robotBatch !== robotBatch && { page: undefined, opened: undefined }),
      robotBatch,
      ...reports,
    })),
}));

/** Nothing as long as only reports of another robot are held. */
export const reportsOf = (robotBatch: string, held: CleanReportState): RobotReports =>
  held.robotBatch === robotBatch ? held : {};
