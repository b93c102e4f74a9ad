import { TASK_MODE, type TaskMode } from '@/config/robot-states';
import type { RobotModel } from '@/config/robots/models';
import type { TextKey } from '@/locales';
import type { Range } from './values';

/*
 * What can be set, as robots take it: metres, seconds, metres a second. How a screen writes it, as
 * "3 cm" or "3cm", is the screen's affair.
 */

export const PATH_WIDTHS = [0.2, 0.25, 0.3, 0.35, 0.4, 0.45, 0.5];

/** Under which key a robot reports the path width of a task mode; it takes it as `pathWidth` and `modeType`. */
export const PATH_WIDTH_KEYS = {
  [TASK_MODE.MOVING]: 'walkPathWidth',
  [TASK_MODE.VACUUMING]: 'vacuumPathWidth',
  [TASK_MODE.SCRUBBING]: 'sweepPathWidth',
  [TASK_MODE.DUST_MOP]: 'pushDustPathWidth',
  [TASK_MODE.SCRUB_AND_VACUUM]: 'sweepVacuumPathWidth',
} satisfies Partial<Record<TaskMode, string>>;

/** `attachExtraDistance`. */
export const EDGE_DISTANCES = [0.03, 0.04, 0.05];

/** `finishTaskDistanceToGoal`: the fleet server offers the first four. */
export const SUCTION_DISTANCES = [0.8, 1, 2, 3, 4, 5, 6, 7, 8];

/** `exceptionWaitSeconds`. */
export const WAITING_SECONDS = [1, 3, 5, 10, 30, 60, 90, 120].map((minutes) => minutes * 60);

/** `trajOptMaxVel`. */
export const speedRange = (model: RobotModel): Range => ({
  min: 0.3,
  max: model === 'R9Arov' ? 0.5 : 0.8,
  step: 0.1,
});

/** `addWaterSetting`. */
export const WATER_SUPPLIES: readonly { value: number; label: TextKey }[] = [
  { value: 0, label: 't_tap_water' },
  { value: 1, label: 't_water_tank' },
];

interface SensorSwitch {
  /** The parameter that turns it on and off. */
  key: string;
  /** Where it sits, as a robot's hardware configuration names it. */
  position: string;
  label: TextKey;
}

export const SENSORS: readonly SensorSwitch[] = [
  { key: 'tofUp', position: 'front_up', label: 't_tof_sensor_upper' },
  { key: 'tofDown', position: 'front_down', label: 't_tof_sensor_lower' },
  { key: 'lineLaserLeft', position: 'front_left_up', label: 't_linear_laser_radar_top_left' },
  { key: 'lineLaserRight', position: 'front_right_up', label: 't_linear_laser_radar_top_right' },
  {
    key: 'lineLaserLeftDown',
    position: 'front_left_down',
    label: 't_linear_laser_radar_bottom_left',
  },
  {
    key: 'lineLaserRightDown',
    position: 'front_right_down',
    label: 't_linear_laser_radar_bottom_right',
  },
];
