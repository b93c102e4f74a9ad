import { getMapPlanPathApi } from '@/api/map';
import { logFailure } from '@/lib/log';
import { cloudAreaPathConverters } from '@/src/skiav1/converters/area-paths';
import type { PlanningDto } from '@/src/skiav1/converters/types';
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
