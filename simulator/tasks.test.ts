/*
 * Calls the app's own API modules, one set for the fleet server and one for the robot, against a
 * single simulated world, and checks that a change made through one is seen through the other.
 * Each side has its own session, so both stores are signed in before a test. Where a test needs a
 * state that would take long to reach, it changes the world directly.
 */
import { cleanDefaultStartApi, cleanUpdateApi, getCleanListApi } from '@/api/clean';
import { addTaskApi, getTaskById, taskReachableApi } from '@/api/task';
import {
  activeTaskQueue,
  canEditTask,
  delTaskQueue,
  getAllTasks,
  getTaskDetail,
  saveTask,
  startDefaultTaskQueue,
} from '@/api-locale/task';
import { order } from '@/jest/order';
import { useUserStore } from '@/stores';
import { useLocaleUserStore } from '@/stores/locale/user-store';
import { launchSimulators } from './in-test';
import { passTime } from './world';

const sim = launchSimulators();
const robotId = '101';

beforeEach(async () => {
  await useUserStore.getState().login({ username: 'demo', password: btoa('demo') });
  await useLocaleUserStore.getState().login({ account: 'demo', password: 'demo' });
});

const listed = async (name: string) => {
  // Only the first page of two is searched, so the task also has to be near the top of the list.
  const { data } = await getCleanListApi({ id: robotId, page: 1, pageSize: 2, type: 0 });
  return data.find((task) => task.name === name);
};

const TIMING = {
  taskCode: 'Night',
  startTime: '22:00:00',
  endTime: '04:00:00',
  daySpan: 1,
  repetition: 3,
  arrangeCode: 4,
  arrangeTime: '1,7',
  taskMode: 2,
  cleanIntensity: 2,
};
/**
 * The job's id is sent only here, among its parameters, and has to come back unchanged.
 */
const gear = { jobMode: 4, jobIntensity: 1, maxVelocity: 0.5, jobId: 'new' };

test('a task made on the fleet server is on the robot, which can change it, and back', async () => {
  const jobs = [{ planId: '502', repetition: 2, cleanParameterVo: gear }];
  const { data: id } = await addTaskApi({ ...TIMING, carpetType: 1, robotId, jobList: jobs });
  const taskId = String(id);
  const { data: onRobot } = await getTaskDetail({ taskId });
  expect(onRobot).toMatchObject({
    ...TIMING,
    activated: 0,
    jobList: [{ planId: '502', planType: 0, mapId: '11', repetition: 2, cleanParameterVo: gear }],
  });

  await activeTaskQueue({ taskId });
  // The task is on by now, and a save with activated 0 doesn't turn it off: the list below still
  // shows status 1.
  await saveTask({ ...onRobot, taskCode: 'Late', activated: 0 });
  expect(await listed('Late')).toMatchObject({
    id,
    start: '22:00',
    daySpan: 1,
    status: 1,
    scheDate: '1,7',
    modeType: 2,
    repeat: 3,
  });
  // The fleet server turns it off, and the robot's record shows that with the next read.
  await cleanUpdateApi({ id: taskId, status: 0 }, robotId);
  expect((await getTaskById({ taskId })).data).toMatchObject({
    taskCode: 'Late',
    activated: 0,
    jobList: [{ type: 0, cleanParameter: JSON.stringify(gear) }],
  });
  await delTaskQueue({ taskId });
  expect((await getAllTasks()).data.map((task) => task.taskId)).toEqual(['T2', 'T1']);
});

test('a started task drives through its queue, over two maps, and is locked meanwhile', async () => {
  sim.reset('idle-away');
  // The sign-ins are repeated after the change of scene; the robot's token, for one, is kept in
  // the world.
  await useUserStore.getState().login({ username: 'demo', password: btoa('demo') });
  await useLocaleUserStore.getState().login({ account: 'demo', password: 'demo' });
  const task = sim.world.tasks.find(({ id }) => id === 'T2')!;
  // Puts the second job on another map than the first, so that the queue has to change maps.
  task.jobs[1]!.planId = '503';
  const taskId = 'T2';
  expect((await taskReachableApi({ robotId, taskId }, order)).code).toBe(200);
  const start = (reachChargePoint: boolean) =>
    cleanDefaultStartApi({ id: robotId, taskId, reachChargePoint }, order);
  // A question to the user, not a refusal: the call succeeds, but nothing starts until the way to
  // the charging point is agreed to.
  expect((await start(false)).data).toBe(1146);
  expect(sim.world.robots[0]!.taskSeconds).toBeUndefined();
  expect((await start(true)).data).toBeNull();

  const robot = sim.world.robots[0]!;
  expect(robot).toMatchObject({ mapId: '11', job: { planId: '501' } });
  expect((await canEditTask({ taskId })).data).toBe(false);
  // The robot is busy with T2, so T1 can't start, and T2 can't be deleted.
  expect((await startDefaultTaskQueue({ taskId: 'T1', reachChargePoint: true }, order)).code).toBe(
    400,
  );
  expect((await delTaskQueue({ taskId })).code).toBe(400);
  // Skips ahead in the first job, so that one short step is enough to pass to the second.
  robot.taskSeconds = 900;
  passTime(sim.world, 0.2);
  expect(robot).toMatchObject({ mapId: '12', job: { planId: '503' } });
});
