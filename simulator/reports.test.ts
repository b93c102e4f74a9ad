/*
 * Compares the cleaning history as the fleet server and the robot report it: lists, details,
 * pictures, weekly sums and the spreadsheet. The first three tests read runs that the scene
 * already holds. The last one adds two, one by letting a task finish and one by ending a task
 * early, and finds the newest run at the head of the list.
 */
import {
  getCleanLogsDetailApi,
  getCleanLogslistApi,
  getCleanLogsreportweekdataApi,
  getCleanReportExcelApi,
} from '@/api/clean';
import { taskActionApi } from '@/api/device';
import { getTaskReportApi, planIssuedApi } from '@/api/task';
import { getHistoryTackDetailList, getReportQueue } from '@/api-locale/task';
import { order } from '@/jest/order';
import { useUserStore } from '@/stores';
import { useLocaleUserStore } from '@/stores/locale/user-store';
import { launchSimulators } from './in-test';
import { passTime } from './world';

const sim = launchSimulators();
/**
 * Without arguments this gives the whole history, undivided, which the tests use as the measure
 * for pages and dates.
 */
const list = async (start_date = '', end_date = '', page?: number) =>
  (await getCleanLogslistApi({ id: '101', page, pageSize: 20, start_date, end_date })).data;

beforeEach(async () => {
  await useUserStore.getState().login({ username: 'demo', password: btoa('demo') });
  await useLocaleUserStore.getState().login({ account: 'demo', password: 'demo' });
});

test('both servers tell of the same runs, by the page and by date', async () => {
  const all = await list();
  expect(all).toHaveLength(45);
  // Page 3 of 20 begins at index 40 and holds the last 5 of the 45 runs.
  expect(await list('', '', 3)).toEqual(all.slice(40));
  const { data } = await getHistoryTackDetailList({ pageNo: 4, pageSize: 12 });
  expect(data.total).toBe(45);
  // Page 4 of 12 begins at index 36, which leaves 9 runs.
  expect(data.list?.map(({ reportId }) => reportId)).toEqual(all.slice(36).map(({ id }) => id));

  const day = String(all[4]!.startTime).slice(0, 10);
  const ofDay = all.filter(({ startTime }) => String(startTime).startsWith(day));
  // The same day as start and end gives all of its runs, so both ends count.
  expect(await list(day, day)).toEqual(ofDay);
});

test('a run has the same figures and jobs on both, and pictures of what was covered', async () => {
  const { id } = (await list())[0]!;
  const detail = (await getCleanLogsDetailApi({ id })).data;
  const report = (await getHistoryTackDetailList({ pageNo: 1, pageSize: 1 })).data.list![0]!;
  // The same run under other field names. The robot's power figure is a thousand times the fleet
  // server's.
  expect(report).toMatchObject({
    taskCode: detail.name,
    cleanedArea: detail.cleanedArea,
    percentComplete: detail.percent,
    powerUsageKwh: detail.ele_consumer! * 1000,
  });

  const jobs = (await getTaskReportApi({ reportId: id })).data;
  const queue = (await getReportQueue({ reportId: id })).data;
  expect(jobs.map((job) => job.mapInfo?.name)).toEqual(['Lobby', 'Lobby', 'Offices']);
  expect(queue.map((job) => [job.jobId, job.jobReport?.covered])).toEqual(
    jobs.map((job) => [job.id, job.planCovered]),
  );
  // One picture from each server: the fleet server gives a full address, the robot a path that
  // needs its host in front.
  for (const address of [
    jobs[2]!.reportImgUrl!,
    `http://127.0.0.1:${sim.robot.httpPort}${queue[1]!.jobReport!.jobImgUrl}`,
  ]) {
    expect((await fetch(address)).headers.get('content-type')).toBe('image/png');
  }
});

test('seven days add up, and the spreadsheet holds the chosen runs', async () => {
  const { total, cleanarea } = (await getCleanLogsreportweekdataApi({ id: '101' })).data;
  // The first entry, mode 100, is the sum of the others.
  const [all, ...modes] = total!;
  const count = modes.reduce((sum, mode) => sum + mode.count!, 0);
  expect(all).toMatchObject({ mode: 100, count });
  expect(count).toBeGreaterThan(7);
  const scrubbed = cleanarea!.actual!.reduce((sum, area) => sum + area, 0);
  // The daily areas add up to that of mode 3, compared to one decimal place.
  expect(scrubbed).toBeCloseTo(modes.find(({ mode }) => mode === 3)!.area!, 1);

  const records = await list();
  const { data: address } = await getCleanReportExcelApi([records[2]!.id, records[4]!.id]);
  // The answer is an address; the file itself is fetched from there.
  const file = Buffer.from(await (await fetch(address)).arrayBuffer()).toString();
  // Start times tell the runs apart: only those at index 2 and 4 may appear in the file.
  expect(records.map(({ startTime }) => file.includes(String(startTime)))).toEqual(
    records.map((_, i) => i === 2 || i === 4),
  );
});

test('a task joins them when it is done, or when somebody ends it', async () => {
  // The world must not move by itself, or the counts below could change.
  sim.world.live = false;
  const count = (await list()).length;
  for (const seconds of [1, 2000, 1]) passTime(sim.world, seconds);
  const [done] = await list();
  // Status 0 is a run that came to its end; the one ended by hand below has status 1.
  expect(done).toMatchObject({ name: 'Morning round', status: 0 });

  await planIssuedApi(
    { planId: '502', toRobotId: '101', taskMode: 2, cleanIntensity: 1, reachChargePoint: true },
    order,
  );
  passTime(sim.world, 300);
  await taskActionApi({ id: '101', type: 2 }, order);
  passTime(sim.world, 1);
  const all = await list();
  // Two more than at the start: the finished round and the task that was broken off.
  expect(all).toHaveLength(count + 2);
  expect(all[0]).toMatchObject({ name: 'Along the windows', status: 1 });
  const jobs = (await getTaskReportApi({ reportId: all[0]!.id })).data;
  expect(jobs).toMatchObject([{ name: 'Along the windows', status: 4 }]);
});
