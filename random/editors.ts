import { fireEvent, screen } from '@testing-library/react-native';
import { paramsOf } from '@/simulator/world/params';
import { areaPlan } from '@/simulator/world/plans';
import type { OpenBooks } from './books';
import { paper } from './canvas';
import { canEdit, type MapHand, PLAN, POINTS, ZONES } from './hand';
import { type Mode, note, wait } from './play';
import { look } from './see';

/* The editors as a user finds them, what he does there, and what a colleague does to the same list meanwhile. */

// biome-ignore lint/suspicious/noExplicitAny: the simulators
type Any = any;

/** Presses what is there, or comes within the time. */
export async function tap(name: string | RegExp, ms = 3000) {
  for (let past = 0; past <= ms; past += 100) {
    const button = look().buttons.find(
      ({ label, disabled }) =>
        !disabled && (typeof name === 'string' ? label === name : name.test(label)),
    );
    if (button) {
      fireEvent.press(button.node);
      await wait(100);
      return true;
    }
    await wait(100);
  }
  note(
    `      no "${name}" among ${look()
      .buttons.map(({ label }) => label)
      .join(', ')}`,
  );
  return false;
}

export interface Play {
  sim: Any;
  mode: Mode;
  books: OpenBooks;
}
export interface Editor {
  /** The page before it; none where this mode has no such editor. */
  at: Partial<Record<Mode, string>>;
  /** From there into it: buttons, and what he enters. */
  by: (string | RegExp | ((books: OpenBooks) => unknown))[];
  /** Of a map. At the robot each of its things is saved by itself. */
  hand?: MapHand;
  saveButton: string;
  /** It stays open after a save. */
  stays?: boolean;
  changes: string[];
  /** What he sees as he saves, where that is more than what he has changed. */
  sees?(books: OpenBooks): void;
  /** Changes one thing: it then has to be put down, or is deleted. */
  change(play: Play, what: string, nth: number): Promise<'in hand' | 'deleted' | undefined>;
  /** A colleague's work, on what the user hasn't touched. */
  work(world: Any, books: OpenBooks, what: Work, nth: number): void;
}
export type Work = 'moves' | 'adds' | 'deletes';

const at = <T>(list: T[], nth: number) => list[nth % list.length];
const isHere = ({ mapId }: Any) => mapId === '11';
/** These are the user's: at the robot, who changes their gate or lift saves their place, too. */
const OWN = ['704', '811'];
const free = (books: OpenBooks, kind: string, list: Any[]) =>
  list.filter(
    ({ id }) => !OWN.includes(id) && books.has(`${kind} ${id}`) && !books.mine.has(`${kind} ${id}`),
  );
const shift = (points: Any[]) =>
  points.map((point) => ({ ...point, x: point.x + 0.3712345678, y: point.y - 0.1 }));
const box = (nth: number) =>
  [
    [-8, -3],
    [-7, -3],
    [-7, -2],
    [-8, -2],
  ].map(([x, y]) => ({ x: x! + nth + 0.123456789012, y: y! }));
let lastId = 1000;
const newId = () => `${++lastId}`;

/** Nothing is drawn twice at one place: there the app takes a second one for the first. */
let drawn = 0;

/** Charging and start points are not his to move. */
const isFixed = ({ type }: { type?: number }) => type === 16 || type === 1024;

/** What one can do to the things on a map. */
function onMap(
  kind: string,
  hand: MapHand,
  draw: (nth: number) => Promise<unknown>,
): Pick<Editor, 'hand' | 'saveButton' | 'changes' | 'change'> {
  return {
    hand,
    saveButton: 'Save',
    changes: ['move', 'move', 'corner', 'draw', 'delete', 'look', 'give up'],
    async change({ books }, what, nth) {
      const nameOf = (id: string) =>
        [`plan ${id}`, `${kind} ${id}`].find(books.has) ??
        [`new ${kind} ${id}`].find((name) => books.mine.has(name));
      const want = (name: string, id: string) => {
        const now = hand.shown().find((one) => one.id === id);
        if (now) books.want(name, { places: now.places });
        note(`      ${what} ${name}`);
      };
      if (what === 'draw') {
        const before = hand.shown().map(({ id }) => id);
        await draw(nth);
        const id = hand.inHand();
        if (!id || before.includes(id)) return;
        want(`new ${kind} ${id}`, id);
        return 'in hand';
      }
      const one = at(
        hand
          .shown()
          .map((each) => ({ ...each, name: nameOf(each.id)! }))
          .filter(
            ({ name, places, type }) =>
              name &&
              places.length > 0 &&
              !isFixed({ type }) &&
              (what !== 'delete' || !name.startsWith('plan')),
          ),
        nth,
      );
      if (!one || !canEdit()) return;
      if (what === 'delete') {
        await hand.remove(one.id);
        if (hand === ZONES) await tap('Delete');
        if (!(await tap('Confirm'))) return;
        note(`      delete ${one.name}`);
        books.want(one.name);
        return 'deleted';
      }
      await hand.take(one.id);
      await wait(200);
      if (what === 'corner' && (await tap('Add point', 0))) want(one.name, one.id);
      else if (what === 'move') {
        await hand.shift(5 + (nth % 4) * 5);
        want(one.name, one.id);
      } else if (what === 'give up' && look().buttons.some(({ label }) => label === 'Cancel')) {
        await hand.shift(15);
        await tap('Cancel');
        await tap('Confirm');
        note(`      gives up a change of ${one.name}`);
        return;
      } else note(`      look at ${one.name}`);
      return 'in hand';
    },
  };
}

const textIn = (label: string) => screen.queryAllByLabelText(label).at(-1)?.props.value;
const TASKS = { fleet: '/task-manage', robot: '/pages-locale/task-manage' };
const eveningRound = (world: Any) => world.tasks.find(({ id }: Any) => id === 'T2');
/** Of the jobs, the third one and all after it are his. */
function workOnTask(world: Any, what: Work, nth: number) {
  const task = eveningRound(world);
  const own = task.jobs.slice(2);
  if (what === 'adds')
    task.jobs.push({
      ...task.jobs[0],
      id: newId(),
      planId: own.some(({ planId }: Any) => planId === '510') ? '511' : '510',
    });
  else if (what === 'deletes') task.jobs = task.jobs.filter((job: Any) => job !== own[0]);
  else if (nth % 2 || !own.length) task.start = `1${nth % 9}:10:00`;
  else own[0].repetition += 1;
}

/** The sliders of a form. */
const sliders = () => screen.queryAllByRole('adjustable');
async function slide(nth: number) {
  const slider = at(sliders(), nth);
  if (!slider) return;
  fireEvent(slider, 'accessibilityAction', { nativeEvent: { actionName: 'increment' } });
  await wait(100);
  const i = nth % sliders().length;
  return {
    i,
    value: Number(
      sliders()[i]!.props.accessibilityValue?.now ?? sliders()[i]!.props['aria-valuenow'],
    ),
  };
}
const BATTERY = ['lowBatteryThreshold', 'highBatteryThreshold'];

const ZONE = onMap('zone', ZONES, async (nth) => {
  await tap('Forbid');
  await tap('Line');
  const [x, y] = [(nth % 5) * 10, -20 - ++drawn];
  await ZONES.corner(x, y);
  await ZONES.corner(x + 20, y);
});
const POINT = onMap('point', POINTS, async (nth) => {
  // A map has only one.
  if (nth > 6 && !POINTS.shown().some(({ type }) => type === 128)) await tap('Water point');
  else if (await tap('Lift Entryway')) await tap('Lift A');
  await POINTS.shift((nth % 5) * 10 + ++drawn);
});

export const EDITORS = {
  zones: {
    at: { fleet: '/map-page', robot: '/pages-locale/map-page?mapId=11' },
    by: ['Advanced mapping'],
    ...ZONE,
    changes: [...ZONE.changes, 'gate'],
    async change(play, what, nth) {
      if (what !== 'gate') return ZONE.change(play, what, nth);
      if (
        !play.books.has('zone 704') ||
        !ZONES.shown().some(({ id }) => id === '704') ||
        !canEdit()
      )
        return;
      await ZONES.take('704');
      const [device, gate] = at(
        [
          ['G1', 'Main door'],
          ['G3', 'Garage'],
        ] as const,
        nth,
      )!;
      if (await tap(gate, 500)) play.books.want('zone 704', { device });
      return 'in hand';
    },
    work(world, books, what, nth) {
      const one = at(free(books, 'zone', world.zones.filter(isHere)), nth);
      if (what === 'adds')
        world.zones.push({ ...world.zones[0], id: newId(), mapId: '11', corners: box(nth) });
      else if (what === 'deletes') world.zones = world.zones.filter((zone: Any) => zone !== one);
      else if (one) one.corners = shift(one.corners);
    },
  },
  points: {
    at: { fleet: '/map-page', robot: '/pages-locale/map-page?mapId=11' },
    by: ['Point Position'],
    ...POINT,
    changes: [...POINT.changes, 'lift'],
    async change(play, what, nth) {
      if (what !== 'lift') return POINT.change(play, what, nth);
      if (
        !play.books.has('point 811') ||
        !POINTS.shown().some(({ id }) => id === '811') ||
        !canEdit()
      )
        return;
      await POINTS.take('811');
      const [lift, name] = at(
        [
          ['E1', 'Lift A'],
          ['E2', 'Lift B'],
        ] as const,
        nth,
      )!;
      if (await tap(name, 1000)) play.books.want('point 811', { elevatorIds: [lift] });
      return 'in hand';
    },
    work(world, books, what, nth) {
      const lifts = world.points.filter(
        ({ mapId, type }: Any) => mapId === '11' && [256, 512].includes(type),
      );
      const one = at(free(books, 'point', lifts), nth);
      if (what === 'adds')
        world.points.push({
          ...world.points[3],
          id: newId(),
          mapId: '11',
          type: 512,
          ...box(nth)[0],
          elevatorIds: ['E2'],
        });
      else if (what === 'deletes')
        world.points = world.points.filter((point: Any) => point !== one);
      else if (one) Object.assign(one, shift([one])[0]);
    },
  },
  plan: {
    at: {
      fleet: '/map-page/planning-page?mapId=11',
      robot: '/pages-locale/planning-page?mapId=11',
    },
    by: ['Edit Entrance hall'],
    ...onMap('wall', PLAN, async (nth) => {
      await tap('Virtual wall');
      await PLAN.shift((nth % 5) * 10 + ++drawn);
    }),
    work(world, books, what, nth) {
      const plan = world.plans.find(({ id }: Any) => id === '501');
      const one = at(free(books, 'wall', plan.walls), nth);
      if (what === 'adds')
        plan.walls.push({ id: newId(), name: 'His', expansion: 0.5, corners: box(nth) });
      else if (what === 'deletes') plan.walls = plan.walls.filter((wall: Any) => wall !== one);
      else if (nth % 2 && free(books, 'plan', [plan]).length) plan.vertices = shift(plan.vertices);
      else if (one) one.corners = shift(one.corners);
    },
  },
  times: {
    at: TASKS,
    by: [/^Evening round/, 'Schedule settings'],
    saveButton: 'Save',
    changes: ['name', 'count'],
    async change({ books }, what, nth) {
      const [label, text] =
        what === 'name' ? ['Task name', `Evening round ${nth}`] : ['Execution count', `${nth + 2}`];
      const field = screen.queryAllByLabelText(label).at(-1);
      if (!field) return;
      fireEvent.changeText(field, text);
      books.want('task T2', what === 'name' ? { name: text } : { repetition: nth + 2 });
      return undefined;
    },
    work: (world, _, what, nth) => workOnTask(world, what, nth),
  },
  queue: {
    at: TASKS,
    by: [/^Evening round/, 'Edit queue'],
    saveButton: 'Done',
    changes: ['more', 'more', 'add', 'delete', 'gear'],
    async change({ books }, what) {
      if (what === 'add') {
        await tap('Add plan');
        // One that he has taken out comes back as a new one.
        const [planId, name] = books.mine.has('job T2 502 0')
          ? ['502', 'Along the windows']
          : ['508', 'Yard'];
        if (await tap(`Add ${name}`)) books.want(`new job ${++drawn}`, { planId, repetition: 1 });
        return;
      }
      await tap(/^Queue order/);
      if (what === 'delete') {
        if (!(await tap('Delete Along the windows')) || !(await tap('Confirm'))) return;
        const added = [...books.mine].find(([, own]) => own?.planId === '502');
        books.want(added?.[0] ?? 'job T2 502 0');
      } else if (what === 'gear') {
        if (!(await tap('Plan parameters Entrance hall')) || !(await tap('Power'))) return;
        if (await tap('Confirm')) books.want('job T2 501 0', { gear: { mode: 3, level: 2 } });
      } else if (await tap('More Entrance hall')) {
        books.want('job T2 501 0', {
          repetition: Number(textIn('Execution count Entrance hall')),
        });
      }
      return undefined;
    },
    work: (world, _, what, nth) => workOnTask(world, what, nth),
  },
  'new task': {
    at: TASKS,
    by: ['Create task', 'Next'],
    saveButton: 'Done',
    changes: ['add'],
    async change({ books }, _, nth) {
      const [planId, name] = at(
        [
          ['501', 'Entrance hall'],
          ['502', 'Along the windows'],
          ['508', 'Yard'],
          ['509', 'Roof'],
        ] as const,
        nth,
      )!;
      if (books.mine.has(`new job ${planId}`) || !(await tap(`Add ${name}`, 0))) return;
      books.want('new task', { robotId: '101', isOn: false });
      books.want(`new job ${planId}`, { planId, repetition: 1 });
      return undefined;
    },
    work: (world, _, what, nth) => workOnTask(world, what, nth),
  },
  'new plan': {
    at: {
      fleet: '/map-page/planning-page?mapId=11',
      robot: '/pages-locale/planning-page?mapId=11',
    },
    by: [
      'Create cleaning area',
      (books) => {
        const name = `Hall ${++drawn}`;
        fireEvent.changeText(screen.getByLabelText('Cleaning area name'), name);
        books.want('new plan', { name });
      },
      'Next',
    ],
    hand: PLAN,
    saveButton: 'Save',
    changes: ['draw'],
    async change({ books }) {
      const isDrawn =
        !books.mine.has('new plan') || PLAN.shown().some(({ places }) => places.length > 0);
      if (isDrawn || !(await tap('Area Draw'))) return;
      for (const [x, y] of [
        [10, -20],
        [40, -20],
        [40, -50 - drawn],
      ] as const)
        await PLAN.corner(x, y);
      books.want('new plan', { places: PLAN.shown()[0]!.places });
      return 'in hand';
    },
    work: (world, books, what, nth) => EDITORS.plan.work(world, books, what, nth),
  },
  battery: {
    at: { fleet: '/highSetting' },
    by: ['Battery'],
    saveButton: 'Save',
    changes: ['slide'],
    async change({ books }, _, nth) {
      const moved = await slide(nth);
      if (moved) books.want('setting 101 100', { [BATTERY[moved.i]!]: moved.value / 100 });
      return undefined;
    },
    // By Part 15.104 the page's own three values are saved whole.
    work(world, _, what, nth) {
      Object.assign(
        world.params.get('101 100'),
        what === 'moves' ? { exceptionWaitSeconds: nth * 60 } : { needAttachSide: what === 'adds' },
      );
    },
  },
  sketchpad: {
    at: { robot: '/pages-locale/map-page?mapId=11' },
    by: ['Sketchpad'],
    saveButton: 'Save',
    stays: true,
    changes: ['draw'],
    sees: (books) => books.want('picture 11', { strokes: paper.strokes() }),
    async change(_, __, nth) {
      paper.draw(nth);
      await wait(100);
      return undefined;
    },
    /** He corrects the map over the fleet server, which gives it a new picture. */
    work(world) {
      const map = world.maps.find(({ id }: Any) => id === '11');
      Object.assign(map, {
        drawn: undefined,
        corrections: map.corrections + 1,
        changed: map.changed + 60_000,
      });
    },
  },
} satisfies Record<string, Editor>;
export type EditorName = keyof typeof EDITORS;

/** More than the scene has, with digits that no reckoning brings back. */
export function furnish({ world }: Any) {
  drawn = 0;
  lastId = 1000;
  paper.map = () => world.maps.find(({ id }: Any) => id === '11');
  const [hall] = world.plans;
  const turned = [
    [0.123456789012, 0.234567890123],
    [1.123456789012, 1.234567890123],
    [0.523456789012, 1.834567890123],
    [-0.476543210988, 0.834567890123],
  ].map(([x, y]) => ({ x, y }));
  hall.walls.push({ ...hall.walls[0], id: '5012', name: 'Turned', corners: turned });
  world.zones.push({ ...world.zones[0], id: '711', name: 'Turned', outline: 2, corners: turned });
  world.points.push({ ...world.points[3], id: '811', x: 1.123456789012, y: 2.1, heading: 0.7 });
  for (const [i, name] of ['Yard', 'Roof', 'Cellar', 'Stairs'].entries()) {
    world.plans.push(areaPlan(`${508 + i}`, '11', name, [i, 1, 1, 1]));
  }
  const { jobs } = Object.assign(eveningRound(world), { isOn: true });
  jobs.push({ ...jobs[0], id: 'T2-3', planId: '509' });
  paramsOf(world, world.robots[0], 100);
}
