/*
 * Checks which rows the hub of settings offers a robot, and how the values of parameters read
 * there. Each robot is compared with a plain one, so a case names just the rows that its features,
 * parameters or sensors add or take away. Rows that belong to both are left out of the comparison.
 */
import { type HubRobot, positionsOf, rowsFor, wordsFor } from './hub-rows';

/**
 * Fills up a partial robot to a Q7 without flags, values or sensors, and flattens its cards into
 * one list of labels.
 */
const shown = (robot: Partial<HubRobot>) =>
  rowsFor({ model: 'Q7', flags: {}, values: {}, positions: [], ...robot }).flatMap((rows) =>
    rows.map(({ label }) => label),
  );

test.each([
  ['R9Arov', { model: 'R9Arov' }, [], ['t_path_width']],
  ['Z7Ozi', { model: 'Z7Ozi' }, [], []],
  [
    'a robot with all features',
    {
      flags: {
        highEfficiencyModeDisabled: true,
        selfCleaningPreReverseSuckDistanceSupport: true,
        elevatorVendorSwitchSupport: true,
        turnOnOffBSSelfCleanSupport: true,
        wateringSettingsSupport: true,
        fallArea: true,
        outOfVirtualWallsSupport: true,
      },
    },
    [
      't_self_cleaning',
      't_elevator_control',
      't_auto_add_water',
      't_water_supply_setting',
      't_dropping_zone',
      't_escape_from_forbidden_area',
    ],
    ['t_high_efficiency_mode'],
  ],
  ['features that are off', { flags: { fallArea: false, wateringSettingsSupport: false } }, [], []],
  [
    'parameters, also those that are off',
    {
      values: {
        toExecAdditionalTasks: false,
        exceptionWaitSeconds: 0,
        temperatureSetting: false,
        closeReboot: false,
        rebootCron: '',
        attachExtraDistance: 0,
      },
    },
    [
      't_re_clean',
      't_water_volume_alarm_return_time',
      't_temperature_set',
      't_system_restart',
      't_scheduled_system_restart_time',
      't_minimum_edge_distance',
    ],
    [],
  ],
  [
    'a robot that does not restart',
    { values: { closeReboot: true, rebootCron: '04:00:00', exceptionWaitSeconds: null } },
    ['t_system_restart'],
    [],
  ],
  [
    'sensors',
    {
      positions: positionsOf([
        { sensorType: 'tof', positionName: ['front_up'] },
        { sensorType: 'ultrasonic', positionName: ['front_down'] },
        { sensorType: 'line_laser', positionName: ['front_left_down', 'front_right_down'] },
      ]),
    },
    ['t_tof_sensor_upper', 't_linear_laser_radar_bottom_left', 't_linear_laser_radar_bottom_right'],
    [],
  ],
] as [string, Partial<HubRobot>, string[], string[]][])(
  '%s: these rows come, and these go',
  (_, robot, more, fewer) => {
    // Filtering keeps the order of the rows, so the labels in a case must stand in the order of
    // the groups as well.
    const always = shown({});
    const rows = shown(robot);
    expect(rows.filter((label) => !always.includes(label))).toEqual(more);
    expect(always.filter((label) => !rows.includes(label))).toEqual(fewer);
  },
);

// A missing speed reads as 0, 90 seconds as 1.5 minutes and 0.05 metres as 5cm. Route 2 has no
// name and falls back to a dash.
test.each([
  ['trajOptMaxVel', '0.6', '0.6m/s'],
  ['trajOptMaxVel', undefined, '0m/s'],
  ['exceptionWaitSeconds', 90, '1.5min'],
  ['attachExtraDistance', 0.05, '5cm'],
  ['coveragePathPlanning', 0, 't_square_spiral_path'],
  ['coveragePathPlanning', 2, '-'],
  ['addWaterSetting', 1, 't_water_tank'],
])('%s %j reads %s', (key, value, words) => expect(wordsFor(key, value)).toBe(words));
