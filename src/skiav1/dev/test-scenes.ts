/*
 * Makes scenes by sending DTOs through the converter for backend plans. A random plan is laid out
 * in scene units, turned into metres and converted back, so the result has the same form as the
 * fixed scene. Coverage paths are derived last, from the finished graphics, which hold the scene
 * points and the plan id. Nothing is seeded: two calls give different scenes.
 */
import { SCENE_COORDINATE_RESOLUTION } from '../constants';
import { createWallDtoFromSceneRect, robotPlanConverters } from '../converters/plans';
import type { PlanningDto } from '../converters/types';
import { sceneToMetres } from '../geometry/units';
import { isPolygonGraphic } from '../graphics/graphics';
import { createRandomId } from '../graphics/ids';
import { PLAN_TYPE } from '../graphics/plan-types';
import type { AreaPathGroup, SceneGraphic } from '../graphics/types';
import { MOCK_MAP_ID, mockPlanningPlan, mockPlanningWalls } from './mock-planning';

/* Plans, walls and coverage paths for the map scene without a backend. Screens show real ones. */

export const createMockPlanningScene = (resolution = SCENE_COORDINATE_RESOLUTION) =>
  robotPlanConverters.backendPlanningToGraphics(mockPlanningPlan, mockPlanningWalls, resolution);

/** Between `from` and `from + span`. */
const random = (from: number, span: number) => from + span * Math.random();
const coin = () => Math.random() > 0.5;

/** One random plan with three or four random walls. */
export function createRandomPlanningScene(resolution = SCENE_COORDINATE_RESOLUTION) {
  const isArea = coin();
  const planId = createRandomId('plan');
  // The centre lies from -88 to 88 on both axes; with the offsets below, x stays within -126 to
  // 128 and y within -118 to 118.
  const cx = random(-88, 176);
  const cy = random(-88, 176);
  // The corners of an area lie in the four quadrants around the centre, in turn, so the outline
  // cannot cross itself. A route gains x at each step: its second point lies at most 10 right of
  // the centre, its third at least 24.
  const vertices = isArea
    ? [
        { x: cx - random(18, 14), y: cy - random(14, 14) },
        { x: cx + random(18, 14), y: cy - random(14, 14) },
        { x: cx + random(10, 14), y: cy + random(14, 16) },
        { x: cx - random(14, 16), y: cy + random(12, 16) },
      ]
    : [
        { x: cx - random(26, 12), y: cy - random(18, 12) },
        { x: cx + random(0, 10), y: cy + random(-8, 16) },
        { x: cx + random(24, 16), y: cy + random(18, 12) },
      ];
  const lineType = coin() ? PLAN_TYPE.DRAW_LINE : PLAN_TYPE.PATROL_PLAN;
  const plan: PlanningDto = {
    planId,
    mapId: MOCK_MAP_ID,
    mapName: '30',
    planName: isArea ? '随机区域规划' : '随机线段规划',
    planType: isArea ? PLAN_TYPE.DRAW_AREA : lineType,
    planDesc: null,
    lastUpdated: new Date().toISOString(),
    createdBy: null,
    deleted: 0,
    points: vertices.map((vertex, index) => ({
      pointId: createRandomId(`plan_point_${index}`),
      mapId: MOCK_MAP_ID,
      pointName: `规划点${index + 1}`,
      pointType: 0,
      position: sceneToMetres(vertex, resolution),
      orientation: { x: 0, y: 0, z: 0, w: 1 },
      robotId: null,
    })),
  };
  // `planId` comes after the spread so that it replaces whatever the helper set. The places do not
  // follow the plan's centre: x is drawn from -68 to -12 and y from -58 to -24. The turn is -25 to
  // 25 degrees, handed over in radians.
  const walls = Array.from({ length: coin() ? 4 : 3 }, (_, index) => ({
    ...createWallDtoFromSceneRect(
      random(-68, 56),
      random(-58, 34),
      random(10, 16),
      random(6, 12),
      (random(-25, 50) * Math.PI) / 180,
      index,
      resolution,
    ),
    planId,
  }));
  // Needs the resolution that `sceneToMetres` got above; another one would bring the plan back at
  // a different size.
  return robotPlanConverters.backendPlanningToGraphics(plan, walls, resolution);
}

/** Three outlines inside each area plan, as if the robot went round it inwards. */
export function createTestAreaPathGroupsFromPlanningGraphics(
  graphics: SceneGraphic[],
): AreaPathGroup[] {
  return graphics.flatMap((graphic) => {
    if (!isPolygonGraphic(graphic) || graphic.data?.entityType !== 'plan') return [];
    const { points } = graphic;
    // Fewer than three points enclose nothing, and none would make the means below 0 / 0.
    if (points.length < 3) return [];
    const x = points.reduce((sum, point) => sum + point.x, 0) / points.length;
    const y = points.reduce((sum, point) => sum + point.y, 0) / points.length;
    // A share of the way to the centre: 0 would be the outline itself, 1 a single point. A corner
    // 10 from the centre gives 8.2, 6.5 and 5. The paths do not repeat their first point at the
    // end.
    const paths = [0.18, 0.35, 0.5].map((inwards) =>
      points.map((point) => ({
        x: point.x + (x - point.x) * inwards,
        y: point.y + (y - point.y) * inwards,
      })),
    );
    const planId = graphic.data.planId ?? graphic.id;
    return [{ planId, paths, pathWidth: 1, planArea: 0, visible: true }];
  });
}

/** Plans without walls, for the read-only plan layer. */
export function createRandomStaticPlanningLayerScene(count = 5, resolution?: number) {
  // Each scene yields one plan, so `count` plans remain once the walls are filtered out.
  const graphics = Array.from({ length: count }, () => createRandomPlanningScene(resolution))
    .flat()
    .filter((graphic) => graphic.data?.entityType === 'plan');
  return { graphics, areaPathGroups: createTestAreaPathGroupsFromPlanningGraphics(graphics) };
}
