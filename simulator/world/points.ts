import { PointType } from '@/config/point-types';
import type { Part } from './part';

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

interface Points {
  points: MapPoint[];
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
  }),
};
