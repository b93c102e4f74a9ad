/*
 * Lays out the self-check of a robot with a scrubbing and a vacuuming unit, as cards of automatic
 * and manual rows. It is data built once on loading; the commands inside the manual rows run when
 * their buttons are pressed. Rows for optional parts carry a capability in `needs`, by which
 * `rowsOf` leaves them out.
 */
import {
  BATTERY_AND_TANKS,
  CHARGING_CONTACTS,
  CLEANING_MOTORS,
  COMMUNICATION,
  DUST_BOX,
  HUB_MOTORS,
  LIGHT_BELT,
  LORA,
  lineLaser,
  NAVIGATION,
  NETWORK,
  OPTIONAL_CAMERAS,
  POSITIONING,
  removable,
  ultrasonic,
} from './auto-items';
import { calibrateLasers, calibrateWaterSensor } from './calibrations';
import type { DeviceCheck } from './catalogue';
import {
  calibration,
  camera,
  chassisBit,
  HAND_SWITCHES,
  LIGHTS_AND_SOUND,
  motor,
  pump,
  SCRUBBING_MOTORS,
  VACUUMING_MOTORS,
} from './manual-items';

/**
 * The calibrations are listed here rather than taken from `CALIBRATIONS`, which has other camera
 * distances, only two lasers and a clock row. In `calibrateLasers` the order of the places is the
 * order of the result's lines, so keep it apart from the laser numbers. The extension motor of the
 * side brush shares `isMultiMotorLiftingOpen` with the two lifts: 1 is the vacuuming lift, 2 the
 * scrubbing lift and 4, which is bit 3, the extension. `pump(8)` already returns a card of two
 * rows, forward and reverse.
 */
export const r9ArovDeviceCheck: DeviceCheck = {
  auto: [
    BATTERY_AND_TANKS,
    [
      ultrasonic('frontUltrasonicLidar', 'front'),
      ultrasonic('backendUltrasonicLidar', 'back'),
      // The fields are named after other places than those of this model.
      ultrasonic('frontLeftUltrasonicLidar', 'top', 'hasFrontLeftUltrasonicLidar'),
      ultrasonic('frontRightUltrasonicLidar', 'bottom_left', 'hasFrontRightUltrasonicLidar'),
      ultrasonic('frontMidRightUltrasonicLidar', 'bottom_right', 'hasFrontMidRightUltrasonicLidar'),
    ],
    [
      lineLaser('lineLaserLeftFront', 'top_left', 'hasLineLaserLeftFront'),
      lineLaser('lineLaserLeft', 'bottom_left', 'hasLineLaserLeft'),
      lineLaser('lineLaserRightFront', 'top_right', 'hasLineLaserRightFront'),
      lineLaser('lineLaserRight', 'bottom_right', 'hasLineLaserRight'),
    ],
    OPTIONAL_CAMERAS,
    POSITIONING,
    [
      LIGHT_BELT,
      DUST_BOX,
      removable(
        'rollerFloorRegin',
        't_device_check_item_scrubbing_roller_component',
        'hasRollerFloorRegin',
      ),
      removable(
        'gasketFloorRegin',
        't_device_check_item_squeegee_component',
        'hasGasketFloorRegin',
      ),
      removable(
        'filterSewageRegin',
        't_device_check_item_sewage_filter_component',
        'hasFilterSewageRegin',
      ),
      ...HUB_MOTORS,
      ...CLEANING_MOTORS,
    ],
    CHARGING_CONTACTS,
    COMMUNICATION,
    NAVIGATION,
    NETWORK,
    [LORA],
  ],
  manual: [
    [...HAND_SWITCHES, ...LIGHTS_AND_SOUND],
    [
      camera('top', 50, 'hasFrontStructuredLightCamera'),
      camera('bottom', 100, 'hasStructuredLightCamera'),
      calibration(
        't_device_check_item_line_laser',
        calibrateLasers({ top_left: 0, top_right: 1, bottom_left: 3, bottom_right: 2 }),
      ),
      calibration(
        't_device_check_item_clean_water_sensor',
        calibrateWaterSensor(0, 't_device_check_clean_water_sensor_calibration_confirm'),
        'hasWaterQuantitySensor',
      ),
      calibration(
        't_device_check_item_dirty_water_sensor',
        calibrateWaterSensor(1, 't_device_check_dirty_water_sensor_calibration_confirm'),
        'hasWaterQuantitySensor',
      ),
    ],
    SCRUBBING_MOTORS,
    [
      ...VACUUMING_MOTORS,
      {
        name: 't_device_check_item_side_brush_expand_motor',
        ...motor(11, chassisBit('isMultiMotorLiftingOpen', 3)),
      },
    ],
    pump(8),
  ],
};
