/*
 * Puts each configured state through `isRobotWorking` without a task, then shows that a running
 * task alone closes an idle robot.
 */
import { ROBOT_STATE_CODE } from '@/config/robot-states';
import { isRobotWorking } from './working';

test('only a robot that works, returns or pauses, or has a task, takes no change', () => {
  const states = Object.entries(ROBOT_STATE_CODE);
  const closed = states.filter(([, state]) => isRobotWorking(state, false)).map(([name]) => name);
  expect(closed).toEqual(['WORK', 'RETURN', 'PAUSING']);
  expect(isRobotWorking(ROBOT_STATE_CODE.IDLE, true)).toBe(true);
});
