/*
 * Runs the report helpers on tables of inputs and expected results. The cloud and the robot
 * variant of the same functions get similar cases and have to end in the same report shape.
 * Formatters are picked by name from one record, and the daily summaries are built under a pinned
 * clock. Casts let a row hold what the types forbid, such as a text for a number.
 */
import type { CleanReportJob } from '@/api/task';
import type { CleanReport, ReportQueueJob } from '@/api-locale/task';
import * as cloud from './cloud-report';
import {
  formatArea,
  formatMinutesDuration,
  formatPercent,
  formatPowerUsage,
  formatReportTimeRange,
  formatTaskDuration,
  formatWaterUsage,
} from './formats';
import { buildRecentDailySummaries, filterReportsByRecentDays } from './recent-days';
import * as robot from './robot-report';

// An unreadable region makes the robot's reader warn, so the expected warning is kept out of the
// output.
beforeEach(() => jest.spyOn(console, 'warn').mockImplementation());

/**
 * Rows spread this first and name only what differs, so a field added to every report belongs here
 * too.
 */
const nothing = { covered: 0, uncovered: 0, plannedArea: 0, jobImgUrl: '', mapInfo: null };
const region = (value: object) => ({ remainingRegion: JSON.stringify(value) });
const map = { mapUrl: '/m.png', originX: 2 };

describe('what a job covered', () => {
  test.each<[string, object, object | null]>([
    ['an empty job has nothing to show', {}, null],
    ['a map alone neither', { mapInfo: { id: '1', avatar: '/m.png' } }, null],
    [
      'areas, also as texts',
      { planCovered: '12.5', planUncovered: 10, mapInfo: 'none' },
      { ...nothing, covered: 12.5, uncovered: 10, plannedArea: 22.5 },
    ],
    [
      'a picture without areas',
      { reportImgUrl: '/a.png', planCovered: 'x', origin: { x: 1.5, y: null } },
      { ...nothing, jobImgUrl: '/a.png', originX: 1.5 },
    ],
  ])('cloud: %s', (_, job, expected) => {
    const report = cloud.resolveTaskJobReport(job as CleanReportJob);
    // A null expectation stays null through `&&`; otherwise an origin is 0 unless the row names
    // it.
    expect(report).toEqual(expected && { originX: 0, originY: 0, ...expected });
  });

  // In the third row 8 is the job's own. Its null is passed over for the region's 4, and the job's
  // 3 and 1 are not reached. The planned 'x' is no number, so 8 + 4 = 12 stands in.
  test.each<[string, object, object | null]>([
    ['an empty job has nothing to show', { ...region([1]) }, null],
    ['a map without a picture neither', region({ mapInfo: { mapUrl: '' } }), null],
    [
      "the job's own report holds first, and what it lacks comes from the region, then the job",
      {
        jobReport: { covered: 8, uncovered: null },
        ...region({ covered: 5, uncovered: 4, plannedArea: 'x', originX: 3 }),
        coverArea: 3,
        uncoveredArea: 1,
      },
      { ...nothing, covered: 8, uncovered: 4, plannedArea: 12, originX: 3 },
    ],
    [
      'a region that cannot be read counts as none',
      { remainingRegion: '{"covered":', coverArea: 3 },
      { ...nothing, covered: 3, plannedArea: 3 },
    ],
    [
      'the picture of its map is enough',
      region({ mapInfo: map }),
      { ...nothing, mapInfo: { ...map, originY: 0, resolution: 0 } },
    ],
  ])('robot: %s', (_, job, expected) => {
    const report = robot.resolveTaskJobReport(job as ReportQueueJob);
    expect(report).toEqual(expected && { originX: 0, originY: 0, ...expected });
  });

  test('its shares are those of the planned area', () => {
    // Without a planned area the first is 30 of 30 + 10, so 75. The second is 30 of 50, so 60, and
    // its 40 is the rest to 100, not 10 of 50. An empty job gives 0 instead of dividing by zero.
    const shares = [
      cloud.buildJobAreaMetrics({ planCovered: 30, planUncovered: 10 }),
      robot.buildJobAreaMetrics({
        jobId: '1',
        jobReport: { covered: 30, uncovered: 10, plannedArea: 50 },
      }),
      cloud.buildJobAreaMetrics({}),
    ].map(({ percentCoverArea, percentUncoverArea }) => [percentCoverArea, percentUncoverArea]);
    expect(shares).toEqual([
      [75, 25],
      [60, 40],
      [0, 0],
    ]);
  });
});

/**
 * With `never[]` as parameters, functions of different signatures fit one record; the call has to
 * cast its values for it.
 */
const formats: Record<string, (...values: never[]) => string> = {
  formatArea,
  formatMinutesDuration,
  formatPercent,
  formatPowerUsage,
  formatReportTimeRange,
  formatTaskDuration,
  formatWaterUsage,
};

// Some rows sit on a boundary: 119.99999999999999 minutes must become "2h" and not "1h 60min", and
// 1000 is the first value shown in kWh.
test.each<[string, unknown[], string]>([
  ['formatArea', [12.5], '12.50㎡'],
  ['formatArea', [0.004], '0㎡'],
  ['formatArea', [null], '0㎡'],
  ['formatPercent', [57.14], '57%'],
  ['formatPercent', ['57.14', 2], '57.14%'],
  ['formatMinutesDuration', [45], '45min'],
  ['formatMinutesDuration', [12.5], '12.5min'],
  ['formatMinutesDuration', [120], '2h'],
  ['formatMinutesDuration', [75.3], '1h 15.3min'],
  ['formatMinutesDuration', [119.99999999999999], '2h'],
  ['formatTaskDuration', ['2026-04-28 10:00:00', '2026-04-28 10:00:30'], '0.5min'],
  ['formatTaskDuration', ['2026-04-28 10:00:00', '2026-04-28 12:15:00'], '2.25h'],
  ['formatTaskDuration', ['2026-04-28 10:00:00', '2026-04-28 09:00:00'], '0.0min'],
  ['formatTaskDuration', ['2026-04-28 10:00:00', 'soon'], '-'],
  [
    'formatReportTimeRange',
    ['2026-04-28 23:10:00', '2026-04-29 00:30:00'],
    '2026-04-28 23:10:00-00:30:00',
  ],
  ['formatReportTimeRange', ['2026-04-28 23:10:00', ''], '2026-04-28 23:10:00---:--:--'],
  ['formatReportTimeRange', ['2026-04-28', ''], '2026-04-28'],
  ['formatReportTimeRange', [undefined, ''], '-'],
  ['formatPowerUsage', [999.5], '999.5Wh'],
  ['formatPowerUsage', [1000], '1.00kWh'],
  ['formatWaterUsage', [1500], '1.50L'],
])('%s(%j) is "%s"', (name, values, text) => {
  expect(formats[name]!(...(values as never[]))).toBe(text);
});

test('a robot that tells no total has the page that it sends', () => {
  const list = [{ reportId: '1' }];
  const read = robot.normalizeCleanReportListData;
  expect(read({ list, total: 30 })).toEqual({ list, total: 30 });
  // The null entry is dropped, and a total that is a text doesn't count, so the total is the one
  // entry left.
  expect(read({ list: [...list, null as never], total: '30' as never })).toEqual({
    list,
    total: 1,
  });
  expect(read(null)).toEqual({ list: [], total: 0 });
});

test('the last seven days, over a leap day: each with its own reports', () => {
  // Months count from 0, so this is 2 March, half past midnight. Seven days back from there reach
  // 25 February.
  jest.useFakeTimers({ now: new Date(2024, 2, 2, 0, 30) });
  const report = (startTime: string, status?: number, percentComplete?: number): CleanReport => ({
    reportId: startTime,
    startTime,
    status,
    percentComplete,
    cleanedArea: 20,
  });
  // The first four fall within the window. The fifth is a day too early, and the last has no blank
  // after its date, so its whole text is compared and matches no day.
  const reports = [
    report('2024-02-29 23:59:59', 7, 100),
    report('2024-02-29 08:00:00', 4, 50),
    report('2024-02-29 09:00:00'),
    report('2024-02-25 00:00:00', 0),
    report('2024-02-24 23:00:00', 0),
    report('2024-02-29T08:00:00', 0),
  ];
  const days = buildRecentDailySummaries(reports, 7);
  const kept = filterReportsByRecentDays(reports, 7);
  // Before the expectations, so that one that fails can't leave the fake clock to later tests.
  jest.useRealTimers();

  expect(kept).toEqual(reports.slice(0, 4));
  expect(days.map(({ date, totalCount }) => `${date}: ${totalCount}`)).toEqual([
    '2024-02-25: 1',
    '2024-02-26: 0',
    '2024-02-27: 0',
    '2024-02-28: 0',
    '2024-02-29: 3',
    '2024-03-01: 0',
    '2024-03-02: 0',
  ]);
  // The missing status counts as an exception, and the missing percentage as 0: (100 + 50 + 0) / 3
  // = 50.
  expect(days[4]).toMatchObject({
    completedCount: 1,
    canceledCount: 1,
    exceptionCount: 1,
    coverArea: 0,
    cleanedArea: 60,
    averagePercentComplete: 50,
  });
  expect(days[6]!.averagePercentComplete).toBe(0);
});
