import { launchSimulators } from '@/simulator/in-test';
import { useApiConfigStore } from './api-config-store';
import { loadReturnMap } from './return-map';
import { useRobotStore } from './robot-store';
import { useUserStore } from './user-store';

const sim = launchSimulators();

test('what the user has set since is newer than a late answer', async () => {
  useApiConfigStore.getState().setBaseHttpUrl('127.0.0.1');
  await useUserStore.getState().login({ account: 'demo', password: 'demo' });
  const { setRobotBaseInfo } = useRobotStore.getState();
  sim.answer({ path: '/robot/param', code: 200, data: { returnMap: '13' }, delay: 100, times: 1 });
  const loaded = loadReturnMap();
  setRobotBaseInfo({ returnMapId: '12' });
  await loaded;
  expect(useRobotStore.getState().baseInfo.returnMapId).toBe('12');
  sim.answer({ path: '/robot/param', code: 200, data: { returnMap: '13' } });
  await loadReturnMap();
  expect(useRobotStore.getState().baseInfo.returnMapId).toBe('13');
});
