import { readTime } from '@/lib/parse-time';
import { composedKey, type TextKey } from '@/locales';
import { convertEach } from '../converters/each';
import { cloudPlanConverters, type PlanConverters } from '../converters/plans';
import type { PlanningDto, WallDto } from '../converters/types';
import { isAreaPlanType, PLAN_TYPE } from '../graphics/plan-types';
import type { AreaPathGroup, SceneGraphic } from '../graphics/types';
import { generateNextSerialName } from '../names/serial-names';

/** A new list, newest first; plans without a readable time come last. */
export function sortPlanningList(plans: readonly PlanningDto[]): PlanningDto[] {
  const time = (plan: PlanningDto) => readTime(plan.lastUpdated)?.getTime() ?? 0;
  return [...plans].sort((a, b) => time(b) - time(a));
}

const TYPE_LABELS = new Map<number, TextKey>([
  [PLAN_TYPE.DRAW_AREA, 't_draw_area'],
  [PLAN_TYPE.DRAW_LINE, 't_draw_route'],
  [PLAN_TYPE.RECORD_AREA, 't_record_area'],
  [PLAN_TYPE.RECORD_LINE, 't_record_route'],
  [PLAN_TYPE.PATROL_PLAN, 't_patrol_plan'],
]);

/** "plan" is no key: it is shown as it stands. */
export const getPlanTypeI18nKey = (planType: number) =>
  TYPE_LABELS.get(planType) ?? composedKey('plan');

export const getPlanIconName = (planType: number) =>
  isAreaPlanType(planType) ? 'scan-outline' : 'git-branch-outline';

export interface PlanningTypeOption {
  value: number;
  label: TextKey;
}

/** The types offered for a new plan. */
export function getPlanningTypeOptions(
  recordAllowed: boolean,
  patrolAllowed: boolean,
): PlanningTypeOption[] {
  return [
    PLAN_TYPE.DRAW_AREA,
    PLAN_TYPE.DRAW_LINE,
    ...(recordAllowed ? [PLAN_TYPE.RECORD_AREA, PLAN_TYPE.RECORD_LINE] : []),
    ...(patrolAllowed ? [PLAN_TYPE.PATROL_PLAN] : []),
  ].map((value) => ({ value, label: getPlanTypeI18nKey(value) }));
}

/** `language`: the one that the prefix is written in. */
export const createNextPlanName = (
  plans: readonly PlanningDto[],
  prefix = '规划',
  language?: string,
) => generateNextSerialName(plans, { prefix, digits: 3, language }, 'planName');

/**
 * Coverage paths are fetched apart, later. Plans of the robot itself need the robot's converters.
 * A broken plan is left out: find a plan's graphic by its id, not by its place.
 */
export const buildPlanningSceneData = (
  plans: readonly PlanningDto[],
  converters: PlanConverters = cloudPlanConverters,
) => ({
  graphics: convertEach(plans, (plan): SceneGraphic => converters.backendPlanningToGraphic(plan)),
  areaPathGroups: [] as AreaPathGroup[],
});

export const buildPlanningWallGraphics = (
  walls: readonly WallDto[],
  converters: PlanConverters = cloudPlanConverters,
): SceneGraphic[] => convertEach(walls, (wall) => converters.backendWallToGraphic(wall));
