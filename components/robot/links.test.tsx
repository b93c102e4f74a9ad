/*
 * Runs two tests against the simulators for both callers of `askServer`, `hearOfRobot` and the
 * cloud link's `look`. Each holds an answer back and changes the stores meanwhile, then checks
 * which word the robot store keeps.
 */
import { pause } from '@/lib/pause';
import { launchSimulators } from '@/simulator/in-test';
import { STATE } from '@/simulator/world/robots';
import { useRobotStore, useUserStore } from '@/stores';
import { hearOfRobot, links } from './links';

const sim = launchSimulators();
const { login, logout } = useUserStore.getState();
const known = () => useRobotStore.getState().robotInfo;

describe.each([
  ['for its user', () => hearOfRobot({ silent: true })],
  ['before something ends', () => links.cloud.look('101', new AbortController().signal)],
])('what the server says of a robot, asked %s,', (_, ask) => {
  test('is shown to him alone', async () => {
    await login({ username: 'demo', password: btoa('demo') });
    sim.world.live = false;
    await ask();
    expect(known()?.robotStatus).toBe(2);
    // The change of user has to fall within these 500 ms: `watchHolder` then finds another token,
    // and the answer isn't stored.
    sim.answer({ path: '/device/usestatus', delay: 500, code: 200, data: { id: '101' } });
    const answer = ask();
    await sim.received.until(() => sim.received.find('/device/usestatus').length === 2);
    await logout();
    await login({ username: 'manager', password: btoa('manager') });
    await answer;
    expect(known()).toBeNull();
  });

  test('is asked for anew if a report has overtaken it', async () => {
    await login({ username: 'demo', password: btoa('demo') });
    sim.world.live = false;
    await ask();
    // The report after 20 ms overtakes this answer. Its status 1 differs from the answer's, so
    // `askServer` asks once more, and that second answer is stored.
    sim.answer({ path: '/device/usestatus', delay: 100, times: 1 });
    const answer = ask();
    await pause(20);
    useRobotStore.getState().SET_ROBOT_INFO({ id: '101', robotStatus: 1 });
    sim.world.robots[0]!.state = STATE.returning;
    await answer;
    expect(known()?.robotStatus).toBe(STATE.returning);
  });
});
