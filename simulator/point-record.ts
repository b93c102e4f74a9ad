import type { BusinessPointDto } from '@/src/skiav1/converters/types';
import type { World } from './world';
import type { MapPoint } from './world/points';

/** A point as both the fleet server and the robot send it. */
export const pointRecord = (point: MapPoint): BusinessPointDto => ({
  pointId: point.id,
  pointName: point.name,
  pointType: point.type,
  position: { x: point.x, y: point.y, z: point.z },
  orientation: { x: 0, y: 0, z: Math.sin(point.heading / 2), w: Math.cos(point.heading / 2) },
  robotId: null,
});

type SavedPoint = Omit<BusinessPointDto, 'robotId'> & { mapId: string };

/** Reads a point that is to be saved; a robot's save says nothing of its elevators. */
export const readPoint = (world: World, saved: SavedPoint): MapPoint => ({
  id: saved.pointId,
  mapId: saved.mapId,
  name: saved.pointName,
  type: saved.pointType,
  ...saved.position,
  heading: 2 * Math.atan2(saved.orientation.z, saved.orientation.w),
  elevatorIds:
    saved.elevatorIds ?? world.points.find(({ id }) => id === saved.pointId)?.elevatorIds ?? [],
});
