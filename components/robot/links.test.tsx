import { launchSimulators } from '@/simulator/in-test';
import { useRobotStore, useUserStore } from '@/stores';
import { hearOfRobot } from './links';

const sim = launchSimulators();

test('what the server says of a former user tells the next one nothing', async () => {
  const { login, logout } = useUserStore.getState();
  await login({ username: 'demo', password: btoa('demo') });
  sim.world.live = false;
  sim.answer({ path: '/device/usestatus', delay: 500, code: 200, data: { id: '101' } });
  const answer = hearOfRobot({ silent: true });
  await sim.received.until(({ path }) => path === '/device/usestatus');
  await logout();
  await login({ username: 'manager', password: btoa('manager') });
  expect(await answer).toBeUndefined();
  expect(useRobotStore.getState().robotInfo).toBeNull();
});
