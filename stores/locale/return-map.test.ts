/*
 * Checks against a simulated robot that a return map set during a request survives the answer, and
 * that a later, undisturbed request does replace it.
 */
import { launchSimulators } from '@/simulator/in-test';
import { useApiConfigStore } from './api-config-store';
import { loadReturnMap } from './return-map';
import { useLocaleRobotStore } from './robot-store';
import { useLocaleUserStore } from './user-store';

const sim = launchSimulators();

test('what the user has set since is newer than a late answer', async () => {
  useApiConfigStore.getState().setBaseHttpUrl('127.0.0.1');
  await useLocaleUserStore.getState().login({ account: 'demo', password: 'demo' });
  const { setRobotBaseInfo } = useLocaleRobotStore.getState();
  sim.answer({ path: '/robot/param', code: 200, data: { returnMap: '13' }, delay: 100, times: 1 });
  // Not awaited on purpose: the call notes the stored id before its first wait, so the '12' set
  // next, within the 100 ms delay, makes the answer outdated.
  const loaded = loadReturnMap();
  setRobotBaseInfo({ returnMapId: '12' });
  await loaded;
  expect(useLocaleRobotStore.getState().baseInfo.returnMapId).toBe('12');
  sim.answer({ path: '/robot/param', code: 200, data: { returnMap: '13' } });
  await loadReturnMap();
  expect(useLocaleRobotStore.getState().baseInfo.returnMapId).toBe('13');
});
