import type { PlanningDto } from '../converters/types';
import { createRandomId } from '../graphics/ids';
import { isAreaPlanType } from '../graphics/plan-types';

/** Metres, around the plan's centre. */
const AREA = [
  [-14, -12],
  [18, -10],
  [16, 16],
  [-12, 14],
] as const;
const ROUTE = [
  [-20, -16],
  [2, 2],
  [24, 18],
] as const;

/**
 * A new plan that is not saved anywhere. Its vertices are placeholders at a random place: they are
 * to be drawn anew before the plan may reach a server or a robot. Screens take plans that the server
 * or the robot has made.
 */
export function createLocalPlanning({
  mapId,
  mapName = '',
  planName,
  planType,
}: Pick<PlanningDto, 'mapId' | 'planName' | 'planType'> & { mapName?: string }): PlanningDto {
  const [centreX, centreY] = [randomMetres(), randomMetres()];
  const offsets = isAreaPlanType(planType) ? AREA : ROUTE;
  return {
    mapInfo: {
      id: mapId,
      name: mapName,
      avatar: '',
      floor: '',
      is_add: false,
      is_navback: false,
      is_use: false,
      resolution: 0,
      original: { x: 0, y: 0, z: 0 },
    },
    virtualWalls: [],
    planId: createRandomId('plan'),
    mapId,
    mapName,
    planName: planName.trim(),
    planType,
    planDesc: null,
    lastUpdated: new Date().toISOString(),
    createdBy: null,
    deleted: 0,
    points: offsets.map(([x, y], index) => ({
      pointId: createRandomId(`plan_point_${index}`),
      mapId,
      pointName: `规划点${index + 1}`,
      pointType: 0,
      position: { x: centreX + x, y: centreY + y, z: 0 },
      orientation: { x: 0, y: 0, z: 0, w: 1 },
      robotId: null,
    })),
  };
}

const randomMetres = () => Math.random() * 120 - 60;
