/*
 * Builds new plans and walls as scene graphics and answers what the editor asks about the item in
 * hand: whether it is new, edited or still short of vertices. The id prefix given at creation is
 * what later tells a new item from a stored one, so both uses share the same two constants. The
 * builders only return objects; putting them into the scene is left to the caller.
 */
import { textOf } from '@/lib/values';
import type { TextKey } from '@/locales';
import type { PlanConverters } from '@/src/skiav1/converters/plans';
import { isVertexGraphic } from '@/src/skiav1/graphics/graphics';
import { createClientId } from '@/src/skiav1/graphics/ids';
import { fewestVertices } from '@/src/skiav1/graphics/plans';
import type {
  EditStatus,
  LineGraphic,
  PolygonGraphic,
  RectGraphic,
  SceneGraphic,
  ScenePoint,
} from '@/src/skiav1/graphics/types';
import { findGraphic } from '@/src/skiav1/scene/manager-base';
import type { GraphicsState } from '@/src/skiav1/scene/stores';

const PLAN = 'planningId_';
const WALL = 'wallId_';

/** Whether no backend knows the plan or wall yet. */
export const isNewItem = ({ id }: Pick<SceneGraphic, 'id'>) =>
  [PLAN, WALL].some((mark) => textOf(id).startsWith(mark));

/** What is selected, or else a new plan that is still being drawn. */
export const findItem = ({ graphics, selectedId, drawingGraphicId }: GraphicsState) =>
  findGraphic(graphics, selectedId ?? drawingGraphicId);

/** Of the item in hand. */
export const hasEdits = ({ planningEdited, wallEdited }: EditStatus) =>
  planningEdited || wallEdited;

export const tooFewVertices = (isArea: boolean): TextKey =>
  isArea ? 't_shape_edit_polygon_min_points' : 't_shape_edit_line_min_points';

/** Why the plan can't be saved. */
export function whyNotWhole(plan: SceneGraphic): TextKey | undefined {
  const isArea = plan.type === 'polygon';
  // A graphic without vertices counts as 0, so it is held to the same minimum instead of slipping
  // past the check.
  const count = isVertexGraphic(plan) ? plan.points.length : 0;
  if (count < fewestVertices(isArea)) return tooFewVertices(isArea);
}

const common = { visible: true, locked: false, deletable: true, layer: 2 };

/**
 * The points array goes into the graphic as it is, without a copy, so a later change to the
 * caller's array would show in the plan.
 */
export function newPlan(
  points: ScenePoint[],
  isArea: boolean,
  { PLANNING_STYLE }: PlanConverters,
): PolygonGraphic | LineGraphic {
  const plan = {
    ...common,
    id: createClientId(PLAN),
    style: PLANNING_STYLE,
    transform: { x: 0, y: 0, width: 0, height: 0, rotation: 0, scaleX: 1, scaleY: 1 },
    data: { source: 'planning', entityType: 'plan' as const },
    points,
  };
  return isArea ? { ...plan, type: 'polygon', closed: true } : { ...plan, type: 'line' };
}

/** Half the side of a new wall or area, scene units. */
const REACH = 30;

export function newWall({ x, y }: ScenePoint, { WALL_STYLE }: PlanConverters): RectGraphic {
  // The rect's x and y are a corner, while the transform's x and y are the centre. A press at
  // (100, 50) gives x 70, y 20 and a size of 60 by 60, with the transform at (100, 50).
  const size = { width: 2 * REACH, height: 2 * REACH };
  return {
    ...common,
    id: createClientId(WALL),
    type: 'rect',
    style: WALL_STYLE,
    x: x - REACH,
    y: y - REACH,
    ...size,
    transform: { x, y, ...size, rotation: 0, scaleX: 1, scaleY: 1 },
    data: { source: 'planning', entityType: 'wall' },
  };
}

/** A square, or a line from side to side. */
export const firstOutline = ({ x, y }: ScenePoint, isArea: boolean): ScenePoint[] =>
  isArea
    ? [
        { x: x - REACH, y: y - REACH },
        { x: x + REACH, y: y - REACH },
        { x: x + REACH, y: y + REACH },
        { x: x - REACH, y: y + REACH },
      ]
    : [
        { x: x - REACH, y },
        { x: x + REACH, y },
      ];
