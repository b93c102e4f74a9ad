import type { AreaPathGroup, SceneGraphic } from '../graphics/types';

export interface PlanningSceneData {
  graphics: SceneGraphic[];
  areaPathGroups: AreaPathGroup[];
}

/** Fetches the walls of one plan, for the read-only plan layer. */
export type PlanningWallDetailLoader = (plan: SceneGraphic) => Promise<PlanningSceneData>;

/** Stands in where no screen has installed a loader: a plan without walls. */
export const fetchMockPlanningWallDetail: PlanningWallDetailLoader = () =>
  new Promise((resolve) => {
    setTimeout(() => resolve({ graphics: [], areaPathGroups: [] }), 360);
  });

let installed: PlanningWallDetailLoader | null = fetchMockPlanningWallDetail;

export const getPlanningWallDetailLoader = () => installed;

/** A screen puts the earlier loader back when it goes. */
export const setPlanningWallDetailLoader = (loader: PlanningWallDetailLoader | null) => {
  installed = loader;
};
