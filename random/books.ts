import { pictureOf } from './canvas';
import { Broken, note } from './play';

/* What the server holds, what a colleague has made of it, and what the user wants of it. */

// biome-ignore lint/suspicious/noExplicitAny: the simulators
type Any = any;
type Item = Record<string, Any>;
type Books = Map<string, Item>;

/** To the ninth digit: headings and turned boxes are reckoned anew. */
const plain = (value: Any): Any =>
  typeof value === 'number'
    ? Math.round(value * 1e9) / 1e9 + 0
    : Array.isArray(value)
      ? value.map(plain)
      : value && typeof value === 'object'
        ? Object.fromEntries(Object.entries(value).map(([key, part]) => [key, plain(part)]))
        : value;
/** Corners in order around the thing, whichever came first: an editor may turn them. */
function placesOf(points: Any[]) {
  const places = points.map(({ x, y }) => [plain(x), plain(y)]);
  const least = places.reduce(
    (best, [x, y], i) =>
      x < places[best]![0] || (x === places[best]![0] && y < places[best]![1]) ? i : best,
    0,
  );
  const around = [...places.slice(least), ...places.slice(0, least)];
  const [first, second, last] = [around[0], around[1], around.at(-1)];
  const isBack =
    second && last && (last[0] < second[0] || (last[0] === second[0] && last[1] < second[1]));
  return isBack ? [first, ...around.slice(1).reverse()] : around;
}

/**
 * The map of the lobby and the tasks of its robot. Left out: times of change, what the app reckons anew (how
 * thick a wall is), and what a Part fixes (a point that the robot saves lies on the floor).
 */
function read({ world }: Any): Books {
  const books: Books = new Map();
  const add = (name: string, item: Item) => books.set(name, plain(item));
  const onMap = ({ mapId }: Any) => mapId === '11';
  for (const { changed: _, corners, ...zone } of world.zones.filter(onMap)) {
    add(`zone ${zone.id}`, { ...zone, places: placesOf(corners) });
  }
  for (const { x, y, z: _, ...point } of world.points.filter(onMap)) {
    add(`point ${point.id}`, { ...point, places: [[x, y]] });
  }
  for (const { changed: _, vertices, walls, ...plan } of world.plans.filter(onMap)) {
    add(`plan ${plan.id}`, { ...plan, places: placesOf(vertices) });
    for (const { corners, expansion: _, ...wall } of walls)
      add(`wall ${wall.id}`, { ...wall, plan: plan.id, places: placesOf(corners) });
  }
  for (const { jobs, ...task } of world.tasks) {
    add(`task ${task.id}`, task);
    jobs.forEach(({ id: _, ...job }: Any, i: number) => {
      const twins = jobs.slice(0, i).filter(({ planId }: Any) => planId === job.planId);
      add(`job ${task.id} ${job.planId} ${twins.length}`, job);
    });
  }
  add('picture 11', pictureOf(world.maps.find(({ id }: Any) => id === '11')));
  for (const [name, values] of world.params) add(`setting ${name}`, values);
  return books;
}

/** The same corners, whichever comes first. */
const isNear = (a: Any, b: Any) =>
  Array.isArray(a?.[0]) && Array.isArray(b)
    ? a.length === b.length &&
      a.every(([x, y]: number[]) => b.some(([u, v]) => Math.hypot(x! - u, y! - v) < 0.002))
    : JSON.stringify(a) === JSON.stringify(b);
const isSame = (a: Any, b: Any) => JSON.stringify(a) === JSON.stringify(b);
const kindOf = (name: string) => name.replace(/^new /, '').split(' ')[0]!;
const isNew = (name: string) => name.startsWith('new ');

export function openBooks(sim: Any) {
  let base = read(sim);
  /** By name: the fields that he has changed, or nothing for what he deletes. */
  const mine = new Map<string, Item | undefined>();
  /** New things that may be stored though he no longer wants them. */
  let dropped = 0;
  const fail = (rule: string, what: string, name: string, detail = '') => {
    throw new Broken(rule, what, `${name} ${detail}`);
  };

  return {
    mine,
    has: (name: string) => base.has(name),
    of: (kind: string) => [...base.keys()].filter((name) => kindOf(name) === kind),
    /** Of something that he changes, draws or deletes. */
    want(name: string, fields?: Item) {
      if (!fields && isNew(name)) {
        mine.delete(name);
        dropped++;
      } else mine.set(name, fields && plain({ ...mine.get(name), ...fields }));
    },
    /** He hears no more of it. */
    forget(name: string) {
      mine.delete(name);
      const now = read(sim).get(name);
      if (now) base.set(name, now);
      else base.delete(name);
    },
    /** Somebody else works on the server. */
    change(act: () => void) {
      const before = read(sim);
      act();
      const after = read(sim);
      for (const name of new Set([...before.keys(), ...after.keys()])) {
        const item = after.get(name);
        if (isSame(before.get(name), item)) continue;
        if (item) base.set(name, item);
        else base.delete(name);
      }
    },
    /** `isSaved`: the user takes all that he wants for stored. */
    check(isSaved: boolean) {
      const now = read(sim);
      /** Deleted, but a new one may have taken its name. */
      const still = new Set<string>();
      for (const [name, item] of base) {
        const kind = kindOf(name);
        const there = now.get(name);
        const own = mine.get(name);
        if (mine.has(name) && !own) {
          if (there) still.add(name);
          continue;
        }
        if (!there) {
          if (own) fail('1', `a changed ${kind} is gone`, name);
          fail('2', `a ${kind} that he left alone is gone`, name);
        }
        for (const key of Object.keys({ ...item, ...there })) {
          if (own && key in own) {
            if (isSaved && !isNear(own[key], there![key])) {
              fail(
                '1',
                `a changed ${kind} isn't stored (${key})`,
                name,
                `${JSON.stringify(own[key])}, there ${JSON.stringify(there![key])}`,
              );
            }
          } else if (!isSame(item[key], there![key])) {
            fail(
              '2',
              `a ${kind} isn't as it was left (${key})`,
              name,
              `${JSON.stringify(item[key])}, now ${JSON.stringify(there![key])}`,
            );
          }
        }
      }
      // A module begins with the first look at it.
      for (const [name, item] of now)
        if (name.startsWith('setting') && !base.has(name)) base.set(name, item);
      const fresh = [...now].filter(([name]) => !base.has(name) || (isSaved && still.has(name)));
      const drawn = [...mine].filter(([name]) => isNew(name));
      if (isSaved) {
        for (const [name, own] of drawn) {
          const at = fresh.findIndex(
            ([other, item]) =>
              kindOf(other) === kindOf(name) &&
              Object.keys(own!).every((key) => isNear(own![key], item[key])),
          );
          if (at < 0) fail('1', `a new ${kindOf(name)} isn't stored`, name, JSON.stringify(own));
          fresh.splice(at, 1);
        }
        for (const [name, item] of fresh) {
          const kind = kindOf(name);
          if (still.has(name)) fail('1', `a deleted ${kind} is still there`, name);
          fail('3', `a ${kind} is there that nobody wants`, name, JSON.stringify(item));
        }
        base = now;
        mine.clear();
        dropped = 0;
      } else if (fresh.length > drawn.length + dropped) {
        fail('3', `a new ${kindOf(fresh[0]![0])} is there twice`, fresh[0]![0]);
      }
    },
    /** He has left, and all that he didn't save is given up. */
    close() {
      base = read(sim);
      mine.clear();
      dropped = 0;
    },
    tell: () => note(`      wants ${JSON.stringify([...mine])}`),
  };
}
export type OpenBooks = ReturnType<typeof openBooks>;
