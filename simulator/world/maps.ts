import type { Part, World } from './part';

/** Metres on the map, y upwards. */
export interface Point {
  x: number;
  y: number;
}

export type Rectangle = [left: number, bottom: number, width: number, height: number];

export interface FloorMap {
  id: string;
  name: string;
  floor: string;
  /** Where the lower left corner of the image lies. */
  origin: Point;
  /** Of the image, in metres. */
  size: { width: number; height: number };
  /** Floor that a robot can drive on: rooms, corridors and doors. */
  open: Rectangle[];
  pillars: Rectangle[];
  /** The way round that robots take on this map. It begins and ends at the charging point. */
  round: Point[];
  /** Recorded with the triangle of a charging station: it has a charging point, else a start point. */
  identifyTriangle: boolean;
  /** The robot's own number for the kind of map, which a save must hand back. */
  type: number;
  /** Milliseconds. */
  changed: number;
  /** How often its image has been corrected. */
  corrections: number;
  /** A PNG that somebody has drawn on. */
  drawn?: Buffer;
  /** The robot has not kept its first picture. */
  hasNoOrigin?: boolean;
}

interface Maps {
  maps: FloorMap[];
}

declare module './part' {
  interface World extends Maps {}
}

const floorMaps = (): FloorMap[] => [
  {
    id: '11',
    name: 'Lobby',
    floor: '1',
    origin: { x: -12.4, y: -8.15 },
    size: { width: 30, height: 22 },
    open: [
      [-10, -6, 25, 9],
      [-10, 3.5, 8, 8],
      [-1.5, 3.5, 9, 6],
      [8, 3.5, 7, 8],
      [-7, 3, 1.6, 0.5],
      [2, 3, 1.6, 0.5],
      [11, 3, 1.6, 0.5],
    ],
    pillars: [
      [-4, -2, 0.6, 0.6],
      [2, -2, 0.6, 0.6],
      [8, -2, 0.6, 0.6],
    ],
    round: [
      { x: -8, y: -4.5 },
      { x: 13, y: -4.5 },
      { x: 13, y: 1 },
      { x: 11.8, y: 1.5 },
      { x: 11.8, y: 9 },
      { x: 11.8, y: 1.5 },
      { x: -6.2, y: 1.5 },
      { x: -6.2, y: 9 },
      { x: -6.2, y: 1.5 },
      { x: -8, y: 1 },
    ],
    identifyTriangle: true,
    type: 1,
    changed: Date.parse('2026-02-03T09:30'),
    corrections: 0,
  },
  {
    id: '12',
    name: 'Offices',
    floor: '2',
    origin: { x: 3.2, y: -5.6 },
    size: { width: 26, height: 16 },
    open: [
      [5, 1, 22, 2.4],
      [5, -4, 6.5, 4.5],
      [12, -4, 7, 4.5],
      [19.5, -4, 7.5, 4.5],
      [5, 3.9, 10, 5],
      [15.5, 3.9, 11.5, 5],
      [7.5, 0.5, 1.4, 0.5],
      [15, 0.5, 1.4, 0.5],
      [22.5, 0.5, 1.4, 0.5],
      [9, 3.4, 1.4, 0.5],
      [20.5, 3.4, 1.4, 0.5],
    ],
    pillars: [],
    round: [
      { x: 6, y: 2.2 },
      { x: 21.2, y: 2.2 },
      { x: 21.2, y: 7.5 },
      { x: 21.2, y: 2.2 },
      { x: 15.7, y: 2.2 },
      { x: 15.7, y: -3 },
      { x: 15.7, y: 2.2 },
    ],
    identifyTriangle: false,
    type: 0,
    changed: Date.parse('2026-03-17T16:05'),
    corrections: 0,
  },
  {
    id: '13',
    name: 'Car park',
    floor: '-1',
    origin: { x: -20.5, y: -14.25 },
    size: { width: 41, height: 27 },
    open: [[-19, -12.5, 38, 24]],
    pillars: [-12, -4, 4, 12].flatMap((x) =>
      [-6, 5].map((y): Rectangle => [x - 0.4, y - 0.4, 0.8, 0.8]),
    ),
    round: [
      { x: -16, y: -9 },
      { x: 16, y: -9 },
      { x: 16, y: 0 },
      { x: -16, y: 0 },
      { x: -16, y: 9 },
      { x: 17.5, y: 9 },
      { x: 17.5, y: -10.5 },
      { x: -16, y: -10.5 },
    ],
    identifyTriangle: true,
    type: 0,
    changed: Date.parse('2026-04-28T18:50'),
    corrections: 0,
    hasNoOrigin: true,
  },
];

export const maps: Part<Maps> = { begin: () => ({ maps: floorMaps() }) };

export const findMap = ({ maps }: World, mapId: unknown) =>
  maps.find(({ id }) => id === String(mapId));

/** With all that lies on them. */
export function removeMaps(world: World, mapIds: string[]) {
  const others = <T>(items: T[], mapOf: (item: T) => string) =>
    items.filter((item) => !mapIds.includes(mapOf(item)));
  world.maps = others(world.maps, ({ id }) => id);
  world.zones = others(world.zones, ({ mapId }) => mapId);
  world.points = others(world.points, ({ mapId }) => mapId);
  world.plans = others(world.plans, ({ mapId }) => mapId);
  for (const robot of world.robots) {
    if (mapIds.includes(robot.returnMapId)) robot.returnMapId = '';
  }
}

const legsOf = (round: Point[]) =>
  round.map((from, i) => {
    const to = round[(i + 1) % round.length]!;
    return { from, to, length: Math.hypot(to.x - from.x, to.y - from.y) };
  });

/** In metres. */
export const lengthOf = (round: Point[]) =>
  legsOf(round).reduce((sum, { length }) => sum + length, 0);

/** Where a robot is after so many metres of a way round, and which way it looks. */
export function along(round: Point[], metres: number) {
  let left = metres % lengthOf(round);
  const leg = legsOf(round).find(({ length }) => {
    if (left <= length) return true;
    left -= length;
    return false;
  })!;
  const part = left / leg.length;
  return {
    x: leg.from.x + (leg.to.x - leg.from.x) * part,
    y: leg.from.y + (leg.to.y - leg.from.y) * part,
    /** Radians, anticlockwise from the x axis. */
    heading: Math.atan2(leg.to.y - leg.from.y, leg.to.x - leg.from.x),
  };
}
