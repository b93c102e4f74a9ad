import type { Part } from './part';

interface Relocalisation {
  /** Robots that look for their place on their map, by id: for how many seconds. */
  locating: Map<string, number>;
}

declare module './part' {
  interface World extends Relocalisation {}
}

/** Seconds. The result is told for one more. */
export const LOCATING_TIME = 3;

export const relocalisation: Part<Relocalisation> = {
  begin: () => ({ locating: new Map() }),
  pass({ locating, robots }, seconds) {
    for (const [id, passed] of locating) {
      const robot = robots.find((other) => other.id === id);
      if (robot && passed + seconds >= LOCATING_TIME) robot.isLost = false;
      if (passed + seconds >= LOCATING_TIME + 1) locating.delete(id);
      else locating.set(id, passed + seconds);
    }
  },
};
