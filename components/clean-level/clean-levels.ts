/*
 * Works out which task modes a robot lets the user tune, and with which values the sliders start.
 * cleanLevelModes joins two tables of the robot's configuration, levels and gears, by the type of
 * the mode. gearsFrom then fills the gears of one such mode with what the robot reported for an
 * intensity. Neither keeps any state.
 */
import type { ChassisModeParams } from '@/api-locale/robot';
import {
  type CleanGearOption,
  getCleanGearsOptions,
  getTaskModeOptions,
  type TaskModeLevel,
} from '@/config/robot-features';
import { TASK_MODE } from '@/config/robot-states';
import { ROBOT_TYPES } from '@/config/robots/models';
import type { TextKey } from '@/locales';

interface Mode {
  title: TextKey;
  modeType: number;
  icon: TaskModeLevel['icon'];
}

/**
 * The order here is the order on the screen, where the title is also the React key, so titles must
 * differ.
 */
const MODES: readonly Mode[] = [
  { title: 't_wash_floor_level', modeType: TASK_MODE.SCRUBBING, icon: 'standard' },
  { title: 't_suck_dust_level', modeType: TASK_MODE.VACUUMING, icon: 'forceful' },
  { title: 't_dust_wiping', modeType: TASK_MODE.DUST_MOP, icon: 'standard' },
];

/** A task mode that the user can tune. */
export interface CleanLevelMode extends Mode {
  levels: TaskModeLevel[];
  gearOptions: CleanGearOption[];
}

interface RobotAbilities {
  model: string;
  /** Its serial number. */
  robotBatch: string;
  dustMopVacuumParamsSupport: boolean;
  hasBrushSide: boolean;
}

export function cleanLevelModes({
  model,
  robotBatch,
  dustMopVacuumParamsSupport,
  hasBrushSide,
}: RobotAbilities): CleanLevelMode[] {
  const options = getTaskModeOptions(model, { dustMopVacuumParamsSupport });
  const gears = getCleanGearsOptions(model, robotBatch);
  // Only a Q7 can lose the side brush gear; other models keep it whatever `hasBrushSide` says.
  const isThere = ({ itemKey }: CleanGearOption) =>
    itemKey !== 'sideBrushMotorSpeed' || model !== ROBOT_TYPES.Q7 || hasBrushSide;
  // A mode missing from either table gets an empty list and is then filtered out, so each mode
  // returned has at least one level and one gear.
  return MODES.map((mode) => ({
    ...mode,
    levels: options.find(({ value }) => value === mode.modeType)?.children ?? [],
    gearOptions: (gears[mode.modeType as keyof typeof gears] ?? []).filter(isThere),
  })).filter(({ levels, gearOptions }) => levels.length > 0 && gearOptions.length > 0);
}

/** Each gear of the mode, as the robot has it at one intensity, or else as it is delivered. */
export const gearsFrom = (gearOptions: readonly CleanGearOption[], entry?: ChassisModeParams) =>
  Object.fromEntries(
    gearOptions.map(({ itemKey, value }): [string, number] => {
      // Testing for a number keeps a held 0, which a plain `||` would replace with the delivered
      // value. Gears that the robot reports but the mode doesn't list are left out.
      const held = entry?.paramsChassisItem?.[itemKey];
      return [itemKey, typeof held === 'number' ? held : value];
    }),
  );
