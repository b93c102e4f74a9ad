import type { AreaPathGroup, SceneGraphic } from '../graphics/types';

interface Props {
  graphic: SceneGraphic;
  group?: AreaPathGroup;
}

/** The coverage paths of an area plan. */
export function PlanningAreaPathRenderer(_props: Props) {
  return null;
}
