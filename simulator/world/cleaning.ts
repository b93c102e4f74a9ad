import { type Gear, type Robot, STATE } from './robots';

const OF_TASKS: Gear = { mode: 3, level: 1 };

/** What the robot cleans with now, or null. */
export const gearOf = ({ gear, state }: Robot): Gear | null =>
  gear === undefined && state === STATE.working ? OF_TASKS : (gear ?? null);

/** Puts a gear to work, or stops it. Gives why not, or nothing. */
export function turnGear(robot: Robot, mode: unknown, level: unknown, isOn: boolean) {
  if (robot.state === STATE.offline) return 'The robot is out of reach';
  if (robot.state === STATE.emergencyStop) return 'The robot is in an emergency stop';
  robot.gear = isOn ? { mode: Number(mode), level: Number(level) } : null;
}
