/*
 * Turns one plan into scene graphics and hands them to the shared scene manager.
 */
import { cloudAreaPathConverters } from '@/src/skiav1/converters/area-paths';
import type { PlanningDto } from '@/src/skiav1/converters/types';
import { buildPlanningSceneData, buildPlanningWallGraphics } from '@/src/skiav1/plans/plan-list';
import { sceneManager } from '@/src/skiav1/scene/manager';

/** Shows the plan with its walls and coverage in place of the former one. */
export function drawPlan(plan: PlanningDto) {
  // These defaults cover undefined only; null would pass through. The walls are handled with ??
  // below, which covers both.
  const { planId, global = '', planArea = 0, virtualWalls } = plan;
  sceneManager.setPlanningGraphics([
    ...buildPlanningSceneData([plan]).graphics,
    ...buildPlanningWallGraphics(virtualWalls ?? []),
  ]);
  // The converter takes a list, so the single plan is wrapped in one.
  sceneManager.setPlanningAreaPathGroups(
    cloudAreaPathConverters.backendPlanningAreaPathListToGroups([
      { planId, path: global, pathWidth: 1, planArea },
    ]),
  );
}
