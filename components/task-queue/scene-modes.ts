import { getPlansVirtualWall } from '@/api-locale/map';
import { cloudMaps, type MapSource, robotMaps } from '@/components/map-scene/map-sources';
import type { WantedImage } from '@/components/map-scene/use-map-image';
import { listOf } from '@/components/page/answers';
import * as cloudPlans from '@/components/plans/cloud-plans';
import * as robotPlans from '@/components/plans/robot-plans';
import {
  cloudPlanConverters,
  type PlanConverters,
  robotPlanConverters,
} from '@/src/skiav1/converters/plans';
import type { CloudMapRecord, PlanningDto, WallDto } from '@/src/skiav1/converters/types';
import type { AreaPathGroup } from '@/src/skiav1/graphics/types';

/** A map that a queue may use. */
export interface QueueMap {
  id: string;
  name?: string;
  floor?: string | number;
  /** Address of a small picture, "" when the map has none. The fleet server's maps show without. */
  picture?: string;
  /** Of the fleet server's maps. */
  avatar?: string;
  original?: CloudMapRecord['original'];
  is_use?: unknown;
}

/** What the map of a queue does not share between the fleet server and a robot itself. */
export interface QueueSceneMode {
  source: MapSource;
  /** `maps`: the fleet server's, once they are known. */
  imageOf(mapId: string, maps?: readonly QueueMap[]): WantedImage;
  converters: PlanConverters;
  /** May reject: the plan then shows without walls. */
  loadWalls(plan: PlanningDto): Promise<WallDto[]>;
  /** Of an area plan. Never rejects. */
  loadCoverage(plan: PlanningDto, robotId?: string): Promise<AreaPathGroup[]>;
}

export const cloudQueueScene: QueueSceneMode = {
  source: cloudMaps,
  imageOf(mapId, maps) {
    if (!maps) return null;
    const { avatar, original } = maps.find(({ id }) => id === mapId) ?? {};
    return { address: avatar, origin: [original?.x, original?.y] };
  },
  converters: cloudPlanConverters,
  loadWalls: async ({ virtualWalls }) => virtualWalls ?? [],
  loadCoverage: cloudPlans.loadPlanningAreaPathGroups,
};

export const robotQueueScene: QueueSceneMode = {
  source: robotMaps,
  imageOf: () => 'cached',
  converters: robotPlanConverters,
  loadWalls: ({ planId }) => listOf(getPlansVirtualWall({ planId })),
  loadCoverage: (plan) => robotPlans.loadPlanningAreaPathGroups(plan),
};
