/*
 * Turns past runs into reports: a page of runs, and the jobs of a single run. `runsOf` gives the
 * runs of this robot; `report` takes its totals from `figuresOf`, while `jobs` works out the areas
 * and times of each job itself. The records carry only paths to the images, which `coverageImages`
 * serves under `open`.
 */
import type { CleanReport, ReportQueueJob } from '@/api-locale/task';
import { coverageImages, coverageOrigin, coveragePath } from '../coverage-image';
import type { Family } from '../family';
import { METRES_PER_PIXEL, mapImagePath } from '../map-image';
import { timeText } from '../plan-record';
import { ok, refuse } from '../wire';
import { itself, type RobotUser } from '../world/local-robot';
import { findMap } from '../world/maps';
import { pageOf } from '../world/notices';
import type { World } from '../world/part';
import { figuresOf, plannedAreaOf, type Run, rounded, runsOf } from '../world/runs';

/**
 * A run and a job have different numbers for the same outcome: finished is 0 for a run and 7 for a
 * job. A new outcome needs an entry in both tables.
 */
const STATUS = { finished: 0, canceled: 1, failed: 2 };
const JOB_STATUS = { finished: 7, canceled: 4, failed: 8 };

function report(run: Run, world: World): CleanReport {
  const figures = figuresOf(run);
  // The map is that of the first job, so a run over several maps names just one. A run without
  // jobs passes undefined to the lookup instead of throwing.
  const map = findMap(world, run.jobs[0]?.plan.mapId);
  return {
    reportId: run.id,
    taskCode: run.name,
    status: STATUS[run.outcome],
    startTime: timeText(run.start),
    endTime: timeText(run.end),
    cleanMode: run.mode,
    taskArea: figures.planned,
    cleanedArea: figures.cleaned,
    coverArea: figures.covered,
    uncoveredArea: figures.uncovered,
    costTime: figures.cleaningMinutes,
    percentComplete: figures.percent,
    cleanEfficiency: figures.efficiency,
    powerUsageKwh: figures.energy,
    waterUsageLitre: figures.water,
    operator: { username: run.operator, account: run.operator },
    map: { mapId: map?.id, mapName: map?.name },
  };
}

const jobs = (run: Run, world: World): ReportQueueJob[] =>
  run.jobs.map((job, i) => {
    const { plan, outcome } = job;
    const map = findMap(world, plan.mapId);
    const area = plannedAreaOf(job);
    // `covered` is a share: of an area of 200 with 0.75 covered, 150 is covered and 50 is not.
    // Both come from the exact area and are rounded separately, so their sum can differ slightly
    // from the rounded plan.
    const covered = rounded(area * job.covered);
    const uncovered = rounded(area * (1 - job.covered));
    const { x, y } = coverageOrigin(job);
    // The run's time is divided evenly among its jobs. In a run of 60 minutes with three jobs, the
    // second goes from minute 20 to minute 40.
    const step = (run.end - run.start) / run.jobs.length;
    // `remainingRegion` is JSON text within the JSON answer, so a client has to parse it a second
    // time. Its `mapInfo` is filled for the jobs at 0, 2, 4 and so on, and null for the others or
    // for an unknown map.
    return {
      jobId: job.id,
      planId: plan.id,
      planName: plan.name,
      mapId: plan.mapId,
      mapName: map?.name,
      status: JOB_STATUS[outcome],
      startTime: timeText(run.start + i * step),
      endTime: timeText(run.start + (i + 1) * step),
      coverArea: covered,
      uncoveredArea: uncovered,
      jobReport: { covered, uncovered, plannedArea: rounded(area), jobImgUrl: coveragePath(job) },
      remainingRegion: JSON.stringify({
        originX: x,
        originY: y,
        // Of every second job the robot names only the map's id.
        mapInfo:
          map && i % 2 === 0
            ? {
                resolution: METRES_PER_PIXEL,
                originX: map.origin.x,
                originY: map.origin.y,
                mapUrl: mapImagePath(map),
              }
            : null,
      }),
    };
  });

export const reports: Family<RobotUser> = {
  open: coverageImages,
  signedIn: {
    'GET /task/report': ({ world, query }) => {
      const all = runsOf(world, itself(world).id);
      // Only the runs on the page are made into reports, while `total` counts them all, so a
      // client can work out the number of pages.
      const list = pageOf(all, query.pageNo, query.pageSize).map((run) => report(run, world));
      return ok({ list, total: all.length });
    },
    'GET /task/reportQueue': ({ world, query }) => {
      // Looked up among this robot's runs, so a run of another robot is refused like one that does
      // not exist.
      const run = runsOf(world, itself(world).id).find(({ id }) => id === query.reportId);
      return run ? ok(jobs(run, world)) : refuse(400, 'No such report');
    },
  },
};
