/*
 * Translates between the parameters of the robot's modules and the settings as a user sees them.
 * Module answers pass through `ownParams` and `readSettings` to become state, and a changed value
 * goes back through `paramsFor`, with `SETTING_SUBMIT_RULES` naming the module, the parameter and
 * any conversion. Each conversion in the rules has its inverse in `readSettings`, so the two must
 * be changed together. The remaining functions supply the options, the modules to ask for, the
 * questions before a switch turns and the check of a restart time.
 */
import type { RobotParams } from '@/api-locale/robot';
import { speedRange, WAITING_SECONDS } from '@/components/robot-settings/options';
import {
  centimetresToMetres,
  clampNumber,
  minutesToSeconds,
  stepsOf,
  withoutSeconds,
  withSeconds,
} from '@/components/robot-settings/values';
import { isFeatureEnabled } from '@/config/feature-flags';
import { ROBOT_MODULE_TYPES as MODULE } from '@/config/robot-states';
import { ROBOT_TYPES, type RobotModel } from '@/config/robots/models';
import { numberOr } from '@/lib/values';
import type { AppTranslation, TextKey } from '@/locales';

/** As the rows show them: in centimetres and minutes. */
export interface SystemSettingState {
  highEfficiencyMode: boolean;
  toResumeTask: boolean;
  toExecAdditionalTasks: boolean;
  needAttachSide: boolean;
  /**
   * Its parameter is called `useEba`. `readSettings` can read it, yet `moduleOf` names no module
   * for it.
   */
  remoteObstacleAvoidance: boolean;
  edgeDistanceCm: number;
  coveragePathPlanning: number;
  movementSpeed: number;
  hybridPlannerUseAntiFall: boolean;
  hybridPlannerUseAntiFallOnlyInZone: boolean;
  outOfVirtualWalls: boolean;
  tofUp: boolean;
  tofDown: boolean;
  lineLaserLeft: boolean;
  lineLaserRight: boolean;
  lineLaserLeftDown: boolean;
  lineLaserRightDown: boolean;
  /**
   * The robot keeps this in seconds: 10 here is 600 there.
   */
  returnTimeMinutes: number;
  dustPushTimingReturnSeconds: number;
  turnOnOffBSSelfclean: boolean;
  waterSupplyType: number;
  scheduledRebootEnabled: boolean;
  /** "05:30". */
  restartTime: string;
  /**
   * A zone name such as "Etc/GMT-8", which is what the options hold as their value.
   */
  timeZone: string;
  elevatorManufacturerId: string;
}
export type SettingKey = keyof SystemSettingState;

/**
 * Steps of a tenth are inexact in floating point: 0.1 + 0.2 gives 0.30000000000000004. Rounding
 * both the value read and the options lets the two be compared for equality.
 */
const roundTenths = (value: number) => Math.round(value * 10) / 10;
/**
 * Stricter than `!!`: anything but a real boolean, 0 included, yields the fallback. It serves the
 * settings that are on unless the robot says otherwise.
 */
const isOn = (value: unknown, missing: boolean) => (typeof value === 'boolean' ? value : missing);

/** What the robot's modules say; a parameter that is missing or odd counts as it was delivered. */
export function readSettings(
  params: RobotParams,
): Omit<SystemSettingState, 'timeZone' | 'elevatorManufacturerId'> {
  const { attachExtraDistance, exceptionWaitSeconds, rebootCron, closeReboot } = params;
  // 0 stands for no usable waiting time, and is shown below as 1 minute.
  const waiting = numberOr(exceptionWaitSeconds, 0);
  // The edge distance is rounded after the step to centimetres and then held between 3 and 5, the
  // range of the row: 0.04 gives 4, and 0.08 gives 5. `closeReboot` says the opposite of its row,
  // so a missing one needs its own test; negating it alone would show the restart as on.
  return {
    highEfficiencyMode: !!params.highEfficiencyMode,
    toResumeTask: !!params.toResumeTask,
    toExecAdditionalTasks: !!params.toExecAdditionalTasks,
    needAttachSide: !!params.needAttachSide,
    remoteObstacleAvoidance: !!params.useEba,
    edgeDistanceCm: clampNumber(Math.round(numberOr(attachExtraDistance, 0.03) * 100), 3, 5),
    coveragePathPlanning: numberOr(params.coveragePathPlanning, 0),
    movementSpeed: roundTenths(numberOr(params.trajOptMaxVel, 0.3)),
    hybridPlannerUseAntiFall: !!params.hybridPlannerUseAntiFall,
    hybridPlannerUseAntiFallOnlyInZone: !!params.hybridPlannerUseAntiFallOnlyInZone,
    outOfVirtualWalls: isOn(params.outOfVirtualWalls, true),
    tofUp: !!params.tofUp,
    tofDown: !!params.tofDown,
    lineLaserLeft: isOn(params.lineLaserLeft, true),
    lineLaserRight: isOn(params.lineLaserRight, true),
    lineLaserLeftDown: isOn(params.lineLaserLeftDown, true),
    lineLaserRightDown: isOn(params.lineLaserRightDown, true),
    returnTimeMinutes: waiting > 0 ? Math.round(waiting / 60) : 1,
    dustPushTimingReturnSeconds: numberOr(params.dustPushTimingReturn, 0),
    turnOnOffBSSelfclean: !!params.turnOnOffBSSelfclean,
    waterSupplyType: numberOr(params.addWaterSetting, 0),
    scheduledRebootEnabled: closeReboot !== undefined && !closeReboot,
    restartTime: typeof rebootCron === 'string' ? withoutSeconds(rebootCron) : '04:00',
  };
}

/** How a change is written to the robot. */
interface SettingSubmitRule {
  moduleType: number;
  /**
   * The name of the parameter in the request, and also the name by which `ownParams` recognises it
   * in an answer.
   */
  requestKey: string;
  /** Refused while the robot runs a task. */
  blockedByTask?: true;
  /**
   * The parameter is `never` so that converters of numbers, booleans and texts all fit one type.
   * The price is the cast in `paramsFor`, where nothing checks that the value suits the key.
   */
  transformValue?: (value: never) => unknown;
}

/** Parameters that are called alike here and there. */
const alike = <Keys extends SettingKey>(
  moduleType: number,
  keys: readonly Keys[],
  blockedByTask?: true,
) =>
  Object.fromEntries(
    keys.map((key): [string, SettingSubmitRule] => [
      key,
      { moduleType, requestKey: key, ...(blockedByTask && { blockedByTask }) },
    ]),
  ) as Record<Keys, SettingSubmitRule>;

/**
 * The `Record` type makes the compiler demand a rule for each setting, so a new key in the state
 * needs one here. Settings without `blockedByTask` leave it undefined rather than false.
 */
export const SETTING_SUBMIT_RULES: Record<SettingKey, SettingSubmitRule> = {
  ...alike(
    MODULE.ROBOT_CONFIG,
    ['highEfficiencyMode', 'toResumeTask', 'toExecAdditionalTasks', 'needAttachSide'],
    true,
  ),
  ...alike(
    MODULE.LOCAL_PLANNER,
    ['hybridPlannerUseAntiFall', 'hybridPlannerUseAntiFallOnlyInZone', 'outOfVirtualWalls'],
    true,
  ),
  ...alike(MODULE.SENSOR_CONFIG, [
    'tofUp',
    'tofDown',
    'lineLaserLeft',
    'lineLaserRight',
    'lineLaserLeftDown',
    'lineLaserRightDown',
  ]),
  ...alike(MODULE.COVERAGE_PLANNER, ['coveragePathPlanning']),
  ...alike(MODULE.APPLICATION_HANDLE, ['turnOnOffBSSelfclean']),
  waterSupplyType: { moduleType: MODULE.APPLICATION_HANDLE, requestKey: 'addWaterSetting' },
  edgeDistanceCm: {
    moduleType: MODULE.LOCAL_PLANNER,
    requestKey: 'attachExtraDistance',
    blockedByTask: true,
    transformValue: centimetresToMetres,
  },
  movementSpeed: {
    moduleType: MODULE.LOCAL_PLANNER,
    requestKey: 'trajOptMaxVel',
    blockedByTask: true,
  },
  returnTimeMinutes: {
    moduleType: MODULE.ROBOT_CONFIG,
    requestKey: 'exceptionWaitSeconds',
    transformValue: minutesToSeconds,
  },
  dustPushTimingReturnSeconds: {
    moduleType: MODULE.ROBOT_CONFIG,
    requestKey: 'dustPushTimingReturn',
  },
  scheduledRebootEnabled: {
    moduleType: MODULE.ROBOT_CONFIG,
    requestKey: 'closeReboot',
    // The row speaks of restarting and the parameter of not restarting: switching it on writes
    // `closeReboot: false`.
    transformValue: (value: boolean) => !value,
  },
  restartTime: {
    moduleType: MODULE.ROBOT_CONFIG,
    requestKey: 'rebootCron',
    transformValue: withSeconds,
  },
  // These three have requests of their own.
  remoteObstacleAvoidance: { moduleType: MODULE.ROBOT_CONFIG, requestKey: 'useEba' },
  timeZone: { moduleType: MODULE.ROBOT_CONFIG, requestKey: 'timeZoneStr', blockedByTask: true },
  elevatorManufacturerId: { moduleType: MODULE.ROBOT_CONFIG, requestKey: 'manufacturerId' },
};

/** The robot tells these beside its modules. */
const TOLD_ELSEWHERE: readonly SettingKey[] = [
  'remoteObstacleAvoidance',
  'timeZone',
  'elevatorManufacturerId',
];

/** The module that a setting is read from, if any. */
export const moduleOf = (key: SettingKey) =>
  TOLD_ELSEWHERE.includes(key) ? undefined : SETTING_SUBMIT_RULES[key].moduleType;

/** What the settings take from a module, which may repeat parameters of another one. */
export function ownParams(moduleType: number, params: RobotParams): RobotParams {
  // Names are compared by `requestKey`, not by setting. If the sensor module also sends
  // `needAttachSide`, it is dropped here, because its rule belongs to `ROBOT_CONFIG`; otherwise
  // the module that answers last would decide the value.
  const keys = Object.values(SETTING_SUBMIT_RULES)
    .filter((rule) => rule.moduleType === moduleType)
    .map(({ requestKey }) => requestKey);
  return Object.fromEntries(Object.entries(params).filter(([key]) => keys.includes(key)));
}

/** The one parameter that a change writes. */
export function paramsFor(key: SettingKey, value: unknown): RobotParams {
  const { requestKey, transformValue } = SETTING_SUBMIT_RULES[key];
  // Tests for the converter and not for its result, since a result of false has to be written too.
  // A return time of 10 becomes `{ exceptionWaitSeconds: 600 }`, while a speed of 0.6 passes
  // unchanged.
  return { [requestKey]: transformValue ? transformValue(value as never) : value };
}

/** The modules that a robot's settings come from. */
export function getRequiredModuleTypes(
  model: string,
  featureFlag: Parameters<typeof isFeatureEnabled>[0],
): number[] {
  // One model gets the module even with no flag set; for the others one of the two water features
  // is enough.
  const hasWaterSettings =
    model === ROBOT_TYPES.Q7_PRO ||
    isFeatureEnabled(featureFlag, 'TURN_ON_OFF_BS_SELF_CLEAN_SUPPORT') ||
    isFeatureEnabled(featureFlag, 'WATERING_SETTINGS_SUPPORT');
  return [
    MODULE.LOCAL_PLANNER,
    MODULE.COVERAGE_PLANNER,
    MODULE.ROBOT_CONFIG,
    MODULE.SENSOR_CONFIG,
    ...(hasWaterSettings ? [MODULE.APPLICATION_HANDLE] : []),
  ];
}

export interface SettingOption {
  /** A translation key, or a text as it is. */
  label: string;
  /**
   * Has to be of the same type and unit as the setting in the state, or the current choice can't
   * be matched to an option.
   */
  value: number | string;
}

/**
 * The value is rounded to a tenth like the speed in `readSettings`, so a robot at 0.3 matches the
 * option labelled "0.3 m/s".
 */
export const getMovementSpeedOptions = (model: string): SettingOption[] =>
  stepsOf(speedRange(model as RobotModel)).map((value) => ({
    value: roundTenths(value),
    label: `${value.toFixed(1)} m/s`,
  }));

/**
 * Minutes, as in `returnTimeMinutes`; `paramsFor` multiplies them back into seconds. The labels
 * are finished texts in the language of `t`, so they must be made again when the language changes.
 */
export const getReturnTimeOptions = (t: AppTranslation['t']): SettingOption[] =>
  WAITING_SECONDS.map((seconds) => seconds / 60).map((value) => ({
    value,
    label: `${value} ${t('t_minute')}`,
  }));

/**
 * Values are seconds, so "2 h" is 7200. The 0 is also what `readSettings` falls back to.
 */
export const DUST_PUSH_OPTIONS: readonly SettingOption[] = [
  { label: 't_device_check_released', value: 0 },
  ...[1, 2, 3, 4].map((hours) => ({ label: `${hours} h`, value: hours * 3600 })),
];

/**
 * Counts from 1, so `hours(3)` is 1, 2, 3. The list below runs it while the module loads, so it
 * must be defined first.
 */
const hours = (count: number) => Array.from({ length: count }, (_, index) => index + 1);

/** The names tell the opposite of the time that they stand for. */
export const TIME_ZONE_OPTIONS: readonly SettingOption[] = [
  { label: 'GMT0:00', value: 'Etc/GMT+0' },
  ...hours(14).map((ahead) => ({ label: `GMT+${ahead}:00`, value: `Etc/GMT-${ahead}` })),
  ...hours(12).map((behind) => ({ label: `GMT-${behind}:00`, value: `Etc/GMT+${behind}` })),
];

/**
 * The same six keys that are written to `SENSOR_CONFIG` above; a sensor added there needs adding
 * here to be asked about. The wide type lets `includes` take any setting key.
 */
const SENSOR_KEYS: readonly string[] = [
  'tofUp',
  'tofDown',
  'lineLaserLeft',
  'lineLaserRight',
  'lineLaserLeftDown',
  'lineLaserRightDown',
];

/** What the user is asked before a switch turns, if anything. */
export function getToggleConfirmContent(key: SettingKey, on: boolean): TextKey | undefined {
  // The two questions go opposite ways: limiting the fall protection to zones is asked when turned
  // on, a sensor when turned off. Any other change gives undefined and needs no answer.
  if (key === 'hybridPlannerUseAntiFallOnlyInZone' && on) return 't_dropping_zone_dialog';
  if (SENSOR_KEYS.includes(key) && !on) return 't_system_set_sensor_disable_confirm';
}

/**
 * The pattern spans 00:00 to 23:59 and wants two digits on both sides. This judges the text only;
 * spaces around it stay in the caller's value.
 */
export const isValidRestartTime = (time: string) => /^([01]\d|2[0-3]):[0-5]\d$/.test(time.trim());
