import { getSpeaker, lightSelfCheck, motorSelfCheck } from '@/api-locale/device-check';
import { type Addressee, command } from '@/components/robot/command';
import { awaitSwitch, tellOutcome } from '@/components/robot/outcome';
import type { ApiResponse } from '@/lib/client';
import type { Order } from '@/lib/order';
import type { TextKey } from '@/locales';
import type { BaseStationBusinessStatus } from '@/stores/locale/base-station-store';
import type { RobotRecord } from '@/stores/locale/readers';
import { calibrateCamera, calibrateLasers, setClock } from './calibrations';
import { at, type CheckItem } from './items';

/** What labels, values and commands go by. */
export interface LiveRobot {
  /** Empty until the robot has reported. */
  chassis: RobotRecord;
  /** A `ROBOT_STATE_CODE`. */
  state: number;
  station: BaseStationBusinessStatus & { running?: boolean };
  /** The row's own command has switched the part on. */
  wasSwitchedOn: boolean;
}

type Flag = (robot: LiveRobot) => boolean;

export interface ManualCheckItem extends CheckItem {
  /** Makes it a switch: whether the robot reports the part as on. */
  reportsOn?: Flag;
  /**
   * Text key or reading: what the button does, or without one what the robot reports. `isOn` is about a
   * switch, and knows more than the reports.
   */
  text(robot: LiveRobot, isOn: boolean): string;
  /** Makes it a button. Tells the user how it ended; a switch gives whether the part is on, if that is new. */
  run?(to: Addressee, robot: LiveRobot, isOn: boolean): Promise<unknown>;
}

export const chassisFlag =
  (field: string): Flag =>
  ({ chassis }) =>
    chassis[field] === true;

/** One bit of a word, the lowest is 1. Some robots send a flag of its own instead. */
export const chassisBit =
  (field: string, bit: number, flag = ''): Flag =>
  ({ chassis }) => {
    const word = chassis[field];
    return typeof word === 'number' ? ((word >> (bit - 1)) & 1) === 1 : chassis[flag] === true;
  };

/** What a button does, or a switch says, while the part is on and while it is off. */
type Labels = readonly [on: TextKey, off: TextKey];
const TURN: Labels = ['t_close', 't_open'];
export const LIFT: Labels = ['t_device_check_action_descend', 't_device_check_action_rise'];
/** What stops a part, or lets it down. */
export const STOPS: readonly string[] = [TURN[0], LIFT[0]];
const PRESSED: Labels = ['t_device_check_pressed', 't_device_check_released'];

/** `part`: what the robot calls it, whatever rows are about it. */
export const toggle = (
  part: string,
  reportsOn: Flag,
  turn: (enable: boolean, order: Order) => Promise<ApiResponse>,
  [on, off] = TURN,
) => ({
  reportsOn,
  text: (_: LiveRobot, isOn: boolean) => (isOn ? on : off),
  async run(to: Addressee, _: LiveRobot, isOn: boolean) {
    const isDone = tellOutcome(
      command(to, isOn ? 'off' : 'set', (order) => turn(!isOn, order), { part }),
    );
    if (isOn) return (await isDone) ? false : undefined;
    return (await awaitSwitch(isDone)) !== false || undefined;
  },
});

export const motor = (motorType: number, isOn: Flag, labels?: Labels) =>
  toggle(
    `motor ${motorType}`,
    isOn,
    (enable, order) => motorSelfCheck({ motorType, enable }, order),
    labels,
  );

/** One pump that runs both ways. */
export function pump(motorType: number): ManualCheckItem[] {
  const isRunning = chassisBit('isMultiMotorWaterOpen', 1, 'enableMotorWaterOpen');
  const isReverse = chassisFlag('enableMotorWaterReserveOpen');
  const way = (isForward: boolean) =>
    toggle(
      `motor ${motorType}`,
      (robot) => isRunning(robot) && isReverse(robot) !== isForward,
      (enable, order) => motorSelfCheck({ motorType, enable, isForward }, order),
    );
  return [
    { name: 't_device_check_item_peristaltic_pump_forward', ...way(true) },
    { name: 't_device_check_item_peristaltic_pump_reverse', ...way(false) },
  ];
}

export const limitSwitch = (field: string, position?: TextKey): ManualCheckItem => ({
  name: 't_device_check_item_limit_switch_status',
  position,
  text: ({ chassis }) =>
    typeof chassis[field] === 'boolean' ? PRESSED[chassis[field] ? 0 : 1] : '-',
});

export const current = (field: string, name: TextKey): ManualCheckItem => ({
  name,
  text: ({ chassis }) => (typeof chassis[field] === 'number' ? `${chassis[field]}A` : 'N/A'),
});

const handSwitch = (field: string, name: TextKey): ManualCheckItem => ({
  name,
  text: ({ chassis }) => PRESSED[chassis[field] ? 0 : 1],
});

export const calibration = (
  name: TextKey,
  run: ManualCheckItem['run'],
  needs?: string,
): ManualCheckItem => ({ name, needs, text: () => 't_device_check_action_calibrate', run });

export const camera = (
  place: 'top' | 'bottom',
  distance: number,
  needs?: string,
): ManualCheckItem => ({
  ...calibration(
    't_device_check_item_structured_light_camera',
    calibrateCamera(place === 'top' ? 1 : 0, distance),
    needs,
  ),
  position: at(place),
});

// What several models have in common.

export const LIGHTS_AND_SOUND: ManualCheckItem[] = [
  {
    name: 't_device_check_item_light_color_check',
    text: () => 't_device_check_action_carousel',
    run: (to) => tellOutcome(command(to, 'set', lightSelfCheck)),
  },
  {
    name: 't_device_check_item_speaker',
    text: () => 't_device_check_action_play',
    run: (to) => tellOutcome(command(to, 'set', getSpeaker)),
  },
];

export const HAND_SWITCHES = [
  handSwitch('enableManualPush', 't_device_check_item_remote_control_status'),
  handSwitch('emergencyStop', 't_robot_state_emergency_stop'),
];

const lift = (bit: number) => chassisBit('isMultiMotorLiftingOpen', bit);
const brush = (bit: number) => chassisBit('isMultiMotorOdriveOpen', bit);
const suction = (bit: number) => chassisBit('isMultiMotorSuctionOpen', bit);

const scrubbing = { position: 't_wash_floor' } as const;
const vacuuming = { position: 't_vacuuming' } as const;

export const SCRUBBING_MOTORS: ManualCheckItem[] = [
  { name: 't_device_check_item_lift_motor', ...scrubbing, ...motor(2, lift(2), LIFT) },
  { name: 't_device_check_item_roller_motor', ...scrubbing, ...motor(4, brush(2)) },
  { name: 't_device_check_item_vacuum_motor', ...scrubbing, ...motor(7, suction(2)) },
];

export const VACUUMING_MOTORS: ManualCheckItem[] = [
  { name: 't_device_check_item_lift_motor', ...vacuuming, ...motor(1, lift(1), LIFT) },
  { name: 't_device_check_item_roller_motor', ...vacuuming, ...motor(3, brush(1)) },
  { name: 't_device_check_item_vacuum_motor', ...vacuuming, ...motor(6, suction(1)) },
  { name: 't_device_check_item_side_brush_motor', ...motor(5, brush(3)) },
];

export const CALIBRATIONS = [
  camera('top', 135),
  camera('bottom', 30),
  calibration(
    't_device_check_item_line_laser',
    calibrateLasers({ bottom_left: 3, bottom_right: 2 }),
    'hasLineLaser',
  ),
  calibration('t_device_check_item_time_sync', setClock),
];
