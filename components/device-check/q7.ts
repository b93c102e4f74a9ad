/*
 * Describes the self-check of one robot model as plain data, in cards of rows: those that are
 * checked automatically and those worked by hand. Shared lists are spread in or used as whole
 * cards, and a switch is a name joined with what `motor` or `pump` returns: its state, label and
 * command. `rowsOf` can later drop rows whose `needs` the robot lacks.
 */
import {
  BATTERY_AND_TANKS,
  CAMERAS,
  CHARGING_CONTACTS,
  CLEANING_MOTORS,
  COMMUNICATION,
  HUB_MOTORS,
  LIGHT_BELT,
  LORA,
  lineLaser,
  NAVIGATION,
  NETWORK,
  POSITIONING,
  part,
  ultrasonic,
} from './auto-items';
import type { DeviceCheck } from './catalogue';
import {
  CALIBRATIONS,
  chassisBit,
  chassisFlag,
  current,
  HAND_SWITCHES,
  LIFT,
  LIGHTS_AND_SOUND,
  limitSwitch,
  motor,
  pump,
} from './manual-items';

/**
 * Motor numbers and fields must stay together: 2 is the roller brush here, but a lift in
 * `SCRUBBING_MOTORS`. The side brush is bit 3 of the word whose bit 1 is the roller, so 4 means
 * that only the side brush runs.
 */
export const q7DeviceCheck: DeviceCheck = {
  auto: [
    BATTERY_AND_TANKS,
    [
      ultrasonic('frontLeftUltrasonicLidar', 'top', 'hasUltrasonicFrontUp'),
      ultrasonic('frontUltrasonicLidar', 'front'),
      ultrasonic('backendUltrasonicLidar', 'back'),
      ultrasonic('leftUltrasonicLidar', 'left'),
      ultrasonic('rightUltrasonicLidar', 'right'),
    ],
    [
      lineLaser('lineLaserLeft', 'bottom_left', 'hasLineLaser'),
      lineLaser('lineLaserRight', 'bottom_right', 'hasLineLaser'),
    ],
    CAMERAS,
    POSITIONING,
    [LIGHT_BELT, ...HUB_MOTORS, ...CLEANING_MOTORS],
    CHARGING_CONTACTS,
    COMMUNICATION,
    [part('laserDetection', 't_device_check_item_triangle_detection'), ...NAVIGATION],
    NETWORK,
    [LORA],
  ],
  manual: [
    [...LIGHTS_AND_SOUND, ...HAND_SWITCHES],
    CALIBRATIONS,
    [
      limitSwitch('motorLiftingLimitSwitch'),
      {
        name: 't_device_check_item_lift_motor',
        ...motor(1, chassisFlag('enableMotorLiftingOpen'), LIFT),
      },
      current('motorLiftingCurrent', 't_device_check_item_lift_motor_current'),
      {
        name: 't_device_check_item_roller_motor',
        ...motor(2, chassisBit('isMultiMotorOdriveOpen', 1, 'enableMotorOdriveOpen')),
      },
      current('motorOdriveCurrent', 't_device_check_item_roller_motor_current'),
      {
        name: 't_device_check_item_suction_motor',
        ...motor(3, chassisFlag('enableMotorSuctionOpen')),
      },
      {
        name: 't_device_check_item_side_brush_motor',
        needs: 'hasBrushSide',
        ...motor(5, chassisBit('isMultiMotorOdriveOpen', 3)),
      },
      ...pump(4),
    ],
  ],
};
