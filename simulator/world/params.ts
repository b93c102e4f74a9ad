/*
 * Keeps each robot's module parameters and cleaning gears in the world. Both are built from
 * delivered values at the first look, stored under robot and module or robot and task mode, and
 * handed out as live objects, so a change through one caller is seen by the next. Changes and
 * resets therefore fetch the stored entry first and write into it. The delivered values themselves
 * stay untouched and serve as the source for a reset.
 */
import type { CleanModeGear } from '@/api/device';
import { getCleanGearsOptions, getTaskModeOptions } from '@/config/robot-features';
import { ROBOT_MODULES_CONFIG as MODULE, TASK_MODE, type TaskMode } from '@/config/robot-states';
import { ROBOT_TYPES } from '@/config/robots/models';
import type { Part, World } from './part';
import type { Robot } from './robots';

type Module = Record<string, unknown>;

interface Parameters {
  /** By robot and module, since the first look at them; the fleet server and the robot share them. */
  params: Map<string, Module>;
  /** By robot and task mode, as the fleet server gives them. */
  gears: Map<string, CleanModeGear[]>;
  /** Robots whose software knows few parameters. */
  oldSoftware: Set<string>;
}

declare module './part' {
  interface World extends Parameters {}
}

/**
 * A module's keys here also decide what a robot knows, since a change to a key that is not held is
 * refused. The values must stay plain numbers, texts and booleans, because they are copied only
 * one level deep.
 */
const DEFAULTS: Record<number, Module> = {
  [MODULE.LOCAL_PLANNER]: {
    trajOptMaxVel: 0.5,
    attachExtraDistance: 0.04,
    hybridPlannerUseAntiFall: true,
    hybridPlannerUseAntiFallOnlyInZone: false,
    outOfVirtualWalls: true,
  },
  [MODULE.COVERAGE_PLANNER]: {
    coveragePathPlanning: 1,
    walkPathWidth: 0.4,
    vacuumPathWidth: 0.35,
    sweepPathWidth: 0.3,
    pushDustPathWidth: 0.45,
    sweepVacuumPathWidth: 0.25,
  },
  [MODULE.AUDIO_CONTROL]: {
    audioVolume: 60,
    enableAudio: true,
    enableByPassVoice: true,
    enableWorkingRemind: false,
    enableWorkingBeep: false,
    enableGuidancePrompt: true,
  },
  [MODULE.ROBOT_CONFIG]: {
    toResumeTask: true,
    toExecAdditionalTasks: false,
    highEfficiencyMode: false,
    needAttachSide: true,
    useEba: false,
    exceptionWaitSeconds: 600,
    dustPushTimingReturn: 0,
    closeReboot: false,
    rebootCron: '04:00:00',
    temperatureSetting: true,
    lowBatteryThreshold: 0.2,
    highBatteryThreshold: 0.8,
    autoCharge: true,
    dryGarbageRecognition: true,
    wetGarbageRecognition: false,
    pedestrianRecognition: true,
    pedestrianStopDistance: 0.8,
    pedestrianWaitSeconds: 10,
    pedestrianDetourDistance: 0.3,
  },
  [MODULE.SECURE_CONFIG]: { hostWifiEnabled: false },
  [MODULE.TEMPERATURE_CONFIG]: { lowTemperatureThreshold: 50, highTemperatureThreshold: 70 },
  [MODULE.SENSOR_CONFIG]: {
    tofUp: true,
    tofDown: true,
    lineLaserLeft: true,
    lineLaserRight: true,
    lineLaserLeftDown: true,
    lineLaserRightDown: true,
  },
  [MODULE.APPLICATION_HANDLE]: {
    turnOnOffBSSelfclean: true,
    addWaterSetting: 0,
    selfClean: false,
    finishTaskDistanceToGoal: 1,
    keepSuckingInReturning: false,
  },
};

/** All that old software knows, beside volume and temperatures. */
const OLD_KEYS = [
  'trajOptMaxVel',
  'hybridPlannerUseAntiFall',
  'coveragePathPlanning',
  'sweepPathWidth',
  'toResumeTask',
  'needAttachSide',
  'lowBatteryThreshold',
  'autoCharge',
];
/**
 * Modules that old software knows in full, so their keys skip the test against the list above.
 */
const OLD_MODULES: number[] = [MODULE.AUDIO_CONTROL, MODULE.TEMPERATURE_CONFIG];

/** Under which key the path width of a task mode comes back. */
const WIDTHS: Record<number, string> = {
  [TASK_MODE.MOVING]: 'walkPathWidth',
  [TASK_MODE.VACUUMING]: 'vacuumPathWidth',
  [TASK_MODE.SCRUBBING]: 'sweepPathWidth',
  [TASK_MODE.DUST_MOP]: 'pushDustPathWidth',
  [TASK_MODE.SCRUB_AND_VACUUM]: 'sweepVacuumPathWidth',
};

export const params: Part<Parameters> = {
  begin: () => ({ params: new Map(), gears: new Map(), oldSoftware: new Set() }),
  scenes: {
    'old-software': ({ oldSoftware, robots }) => oldSoftware.add(robots[0]!.id),
  },
};

/** A module's parameters, to read and to change; nothing for a module that robots lack. */
export function paramsOf(world: World, { id }: Robot, moduleType: unknown): Module | undefined {
  // A module number sent as a text and the same one sent as a number lead to one entry.
  const type = Number(moduleType);
  const defaults = DEFAULTS[type];
  if (!defaults) return;
  const name = `${id} ${type}`;
  const held = world.params.get(name);
  if (held) return held;
  // This counts only at the first look. A robot marked as old after that keeps the full set it
  // already has for the module.
  const isOld = world.oldSoftware.has(id) && !OLD_MODULES.includes(type);
  // On old software the coverage planner keeps just coveragePathPlanning and sweepPathWidth. A
  // module with no known key, such as the sensors, becomes an empty object rather than nothing, so
  // it still counts as a module the robot has.
  const known = Object.entries(defaults).filter(([key]) => !isOld || OLD_KEYS.includes(key));
  const fresh = Object.fromEntries(known);
  world.params.set(name, fresh);
  return fresh;
}

/** Gives why not, or nothing. */
export function changeParams(world: World, robot: Robot, { moduleType, ...sent }: Module) {
  const held = paramsOf(world, robot, moduleType);
  if (!held) return 'The robot has no such module';
  const { pathWidth, modeType, ...keys } = sent;
  // A width sent with the scrubbing mode is stored as sweepPathWidth. With a mode that has no
  // width it stays pathWidth, which no module holds, so the check below refuses it.
  if (pathWidth !== undefined) keys[WIDTHS[Number(modeType)] ?? 'pathWidth'] = pathWidth;
  const names = Object.keys(keys);
  // A modeType alone ends here too, since it only says which width is meant.
  if (names.length === 0) return 'There is nothing to change';
  // All names are checked before the first write, so a refused request changes nothing.
  const unknown = names.find((name) => !(name in held));
  if (unknown) return `The robot does not know ${unknown}`;
  for (const name of names) {
    // A number may come as a text.
    held[name] = typeof held[name] === 'number' ? Number(keys[name]) : keys[name];
  }
}

/** These parameters are as the robot was delivered. */
export function restoreParams(world: World, robot: Robot, moduleType: number, names: string[]) {
  const held = paramsOf(world, robot, moduleType) ?? {};
  // Names that the robot lacks are skipped, so a reset never gives old software a parameter it did
  // not have.
  for (const name of names) if (name in held) held[name] = DEFAULTS[moduleType]?.[name];
}

/** The fleet server's ids of the gears; texts and numbers, as it sends them. */
const GEARS: Record<string, { id: string | number; name: string }> = {
  brushMotorPressure: { id: '0', name: 'Brush pressure' },
  brushMotorSpeed: { id: '1', name: 'Roller brush speed' },
  absorbWindIntensity: { id: '2', name: 'Suction' },
  waterKlepIntensity: { id: 3, name: 'Water volume' },
  sideBrushMotorSpeed: { id: 4, name: 'Side brush speed' },
  brushMotorPressure1: { id: '5', name: 'Brush pressure on carpets with a strong pile' },
  brushMotorPressure2: { id: '6', name: 'Brush pressure on soft carpets' },
  sideBrushMotorSpeedB: { id: '7', name: 'Side brush speed while vacuuming' },
  brushMotorPressureB: { id: 8, name: 'Brush pressure while vacuuming' },
  brushMotorSpeedB: { id: '9', name: 'Roller brush speed while vacuuming' },
  absorbWindIntensityB: { id: '10', name: 'Suction while vacuuming' },
};

/**
 * Levels by number. A level missing here is left out when the robot itself tells its gears.
 */
const LEVELS: Record<number, string> = { 1: 'Standard', 2: 'Strong' };

function deliveredGears({ model }: Robot, mode: TaskMode): CleanModeGear[] {
  const type = ROBOT_TYPES[model];
  const levels = getTaskModeOptions(type).find(({ value }) => value === mode)?.children ?? [];
  // Gear options without an entry in the table above are dropped.
  const gears = (getCleanGearsOptions(type)[mode] ?? []).flatMap(({ itemKey }) => {
    const gear = GEARS[itemKey];
    return gear ? [gear] : [];
  });
  // Copies every gear, so levels, robots and repeated calls never share an item that a change
  // could write to.
  const level = (id: string, name: string, value: number) => ({
    id,
    name,
    // The first comes as a text.
    vaule: gears.map((gear, index) => ({ ...gear, value: index === 0 ? `${value}` : value })),
  });
  // A mode without gears gets no levels at all, not even the factory one, and a change to it is
  // then refused. Otherwise level 1 starts with all gears at 1 and any other offered level at 2.
  return gears.length === 0
    ? []
    : [
        ...levels.map(({ value }) => level(`${value}`, LEVELS[value] ?? '', value === 1 ? 1 : 2)),
        // No screen offers this one.
        level('3', 'Factory test', 0),
      ];
}

export function gearsOf(world: World, robot: Robot, mode: unknown): CleanModeGear[] {
  const name = `${robot.id} ${mode}`;
  const held = world.gears.get(name) ?? deliveredGears(robot, Number(mode) as TaskMode);
  // Stores the list at the first look, so that later changes to its items last.
  world.gears.set(name, held);
  return held;
}

/** The same as the robot itself tells it: each level with its gears by their keys. */
export const gearLevels = (world: World, robot: Robot, mode: unknown) =>
  gearsOf(world, robot, mode)
    .filter(({ id }) => LEVELS[Number(id)])
    .map(({ id, vaule }) => ({
      cleanIntensityType: Number(id),
      paramsChassisItem: Object.fromEntries(
        Object.entries(GEARS).flatMap(([key, gear]) => {
          // Ids are compared as texts because the table mixes both kinds: 3 and "3" must match.
          // Gears that the mode lacks are left out.
          const item = vaule.find((each) => String(each.id) === String(gear.id));
          return item ? [[key, Number(item.value)]] : [];
        }),
      ),
    }));

/** Sets gears of a level by their keys; without any, all of them are as delivered. Gives why not, or nothing. */
export function changeGears(
  world: World,
  robot: Robot,
  mode: unknown,
  level: unknown,
  values?: Record<string, unknown>,
) {
  const isLevel = ({ id }: CleanModeGear) => id === String(level);
  const held = gearsOf(world, robot, mode).find(isLevel);
  // Built anew on each call, so the reset below can take over its list without tying it to other
  // robots.
  const delivered = deliveredGears(robot, Number(mode) as TaskMode).find(isLevel);
  if (!held || !delivered) return 'The robot has no such gears';
  // Only missing values reset the level; an empty object changes nothing.
  if (!values) held.vaule = delivered.vaule;
  for (const [key, value] of Object.entries(values ?? {})) {
    // A key outside the table gives the text "undefined", which matches no gear id, so it is
    // refused below.
    const item = held.vaule.find(({ id }) => String(id) === String(GEARS[key]?.id));
    if (!item) return `The robot does not know ${key}`;
    // The first gear, delivered as a text, becomes a number once it is changed.
    item.value = Number(value);
  }
}
