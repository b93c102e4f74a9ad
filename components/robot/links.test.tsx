import { launchSimulators } from '@/simulator/in-test';
import { useRobotStore, useUserStore } from '@/stores';
import { hearOfRobot, links } from './links';

const sim = launchSimulators();
const { login, logout } = useUserStore.getState();
const known = () => useRobotStore.getState().robotInfo;

test.each([
  ['for its user', () => hearOfRobot({ silent: true })],
  ['before something ends', () => links.cloud.look('101', new AbortController().signal)],
])('what the server says of a robot, asked %s, is shown to him alone', async (_, ask) => {
  await login({ username: 'demo', password: btoa('demo') });
  sim.world.live = false;
  await ask();
  expect(known()?.robotStatus).toBe(2);
  sim.answer({ path: '/device/usestatus', delay: 500, code: 200, data: { id: '101' } });
  const answer = ask();
  await sim.received.until(() => sim.received.find('/device/usestatus').length === 2);
  await logout();
  await login({ username: 'manager', password: btoa('manager') });
  await answer;
  expect(known()).toBeNull();
});
