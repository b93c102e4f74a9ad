import { findMap } from './maps';
import type { Part, World } from './part';

/** A robot cleans up the image of a map; the user then keeps or rejects the result. */
export interface Correction {
  robotId: string;
  mapId: string;
  percent: number;
}

interface Corrections {
  corrections: Correction[];
}

declare module './part' {
  interface World extends Corrections {}
}

const SECONDS = 8;

export const corrections: Part<Corrections> = {
  begin: () => ({ corrections: [] }),
  pass({ corrections }, seconds) {
    for (const each of corrections) {
      each.percent = Math.min(100, each.percent + (100 * seconds) / SECONDS);
    }
  },
};

export const correctionOf = ({ corrections }: World, robotId: string) =>
  corrections.find((each) => each.robotId === robotId);

/** As the servers report it: 0 none, 3 running, 4 completed. */
export const correctionStatus = (correction?: Correction) =>
  correction ? (correction.percent < 100 ? 3 : 4) : 0;

/** `action`: 0 starts, 1 keeps the result, 2 cancels or rejects. Gives why not, or nothing. */
export function correctMap(world: World, robotId: string, mapId: string, action: unknown) {
  const map = findMap(world, mapId);
  const running = correctionOf(world, robotId);
  if (!map) return 'No such map';
  if (action === 0) {
    if (running) return 'A map is being corrected already';
    world.corrections.push({ robotId, mapId: map.id, percent: 0 });
    return;
  }
  if (running?.mapId !== map.id) return 'This map is not being corrected';
  if (action === 1) {
    if (running.percent < 100) return 'There is no result yet';
    map.corrections += 1;
    map.drawn = undefined;
    map.changed = Date.now();
  }
  world.corrections = world.corrections.filter((each) => each !== running);
}
