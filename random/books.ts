import type { World } from '@/simulator/world';
import type { Point } from '@/simulator/world/maps';
import type { TaskJob } from '@/simulator/world/tasks';
import { pictureOf } from './canvas';
import { Broken } from './play';

/* What the server holds, what a colleague has made of it, and what the user wants of it. */

// biome-ignore lint/suspicious/noExplicitAny: any field of any record
type Item = Record<string, any>;

/** To the ninth digit: headings and turned boxes are reckoned anew. */
const plain = <T>(value: T): T =>
  JSON.parse(
    JSON.stringify(value, (_, part) =>
      typeof part === 'number' ? Math.round(part * 1e9) / 1e9 + 0 : part,
    ),
  );
/** Corners in order around the thing, whichever came first: an editor may turn them. */
function placesOf(points: Point[]) {
  const places = plain(points).map(({ x, y }) => [x, y] as const);
  const isLess = ([x, y]: readonly number[], [u, v]: readonly number[]) =>
    x! < u! || (x === u && y! < v!);
  const first = places.reduce((best, place, i) => (isLess(place, places[best]!) ? i : best), 0);
  const [least, ...others] = [...places.slice(first), ...places.slice(0, first)];
  const isBack = others.length > 1 && isLess(others.at(-1)!, others[0]!);
  return least ? [least, ...(isBack ? others.reverse() : others)] : [];
}

/**
 * The map of the lobby and the tasks of its robot. Left out: times of change, and what the app or the robot
 * reckons anew (how thick a wall is, how high a point lies).
 */
function read(world: World): Map<string, Item> {
  const books = new Map<string, Item>();
  const add = (name: string, item: object) => books.set(name, plain(item));
  const isHere = ({ mapId }: { mapId: string }) => mapId === '11';
  for (const { changed: _, corners, ...zone } of world.zones.filter(isHere)) {
    add(`zone ${zone.id}`, { ...zone, places: placesOf(corners) });
  }
  for (const { x, y, z: _, ...point } of world.points.filter(isHere)) {
    add(`point ${point.id}`, { ...point, places: [[x, y]] });
  }
  for (const { changed: _, vertices, walls, ...plan } of world.plans.filter(isHere)) {
    add(`plan ${plan.id}`, { ...plan, places: placesOf(vertices) });
    for (const { corners, expansion: _, ...wall } of walls) {
      add(`wall ${wall.id}`, { ...wall, plan: plan.id, places: placesOf(corners) });
    }
  }
  for (const { jobs, ...task } of world.tasks) {
    add(`task ${task.id}`, task);
    jobs.forEach(({ id: _, ...job }, i) => {
      const twins = jobs.slice(0, i).filter(({ planId }) => planId === job.planId);
      add(`job ${task.id} ${job.planId} ${twins.length}`, job);
    });
  }
  add('picture 11', pictureOf(world));
  for (const [name, values] of world.params) add(`setting ${name}`, values);
  return books;
}

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);
/** The same corners, whichever comes first. */
const isNear = (one: unknown, other: unknown) =>
  Array.isArray(one) && Array.isArray(one[0]) && Array.isArray(other)
    ? one.length === other.length &&
      one.every(([x, y]) => other.some(([u, v]) => Math.hypot(x - u, y - v) < 0.002))
    : isSame(one, other);
const isNew = (name: string) => name.startsWith('new ');
const kindOf = (name: string) => name.replace('new ', '').split(' ')[0]!;

export function openBooks(world: World) {
  let base = read(world);
  /** By name: the fields that he has changed, or nothing for what he deletes. */
  const mine = new Map<string, Item | undefined>();
  /** New things that may be stored though he no longer wants them. */
  let dropped = 0;
  const fail = (rule: string, name: string, ...detail: unknown[]) => {
    throw new Broken(rule, `${name} ${detail.map((part) => JSON.stringify(part)).join(', now ')}`);
  };
  const keep = (name: string, item?: Item) => {
    if (item) base.set(name, item);
    else base.delete(name);
  };

  /** What he has, or hasn't, changed of something that was there before. */
  function compare(name: string, item: Item, now: Item | undefined, isSaved: boolean) {
    const own = mine.get(name);
    const kind = kindOf(name);
    // The app removes a new one that was left so, once a list names it.
    if (!now && kind === 'plan' && item.places.length === 0) return;
    if (!now) {
      return fail(
        own ? `1: a changed ${kind} is gone` : `2: a ${kind} that he left alone is gone`,
        name,
      );
    }
    for (const key of Object.keys({ ...item, ...now })) {
      if (own && key in own) {
        const isStored = !isSaved || isNear(own[key], now[key]);
        if (!isStored) fail(`1: a changed ${kind} isn't stored (${key})`, name, own[key], now[key]);
      } else if (!isSame(item[key], now[key])) {
        fail(`2: a ${kind} isn't as it was left (${key})`, name, item[key], now[key]);
      }
    }
  }

  /** Each new thing that he wants is there, and no other. */
  function compareNew(fresh: [string, Item][]) {
    for (const [name, own = {}] of mine) {
      if (!isNew(name)) continue;
      const at = fresh.findIndex(
        ([other, item]) =>
          kindOf(other) === kindOf(name) &&
          Object.keys(own).every((key) => isNear(own[key], item[key])),
      );
      if (at < 0) fail(`1: a new ${kindOf(name)} isn't stored`, name, own);
      fresh.splice(at, 1);
    }
    for (const [name, item] of fresh) {
      const kind = kindOf(name);
      if (base.has(name)) fail(`1: a deleted ${kind} is still there`, name);
      fail(`3: a ${kind} is there that nobody wants`, name, item);
    }
  }

  return {
    mine,
    has: (name: string) => base.has(name),
    /** Of something that he changes, draws or deletes. */
    want(name: string, fields?: Item) {
      if (!fields && isNew(name)) {
        mine.delete(name);
        dropped++;
      } else mine.set(name, fields && plain({ ...mine.get(name), ...fields }));
    },
    /** He has heard that what he wanted gone is still there. */
    forgetDeleted() {
      for (const [name, own] of mine) {
        if (own) continue;
        mine.delete(name);
        keep(name, read(world).get(name));
      }
    },
    /** Somebody else works on the server. */
    change(act: () => void) {
      const before = read(world);
      act();
      const after = read(world);
      for (const name of new Set([...before.keys(), ...after.keys()])) {
        if (!isSame(before.get(name), after.get(name))) keep(name, after.get(name));
      }
    },
    /** `isSaved`: the user takes all that he wants for stored. */
    check(isSaved: boolean) {
      const now = read(world);
      const isDeleted = (name: string) => mine.has(name) && !mine.get(name);
      for (const [name, item] of base) {
        if (!isDeleted(name)) compare(name, item, now.get(name), isSaved);
      }
      // A module begins with the first look at it.
      for (const [name, item] of now) {
        if (kindOf(name) === 'setting' && !base.has(name)) base.set(name, item);
      }
      const fresh = [...now].filter(([name]) => !base.has(name) || (isSaved && isDeleted(name)));
      if (isSaved) {
        compareNew(fresh);
        this.close();
      } else if (fresh.length > [...mine.keys()].filter(isNew).length + dropped) {
        fail(`3: a new ${kindOf(fresh[0]![0])} is there twice`, fresh[0]![0]);
      }
    },
    /** He has saved all, or given up what he didn't save. */
    close() {
      base = read(world);
      mine.clear();
      dropped = 0;
    },
    /** What the robot had left to do of a job: see `meetTrouble`. */
    findStrayRest(jobs: (TaskJob & { remainingRegion?: string })[]) {
      for (const { planId, remainingRegion: rest } of jobs) {
        const name = `job T2 ${planId} 0`;
        if (mine.has(name) && !mine.get(name)) {
          if (rest) return new Broken('2: a new job has what was left of a former one');
        } else if (base.has(name) && rest !== `of ${planId}`) {
          return new Broken('2: a job has lost what the app does not know of it');
        }
      }
    },
  };
}
export type Books = ReturnType<typeof openBooks>;
