import { ROBOT_MODULES_CONFIG as MODULE } from '@/config/robot-states';
import { paramsOf } from './params';
import type { Part, World } from './part';
import type { Robot } from './robots';

/** What somebody tries out on the robot on its own network. */
interface SelfCheck {
  /** The codes of the motors and pumps that are on. */
  motors: Set<number>;
  isPumpReversed: boolean;
  /** The parts of the base station, as the robot tells of them. */
  station: Record<string, boolean>;
}

declare module './part' {
  interface World extends SelfCheck {}
}

export const selfCheck: Part<SelfCheck> = {
  begin: () => ({
    motors: new Set(),
    isPumpReversed: false,
    station: {
      bluetoothConnect: true,
      addWaterPump: false,
      sewageDischarge: false,
      addWaterValue: false,
      mainValve: true,
    },
  }),
};

/** Which motors the words of the chassis tell of, from the lowest bit; 0 is none. */
const TWO_UNITS = {
  isMultiMotorLiftingOpen: [1, 2, 11],
  isMultiMotorOdriveOpen: [3, 4, 5],
  isMultiMotorSuctionOpen: [6, 7],
  isMultiMotorWaterOpen: [8],
};
const WORDS: Record<Robot['model'], Record<string, number[]>> = {
  Q7: { isMultiMotorOdriveOpen: [2, 0, 5], isMultiMotorWaterOpen: [4] },
  Q7_PRO: TWO_UNITS,
  Q9_MINI: TWO_UNITS,
};
/** No word tells of these. */
const OTHERS = { Q7: [1, 3], Q7_PRO: [9, 10], Q9_MINI: [] };

/** What the chassis says of its motors and switches. */
export function chassisParts(world: World, robot: Robot) {
  const { motors, isPumpReversed } = world;
  const words = Object.entries(WORDS[robot.model]).map(([name, codes]) => [
    name,
    codes.reduce((word, code, bit) => word | (motors.has(code) ? 1 << bit : 0), 0),
  ]);
  const isQ7 = robot.model === 'Q7';
  return {
    ...Object.fromEntries(words),
    ...(isQ7 && {
      enableMotorLiftingOpen: motors.has(1),
      enableMotorSuctionOpen: motors.has(3),
      motorLiftingCurrent: motors.has(1) ? 1.25 : 0,
      motorOdriveCurrent: motors.has(2) ? 0.8 : 0,
    }),
    enableMotorWaterReserveOpen: isPumpReversed,
    motorLiftingLimitSwitch: motors.has(isQ7 ? 1 : 2),
    vacuumLiftingLimitSwitch: !isQ7 && motors.has(1),
    ebaControl: paramsOf(world, robot, MODULE.ROBOT_CONFIG)?.useEba === true,
  };
}

/** Gives why not, or nothing. */
export function turnMotor(
  world: World,
  { model }: Robot,
  code: number,
  isOn: boolean,
  isForward?: boolean,
) {
  const known = [...Object.values(WORDS[model]).flat(), ...OTHERS[model]];
  if (!code || !known.includes(code)) return 'The robot has no such motor';
  if (isOn) world.motors.add(code);
  else world.motors.delete(code);
  if (isForward !== undefined) world.isPumpReversed = !isForward;
}

/** The same. */
export function turnStationPart(world: World, code: number, isOn: boolean) {
  const part = [
    'bluetoothConnect',
    'addWaterPump',
    'sewageDischarge',
    undefined,
    'addWaterValue',
    'mainValve',
  ][code];
  if (!part) return 'The base station has no such part';
  world.station[part] = isOn;
}
