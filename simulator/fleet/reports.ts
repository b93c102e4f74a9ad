/*
 * Turns the runs kept in the world into cleaning reports: a list, the details of one run, its jobs
 * with their pictures, a week's totals and a workbook. The details, the week and the workbook draw
 * on `figuresOf`, while the jobs work out their areas from `plannedAreaOf`. One outcome is told in
 * three ways, by two sets of numbers and one of words, depending on who asks.
 */
import { randomUUID } from 'node:crypto';
import type {
  CleanLogDetail,
  CleanRecordItem,
  SevenDayCleanData,
  SevenDayModeTotal,
} from '@/api/clean';
import type { CleanReportJob } from '@/api/task';
import { TASK_MODE } from '@/config/robot-states';
import { coverageImages, coverageOrigin, coveragePath } from '../coverage-image';
import type { Call, Family } from '../family';
import { timeText } from '../plan-record';
import { ok, refuse } from '../wire';
import { buildWorkbook, WORKBOOK_TYPE } from '../workbook';
import { findMap } from '../world/maps';
import { pageOf } from '../world/notices';
import type { User } from '../world/people';
import { figuresOf, plannedAreaOf, type Run, rounded, runsOf } from '../world/runs';
import { mapRecord } from './map';

/**
 * For a whole run; its jobs use the numbers of `JOB_STATUS`. A canceled run is 1 here, but a
 * canceled job is 4 there, so the two tables cannot stand in for each other.
 */
const STATUS = { finished: 0, canceled: 1, failed: 2 };
const JOB_STATUS = { finished: 7, canceled: 4, failed: 8 };
const CAPTIONS = { finished: 'Finished', canceled: 'Canceled', failed: 'Exception' };
/**
 * A mode without an entry here shows as an empty text, both in the details and in the workbook.
 */
const MODES: Record<number, string> = {
  [TASK_MODE.VACUUMING]: 'Vacuuming',
  [TASK_MODE.SCRUBBING]: 'Scrubbing',
  [TASK_MODE.DUST_MOP]: 'Dust pushing',
  [TASK_MODE.SCRUB_AND_VACUUM]: 'Scrubbing and vacuuming',
};

const record = ({ id, name, outcome, start, end }: Run): CleanRecordItem => ({
  id,
  name,
  type: 'Scheduled task',
  status: STATUS[outcome],
  startTime: timeText(start),
  endTime: timeText(end),
});

/**
 * Energy is divided by 1000 here, but `weekOf` sums it undivided, so the two answers differ in
 * unit. `workingDuration` takes the run's minutes and `costTime` its cleaning minutes.
 */
function detail(run: Run): CleanLogDetail {
  const figures = figuresOf(run);
  return {
    id: run.id,
    name: run.name,
    author: run.operator,
    status: CAPTIONS[run.outcome],
    mode: MODES[run.mode] ?? '',
    percent: figures.percent,
    executedCircle: figures.cycles,
    totalCircle: run.cycles,
    workingDuration: figures.minutes,
    costTime: figures.cleaningMinutes,
    plan_area: figures.planned,
    cleanedArea: figures.cleaned,
    coveredArea: figures.covered,
    uncoveredArea: figures.uncovered,
    effect: figures.efficiency,
    ele_consumer: figures.energy / 1000,
    water_comsumer: figures.water,
  };
}

const jobs = (run: Run, call: Call): CleanReportJob[] =>
  run.jobs.map((job) => {
    const { plan, outcome, cycles } = job;
    // A run can outlive its map: `mapInfo` is then null, and the rest of the job is still
    // answered.
    const map = findMap(call.world, plan.mapId);
    // The `!` rests on the run's robot still being in the world.
    const robot = call.world.robots.find(({ id }) => id === run.robotId)!;
    // The covered share splits this area in two: 200 planned with 0.9 covered gives 180 and 20.
    // Each part is rounded by itself.
    const area = plannedAreaOf(job);
    return {
      id: job.id,
      name: plan.name,
      type: plan.type,
      status: JOB_STATUS[outcome],
      finishedCycles: cycles,
      repetition: run.cycles,
      planCovered: rounded(area * job.covered),
      planUncovered: rounded(area * (1 - job.covered)),
      reportImgUrl: call.origin + coveragePath(job),
      mergedImgUrl: '',
      origin: coverageOrigin(job),
      mapInfo: map ? mapRecord(map, robot, call) : null,
    };
  });

/**
 * The first ten characters serve as a day's key, for grouping the week as well as for the date
 * limits of the list. Keys are compared as text.
 */
const dayOf = (ms: number) => timeText(ms).slice(0, 10);

/** What the robot did in each mode and on each of the last seven days. */
function weekOf(all: Run[]): SevenDayCleanData {
  const today = new Date();
  // Oldest first: `i` of 0 is six days ago and 6 is today. `Date` carries days below 1 into the
  // month before, so on the 3rd the first one, day -3, still comes out right. Noon keeps clear of
  // clock changes around midnight.
  const days = Array.from({ length: 7 }, (_, i) =>
    dayOf(new Date(today.getFullYear(), today.getMonth(), today.getDate() - 6 + i, 12).getTime()),
  );
  // A run belongs wholly to the day it started on, even when it ends after midnight.
  const week = all
    .filter(({ start }) => days.includes(dayOf(start)))
    .map((run) => ({ ...figuresOf(run), mode: run.mode, day: dayOf(run.start) }));
  type Entry = (typeof week)[number];
  type Figure = 'planned' | 'cleaned' | 'cleaningMinutes' | 'energy' | 'water';
  // No entries add up to 0, so a day without runs keeps its place.
  const sum = (entries: Entry[], figure: Figure) =>
    rounded(entries.reduce((total, entry) => total + entry[figure], 0));
  // Seven sums in the order of `days`, which is also the order of `times`; the charts pair them by
  // position.
  const daily = (mode: number, figure: Figure) =>
    days.map((day) =>
      sum(
        week.filter((entry) => entry.day === day && entry.mode === mode),
        figure,
      ),
    );

  // The `&&` guards give 0 where a division by zero would give NaN or Infinity. With 300 cleaned
  // in 90 minutes, `hour` is 1.5 and `effect` 200; the division uses the hours before they are
  // rounded. Battery and water are amounts per unit of cleaned area.
  const total = (mode: number, entries: Entry[]): SevenDayModeTotal => {
    const area = sum(entries, 'cleaned');
    const hour = sum(entries, 'cleaningMinutes') / 60;
    return {
      mode,
      area,
      hour: rounded(hour),
      count: entries.length,
      effect: rounded(hour && area / hour),
      battery: rounded(area && sum(entries, 'energy') / area),
      water: rounded(area && sum(entries, 'water') / area),
    };
  };
  const times = days.map((day) => day.slice(5));
  const areas = (mode: number) => ({
    times,
    plan: daily(mode, 'planned'),
    actual: daily(mode, 'cleaned'),
  });
  const { VACUUMING, SCRUBBING, DUST_MOP, SCRUB_AND_VACUUM } = TASK_MODE;
  // The entry with mode 100 sums all runs of the week, whatever their mode; the four after it take
  // one mode each. Below, the same key can stand for different modes: `actual` is scrubbing among
  // the waters but vacuuming among the electrics.
  return {
    total: [
      total(100, week),
      ...[VACUUMING, SCRUBBING, DUST_MOP, SCRUB_AND_VACUUM].map((mode) =>
        total(
          mode,
          week.filter((entry) => entry.mode === mode),
        ),
      ),
    ],
    cleanarea: areas(SCRUBBING),
    vacuumingarea: areas(VACUUMING),
    scrubVacuumArea: areas(SCRUB_AND_VACUUM),
    dustPushArea: areas(DUST_MOP),
    waters: {
      times,
      actual: daily(SCRUBBING, 'water'),
      curveFour: daily(SCRUB_AND_VACUUM, 'water'),
      curveFive: daily(DUST_MOP, 'water'),
    },
    electrics: {
      times,
      plan: daily(SCRUBBING, 'energy'),
      actual: daily(VACUUMING, 'energy'),
      curveThree: daily(DUST_MOP, 'energy'),
      curveFour: daily(SCRUB_AND_VACUUM, 'energy'),
    },
  };
}

/**
 * The cells of a row must keep the order of the eight headings. The last one is the run's whole
 * minutes, not its cleaning minutes.
 */
const workbook = (chosen: Run[]) =>
  buildWorkbook([
    ['Task', 'Started by', 'Start', 'End', 'Result', 'Mode', 'Cleaned (m²)', 'Minutes'],
    ...chosen.map((run) => {
      const { cleaned, minutes } = figuresOf(run);
      const times = [timeText(run.start), timeText(run.end)];
      const words = [CAPTIONS[run.outcome], MODES[run.mode] ?? ''];
      return [run.name, run.operator, ...times, ...words, cleaned, minutes];
    }),
  ]);

export const reports: Family<User> = {
  open: coverageImages,
  signedIn: {
    // A page of them, or all within the dates.
    'POST /clean/logslist': ({ world, form }) => {
      const { id, page, pageSize, start_date: from, end_date: to } = form;
      // Both dates are inclusive, and a missing or empty one leaves its side open. Pages are cut
      // after this filter, so they count matching runs alone.
      const found = runsOf(world, id).filter(({ start }) => {
        const day = dayOf(start);
        return (!from || day >= from) && (!to || day <= to);
      });
      return ok((page ? pageOf(found, page, pageSize) : found).map(record));
    },

    'POST /clean/logsdetail': ({ world, form }) => {
      const run = world.runs.find(({ id }) => id === form.id);
      return run ? ok(detail(run)) : refuse(400, 'No such report');
    },

    'GET /task/report': (call) => {
      const run = call.world.runs.find(({ id }) => id === call.query.reportId);
      return run ? ok(jobs(run, call)) : refuse(400, 'No such report');
    },

    'POST /clean/logsreportweekdata': ({ world, form }) => ok(weekOf(runsOf(world, form.id))),

    'POST /clean/report/excel': ({ world, json, origin }) => {
      // Without a body nothing is chosen and the request is refused. Unknown ids are passed over
      // as long as one is found, and the rows follow the order of `world.runs`, not that of the
      // request.
      const chosen = world.runs.filter(({ id }) => json?.includes(id));
      if (chosen.length === 0) return refuse(400, 'No such report');
      const name = `${randomUUID()}.xlsx`;
      // The answer carries an address alone, so the bytes are kept under the same random name that
      // ends it.
      world.uploads.set(name, { type: WORKBOOK_TYPE, bytes: workbook(chosen) });
      return ok(`${origin}/files/${name}`);
    },
  },
};
