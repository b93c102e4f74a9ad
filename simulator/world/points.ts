import { PointType } from '@/config/point-types';
import { findMap } from './maps';
import type { Part, World } from './part';
import { placeOf, type Robot } from './robots';

/** A place that robots drive to. */
export interface MapPoint {
  id: string;
  mapId: string;
  name: string;
  type: number;
  /** Metres. */
  x: number;
  y: number;
  z: number;
  /** Radians, anticlockwise from the x axis. */
  heading: number;
  elevatorIds: string[];
}

interface Elevator {
  id: string;
  name: string;
}

interface Points {
  points: MapPoint[];
  /** Of the building: they stop at every map. */
  elevators: Elevator[];
}

declare module './part' {
  interface World extends Points {}
}

const point = (
  id: string,
  mapId: string,
  type: keyof typeof PointType,
  [x, y, heading]: [x: number, y: number, heading: number],
  elevatorIds: string[] = [],
): MapPoint => ({
  id,
  mapId,
  name: type.toLowerCase().replace('_', ' '),
  type: PointType[type],
  x,
  y,
  z: 0,
  heading,
  elevatorIds,
});

export const points: Part<Points> = {
  begin: () => ({
    points: [
      point('801', '11', 'CHARGING', [-8, -4.5, 0]),
      { ...point('802', '11', 'WATER_SUPPLY', [13.8, -4.5, Math.PI]), z: 2.5 },
      point('803', '11', 'WAIT_ELEVATOR', [-6.2, 9.5, Math.PI / 2], ['E1', 'E2']),
      point('804', '11', 'RIDE_ELEVATOR', [-3.5, 10, 0], ['E1']),
      point('805', '11', 'STOP', [5, 1, 0]),
      point('806', '12', 'START', [6, 2.2, 0]),
      point('807', '13', 'CHARGING', [-16, -9, 0]),
      point('808', '13', 'WATER_SUPPLY', [16, 0, Math.PI]),
    ],
    elevators: [
      { id: 'E1', name: 'Lift A' },
      { id: 'E2', name: 'Lift B' },
      { id: 'E3', name: 'Goods lift at the delivery entrance' },
    ],
  }),
};

/** How near a robot must be to see its charging pile, in metres. */
const SIGHT = 1.5;

/** Where a robot sees the charging pile of a map: at the begin of the way round, or nowhere. */
export function findPile(world: World, robot: Robot, mapId: unknown) {
  const pile = findMap(world, mapId)?.round[0];
  const place = robot.mapId === mapId && placeOf(world, robot);
  if (!pile || !place || Math.hypot(place.x - pile.x, place.y - pile.y) > SIGHT) return;
  const point = world.points.find(
    ({ mapId: map, type }) => map === mapId && type === PointType.CHARGING,
  );
  return {
    ...(point && { pointId: point.id }),
    position: { x: pile.x - 0.25, y: pile.y, z: 0.1 },
    orientation: { x: 0, y: 0, z: 0, w: 1 },
  };
}
