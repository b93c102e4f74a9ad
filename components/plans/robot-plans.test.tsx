/*
 * Checks how the running task, the count of affected tasks and the coverage of a plan are read
 * from a simulated robot, with the fallbacks for answers that are missing or of another shape.
 * Task state comes from the stores and answers from the simulator, so a test sets both before it
 * asks.
 */
import { launchSimulators } from '@/simulator/in-test';
import { useLocaleRobotStore, useLocaleUserStore, useTaskStatusStorage } from '@/stores/locale';
import {
  getPlanAffectedTaskCount,
  guardPlanMutation,
  loadPlanningAreaPathGroups,
} from './robot-plans';

const sim = launchSimulators();

beforeEach(async () => {
  sim.world.live = false;
  jest.spyOn(console, 'warn').mockImplementation();
  await useLocaleUserStore.getState().login({ account: 'demo', password: 'demo' });
});

test('the running task keeps its plans, and all of them when it names none', async () => {
  const detail = '/task/taskDetail';
  const run = (haveTaskRunning: boolean) => {
    useLocaleRobotStore.getState().updateRobotRealtime({ haveTaskRunning });
    useTaskStatusStorage.getState().updateTaskStatus({ taskId: 'T1' });
  };
  // T1 is set here too, but without haveTaskRunning the guard returns before it asks for the task.
  run(false);
  expect(await guardPlanMutation('501')).toBe(true);
  expect(sim.received.find(detail)).toEqual([]);
  run(true);
  expect([await guardPlanMutation('501'), await guardPlanMutation('502')]).toEqual([false, true]);
  sim.answer({ path: detail, code: 200, data: { taskId: 'T1' }, times: 1 });
  expect(await guardPlanMutation('502')).toBe(false);
  sim.answer({ path: detail, code: 200, data: { jobList: [{ planId: 502 }] }, times: 1 });
  expect(await guardPlanMutation('502')).toBe(false);
  // A lost request leaves the plan free: orElse gives true, where a task without jobs gave false.
  sim.answer({ path: detail, drop: true });
  expect(await guardPlanMutation('501')).toBe(true);
});

test.each([
  [3, 3],
  [{ data: 2 }, 2],
  ['3', 0],
  [null, 0],
])('%j tasks that use a plan are %d', async (data, count) => {
  sim.answer({ path: '/task/editInfluenceTask', code: 200, data });
  expect(await getPlanAffectedTaskCount('501')).toBe(count);
});

test('coverage is asked for in one task mode, else in the plan’s own', async () => {
  const area = { planId: '501', planType: 2 };
  const modeType = () => sim.received.last('/map/plan/path')?.query.modeType;
  // A route has no coverage, so nothing is requested, whatever the task mode.
  expect(await loadPlanningAreaPathGroups({ planId: '502', planType: 0 }, 2)).toEqual([]);
  expect(modeType()).toBeUndefined();
  // The task mode 3 goes before the plan's own 2; without it 2 is sent, and with neither no
  // modeType at all.
  const [scrubbed] = await loadPlanningAreaPathGroups({ ...area, modeType: 2 }, 3);
  expect(modeType()).toBe('3');
  const [own] = await loadPlanningAreaPathGroups({ ...area, modeType: 2 });
  expect([modeType(), own!.paths[0]!.length > 10]).toEqual(['2', true]);
  expect(own!.paths).not.toEqual(scrubbed!.paths);
  await loadPlanningAreaPathGroups(area);
  expect(modeType()).toBeUndefined();
});
