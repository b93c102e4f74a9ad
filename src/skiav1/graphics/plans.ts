import type { SceneGraphic } from './types';

export const isPlanGraphic = ({ data }: SceneGraphic) => data?.entityType === 'plan';
export const isWallGraphic = ({ data }: SceneGraphic) => data?.entityType === 'wall';

/** Of a plan, or of the plan that a wall belongs to. */
export const getPlanKey = ({ id, data }: SceneGraphic) => data?.planId ?? id;

/** A route or an area of fewer vertices can't be cleaned. */
export const fewestVertices = (isArea: boolean) => (isArea ? 3 : 2);

/** The headings of a plan's vertices, scene radians. */
export const getVertexAngles = ({ data }: SceneGraphic) =>
  data?.vertexMeta?.map(({ angle }) => angle) ?? [];
