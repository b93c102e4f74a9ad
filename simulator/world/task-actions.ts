import { type Robot, STATE } from './robots';

/** By the `type` of a task action: continue, pause, end, return to charge. */
const ACTIONS: Record<string, (robot: Robot) => void> = {
  '0': (robot) => Object.assign(robot, { state: STATE.working }),
  '1': (robot) => Object.assign(robot, { state: STATE.paused }),
  '2': (robot) => Object.assign(robot, { state: STATE.idle, taskSeconds: undefined }),
  '3': (robot) => Object.assign(robot, { state: STATE.returning }),
};

/** Gives why not, or nothing. */
export function actOnTask(robot: Robot, type: unknown) {
  const action = ACTIONS[String(type)];
  if (!action) return 'Unknown action';
  if (robot.state === STATE.offline) return 'The robot is out of reach';
  const isUnderWay = robot.taskSeconds !== undefined || robot.state === STATE.returning;
  if (String(type) !== '3' && !isUnderWay) return 'No task is running';
  action(robot);
}
