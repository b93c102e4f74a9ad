/*
 * Holds maps that the robots don't have yet and moves them over on request. A map is in one of two
 * lists, the offered ones or the world's own, and an import takes it from the first to the second.
 * Its plans may already be in the world before that, so an import without them has to delete them.
 */
import type { FloorMap } from './maps';
import type { Part, World } from './part';

interface Imports {
  /** Maps that other robots have recorded: the fleet server offers them for import. */
  offeredMaps: FloorMap[];
}

declare module './part' {
  interface World extends Imports {}
}

/**
 * The maps are written inside `begin`, so each world gets fresh objects and a change to a map
 * doesn't reach the next world.
 */
export const imports: Part<Imports> = {
  begin: () => ({
    offeredMaps: [
      {
        id: '14',
        name: 'Sports hall',
        floor: '1',
        origin: { x: -11, y: -9 },
        size: { width: 32, height: 20 },
        open: [
          [-9, -7, 20, 16],
          [11.5, -7, 7.5, 7],
          [11.5, 0.5, 7.5, 8.5],
          [11, -4, 0.5, 1.6],
          [11, 3, 0.5, 1.6],
        ],
        pillars: [],
        round: [
          { x: -8, y: -6 },
          { x: 10, y: -6 },
          { x: 10, y: 8 },
          { x: -8, y: 8 },
        ],
        identifyTriangle: true,
        type: 1,
        changed: Date.parse('2026-01-12T07:45'),
        corrections: 0,
      },
      {
        id: '15',
        name: 'Conference centre, north wing with the foyer',
        floor: '-2',
        origin: { x: 0, y: 0 },
        size: { width: 24, height: 26 },
        open: [
          [2, 2, 20, 5],
          [2, 7.5, 9, 16],
          [11.5, 7.5, 10.5, 16],
          [5, 7, 1.8, 0.5],
          [16, 7, 1.8, 0.5],
        ],
        pillars: [
          [6, 12, 0.7, 0.7],
          [6, 18, 0.7, 0.7],
        ],
        round: [
          { x: 3, y: 3 },
          { x: 21, y: 3 },
          { x: 21, y: 6 },
          { x: 3, y: 6 },
        ],
        identifyTriangle: false,
        type: 0,
        changed: Date.parse('2026-05-02T13:20'),
        corrections: 0,
      },
    ],
  }),
};

/** Those that the robots have, then the others. */
export const allMaps = ({ maps, offeredMaps }: World) => [...maps, ...offeredMaps];

/** Gives the robots an offered map, with or without its plans; gives whether there is one. */
export function importMap(world: World, mapId: unknown, withPlans: boolean) {
  // The id may come as a number or a string: 14 and "14" both find the sports hall.
  const map = world.offeredMaps.find(({ id }) => id === String(mapId));
  // A second import of the same map ends here too, since it is no longer on offer.
  if (!map) return false;
  world.offeredMaps = world.offeredMaps.filter((other) => other !== map);
  // The same object moves over, not a copy, so it keeps its id and plans that refer to it still
  // match.
  world.maps.push(map);
  if (!withPlans) world.plans = world.plans.filter((plan) => plan.mapId !== map.id);
  return true;
}
