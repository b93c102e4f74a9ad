/*
 * Checks against a simulated fleet server that a map counts as busy when the running task lists
 * it, and that without a task id nothing is requested.
 */
import { launchSimulators } from '@/simulator/in-test';
import { useRobotStore, useUserStore } from '@/stores';
import { useTaskStatusStorage } from '@/stores/task-status-store';
import { isTasking } from './is-tasking';

const sim = launchSimulators();

test('only the running task keeps a map busy', async () => {
  await useUserStore.getState().login({ username: 'demo', password: btoa('demo') });
  useRobotStore.getState().SET_ROBOT_INFO({ id: '101' });
  expect(await isTasking('11')).toBe(false);
  expect(sim.received.find('/clean/queue/list')).toEqual([]);

  useTaskStatusStorage.getState().setTaskBaseInfo({ taskId: 'T1' });
  expect([await isTasking('11'), await isTasking('12')]).toEqual([true, false]);
  useRobotStore.getState().SET_ROBOT_INFO(null);
  expect(await isTasking('11')).toBe(true);
  // The number 12 has to match '12', as both sides are compared as text.
  const data = [{ mapinfo: { id: 12 } }];
  sim.answer({ path: '/clean/queue/list', code: 200, data, times: 1 });
  expect(await isTasking('12')).toBe(true);
  // An answer with a code other than 200 means not busy; it does not reject.
  sim.answer({ path: '/clean/queue/list', code: 1121 });
  expect(await isTasking('11')).toBe(false);
});
