/*
 * Loads the plan of the running task from the robot and hands it to a drawing made for the local
 * connection. The plan comes first, then its virtual walls and, for area plans, the path; a failed
 * request rejects the whole load.
 */
import { getPlansPlanDetail, getPlansPlanPath, getPlansVirtualWall } from '@/api-locale/map';
import type { LocalApiResponse } from '@/api-locale/request';
import { robotAreaPathConverters } from '@/src/skiav1/converters/area-paths';
import { robotPlanConverters } from '@/src/skiav1/converters/plans';
import { isAreaPlanType } from '@/src/skiav1/graphics/plan-types';
import { createRunningPlanDrawing, QUIET, type RunningPlan } from '@/stores/running-plan';
import { useTaskStatusStorage } from './task-status-store';

const drawing = createRunningPlanDrawing('locale', robotPlanConverters);

/**
 * An answer with a code other than 200 becomes an error with the robot's message, or with
 * `problem` when that is empty.
 */
async function dataOf<T>(request: Promise<LocalApiResponse<T>>, problem: string) {
  const { code, message, data } = await request;
  if (code !== 200) throw new Error(message || problem);
  return data;
}

async function load(planId: string): Promise<RunningPlan | null> {
  const which = { planId };
  const plan = await dataOf(getPlansPlanDetail(which, QUIET), 'no plan');
  // Without a plan the walls and the path are not asked for.
  if (!plan) return null;
  const walls = await dataOf(getPlansVirtualWall(which, QUIET), 'no virtual walls');
  const path = isAreaPlanType(plan.planType)
    ? await dataOf(getPlansPlanPath(which, QUIET), 'no path')
    : null;
  return {
    plan,
    walls: Array.isArray(walls) ? walls : [],
    areaPath: path && robotAreaPathConverters.backendPlanningAreaPathToGroup(path),
  };
}

/**
 * The id is trimmed for the drawing and the requests alike, so ' 12 ' and '12' mean one plan.
 */
export const syncTaskStatusLivePlanningScene = (planId: string, time: number) =>
  drawing.show(planId.trim(), time, () => load(planId.trim()));

export const clearTaskStatusLivePlanningScene = drawing.clear;

/** No task runs any more. */
export function forgetTask() {
  useTaskStatusStorage.getState().resetTaskStatus();
  clearTaskStatusLivePlanningScene();
}
