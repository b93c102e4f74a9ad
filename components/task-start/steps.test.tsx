/*
 * Runs the steps of a start against simulated servers, mostly once over the fleet server and once
 * on the robot's own network. A test sets what the app believes through the stores and what the
 * robot really does through `sim.world`, and the two may differ on purpose. It then compares the
 * results with the requests in `sim.received`. That record also holds what came before, so tests
 * that look at all requests clear it first.
 */
import { Realtime_WS } from '@/api/realtime';
import { DrivenByOther, whyNot } from '@/components/robot/command';
import { useInHand } from '@/components/robot/in-hand';
import { launchSimulators } from '@/simulator/in-test';
import { switchRemoteControl } from '@/simulator/world/steering';
import { useAppStore, useRobotStore, useUserStore } from '@/stores';
import { useLocaleRobotStore, useLocaleUserStore } from '@/stores/locale';
import { cloudStart, robotStart, type StartJob } from './start';
import {
  checkPlanReachabilityBeforeStart,
  ensureTaskStartEntry,
  submitPlanStartTask,
} from './steps';

const sim = launchSimulators();

const JOB: StartJob = { planId: '501', taskMode: 2, cleanIntensity: 1 };
const REACH = { reachChargePoint: true };
const QUESTION = { taskMode: 1, mapName: 'Lobby' };

/** Of a request, without who asks. */
const sent = (path: string) => {
  // A request may carry its values in the query, a form or JSON, so the three are merged. Without
  // a request to that path the result is {}, not an error.
  const { query, form, json } = sim.received.last(path) ?? {};
  const { openid, token, ...rest } = { ...query, ...form, ...json };
  return rest;
};

/**
 * What differs between the two ways, so that one test body serves both. `robot` is what a request
 * adds to name its robot: the fleet server needs an id, the robot's own network none.
 */
const MODES = {
  cloud: {
    begin: cloudStart,
    end: '/device/taskaction',
    robot: { robotId: '101' },
    remote: '/device/switchnavmode',
    task: '/clean/default/start',
  },
  robot: {
    begin: robotStart,
    end: '/task/quit',
    robot: {},
    remote: '/robot/navigation',
    task: '/task/defaultTask',
  },
};

/**
 * Fills both stores, since `cloudStart` reads one and `robotStart` the other. It changes only what
 * the app knows, not the simulated robot.
 */
function report(haveTaskRunning: boolean) {
  useRobotStore.getState().SET_ROBOT_INFO({ id: '101', haveTaskRunning, location: true });
  useLocaleRobotStore.getState().updateRobotRealtime({ haveTaskRunning, localization: true });
}

beforeEach(async () => {
  sim.world.live = false;
  // The `true` replaces the whole state instead of merging, so nothing about who drives is left
  // from an earlier test.
  useInHand.setState(useInHand.getInitialState(), true);
  jest.spyOn(console, 'warn').mockImplementation();
  await useUserStore.getState().login({ username: 'demo', password: btoa('demo') });
  await useLocaleUserStore.getState().login({ account: 'demo', password: 'demo' });
});

test.each(['cloud', 'robot'] as const)('%s: a task ends, then a plan starts', async (mode) => {
  const { begin, end, robot } = MODES[mode];
  report(true);
  const start = begin();
  const status = async (answer: boolean) =>
    (await ensureTaskStartEntry(start, async () => answer)).status;
  // The array is filled from left to right, so the search runs after the refusal and shows that no
  // request to end the task was sent.
  expect([await status(false), sim.received.find(end)]).toEqual(['cancelled', []]);
  // Only the next request fails. The first agreement below therefore ends in "stop_failed", and
  // the second one gets through.
  sim.answer({ path: end, code: 400, message: 'Not now', times: 1 });
  expect([await status(true), await status(true)]).toEqual(['stop_failed', 'stop_requested']);
  expect(sim.world.robots[0]!.taskSeconds).toBeUndefined();
  report(false);
  // The same `start` sees the new report because it reads the store at each call. Refusing here
  // shows that nothing is asked: a question would have given "cancelled".
  expect(await status(false)).toBe('ready');

  const lines = [{ text: 'The robot is on Lobby. Start the task there now?' }];
  const reach = (job: StartJob) => checkPlanReachabilityBeforeStart(start, job, QUESTION);
  expect(await reach(JOB)).toEqual({ allowed: true, messageLines: lines });
  expect(sent('/task/plan/reachable')).toEqual({ ...robot, planId: '501' });
  expect(await reach({ ...JOB, planId: '503' })).toMatchObject({ allowed: false });

  // From here on a start without `reachChargePoint` is answered with the question about the
  // charging point.
  sim.world.robots[0]!.driven = 12;
  expect(await submitPlanStartTask(start, JOB)).toMatchObject({
    requireReachChargePointConfirm: true,
    message: expect.stringMatching(/charging point/),
  });
  // The request is lost without an answer, so `send` watches 5000 ms for a report of the task.
  // None comes, and the start counts as failed.
  sim.answer({ path: '/task/planIssued', drop: true, times: 1 });
  expect(await submitPlanStartTask(start, JOB, REACH)).toMatchObject({
    started: false,
    requireReachChargePointConfirm: false,
  });
  expect(await submitPlanStartTask(start, JOB, REACH)).toEqual({
    started: true,
    message: 'Success',
  });
  expect(sent('/task/planIssued')).toEqual({
    ...JOB,
    reachChargePoint: true,
    ...(mode === 'cloud' && { toRobotId: '101' }),
  });
  expect(sim.world.robots[0]).toMatchObject({ state: 2, job: { planId: '501' } });
});

test.each(['cloud', 'robot'] as const)(
  '%s: a start counts when the robot reports it, though the answer was lost or is late',
  async (mode) => {
    for (const answer of [{ drop: 'answer' }, { delay: 10_000 }] as const) {
      // The round before ended with a running task. A start that begins busy would wait for its
      // answer alone, not for a report.
      report(false);
      sim.received.clear();
      sim.answer({ path: '/task/planIssued', ...answer, times: 1 });
      const result = submitPlanStartTask(MODES[mode].begin(), JOB, REACH);
      await sim.received.until(({ path }) => path === '/task/planIssued');
      // The report comes after 2 s, well within the 5 s that are watched after a lost answer and
      // before the late one at 10 s. The message is empty because the result doesn't come from an
      // answer.
      setTimeout(report, 2000, true);
      expect(await result).toEqual({ started: true, message: '' });
    }
  },
);

test('a start counts when the server tells of it, though its answer is late and no report comes', async () => {
  report(false);
  sim.answer({ path: '/task/planIssued', delay: 5000, times: 1 });
  // The robot has a task though the store says it has none, so only asking the server can reveal
  // it. That happens after 3 s, before the answer at 5 s.
  expect(sim.world.robots[0]!.taskSeconds).toBeDefined();
  const result = submitPlanStartTask(cloudStart(), JOB, REACH);
  expect(await result).toEqual({ started: true, message: '' });
});

test('at the robot a start waits until it has found its place', async () => {
  report(false);
  const start = robotStart();
  sim.received.clear();
  useAppStore.getState().setLoading(true);
  expect(whyNot('locale', 'start')).toBe('t_positioning_please_wait');
  expect(await submitPlanStartTask(start, JOB)).toMatchObject({ started: false });
  // The start is refused before any request leaves the app.
  expect(sim.received.all).toEqual([]);
  useAppStore.getState().setLoading(false);
  expect(whyNot('locale', 'start')).toBeUndefined();
});

test.each([
  ['cloud', 'plan', JOB],
  ['cloud', 'task', { taskId: 'T1' }],
  ['robot', 'plan', JOB],
  ['robot', 'task', { taskId: 'T1' }],
] as const)('%s: the start of a %s ends remote control first', async (mode, kind, job) => {
  const { begin, remote, task } = MODES[mode];
  // `Object.assign` gives back the simulated robot itself, so the checks further down see what the
  // requests did to it.
  const robot = Object.assign(sim.world.robots[0]!, { state: 1, taskSeconds: undefined });
  switchRemoteControl(robot, 1);
  useRobotStore.getState().SET_ROBOT_INFO({ id: '101', navStatus: 1 });
  useLocaleRobotStore.getState().updateRobotRealtime({ navStatus: 1 });
  sim.received.clear();

  // Somebody else drives.
  const { failure } = { failure: undefined, ...(await submitPlanStartTask(begin(), job, REACH)) };
  expect([failure, sim.received.all]).toEqual([expect.any(DrivenByOther), []]);
  const agreed = { ...REACH, endsDrive: true };
  expect(await submitPlanStartTask(begin(), job, agreed)).toMatchObject({ started: true });
  const start = kind === 'plan' ? '/task/planIssued' : task;
  // The order matters: remote control has to end before the start is sent.
  expect(sim.received.all.map(({ path }) => path)).toEqual([remote, start]);
  expect(sent(remote)).toMatchObject({ type: '2' });
  expect(robot).toMatchObject({ steering: undefined, state: 2 });
  // One that refuses to end it gets its task all the same.
  sim.answer({ path: remote, code: 400, message: 'Not now', times: 1 });
  switchRemoteControl(robot, 1);
  await submitPlanStartTask(begin(), job, agreed);
  // Nothing was cleared in between, so one start is from the agreed attempt and one from the
  // attempt after the refusal.
  expect(sim.received.find(start)).toHaveLength(2);
});

test('a start is about one robot, which hears nothing once the user has another one', async () => {
  report(true);
  const start = cloudStart();
  expect([start.isBusy(), start.isLocalised()]).toEqual([true, true]);
  useRobotStore.getState().SET_ROBOT_INFO({ id: '102', haveTaskRunning: true, location: true });
  // The new robot has a task and its place too, so both are false only because its id isn't the
  // one `start` was made for.
  expect([start.isBusy(), start.isLocalised()]).toEqual([false, false]);
  sim.received.clear();
  const task = { taskId: 'T1' };
  for (const request of [
    start.endTask(),
    start.reach(JOB),
    start.start(JOB, REACH),
    start.start(task, REACH),
  ]) {
    await expect(request).rejects.toThrow();
  }
  expect(sim.received.all).toEqual([]);
});

test('after a gap in the connection a start waits until it is known whose robot it is, a stop does not', async () => {
  report(true);
  const start = cloudStart();
  Realtime_WS.disconnect();
  // The robot changes hands while the app is disconnected, so what the app knew of its user no
  // longer holds.
  sim.world.robots[0]!.userOpenid = 'openid-manager';
  sim.received.clear();
  await start.endTask();
  await expect(start.start(JOB, REACH)).rejects.toThrow();
  // The stop goes out at once. The start first asks for the robot's use and is then rejected, so
  // no plan follows.
  expect(sim.received.all.map(({ path }) => path)).toEqual([
    '/device/taskaction',
    '/device/usestatus',
  ]);
});
