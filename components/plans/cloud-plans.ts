import { addPlanApi, getMapPlanPathApi, getPlanListApi, updatePlanPointAllApi } from '@/api/map';
import { listOf } from '@/components/page/answers';
import { logFailure } from '@/lib/log';
import { wordsOf } from '@/lib/values';
import { cloudAreaPathConverters } from '@/src/skiav1/converters/area-paths';
import type { PlanningDto, PlanningPointDto } from '@/src/skiav1/converters/types';
import { isAreaPlanType } from '@/src/skiav1/graphics/plan-types';
import type { AreaPathGroup } from '@/src/skiav1/graphics/types';

/** The coverage of an area plan on the fleet server; none for a route, or when it can't be had. */
export async function loadPlanningAreaPathGroups(
  { planId, planType }: Pick<PlanningDto, 'planId' | 'planType'>,
  robotId?: string,
): Promise<AreaPathGroup[]> {
  if (!isAreaPlanType(planType) || !robotId) return [];
  try {
    const { data } = await getMapPlanPathApi({ planId, robotId });
    return data ? [cloudAreaPathConverters.backendPlanningAreaPathToGroup(data)] : [];
  } catch (error) {
    logFailure('[planning-page-service]', error);
    return [];
  }
}

interface OfMap {
  robotId: string;
  mapId: string;
}

/** A plan as the fleet server holds it by now; nothing when it is gone. Rejects without an answer. */
export async function readCloudPlan(planId: string, { robotId, mapId }: OfMap) {
  const plans = await listOf(getPlanListApi({ robotId, id: mapId }));
  return plans.find((plan) => String(plan.planId) === planId);
}

/**
 * Stores a plan by its name and type alone. `wasLost`: the last try went unanswered, so the plan may be
 * there.
 */
export async function createCloudPlan(
  { planName, planType }: Pick<PlanningDto, 'planName' | 'planType'>,
  { robotId, mapId }: OfMap,
  wasLost: { current: boolean },
) {
  const onMap = { robotId, id: mapId };
  const isThisOne = (plan: PlanningDto) =>
    wordsOf(plan.planName) === planName && plan.planType === planType && !plan.points?.length;
  const stored = wasLost.current && (await listOf(getPlanListApi(onMap))).find(isThisOne);
  if (stored) return { code: 200, message: '', data: stored };
  wasLost.current = true;
  const answer = await addPlanApi({ ...onMap, name: planName, type: planType });
  wasLost.current = false;
  return answer;
}

export type SavedVertex = Pick<PlanningPointDto, 'position' | 'orientation'>;

/** A wall in a save; its corners are a text of three numbers each. */
export interface SavedWall {
  /** "" for a new one. */
  wallId: string;
  deleted: 0 | 1;
  points: string;
}

/** All vertices of a plan, and what becomes of its walls. */
export const saveCloudPlan = (
  of: { planId: string; robotId: string },
  vertices: SavedVertex[],
  walls: SavedWall[],
) =>
  updatePlanPointAllApi({
    ...of,
    points: JSON.stringify(
      vertices.map(({ position: { x, y }, orientation }, index) => ({
        index,
        deleted: 0,
        x,
        y,
        z: 0,
        ox: 0,
        oy: 0,
        oz: orientation?.z ?? 0,
        ow: orientation?.w ?? 1,
      })),
    ),
    walls: JSON.stringify(walls),
  });
