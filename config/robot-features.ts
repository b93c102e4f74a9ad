/*
 * Keeps constant tables with a row for each robot model and answers lookups in them through
 * `rowOf`. Two getters go on to adjust the row they receive: task modes by a flag from the robot,
 * clean gears by the build year in its serial number. Many rows are put together from the same
 * constants, such as `STANDARD` or `BRUSH_SPEED`, so an adjustment has to be made on the copy and
 * not on the table. The tips shown before a task take their labels from the same mode constants as
 * the list of modes.
 */
import type { TextKey } from '@/locales';
import { TASK_MODE, type TaskMode } from './robot-states';
import { getCurrentRobotModel, ROBOT_TYPES, type RobotModel } from './robots/models';

/*
 * What a user may choose or see, by robot model. Every getter hands out a copy that its caller may
 * change. Without a model it answers for the robot last reached on its own network.
 */

type ByRobot<T> = Readonly<Record<RobotModel, T>>;

/** A given but empty or unknown model has no row. */
function rowOf<T>(table: ByRobot<T>, model: string | null = getCurrentRobotModel()): T | undefined {
  // The default model stands in for undefined only. A null stays null, is looked up as the key
  // "null" and finds nothing, which each getter turns into its own empty answer: [], {}, null or
  // empty tip keys.
  return cloneConfig(table[model as RobotModel]);
}

/**
 * Copies nested arrays and plain objects all the way down, so a constant used in two places comes
 * out as two separate objects. Meant for plain data: a Map or Date would lose its content, and a
 * value that contains itself would never end.
 */
function cloneConfig<T>(value: T): T {
  if (Array.isArray(value)) return value.map(cloneConfig) as T;
  if (typeof value !== 'object' || value === null) return value;
  // Number keys such as those of `TASK_MODE` come back as text here, which changes nothing for a
  // lookup like gears[2].
  return Object.fromEntries(
    Object.entries(value).map(([key, field]) => [key, cloneConfig(field)]),
  ) as T;
}

// Task modes

export interface TaskModeLevel {
  icon: 'standard' | 'forceful';
  /** The clean intensity. */
  value: 1 | 2;
  label: TextKey;
}

/**
 * An option with empty `children` has no levels to choose from.
 */
export interface TaskModeOption {
  label: TextKey;
  value: TaskMode;
  /** The value as text: the option's identifier. */
  type: string;
  children: TaskModeLevel[];
}

const STANDARD: TaskModeLevel = { icon: 'standard', value: 1, label: 't_standard' };
const STRONG: TaskModeLevel = { icon: 'forceful', value: 2, label: 't_strong' };

const createTaskModeOption = (
  value: TaskMode,
  label: TextKey,
  children: TaskModeLevel[] = [],
): TaskModeOption => ({ label, value, type: String(value), children });

const SCRUBBING = createTaskModeOption(TASK_MODE.SCRUBBING, 't_wash_floor', [STANDARD, STRONG]);
const VACUUMING = createTaskModeOption(TASK_MODE.VACUUMING, 't_vacuuming', [STANDARD, STRONG]);
const SCRUB_AND_VACUUM = createTaskModeOption(TASK_MODE.SCRUB_AND_VACUUM, 't_scrub_and_vacuum', [
  STANDARD,
  STRONG,
]);
const MOVING = createTaskModeOption(TASK_MODE.MOVING, 't_moving');
const CUSTOMIZATION = createTaskModeOption(TASK_MODE.CUSTOMIZATION, 't_custom');
/**
 * A function, unlike the other modes, because the levels differ by model: Q7 starts with one,
 * Z7Ozi with two.
 */
const dustMop = (levels: TaskModeLevel[]) =>
  createTaskModeOption(TASK_MODE.DUST_MOP, 't_thrust_dust', levels);

/**
 * The order in a row is the order in which the getter returns the modes, and it differs by model:
 * R9Arov has moving before customization, Z7Ozi the other way round.
 */
const TASK_MODE_OPTIONS_BY_ROBOT: ByRobot<TaskModeOption[]> = {
  Q7: [SCRUBBING, VACUUMING, dustMop([STANDARD]), MOVING],
  Z7Ozi: [
    SCRUBBING,
    VACUUMING,
    SCRUB_AND_VACUUM,
    dustMop([STANDARD, STRONG]),
    CUSTOMIZATION,
    MOVING,
  ],
  R9Arov: [SCRUBBING, VACUUMING, SCRUB_AND_VACUUM, MOVING, CUSTOMIZATION],
};

/** `dustMopVacuumParamsSupport`: the robot's own word on the levels of dust mopping, if it has one. */
export function getTaskModeOptions(
  model?: string | null,
  { dustMopVacuumParamsSupport }: { dustMopVacuumParamsSupport?: unknown } = {},
): TaskModeOption[] {
  const options = rowOf(TASK_MODE_OPTIONS_BY_ROBOT, model) ?? [];
  // This finds an object inside the copied list, so setting its `children` below changes what is
  // returned and leaves the table alone.
  const mop = options.find((option) => option.value === TASK_MODE.DUST_MOP);
  // Anything but a boolean, such as undefined or the text 'true', keeps the levels from the table.
  if (mop && typeof dustMopVacuumParamsSupport === 'boolean') {
    // `STANDARD` and `STRONG` also belong to the table rows, so they are copied again before the
    // caller gets them.
    mop.children = cloneConfig(dustMopVacuumParamsSupport ? [STANDARD, STRONG] : [STANDARD]);
  }
  return options;
}

// Clean gears

export interface CleanGearOption {
  label: TextKey;
  /** The robot parameter that the slider sets, spelled as the robot spells it. */
  itemKey: string;
  value: number;
  step: number;
  min: number;
  max: number;
}

/** The sliders of each task mode, in order. */
export type CleanGearsConfig = Partial<Record<TaskMode, CleanGearOption[]>>;

/**
 * Sliders differ only in key, label and top. The common value of 1 must fit the narrowest range in
 * use, which is 0 to 1 for the pressure of R9Arov.
 */
const createCleanGearOption = (itemKey: string, label: TextKey, max = 4): CleanGearOption => ({
  label,
  itemKey,
  value: 1,
  step: 1,
  min: 0,
  max,
});

const pressure = (max: number) => createCleanGearOption('brushMotorPressure', 't_pressure', max);
const waterVolume = (max: number) =>
  createCleanGearOption('waterKlepIntensity', 't_water_volume', max);
const BRUSH_SPEED = createCleanGearOption('brushMotorSpeed', 't_rotate_speed_of_roller_brush');
const SIDE_BRUSH_SPEED = createCleanGearOption(
  'sideBrushMotorSpeed',
  't_rotate_speed_of_side_brush',
);
const SUCTION = createCleanGearOption('absorbWindIntensity', 't_suction');

/**
 * A mode without sliders has no entry, so callers must expect undefined for it. Within one list
 * each `itemKey` and each label may occur only once. The dust mop list of Z7Ozi keeps to this by
 * using keys that end in B for its vacuuming sliders next to the plain `brushMotorPressure` for
 * mopping.
 */
const CLEAN_GEARS_BY_ROBOT: ByRobot<CleanGearsConfig> = {
  Q7: {
    [TASK_MODE.DUST_MOP]: [pressure(4)],
    [TASK_MODE.VACUUMING]: [pressure(4), BRUSH_SPEED, SIDE_BRUSH_SPEED, SUCTION],
    [TASK_MODE.SCRUBBING]: [pressure(4), BRUSH_SPEED, SUCTION, waterVolume(4)],
  },
  Z7Ozi: {
    [TASK_MODE.DUST_MOP]: [
      createCleanGearOption('sideBrushMotorSpeedB', 't_side_brush_speed_vacuuming'),
      createCleanGearOption('brushMotorSpeedB', 't_brush_speed_vacuuming'),
      createCleanGearOption('absorbWindIntensityB', 't_suction_vacuuming'),
      createCleanGearOption('brushMotorPressureB', 't_pressure_vacuuming', 40),
      createCleanGearOption('brushMotorPressure', 't_pressure_dust_mop', 20),
    ],
    [TASK_MODE.VACUUMING]: [
      createCleanGearOption('brushMotorPressure', 't_pressure_hard_ground', 40),
      createCleanGearOption('brushMotorPressure1', 't_pressure_strong_pile_carpet', 40),
      createCleanGearOption('brushMotorPressure2', 't_pressure_soft_carpet', 40),
      BRUSH_SPEED,
      SIDE_BRUSH_SPEED,
      SUCTION,
    ],
    [TASK_MODE.SCRUBBING]: [pressure(30), BRUSH_SPEED, SUCTION, waterVolume(4)],
  },
  R9Arov: {
    [TASK_MODE.VACUUMING]: [pressure(1), BRUSH_SPEED, SIDE_BRUSH_SPEED, SUCTION],
    [TASK_MODE.SCRUBBING]: [pressure(1), BRUSH_SPEED, SUCTION, waterVolume(2)],
  },
};

/** `robotBatch`: the robot's serial number, which tells the year it was built in. */
export function getCleanGearsOptions(
  model: string | null = getCurrentRobotModel(),
  robotBatch?: string | null,
): CleanGearsConfig {
  const gears = rowOf(CLEAN_GEARS_BY_ROBOT, model) ?? {};
  const year = parseRobotBatchYear(robotBatch);
  // The model is compared here, so this getter fills in the current model in its own signature
  // instead of leaving that to `rowOf`. A batch without a year gives null and keeps the full
  // range.
  if (model === ROBOT_TYPES.Q7 && year !== null && year < 2025) {
    // The side brush of these robots is only on or off.
    const sideBrush = gears[TASK_MODE.VACUUMING]?.find(
      (gear) => gear.itemKey === SIDE_BRUSH_SPEED.itemKey,
    );
    // The slider's value of 1 is still within the new range of 0 to 1.
    if (sideBrush) sideBrush.max = 1;
  }
  return gears;
}

function parseRobotBatchYear(robotBatch?: string | null) {
  // Takes the first "20" with two digits after it, wherever it stands: 'A2024-17' gives 2024,
  // '20250101' gives 2025.
  const year = robotBatch?.match(/20\d\d/);
  return year ? Number(year[0]) : null;
}

// Zones

/** What a new zone of one type is given. */
export interface PolygonToolOption {
  shapeType: number;
  /** Metres. */
  height: number;
  baseHeight: number;
  colorIndex: string;
  opacity: number;
}

/**
 * `fields` is spread last so that it can replace the defaults: `passable` sets its opacity to 1
 * instead of 0.8 but keeps the base height of 0.1.
 */
const createPolygonToolOption = (
  fields: Pick<PolygonToolOption, 'shapeType' | 'height' | 'colorIndex'> &
    Partial<PolygonToolOption>,
): PolygonToolOption => ({ opacity: 0.8, baseHeight: 0.1, ...fields });

/**
 * Its height is the one zone value that depends on the model: 0.1 for Q7, 0.01 for the other two.
 */
const passable = (height: number) =>
  createPolygonToolOption({ shapeType: 3, height, colorIndex: '#ffffff', opacity: 1 });

const OTHER_ZONES = [
  createPolygonToolOption({ shapeType: 1, height: 0.3, colorIndex: '#FF9191' }),
  createPolygonToolOption({ shapeType: 2, height: 0.15, colorIndex: '#4B7078' }),
  createPolygonToolOption({ shapeType: 7, height: 0.15, colorIndex: '#F6E7BC' }),
  createPolygonToolOption({ shapeType: 5, height: 0.4, colorIndex: '#D4B8AD' }),
];

const POLYGON_OPTIONS_BY_ROBOT: ByRobot<PolygonToolOption[]> = {
  Q7: [passable(0.1), ...OTHER_ZONES],
  Z7Ozi: [passable(0.01), ...OTHER_ZONES],
  R9Arov: [passable(0.01), ...OTHER_ZONES],
};

export const getPolygonToolOptions = (model?: string | null): PolygonToolOption[] =>
  rowOf(POLYGON_OPTIONS_BY_ROBOT, model) ?? [];

// Spec sheets

export interface RobotDeviceInfo {
  productModel: string;
  productDimension: { length: string; width: string; height: string };
  productWeight: string;
  workTemperature: string;
  /** Its text takes `chargingTime` as {val}. */
  chargeMethod: TextKey;
  /** Hours. */
  chargingTime: number;
}

const COMMON_INFO = { workTemperature: '0℃~40℃', chargeMethod: 't_fully_charged' } as const;

const DEVICE_INFO_BY_ROBOT: ByRobot<RobotDeviceInfo> = {
  Q7: {
    ...COMMON_INFO,
    productModel: 'M71K9RX2',
    productDimension: { length: '503mm', width: '503mm', height: '629mm' },
    productWeight: '42KG',
    chargingTime: 3,
  },
  Z7Ozi: {
    ...COMMON_INFO,
    productModel: 'M83K9RX2',
    productDimension: { length: '571mm', width: '505mm', height: '698mm' },
    productWeight: '53KG',
    chargingTime: 3,
  },
  R9Arov: {
    ...COMMON_INFO,
    productModel: 'M86K9RX1',
    productDimension: { length: '400mm', width: '400mm', height: '360mm' },
    productWeight: '27KG',
    chargingTime: 1.5,
  },
};

export const getRobotDeviceInfo = (model?: string | null): RobotDeviceInfo | null =>
  rowOf(DEVICE_INFO_BY_ROBOT, model) ?? null;

// Task start

/** The pieces of the question whether a task should start. */
export interface TaskConfirmDescriptor {
  /** Before the map's name, the name, after it. */
  textParts: [string, string, string];
  /** Extra tip, whose text takes the mode's name as {value}; "" for none. */
  tipKey: TextKey | '';
  /**
   * Filled or empty together with `tipKey`, as both come from one `TaskTip`.
   */
  tipModeLabelKey: TextKey | '';
}

type TaskTip = Pick<TaskConfirmDescriptor, 'tipKey' | 'tipModeLabelKey'>;

/**
 * Reads the label from the mode option, so a renamed mode changes in the tip as well.
 */
const tip = (mode: TaskModeOption, tipKey: TextKey): TaskTip => ({
  tipKey,
  tipModeLabelKey: mode.label,
});

/**
 * Keyed by plain numbers because the task mode arrives as one. A mode that is not listed has no
 * tip: moving has none on any model, scrubbing none on Z7Ozi.
 */
const TASK_TIPS_BY_ROBOT: ByRobot<Partial<Record<number, TaskTip>>> = {
  Q7: {
    [TASK_MODE.SCRUBBING]: tip(SCRUBBING, 't_reach_tip'),
    [TASK_MODE.VACUUMING]: tip(VACUUMING, 't_reach_tip_q7_vacuum'),
  },
  Z7Ozi: {
    [TASK_MODE.VACUUMING]: tip(VACUUMING, 't_reach_tip_vacuum'),
    [TASK_MODE.SCRUB_AND_VACUUM]: tip(SCRUB_AND_VACUUM, 't_reach_tip_vacuum'),
  },
  R9Arov: {
    [TASK_MODE.SCRUBBING]: tip(SCRUBBING, 't_reach_tip'),
    [TASK_MODE.VACUUMING]: tip(VACUUMING, 't_reach_tip_vacuum'),
    [TASK_MODE.SCRUB_AND_VACUUM]: tip(SCRUB_AND_VACUUM, 't_reach_tip_r9arov_scrub_vacuum'),
  },
};

/** An empty model counts as Q7 here. */
export function getTaskConfirmDescriptor(
  taskMode: number,
  [before = '', after = '']: string[] = [],
  mapName = '',
  model: string | null = getCurrentRobotModel(),
): TaskConfirmDescriptor {
  // `||` catches null and "", which the default in the signature lets through. An unknown,
  // non-empty name still finds no row and ends up without a tip.
  const tips = rowOf(TASK_TIPS_BY_ROBOT, model || ROBOT_TYPES.Q7);
  // Mode 3 on Q7 gives 't_reach_tip' with 't_wash_floor'; mode 1 gives two empty strings.
  const { tipKey, tipModeLabelKey } = tips?.[taskMode] ?? { tipKey: '', tipModeLabelKey: '' };
  // Missing pieces have become "" in the signature, and pieces after the second are dropped: ['On
  // '] with 'Hall' gives ['On ', 'Hall', ''].
  return { textParts: [before, mapName, after], tipKey, tipModeLabelKey };
}
