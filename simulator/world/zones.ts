import type { Point, Rectangle } from './maps';
import type { Part } from './part';

/** Where robots behave in another way. */
export interface Zone {
  id: string;
  mapId: string;
  name: string;
  /** 1 forbidden, 2 slope, 3 passable, 5 automatic gate, 6 carpet, 7 drop. */
  type: number;
  /** 1 polygon, 2 rectangle, 3 ellipse, 4 line; of a box, `corners` holds the four. */
  outline: number;
  /** Metres, in order around the zone. */
  corners: Point[];
  baseHeight: number;
  height: number;
  color: string;
  /** The device that opens a gate. */
  device: string | null;
  /** Milliseconds. */
  changed: number;
}

interface Gate {
  id: string;
  name: string;
}

interface Zones {
  zones: Zone[];
  /** Devices that open the building's automatic gates. */
  gates: Gate[];
}

declare module './part' {
  interface World extends Zones {}
}

const COLORS: Record<number, string> = {
  1: '#FF9191',
  2: '#4B7078',
  3: '#ffffff',
  5: '#D4B8AD',
  7: '#F6E7BC',
};

/** What the fleet server keeps of a zone beyond the fields that are saved there. */
export const zoneDefaults = (type: number) => ({
  baseHeight: 0.1,
  height: 0.3,
  color: COLORS[type] ?? '',
  device: null,
});

/** As both the fleet server and the robot send it. */
export const gateRecord = ({ id, name }: Gate) => ({ dataId: id, entranceName: name });

const POLYGON = 1;
const RECTANGLE = 2;
const LINE = 4;

const zone = (
  id: string,
  mapId: string,
  name: string,
  type: number,
  outline: number,
  corners: [x: number, y: number][],
): Zone => ({
  ...zoneDefaults(type),
  id,
  mapId,
  name,
  type,
  outline,
  corners: corners.map(([x, y]) => ({ x, y })),
  changed: Date.parse('2026-04-28T18:50:18'),
});

const box = ([x, y, width, height]: Rectangle): [number, number][] => [
  [x, y + height],
  [x + width, y + height],
  [x + width, y],
  [x, y],
];

export const zones: Part<Zones> = {
  begin: () => ({
    zones: [
      zone('701', '11', 'Reception desk', 1, POLYGON, [
        [9.5, 5],
        [13.5, 5],
        [13.5, 7.5],
        [11, 7.5],
        [9.5, 6.5],
      ]),
      zone('702', '11', 'Ramp', 2, RECTANGLE, box([-6.9, 4.2, 1.4, 3])),
      zone('703', '11', 'Glass front', 1, LINE, [
        [-9.5, -5.7],
        [14.5, -5.7],
      ]),
      { ...zone('704', '11', 'Main door', 5, RECTANGLE, box([2, 2.9, 1.6, 0.7])), device: 'G1' },
      zone('705', '12', 'Server room', 1, RECTANGLE, box([21, 5.5, 5, 3])),
      zone('706', '13', 'Stairs', 7, POLYGON, [
        [15, 8],
        [18.5, 8],
        [18.5, 11],
      ]),
    ],
    gates: [
      { id: 'G1', name: 'Main door' },
      { id: 'G2', name: 'Delivery entrance in the yard' },
      { id: 'G3', name: 'Garage' },
    ],
  }),
};
