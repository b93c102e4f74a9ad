/*
 * Checks the settings logic without a screen: how values turn into request parameters and back,
 * what stands in for odd input, which options and questions are offered, and which rows a robot
 * gets. The table of cases drives one round trip per setting through `paramsFor`, the submit rule
 * and `readSettings`. The three settings that have requests of their own are not in that table.
 */
import { buildSettingSections } from './sections';
import {
  DUST_PUSH_OPTIONS,
  getMovementSpeedOptions,
  getRequiredModuleTypes,
  getToggleConfirmContent,
  isValidRestartTime,
  paramsFor,
  readSettings,
  SETTING_SUBMIT_RULES,
  type SettingKey,
  TIME_ZONE_OPTIONS,
} from './settings';

/** What a row shows, the module that is written, and the one parameter of the request. */
const cases: [SettingKey, unknown, number, Record<string, unknown>, blocked?: true][] = [
  ['highEfficiencyMode', true, 100, { highEfficiencyMode: true }, true],
  ['toResumeTask', true, 100, { toResumeTask: true }, true],
  ['toExecAdditionalTasks', true, 100, { toExecAdditionalTasks: true }, true],
  ['needAttachSide', true, 100, { needAttachSide: true }, true],
  ['hybridPlannerUseAntiFall', true, 1, { hybridPlannerUseAntiFall: true }, true],
  [
    'hybridPlannerUseAntiFallOnlyInZone',
    true,
    1,
    { hybridPlannerUseAntiFallOnlyInZone: true },
    true,
  ],
  ['outOfVirtualWalls', false, 1, { outOfVirtualWalls: false }, true],
  ['tofUp', true, 103, { tofUp: true }],
  ['tofDown', true, 103, { tofDown: true }],
  ['lineLaserLeft', false, 103, { lineLaserLeft: false }],
  ['lineLaserRight', false, 103, { lineLaserRight: false }],
  ['lineLaserLeftDown', false, 103, { lineLaserLeftDown: false }],
  ['lineLaserRightDown', false, 103, { lineLaserRightDown: false }],
  ['turnOnOffBSSelfclean', true, 104, { turnOnOffBSSelfclean: true }],
  ['scheduledRebootEnabled', true, 100, { closeReboot: false }],
  ['edgeDistanceCm', 4, 1, { attachExtraDistance: 0.04 }, true],
  ['coveragePathPlanning', 1, 5, { coveragePathPlanning: 1 }],
  ['movementSpeed', 0.6, 1, { trajOptMaxVel: 0.6 }, true],
  ['returnTimeMinutes', 10, 100, { exceptionWaitSeconds: 600 }],
  ['dustPushTimingReturnSeconds', 7200, 100, { dustPushTimingReturn: 7200 }],
  ['waterSupplyType', 1, 104, { addWaterSetting: 1 }],
  ['restartTime', '05:30', 100, { rebootCron: '05:30:00' }],
];

// The last column is taken as a rest parameter because rows may leave it out. Jest hands a `done`
// callback to a function that declares more parameters than its row has values, and a rest
// parameter doesn't count as declared.
test.each(cases)(
  '%s: %j is written, and read again, as it is',
  (key, value, module, params, ...[blocked]) => {
    expect(paramsFor(key, value)).toEqual(params);
    expect(SETTING_SUBMIT_RULES[key]).toMatchObject({ moduleType: module });
    expect(SETTING_SUBMIT_RULES[key].blockedByTask).toBe(blocked);
    expect(readSettings(params)).toMatchObject({ [key]: value });
    // With no parameters the fallback must differ from the value of the case; otherwise the check
    // above would pass even if the parameter were never read. That is why the line lasers, which
    // fall back to on, are tested with false.
    expect(readSettings({})).not.toMatchObject({ [key]: value });
  },
);

test('odd parameters count as delivered', () => {
  const odd = {
    attachExtraDistance: 0.08,
    trajOptMaxVel: '1',
    exceptionWaitSeconds: 150,
    rebootCron: 4,
    lineLaserLeft: 0,
    tofUp: 1,
    closeReboot: undefined,
  };
  // 0.08 m is 8 cm and is clamped to 5; the text "1" is no number, so the speed is 0.3; 150 s is
  // 2.5 minutes and rounds to 3. The laser's 0 is no boolean and counts as on, while the 1 of
  // `tofUp` is merely truthy. "04:00" is the fallback and does not come from the 4.
  expect(readSettings(odd)).toMatchObject({
    edgeDistanceCm: 5,
    movementSpeed: 0.3,
    returnTimeMinutes: 3,
    restartTime: '04:00',
    lineLaserLeft: true,
    tofUp: true,
    scheduledRebootEnabled: false,
  });
  // Spaces around the time are forgiven, but the hour needs two digits and must stay below 24, and
  // seconds are not accepted.
  expect(['07:05 ', '23:59', '7:05', '24:00', '07:05:00'].map(isValidRestartTime)).toEqual([
    true,
    true,
    false,
    false,
    false,
  ]);
});

test('what is offered, and asked first', () => {
  expect(getMovementSpeedOptions('R9Arov').map(({ label }) => label)).toEqual([
    '0.3 m/s',
    '0.4 m/s',
    '0.5 m/s',
  ]);
  expect(getMovementSpeedOptions('Q7')).toHaveLength(6);
  // GMT itself, 14 hours ahead and 12 behind make 27.
  expect(TIME_ZONE_OPTIONS).toHaveLength(27);
  expect(TIME_ZONE_OPTIONS).toContainEqual({ label: 'GMT+8:00', value: 'Etc/GMT-8' });
  expect(DUST_PUSH_OPTIONS).toContainEqual({ label: '2 h', value: 2 * 60 * 60 });
  // Gives the answers for turning on and for turning off, in that order.
  const asks = (key: SettingKey) => [true, false].map((on) => !!getToggleConfirmContent(key, on));
  expect(asks('hybridPlannerUseAntiFallOnlyInZone')).toEqual([true, false]);
  expect(asks('lineLaserLeft')).toEqual([false, true]);
  expect(asks('hybridPlannerUseAntiFall')).toEqual([false, false]);
});

test('the module of the water settings is read where a robot has any', () => {
  const robots: [string, number][] = [
    ['Z7Ozi', 0],
    ['Q7', 2 ** 27],
    ['R9Arov', 2 ** 28],
    ['Q7', 2 ** 11],
  ];
  // The first robot has no flag set, so it gets module 104 through its model alone. The last has a
  // flag that concerns no water setting, and must not ask for it.
  const reads = robots.map((robot) => getRequiredModuleTypes(...robot).includes(104));
  expect(reads).toEqual([true, true, true, false]);
});

const rowsFor = (
  featureFlag: number,
  capabilities: string[] = [],
  scheduledRebootEnabled = false,
) =>
  buildSettingSections({
    movementSpeedOptions: [],
    returnTimeOptions: [],
    dustPushTimingReturnOptions: [],
    timeZoneOptions: [],
    elevatorManufacturerOptions: [],
    scheduledRebootEnabled,
    featureFlag,
    // Row counts don't depend on the option lists, so these stay empty above.
    shouldShowCapability: (name) => capabilities.includes(name),
  }).map(({ items }) => items.length);

test.each([
  ['no features', 0, [], false, [5, 5, 2, 2]],
  ['no high efficiency', 2 ** 5, [], false, [4, 5, 2, 2]],
  ['water, walls and timed returns', 2 ** 27 + 2 ** 11 + 2 ** 34, [], true, [5, 6, 3, 1, 3]],
  ['two sensors', 0, ['hasLineLaserLeft', 'hasStructuredLightCamera'], false, [5, 5, 4, 2]],
])('a robot with %s has its own rows', (_, flags, capabilities, restarts, rows) => {
  // The flags are added as powers of two. 2 ** 34 lies beyond the 32 bits that JavaScript's
  // bitwise operators keep, so this row also shows that high flags are still recognised.
  expect(rowsFor(flags, capabilities, restarts)).toEqual(rows);
});
