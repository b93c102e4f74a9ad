/*
 * Builds, for each robot model, a table of named yes-or-no rules over a normalized hardware
 * report. The small factories take a part type, some of them a position too, and return a function
 * that reads the report only when it is called, so the same rules can judge one report after
 * another. Each model's table starts from the shared rules and adds its own; an entry of the same
 * name placed after the spread would replace the shared one. A part that was not reported makes a
 * rule false, with `hasNetworkSetting` as the one exception.
 */
import type { NormalizedRobotConfig } from './hardware';

/** Whether a robot with this hardware can do, or has, something. */
export type CapabilityRule = (config: NormalizedRobotConfig) => boolean;
/**
 * Names are plain text to the compiler, and a name missing from the table counts as false in
 * `shouldShow`, so both places must spell it alike.
 */
export type CapabilityRules = Record<string, CapabilityRule>;

const createSensorCountRule =
  (type: string): CapabilityRule =>
  ({ sensors }) =>
    (sensors.get(type)?.count ?? 0) > 0;

const createPositionRule =
  (parts: 'sensors' | 'components', type: string, position: string): CapabilityRule =>
  (config) => {
    const part = config[parts].get(type);
    // `positionName` is a list, so a position must equal a whole entry: a sensor at 'front-left'
    // does not count as 'left'. A part with a count of 0 is treated as absent even when it lists
    // positions.
    return !!part && part.count > 0 && !!part.positionName?.includes(position);
  };

const createSensorPositionRule = (type: string, position: string) =>
  createPositionRule('sensors', type, position);

const createComponentPositionRule = (type: string, position: string) =>
  createPositionRule('components', type, position);

/**
 * Only for lists that report a switch: parts read from the cleaning components carry no `enabled`
 * and would give false.
 */
const createEnabledRule =
  (parts: 'components' | 'hardwares', type: string): CapabilityRule =>
  (config) => {
    const part = config[parts].get(type);
    return !!part && part.count > 0 && !!part.enabled;
  };

const createComponentEnabledRule = (type: string) => createEnabledRule('components', type);
const createHardwareEnabledRule = (type: string) => createEnabledRule('hardwares', type);

/**
 * Gives undefined for a part that is absent or switched off, and 0 for one that is on but of
 * unknown make.
 */
const enabledManufacturer = (part?: { enabled?: boolean; manufacturer?: number }) =>
  part?.enabled ? part.manufacturer : undefined;

const sharedCapabilityRules = {
  hasLineLaser: createSensorCountRule('line_laser'),
  hasLineLaserLeft: createSensorPositionRule('line_laser', 'front_left_down'),
  hasLineLaserRight: createSensorPositionRule('line_laser', 'front_right_down'),
  hasFrontStructuredLightCamera: createSensorPositionRule('tof', 'front_up'),
  hasStructuredLightCamera: createSensorPositionRule('tof', 'front_down'),
  hasNetworkSetting: ({ components }) => {
    const router = components.get('router');
    // No router gives true. A router gives true only when it is switched on and its code is not 1,
    // so code 3 or an unknown 0 passes.
    return !router || (router.manufacturer !== 1 && !!router.enabled);
  },
  // Any known make will do, including code 1, which `hasNetworkSetting` rejects; 0 becomes false.
  hasNetwork4gRouting: ({ components }) => !!enabledManufacturer(components.get('router')),
  hasZhongyiRouter: ({ components }) => enabledManufacturer(components.get('router')) === 3,
  hasCellularModule: ({ components }) =>
    enabledManufacturer(components.get('cellular_module')) === 1,
} satisfies CapabilityRules;

/*
 * Position names are each model's own, as its robots send them: with hyphens for the ultrasonic
 * sensors of Q7 and Z7Ozi, with underscores everywhere else.
 */

export const q7CapabilityRules: CapabilityRules = {
  ...sharedCapabilityRules,
  hasUltrasonicFrontUp: createSensorPositionRule('ultrasonic', 'front-up'),
  hasBrushSide: createComponentPositionRule('brush', 'side'),
  hasEmergencyStopButton: createComponentEnabledRule('emergency_stop_button'),
};

/**
 * The same capability name can ask for another position on another model:
 * `hasFrontUltrasonicLidar` looks for 'front-middle' here and for 'front' on R9Arov.
 */
export const z7OziCapabilityRules: CapabilityRules = {
  ...sharedCapabilityRules,
  hasFrontUltrasonicLidar: createSensorPositionRule('ultrasonic', 'front-middle'),
  hasFrontLeftUltrasonicLidar: createSensorPositionRule('ultrasonic', 'front-left'),
  hasFrontRightUltrasonicLidar: createSensorPositionRule('ultrasonic', 'front-right'),
  hasFrontMidRightUltrasonicLidar: createSensorPositionRule('ultrasonic', 'front-up'),
  hasLeftUltrasonicLidar: createSensorPositionRule('ultrasonic', 'left'),
  hasRightUltrasonicLidar: createSensorPositionRule('ultrasonic', 'right'),
  hasBackRightUltrasonicLidar: createSensorPositionRule('ultrasonic', 'back-right'),
  hasRollerVacReign: createHardwareEnabledRule('is_roller_vac_reign'),
  hasRollerFloorRegin: createHardwareEnabledRule('is_roller_floor_regin'),
};

export const r9ArovCapabilityRules: CapabilityRules = {
  ...sharedCapabilityRules,
  hasLineLaserLeftFront: createSensorPositionRule('line_laser', 'front_left_up'),
  hasLineLaserRightFront: createSensorPositionRule('line_laser', 'front_right_up'),
  hasFrontUltrasonicLidar: createSensorPositionRule('ultrasonic', 'front'),
  // The upper, lower left and lower right ones: the names are shared between the models.
  hasFrontLeftUltrasonicLidar: createSensorPositionRule('ultrasonic', 'front_up_up'),
  hasFrontRightUltrasonicLidar: createSensorPositionRule('ultrasonic', 'front_up_left'),
  hasFrontMidRightUltrasonicLidar: createSensorPositionRule('ultrasonic', 'front_up_right'),
  hasBackUltrasonicLidar: createSensorPositionRule('ultrasonic', 'back'),
  hasRollerVacReign: createHardwareEnabledRule('is_roller_vac_reign'),
  hasRollerFloorRegin: createHardwareEnabledRule('is_roller_floor_regin'),
  hasGasketFloorRegin: createHardwareEnabledRule('is_gasket_floor_regin'),
  hasFilterSewageRegin: createHardwareEnabledRule('is_filter_sewage_regin'),
  hasWaterQuantitySensor: ({ sensors }) =>
    enabledManufacturer(sensors.get('water_quantity_sensor')) === 2,
};
