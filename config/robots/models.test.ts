/*
 * Feeds hardware reports to the model managers and checks which robot becomes the current one and
 * which capabilities follow. The managers and the current robot are shared by all tests of this
 * module. The test of the current robot expects them untouched at its start, so it stands before
 * those that hand reports to the Q7 manager.
 */
import type { RobotHardwareConfig } from './hardware';
import {
  getCurrentRobotModel,
  getRobotConfigManage,
  getRobotConfigManageByRobotType,
  getRobotType,
  initRobotConfigManage,
  q7RobotConfigManage,
  r9ArovRobotConfigManage,
  z7OziRobotConfigManage,
} from './models';

/**
 * Sorted, so that the order of entries in a rule table does not matter to the expected lists.
 */
const shown = (manager: { getCapabilities(): Record<string, boolean> }) =>
  Object.entries(manager.getCapabilities())
    .filter(([, has]) => has)
    .map(([name]) => name)
    .sort();

test('only the exact two characters name a model', () => {
  // Codes are compared as whole strings, so '6' without its zero names no model.
  const codes = ['00', '03', '06', '6', '', null, undefined];
  expect(codes.map(getRobotType)).toEqual(['Q7', 'Z7Ozi', 'R9Arov', null, null, null, null]);
});

test('the current robot follows the last report; its manager keeps what it learnt', () => {
  expect([getCurrentRobotModel(), getRobotConfigManage()]).toEqual(['Q7', null]);
  expect(shown(q7RobotConfigManage)).toEqual([]);

  expect(initRobotConfigManage({ productCode: '03' })).toBe(z7OziRobotConfigManage);
  expect([getCurrentRobotModel(), getRobotConfigManage()]).toEqual([
    'Z7Ozi',
    z7OziRobotConfigManage,
  ]);
  // An unknown code and a missing report both clear the current manager and bring the model back
  // to Q7.
  for (const unknown of [{ productCode: '99' }, null]) {
    expect(initRobotConfigManage(unknown)).toBeNull();
    expect([getCurrentRobotModel(), getRobotConfigManage()]).toEqual(['Q7', null]);
  }
  // Z7Ozi is no longer current, but its manager still holds the report given above, which had no
  // router and therefore allows network settings.
  expect(getRobotConfigManageByRobotType('Z7Ozi')?.shouldShow('hasNetworkSetting')).toBe(true);
});

const router = (manufacturer: unknown, enabled: unknown = true): RobotHardwareConfig => ({
  networkComponents: [{ componentType: 'router', manufacturer, enabled }],
});

// A router without a make passes for network settings, as its code is not 1, but not for 4G
// routing, which needs a known make. Only the boolean true switches a router on, so the text
// 'true' leaves it off.
test.each([
  ['none', {}, ['hasNetworkSetting']],
  ['of the maker without settings', router(1), ['hasNetwork4gRouting']],
  ['of unknown make', router(undefined), ['hasNetworkSetting']],
  [
    'with all settings',
    router(3),
    ['hasNetwork4gRouting', 'hasNetworkSetting', 'hasZhongyiRouter'],
  ],
  ['switched off', router(3, false), []],
  ['switched on by a text', router(3, 'true'), []],
])('router: %s', (_, report, capabilities) => {
  q7RobotConfigManage.setRobotConfig(report);
  expect(shown(q7RobotConfigManage)).toEqual(capabilities);
});

test('the sensors of one report, as each model names them', () => {
  // The odd entries are deliberate: the second brush replaces the first, the count 'many' makes
  // the line laser absent despite its position, the sensor without a type is skipped, and a
  // detection with a count of 0 stays false even though it is enabled.
  const report: RobotHardwareConfig = {
    cleaningComponents: [
      { componentType: 'brush', count: 5, positionName: ['middle'] },
      {
        componentType: 'brush',
        count: '2',
        positionName: ['side'],
        bitSize: { side: 3 },
        bitShift: { side: 4 },
      },
    ],
    sensors: [
      { sensorType: 'ultrasonic', count: 3, positionName: ['front-up', 'front', 'back'] },
      { sensorType: 'line_laser', count: 'many', positionName: ['front_left_down'] },
      { sensorType: 'tof', count: 1, positionName: ['front_up'], positionMapping: { front_up: 6 } },
      { count: 1 },
    ],
    fluidSensors: [{ sensorType: 'water_quantity_sensor', manufacturer: 2, enabled: true }],
    hardwarePresenceDetections: [
      { detectionType: 'is_roller_vac_reign', count: 1, enabled: true },
      { detectionType: 'is_roller_floor_regin', count: 0, enabled: true },
    ],
  };
  // True on every model through the shared rules: the tof sensor sits at 'front_up', and no router
  // was reported.
  const common = ['hasFrontStructuredLightCamera', 'hasNetworkSetting'];
  for (const [manager, own] of [
    [q7RobotConfigManage, ['hasBrushSide', 'hasUltrasonicFrontUp']],
    [z7OziRobotConfigManage, ['hasFrontMidRightUltrasonicLidar', 'hasRollerVacReign']],
    [
      r9ArovRobotConfigManage,
      [
        'hasBackUltrasonicLidar',
        'hasFrontUltrasonicLidar',
        'hasRollerVacReign',
        'hasWaterQuantitySensor',
      ],
    ],
  ] as const) {
    manager.setRobotConfig(report);
    expect(shown(manager)).toEqual([...common, ...own].sort());
  }
  // The report does have a side brush, but the rules of Z7Ozi have no such name.
  expect(z7OziRobotConfigManage.shouldShow('hasBrushSide')).toBe(false);

  // Three one-bits moved up by four places, from the second brush's size 3 and shift 4.
  expect(q7RobotConfigManage.getBrushBitMask('side')).toBe(0b1110000);
  // 'middle' was named only by the brush that got replaced, so it has no bits.
  expect(q7RobotConfigManage.getBrushBitMask('middle')).toBe(0);
  expect(q7RobotConfigManage.getSensorBit('tof', 'front_up')).toBe(6);
  expect(q7RobotConfigManage.hasSensor('line_laser')).toBe(false);
  expect(
    ['sensors', 'networkComponents'].map((f) => q7RobotConfigManage.hasConfigField(f)),
  ).toEqual([true, false]);
});
