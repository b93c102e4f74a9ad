/*
 * Describes the device check of one robot model as plain data: lists of items that are tested
 * automatically, and lists that a person works by hand. Most entries come ready-made or from
 * builders in the neighbouring modules, while the items of the base station are put together here.
 * Those read what they show from the live robot's `station` record and send their orders through
 * `getBaseStationControl`. Orders to the station are gated in two steps: the robot has to be
 * charging before its Bluetooth can be switched, and the Bluetooth has to be connected before a
 * pump or valve can be.
 */
import { getBaseStationControl } from '@/api-locale/device-check';
import { ROBOT_STATE_CODE } from '@/config/robot-states';
import { i18n, type TextKey } from '@/locales';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';
import {
  BATTERY_AND_TANKS,
  CHARGING_CONTACTS,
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
  part,
  removable,
  ultrasonic,
} from './auto-items';
import type { DeviceCheck } from './catalogue';
import {
  CALIBRATIONS,
  HAND_SWITCHES,
  LIGHTS_AND_SOUND,
  type LiveRobot,
  limitSwitch,
  type ManualCheckItem,
  motor,
  pump,
  SCRUBBING_MOTORS,
  toggle,
  VACUUMING_MOTORS,
} from './manual-items';

/** The item, but where something is missing a press only says so. */
const after = (
  isReady: (robot: LiveRobot) => boolean,
  hint: TextKey,
  { run, ...item }: Required<Pick<ManualCheckItem, 'run'>> & ManualCheckItem,
): ManualCheckItem => ({
  ...item,
  // Readiness is asked at the moment of the press, on the robot handed in, so an item built once
  // at import still follows the live state. When it isn't ready, `run` is never called and the
  // promise resolves after the toast, so the caller sees no error.
  async run(to, robot, isOn) {
    if (isReady(robot)) return run(to, robot, isOn);
    showAppWarningToastV2(i18n.t(hint));
  },
});

/**
 * These words are used directly as keys of the live `station` record in `stationPart`, so each has
 * to be spelled as the record spells it. A field that is still undefined counts as off there,
 * because it is compared with `true`.
 */
type StationFlag = 'addWaterPump' | 'sewageDischarge' | 'addWaterValue' | 'mainValve';

/** The robot reaches it over the base station's Bluetooth. */
const stationPart = (name: TextKey, componentType: number, field: StationFlag) =>
  after(
    ({ station }) => station.bluetoothConnect === true,
    't_device_check_connect_base_station_bluetooth_first',
    {
      name,
      ...toggle(
        `station ${componentType}`,
        ({ station }) => station[field] === true,
        (enable, order) => getBaseStationControl({ componentType, enable }, order),
      ),
    },
  );

/**
 * Component 0 is the Bluetooth link itself, and the parts below use 1, 2, 4 and 5. The link can't
 * go through `stationPart`, which demands a connection that this very item has to make first; it
 * asks for the charging state instead.
 */
const BASE_STATION: ManualCheckItem[] = [
  after(
    ({ state }) => state === ROBOT_STATE_CODE.CHARGING,
    't_device_check_move_robot_near_base_station_first',
    {
      name: 't_device_check_item_base_station_bluetooth',
      ...toggle(
        'station 0',
        ({ station }) => station.bluetoothConnect === true,
        (enable, order) => getBaseStationControl({ componentType: 0, enable }, order),
        ['t_device_check_disconnect', 't_join'],
      ),
    },
  ),
  {
    name: 't_device_check_item_tank_status',
    // Without Bluetooth a tank reported earlier isn't shown, since it may have changed meanwhile.
    // Only `undefined` means unknown: with a connection, `false` gives "not installed" and not the
    // dash.
    text({ station: { bluetoothConnect, tankExistence } }) {
      if (!bluetoothConnect || tankExistence === undefined) return '-';
      return tankExistence ? 't_device_check_installed' : 't_device_check_not_installed';
    },
  },
  {
    name: 't_device_check_item_tank_level',
    // A level needs a connection and a tank that is there, so here a missing tank gives the dash
    // as well. Empty is asked before full and wins if both are set; with neither set the result is
    // `t_low`.
    text({ station }) {
      if (!station.bluetoothConnect || !station.tankExistence) return '-';
      if (station.sewageEmpty) return 't_device_check_empty';
      return station.sewageFull ? 't_device_check_full' : 't_low';
    },
  },
  stationPart('t_device_check_item_add_water_pump', 1, 'addWaterPump'),
  stationPart('t_device_check_item_drain_pump', 2, 'sewageDischarge'),
  stationPart('t_device_check_item_stop_valve', 4, 'addWaterValue'),
  stationPart('t_device_check_item_transfer_tank_solenoid_valve', 5, 'mainValve'),
];

/**
 * Two lifting motors share one name and are told apart by the last argument, washing or vacuuming,
 * as are the limit switches that head the matching manual lists. The two motors written out here
 * take their state differently: number 10 goes by `wasSwitchedOn`, number 9 by what the station
 * reports in `running`.
 */
export const z7OziDeviceCheck: DeviceCheck = {
  auto: [
    BATTERY_AND_TANKS,
    [
      ultrasonic('frontUltrasonicLidar', 'front_mid_left', 'hasFrontUltrasonicLidar'),
      ultrasonic(
        'frontMidRightUltrasonicLidar',
        'front_mid_right',
        'hasFrontMidRightUltrasonicLidar',
      ),
      ultrasonic('frontLeftUltrasonicLidar', 'front_left', 'hasFrontLeftUltrasonicLidar'),
      ultrasonic('frontRightUltrasonicLidar', 'front_right', 'hasFrontRightUltrasonicLidar'),
      ultrasonic('leftUltrasonicLidar', 'left', 'hasLeftUltrasonicLidar'),
      ultrasonic('rightUltrasonicLidar', 'right', 'hasRightUltrasonicLidar'),
      ultrasonic('backRightUltrasonicLidar', 'back_mid_right', 'hasBackRightUltrasonicLidar'),
    ],
    [
      lineLaser('lineLaserLeft', 'bottom_left', 'hasLineLaserLeft'),
      lineLaser('lineLaserRight', 'bottom_right', 'hasLineLaserRight'),
    ],
    [part('rearCamera', 't_device_check_item_rear_camera'), ...OPTIONAL_CAMERAS],
    POSITIONING,
    [
      LIGHT_BELT,
      DUST_BOX,
      removable(
        'rollerFloorRegin',
        't_device_check_item_scrubbing_component',
        'hasRollerFloorRegin',
      ),
      ...HUB_MOTORS,
      part('liftingMotor', 't_device_check_item_lift_motor', 't_wash_floor'),
      part('vacLiftingMotor', 't_device_check_item_lift_motor', 't_vacuuming'),
    ],
    CHARGING_CONTACTS,
    COMMUNICATION,
    NAVIGATION,
    NETWORK,
    [part('powerBoard', 't_device_check_item_power_board'), LORA],
  ],
  manual: [
    [...LIGHTS_AND_SOUND, ...HAND_SWITCHES],
    CALIBRATIONS,
    [limitSwitch('motorLiftingLimitSwitch', 't_wash_floor'), ...SCRUBBING_MOTORS],
    [limitSwitch('vacuumLiftingLimitSwitch', 't_vacuuming'), ...VACUUMING_MOTORS],
    [
      ...pump(8),
      {
        name: 't_device_check_item_sewage_pump',
        ...motor(10, ({ wasSwitchedOn }) => wasSwitchedOn),
      },
      {
        name: 't_device_check_item_base_station_pump',
        ...motor(9, ({ station }) => station.running === true),
      },
    ],
    BASE_STATION,
  ],
};
