/*
 * These tables link the codes of modes, schedules and grounds to the keys of their texts. The
 * lists hold what can be chosen, in the order shown; the two records by code also name modes and
 * schedules that are merely displayed. A mode's entry carries its levels and the models it is
 * limited to, which the lookups here and the form's rules read.
 */
import { TASK_MODE } from '@/config/robot-states';
import { ROBOT_TYPES, type RobotModel } from '@/config/robots/models';
import type { TextKey } from '@/locales';
import { ARRANGE_CODE } from './schedule';

/* What the fleet server's task screens offer and show. */

interface Choice {
  label: TextKey;
  value: number;
}

interface CloudTaskMode extends Choice {
  /** The only models that it is offered to; without it, all. */
  isAdd?: readonly RobotModel[];
  /** Its levels. */
  children?: readonly Choice[];
}

/**
 * The order counts: `chooseMode` takes the first level as the preset, and `offeredLevels` keeps
 * that one alone for a robot without mop levels.
 */
const LEVELS: readonly Choice[] = [
  { label: 't_standard', value: 1 },
  { label: 't_strong', value: 2 },
];
const { Q7, Q7_PRO, Q9_MINI } = ROBOT_TYPES;

/**
 * Moving is left out, so `findTaskMode` finds nothing for it and a stored task in that mode has no
 * levels to offer.
 */
export const taskModeList: readonly CloudTaskMode[] = [
  { label: 't_wash_floor', value: TASK_MODE.SCRUBBING, children: LEVELS },
  { label: 't_vacuuming', value: TASK_MODE.VACUUMING, children: LEVELS },
  {
    label: 't_scrub_and_vacuum',
    value: TASK_MODE.SCRUB_AND_VACUUM,
    isAdd: [Q7_PRO, Q9_MINI],
    children: LEVELS,
  },
  {
    label: 't_thrust_dust',
    value: TASK_MODE.DUST_MOP,
    isAdd: [Q7, Q7_PRO, Q9_MINI],
    children: LEVELS,
  },
  { label: 't_custom', value: TASK_MODE.CUSTOMIZATION, isAdd: [Q7_PRO, Q9_MINI] },
];

/**
 * The comparison is strict: a mode that comes as text, such as "3", is not found.
 */
export const findTaskMode = (mode: unknown) => taskModeList.find(({ value }) => value === mode);

/**
 * A model that no `isAdd` names still gets the two modes without one, washing and vacuuming.
 * `some` compares the plain string with the models, which the typed `includes` would not accept.
 */
export const offeredTaskModes = (model: string) =>
  taskModeList.filter(({ isAdd }) => !isAdd || isAdd.some((other) => other === model));

/** The names of modes in lists, also of those that nobody can choose. */
export const taskModeObj: Readonly<Record<number, TextKey>> = {
  [TASK_MODE.MOVING]: 't_moving',
  [TASK_MODE.VACUUMING]: 't_suck_dust_mode',
  [TASK_MODE.SCRUBBING]: 't_wash_floor_mode',
  [TASK_MODE.DUST_MOP]: 't_thrust_dust_mode',
  [TASK_MODE.SCRUB_AND_VACUUM]: 't_scrub_and_vacuum_mode',
  [TASK_MODE.CUSTOMIZATION]: 't_custom',
};

/**
 * Workdays have a name here but no entry in `taskScheTypeList`, so such a task can be shown though
 * nobody can pick its schedule.
 */
export const taskScheTypeObj: Readonly<Record<number, TextKey>> = {
  [ARRANGE_CODE.ONCE]: 't_execute_once',
  [ARRANGE_CODE.DAILY]: 't_everyday',
  [ARRANGE_CODE.DATES]: 't_custom',
  [ARRANGE_CODE.WORKDAYS]: 't_legal_workday',
  [ARRANGE_CODE.WEEKDAYS]: 't_repeat',
};

/**
 * An unknown code keeps its value and gets an empty label, so callers need no check for a missing
 * entry.
 */
export const getTaskScheTypeObj = (code: number) => ({
  value: code,
  label: taskScheTypeObj[code] ?? ('' as const),
});

/** In the order offered. */
export const taskScheTypeList: readonly Choice[] = [
  { value: ARRANGE_CODE.ONCE, label: 't_execute_once' },
  { value: ARRANGE_CODE.DAILY, label: 't_everyday' },
  { value: ARRANGE_CODE.WEEKDAYS, label: 't_repeat' },
  { value: ARRANGE_CODE.DATES, label: 't_custom' },
];

/** The values of `carpetType`. */
export const groundMaterialList: readonly Choice[] = [
  { value: 0, label: 't_hard_ground' },
  { value: 1, label: 't_strong_pile_carpet' },
  { value: 2, label: 't_soft_pile_carpet' },
];
