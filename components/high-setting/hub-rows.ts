/*
 * Decides which settings a robot's hub offers and in what order, and puts parameter values into
 * words. A fixed table of groups holds the rows as plain data, each with an optional test on the
 * robot's model, flags, values and sensor positions. For a given robot the table is filtered row
 * by row, and groups left without rows are dropped. The words are separate from that, as dialogs
 * and choices need them too; they are either finished texts or keys still to be translated.
 */
import type { Href } from 'expo-router';
import type { HardwareSensor } from '@/api/device';
import type { RobotParamModule } from '@/api/params';
import { EDGE_DISTANCES, SENSORS, WATER_SUPPLIES } from '@/components/robot-settings/options';
import { metresToCentimetres, secondsToMinutes } from '@/components/robot-settings/values';
import { ROBOT_MODULES_CONFIG as MODULE, planRouteTypeObj } from '@/config/robot-states';
import { recordsOf, toSafeNumber } from '@/lib/values';
import type { TextKey } from '@/locales';
import type { ShownRobot } from './use-shown-robot';

/** What decides which rows there are. */
export interface HubRobot extends Pick<ShownRobot, 'model' | 'flags'> {
  /** Its parameters, as far as they have been read. */
  values: RobotParamModule;
  /** Where it has sensors that can be switched off. */
  positions: readonly string[];
}

interface Row {
  label: TextKey;
  /** Always, when absent. */
  isShown?: (robot: HubRobot) => boolean;
}

/** A parameter, and the module that holds it. */
interface Parameter extends Row {
  /**
   * Names the parameter among the robot's values, and in WORDS where it has words of its own; a
   * misspelt key makes a row that depends on isKnown vanish silently.
   */
  key: string;
  module: number;
}

interface PageRow extends Row {
  kind: 'page';
  href: Href;
  /** A parameter that the page changes, to be seen from here. */
  shows?: Pick<Parameter, 'key' | 'module'>;
}

export interface SwitchRow extends Parameter {
  kind: 'switch';
  /** The parameter is true while the switch is off. */
  inverted?: boolean;
  /** Asked before each change. */
  question?: TextKey;
}

interface ChoiceRow extends Parameter {
  kind: 'choice';
  /** Labels are texts, or keys of texts. */
  choices: readonly { value: number; label: string }[];
}

/**
 * The kind tells which other fields a row has. Rows of kind 'time' and 'waiting' carry a key and a
 * module like a switch, whereas 'vendor' has neither, so check the kind before reading them.
 */
export type HubRow =
  | PageRow
  | SwitchRow
  | ChoiceRow
  | (Parameter & { kind: 'time' | 'waiting' })
  | (Row & { kind: 'vendor' });

/** What such a row tells of its parameter: a text, or the key of one. */
const WORDS: Readonly<Record<string, (value: unknown) => string | undefined>> = {
  trajOptMaxVel: (value) => `${toSafeNumber(value)}m/s`,
  // Undefined for a route without a name, which wordsFor turns into '-'.
  coveragePathPlanning: (value) => planRouteTypeObj[value as number],
  exceptionWaitSeconds: (value) => `${secondsToMinutes(toSafeNumber(value))}min`,
  // An empty text is a known parameter, so its row may be there; it then reads '--'.
  rebootCron: (value) => String(value || '--'),
  // Number lets '1' count as 1. All else reads as tap water, a missing value included.
  addWaterSetting: (value) => (Number(value) === 1 ? 't_water_tank' : 't_tap_water'),
  attachExtraDistance: (value) => `${metresToCentimetres(toSafeNumber(value))}cm`,
};
/**
 * The dash covers both a key without an entry and an entry that finds no words. GROUPS calls this
 * while it is being built, for the edge distances, so WORDS and this function have to stay above
 * it.
 */
export const wordsFor = (key: string, value: unknown) => WORDS[key]?.(value) ?? '-';

/**
 * Missing and null are the same here: not known. By contrast false, 0 and '' are known values, so
 * a switch that is off or a distance of 0 keeps its row.
 */
const isKnown = ({ values }: HubRobot, key: string) => (values[key] ?? null) !== null;
/**
 * Meant to be spread into a row, so that the parameter it changes and the one it waits for can't
 * drift apart. A page row has no key and takes only isShown from it.
 */
const whenKnown = (key: string) => ({ key, isShown: (robot: HubRobot) => isKnown(robot, key) });
/**
 * Only a real true counts; a flag that is absent, or holds 1 or 'true', hides the row.
 */
const withFlag =
  (flag: string) =>
  ({ flags }: HubRobot) =>
    flags[flag] === true;

const { LOCAL_PLANNER, COVERAGE_PLANNER, ROBOT_CONFIG, SENSOR_CONFIG, APPLICATION_HANDLE } = MODULE;

/** Each group is a card. */
const GROUPS: readonly (readonly HubRow[])[] = [
  [
    { kind: 'page', label: 't_electricity', href: '/highSetting-content/electric' },
    {
      kind: 'page',
      label: 't_move_speed',
      href: '/highSetting-content/speed',
      shows: { key: 'trajOptMaxVel', module: LOCAL_PLANNER },
    },
    { kind: 'page', label: 't_voice_volume', href: '/highSetting-content/speechVolume' },
    { kind: 'page', label: 't_device_pwd', href: '/highSetting-content/devicePassword' },
  ],
  [{ kind: 'page', label: 't_audio_management', href: '/highSetting-content/audioManagement' }],
  [
    { kind: 'page', label: 't_clean_gear_setting', href: '/highSetting-content/cleanGearSetting' },
    { kind: 'switch', label: 't_breakpoint_sweep', key: 'toResumeTask', module: ROBOT_CONFIG },
    {
      kind: 'switch',
      label: 't_re_clean',
      module: ROBOT_CONFIG,
      ...whenKnown('toExecAdditionalTasks'),
    },
    {
      kind: 'switch',
      label: 't_high_efficiency_mode',
      key: 'highEfficiencyMode',
      module: ROBOT_CONFIG,
      // The flag works the other way round here: a robot that does not send it has the row.
      isShown: (robot) => !withFlag('highEfficiencyModeDisabled')(robot),
    },
    { kind: 'switch', label: 't_edge_cleaning', key: 'needAttachSide', module: ROBOT_CONFIG },
    {
      kind: 'choice',
      label: 't_plan_route',
      key: 'coveragePathPlanning',
      module: COVERAGE_PLANNER,
      choices: Object.entries(planRouteTypeObj).map(([value, label]) => ({
        value: Number(value),
        label,
      })),
    },
    {
      kind: 'page',
      label: 't_path_width',
      href: '/highSetting-content/planSweepWidth',
      isShown: ({ model }) => model !== 'R9Arov',
    },
    {
      kind: 'page',
      label: 't_self_cleaning',
      href: '/highSetting-content/selfCleaning',
      isShown: withFlag('selfCleaningPreReverseSuckDistanceSupport'),
    },
    {
      kind: 'waiting',
      label: 't_water_volume_alarm_return_time',
      module: ROBOT_CONFIG,
      ...whenKnown('exceptionWaitSeconds'),
    },
    {
      kind: 'vendor',
      label: 't_elevator_control',
      isShown: withFlag('elevatorVendorSwitchSupport'),
    },
    {
      kind: 'page',
      label: 't_temperature_set',
      href: '/highSetting-content/temperatureSetting',
      isShown: whenKnown('temperatureSetting').isShown,
    },
    {
      kind: 'switch',
      label: 't_system_restart',
      module: ROBOT_CONFIG,
      inverted: true,
      ...whenKnown('closeReboot'),
    },
    {
      kind: 'time',
      label: 't_scheduled_system_restart_time',
      key: 'rebootCron',
      module: ROBOT_CONFIG,
      // Once closeReboot is true there is no restart to schedule, so '04:00:00' stays hidden.
      // While closeReboot has not been read, it does not hide the row.
      isShown: (robot) => isKnown(robot, 'rebootCron') && !robot.values.closeReboot,
    },
  ],
  [
    {
      kind: 'switch',
      label: 't_auto_add_water',
      key: 'turnOnOffBSSelfclean',
      module: APPLICATION_HANDLE,
      isShown: withFlag('turnOnOffBSSelfCleanSupport'),
    },
    {
      kind: 'choice',
      label: 't_water_supply_setting',
      key: 'addWaterSetting',
      module: APPLICATION_HANDLE,
      choices: WATER_SUPPLIES,
      isShown: withFlag('wateringSettingsSupport'),
    },
  ],
  [
    {
      kind: 'switch',
      label: 't_dropping_zone',
      key: 'hybridPlannerUseAntiFallOnlyInZone',
      module: LOCAL_PLANNER,
      question: 't_dropping_zone_dialog',
      isShown: withFlag('fallArea'),
    },
    {
      kind: 'switch',
      label: 't_escape_from_forbidden_area',
      key: 'outOfVirtualWalls',
      module: LOCAL_PLANNER,
      isShown: withFlag('outOfVirtualWallsSupport'),
    },
    {
      kind: 'switch',
      label: 't_anti_drop_function',
      key: 'hybridPlannerUseAntiFall',
      module: LOCAL_PLANNER,
    },
    ...SENSORS.map(
      ({ key, position, label }): HubRow => ({
        kind: 'switch',
        label,
        key,
        module: SENSOR_CONFIG,
        // The position must match the robot's own name for it exactly. A tof sensor at 'front_up'
        // brings its row, while an ultrasonic one adds no position, since positionsOf passes over
        // its type.
        isShown: ({ positions }) => positions.includes(position),
      }),
    ),
    {
      kind: 'choice',
      label: 't_minimum_edge_distance',
      module: LOCAL_PLANNER,
      choices: EDGE_DISTANCES.map((value) => ({
        value,
        label: wordsFor('attachExtraDistance', value),
      })),
      ...whenKnown('attachExtraDistance'),
    },
  ],
];

/** The cards of a robot's settings; none is empty. */
export const rowsFor = (robot: HubRobot) =>
  GROUPS.map((rows) => rows.filter(({ isShown }) => isShown?.(robot) ?? true)).filter(
    (rows) => rows.length > 0,
  );

/** Out of a robot's hardware configuration: where it has sensors that the settings switch. */
export const positionsOf = (sensors: unknown): string[] =>
  recordsOf(sensors as HardwareSensor[])
    .filter(({ sensorType }) => sensorType === 'tof' || sensorType === 'line_laser')
    .flatMap(({ positionName }) => positionName ?? []);
