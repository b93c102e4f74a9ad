/*
 * Describes, editor by editor, how a simulated user reaches a page, what he changes there, and
 * what a colleague changes in the same data. `change` works the rendered page or the scene and
 * enters the expected result in the books, while `work` writes straight into the simulated world.
 * Both get a number `nth`, which picks the target or the value, so equal numbers on equal data
 * lead to equal edits. `furnish` has to run first: it sets the shared counter `made` back to 0 and
 * adds records that the entries name, such as point 811 and plan 508.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { fireEvent, screen } from '@testing-library/react-native';
import { PointType } from '@/config/point-types';
import type { World } from '@/simulator/world';
import type { Point } from '@/simulator/world/maps';
import { paramsOf } from '@/simulator/world/params';
import { areaPlan } from '@/simulator/world/plans';
import { sceneManager } from '@/src/skiav1/scene/manager';
import type { Books } from './books';
import { lobbyOf, paper } from './canvas';
import { canEdit, type MapHand, PLAN, POINTS, tap, ZONES } from './hand';
import { type Mode, note } from './play';
import { look } from './see';

/* The editors as a user finds them, what he does there, and what a colleague does to the same list meanwhile. */

export const WORK = ['moves', 'adds', 'deletes'] as const;
export type Work = (typeof WORK)[number];

/**
 * An undefined answer from `change` covers two cases: a finished edit that leaves nothing
 * selected, as in a form field, and an edit that found nothing to work on. The books tell them
 * apart, since `want` is called just for the former.
 */
export interface Editor {
  /** The page before it; none where this mode has no such editor. */
  at: Partial<Record<Mode, string>>;
  /** From there into it: buttons, and what he enters. */
  by: (string | RegExp | ((books: Books) => void))[];
  /** Of a map. */
  hand?: MapHand;
  saveButton: string;
  /** It stays open after a save. */
  stays?: boolean;
  changes: string[];
  /** What he sees as he saves, where that is more than what he has changed. */
  sees?(books: Books): void;
  /** Changes one thing: it then has to be put down, or is deleted. */
  change(books: Books, what: string, nth: number): Promise<'in hand' | 'deleted' | undefined>;
  /** A colleague's work, on what the user hasn't touched. */
  work(world: World, books: Books, what: Work, nth: number): void;
}

/**
 * Wraps round the list: of three items, nth 5 gives index 2. For an empty list the remainder is
 * NaN and the result undefined, which callers with a filtered list have to check.
 */
const at = <T>(list: readonly T[], nth: number) => list[nth % list.length];
/** Of what is drawn or made: nothing twice at one place, where the app takes a second one for the first. */
let made = 0;

// What a colleague does.

/** At the robot, who changes a gate or a lift saves its place, too: these are the user's. */
const OWN = ['zone 704', 'point 801', 'point 802', 'point 811'];
/**
 * Keeps the colleague off what the user has changed or deleted, as both stand in `mine`, and off
 * records that the books don't know.
 */
const isFree = ({ has, mine }: Books, name: string) =>
  has(name) && !mine.has(name) && !OWN.includes(name);

/**
 * A square of one metre whose place follows nth: 0 gives x from about -7.88 to -6.88, and 1 the
 * square right beside it. The corners run round the outline in order.
 */
const box = (nth: number) => {
  const [left, right] = [nth - 7.876543210988, nth - 6.876543210988];
  return [
    { x: left, y: -3 },
    { x: right, y: -3 },
    { x: right, y: -2 },
    { x: left, y: -2 },
  ];
};
/**
 * Returns a copy, so the old point stays as it was: x 1, y 2 becomes x 1.3712345678, y 1.9, with
 * all other fields kept.
 */
const shift = <T extends Point>(point: T) => ({
  ...point,
  x: point.x + 0.3712345678,
  y: point.y - 0.1,
});

/**
 * Changes `list` in place, so it must be the world's own array and not a copy. Adding works even
 * where nothing is free; moving and deleting then do nothing.
 */
function workOn<T extends { id: string }>(
  kind: string,
  list: T[],
  fresh: object,
  move: (one: T) => object,
  [books, what, nth]: [Books, Work, number],
) {
  // A new array, which is why the deletion below looks up the index in `list` again.
  const free = list.filter(({ id }) => isFree(books, `${kind} ${id}`));
  const one = at(free, nth);
  // The order of the spreads matters: `fresh` overrides the copied record, and the new id
  // overrides both. With `made` at 0 the id is 1001.
  if (what === 'adds') list.push({ ...list[0]!, ...fresh, id: `${1000 + ++made}` });
  else if (one && what === 'deletes') list.splice(list.indexOf(one), 1);
  else if (one) Object.assign(one, move(one));
}
/**
 * Builds a new array instead of moving the corners in place, because copied records share theirs
 * with the record they came from.
 */
const moveCorners = ({ corners }: { corners: Point[] }) => ({ corners: corners.map(shift) });

/**
 * Task T2 must be in the world; the user's task editors work on the same one.
 */
const roundOf = ({ tasks }: World) => tasks.find(({ id }) => id === 'T2')!;
/** Of the jobs, the third one and all after it are his. */
function workOnTask(world: World, _: Books, what: Work, nth: number) {
  const task = roundOf(world);
  // Undefined while the round has fewer than three jobs: deleting then removes nothing, and a move
  // changes the start time instead of a repetition.
  const own = task.jobs[2];
  // Takes the plan that the third job doesn't have: 511 if that one has 510, otherwise 510.
  const planId = own?.planId === '510' ? '511' : '510';
  if (what === 'adds') task.jobs.push({ ...task.jobs[0]!, id: `${1000 + ++made}`, planId });
  else if (what === 'deletes') task.jobs = task.jobs.filter((job) => job !== own);
  else if (nth % 2 || !own) task.start = `1${nth % 9}:10:00`;
  else own.repetition += 1;
}

// What the user does.

/** Charging and start points are not his to move. */
const FIXED: unknown[] = [PointType.CHARGING, PointType.START];

/**
 * Holds what zones, points and walls have in common. `hand` hides which part of the scene is
 * worked on, and `draw` is the one step that differs for each kind.
 */
function onMap(
  kind: string,
  hand: MapHand,
  draw: (nth: number) => Promise<void>,
): Pick<Editor, 'hand' | 'saveButton' | 'changes' | 'change'> {
  return {
    hand,
    saveButton: 'Save',
    changes: ['move', 'move', 'corner', 'draw', 'delete', 'look', 'give up'],
    async change(books, what, nth) {
      // Reads the places back from the scene after the edit, so the books expect what the user
      // sees and not a sum worked out here.
      const want = (name: string, id: string) => {
        const now = hand.shown().find((one) => one.id === id);
        if (now) books.want(name, { places: now.places });
      };
      if (what === 'draw') {
        // Drawing counts only if something is in hand afterwards that wasn't there before; a
        // button that didn't come leaves the books alone.
        const before = hand.shown().map(({ id }) => id);
        await draw(nth);
        const id = hand.inHand();
        if (!id || before.includes(id)) return;
        want(`new ${kind} ${id}`, id);
        return 'in hand';
      }
      // A plan's outline and its walls come from the same hand, and a thing drawn earlier is in
      // the books as new, so three names are tried. What has none of them is left alone.
      const nameOf = (id: string) => {
        const names = [`plan ${id}`, `${kind} ${id}`, `new ${kind} ${id}`];
        return names.find((name) => books.has(name) || books.mine.has(name));
      };
      // A plan's outline may be moved but not deleted. Things without places and the fixed points
      // drop out here, before nth picks, so it counts only what can be worked on.
      const things = hand.shown().flatMap(({ id, places, type }) => {
        const name = nameOf(id);
        const isHis = places.length > 0 && !FIXED.includes(type);
        return name && isHis && !(what === 'delete' && name.startsWith('plan'))
          ? [{ id, name }]
          : [];
      });
      const one = at(things, nth);
      if (!one || !canEdit()) return;
      const { id, name } = one;
      note(`      ${what} ${name}`);
      if (what === 'delete') {
        hand.remove(id);
        // For zones `remove` does no more than select, so the button must follow; for points and
        // walls it already asks for the deletion.
        if (hand === ZONES) await tap('Delete');
        if (!(await tap('Confirm'))) return;
        books.want(name);
        return 'deleted';
      }
      hand.take(id);
      await wait(200);
      const count = () => hand.shown().find((other) => other.id === id)?.places.length;
      // Counted after the selection and before the press, so that a refused corner shows as an
      // equal count.
      const before = count();
      // One that would lie on the last one isn't added.
      if (what === 'corner' && (await tap('Add point', 0)) && count() !== before) want(name, id);
      if (what === 'move') {
        // Goes 5, 10, 15 or 20 scene units to the right: nth 3 gives 20, nth 4 gives 5 again.
        hand.shift(5 + (nth % 4) * 5);
        want(name, id);
      }
      // The shift is kept out of the books, since cancelling should undo it. Without a Cancel
      // button the thing just stays in hand.
      if (what === 'give up' && look().buttons.some(({ label }) => label === 'Cancel')) {
        hand.shift(15);
        await tap('Cancel');
        await tap('Confirm');
        return;
      }
      // Also reached by 'look', which selects and changes nothing.
      return 'in hand';
    },
  };
}

/**
 * Two points make the line. With nth 7 and `made` at 0 it runs from 20, -21 to 40, -21; the
 * growing counter gives every new line a y of its own.
 */
const ZONE = onMap('zone', ZONES, async (nth) => {
  await tap('Forbid');
  await tap('Line');
  const [x, y] = [(nth % 5) * 10, -20 - ++made];
  sceneManager.addPointToDrawing({ x, y });
  sceneManager.addPointToDrawing({ x: x + 20, y });
});
const POINT = onMap('point', POINTS, async (nth) => {
  // A map has only one.
  const hasWater = POINTS.shown().some(({ type }) => type === PointType.WATER_SUPPLY);
  // A water point waits until nth is above 6 and the map shows none; otherwise it is a lift
  // entryway, which also needs its lift.
  if (nth > 6 && !hasWater) await tap('Water point');
  else if (await tap('Lift Entryway')) await tap('Lift A');
  // Moves the new point away from where the app puts it: nth 3 with `made` at 4 gives 35 units.
  POINTS.shift((nth % 5) * 10 + ++made);
});
const WALL = onMap('wall', PLAN, async (nth) => {
  await tap('Virtual wall');
  PLAN.shift((nth % 5) * 10 + ++made);
});

/** Takes what is his on a map, and gives it another device. */
async function connect(books: Books, name: string, hand: MapHand, label: string, fields: object) {
  // The books' names are kind and id, so 'zone 704' gives 704.
  const id = name.split(' ')[1]!;
  if (!books.has(name) || !hand.shown().some((one) => one.id === id) || !canEdit()) return;
  hand.take(id);
  // Even if the device's button doesn't come, the thing has been selected and must be put down,
  // hence the same answer.
  if (await tap(label, 1000)) books.want(name, fields);
  return 'in hand' as const;
}

const MAP = '/map-page';
const ROBOT_MAP = '/pages-locale/map-page?mapId=11';
const PLANS = {
  fleet: '/map-page/planning-page?mapId=11',
  robot: '/pages-locale/planning-page?mapId=11',
};
const TASKS = { fleet: '/task-manage', robot: '/pages-locale/task-manage' };

const workOnPlan: Editor['work'] = (world, ...work) => {
  const [books, what, nth] = work;
  const plan = world.plans.find(({ id }) => id === '501')!;
  // An odd nth moves the outline, as long as the user hasn't touched it; all else goes to the
  // walls.
  if (what === 'moves' && nth % 2 && isFree(books, 'plan 501')) {
    plan.vertices = plan.vertices.map(shift);
  } else workOn('wall', plan.walls, { name: 'His', corners: box(nth) }, moveCorners, work);
};

export const EDITORS = {
  zones: {
    at: { fleet: MAP, robot: ROBOT_MAP },
    by: ['Advanced mapping'],
    ...ZONE,
    changes: [...ZONE.changes, 'gate'],
    // Has to stand after the spread of ZONE, whose `change` it replaces and calls for the other
    // edits.
    async change(books, what, nth) {
      if (what !== 'gate') return ZONE.change(books, what, nth);
      // Even numbers take the main door with G1, odd ones the garage with G3.
      const [gate, device] = at(Object.entries({ 'Main door': 'G1', Garage: 'G3' }), nth)!;
      return connect(books, 'zone 704', ZONES, gate, { device });
    },
    work: (world, ...work) =>
      workOn('zone', world.zones, { mapId: '11', corners: box(work[2]) }, moveCorners, work),
  },
  points: {
    at: { fleet: MAP, robot: ROBOT_MAP },
    by: ['Point Position'],
    ...POINT,
    changes: [...POINT.changes, 'lift'],
    async change(books, what, nth) {
      if (what !== 'lift') return POINT.change(books, what, nth);
      const [lift, id] = at(Object.entries({ 'Lift A': 'E1', 'Lift B': 'E2' }), nth)!;
      return connect(books, 'point 811', POINTS, lift, { elevatorIds: [id] });
    },
    work(world, ...work) {
      // The point sits on the first corner of the box, so nth 0 puts it at about -7.88, -3.
      const lift = {
        mapId: '11',
        type: PointType.RIDE_ELEVATOR,
        ...box(work[2])[0]!,
        elevatorIds: ['E2'],
      };
      workOn('point', world.points, lift, shift, work);
    },
  },
  plan: { at: PLANS, by: ['Edit Entrance hall'], ...WALL, work: workOnPlan },
  'new plan': {
    at: PLANS,
    by: [
      'Create cleaning area',
      (books) => {
        const field = screen.queryByLabelText('Cleaning area name');
        // Without the field no new plan enters the books, and `change` below then draws nothing.
        if (!field) return;
        const name = `Hall ${++made}`;
        fireEvent.changeText(field, name);
        books.want('new plan', { name });
      },
      'Next',
    ],
    hand: PLAN,
    saveButton: 'Save',
    changes: ['draw'],
    async change(books) {
      // True as well while the books know of no new plan, so both cases end here and an outline is
      // drawn once.
      const isDrawn =
        !books.mine.has('new plan') || PLAN.shown().some(({ places }) => places.length > 0);
      if (isDrawn || !(await tap('Area Draw'))) return;
      // A triangle whose last corner depends on the counter: with `made` at 3 it lies at 40, -53.
      for (const [x, y] of [
        [10, -20],
        [40, -20],
        [40, -50 - made],
      ] as const) {
        sceneManager.addPlanningPointToDrawing({ x, y });
      }
      books.want('new plan', { places: PLAN.shown()[0]!.places });
      return 'in hand';
    },
    work: workOnPlan,
  },
  times: {
    at: TASKS,
    by: [/^Evening round/, 'Schedule settings'],
    saveButton: 'Save',
    changes: ['name', 'count'],
    async change(books, what, nth) {
      // The text typed and the value expected are kept side by side; for the count nth 0 gives 2.
      const [label, text, fields] =
        what === 'name'
          ? ['Task name', `Evening round ${nth}`, { name: `Evening round ${nth}` }]
          : ['Execution count', `${nth + 2}`, { repetition: nth + 2 }];
      const field = screen.queryAllByLabelText(label).at(-1);
      if (!field) return;
      fireEvent.changeText(field, text);
      books.want('task T2', fields);
      return undefined;
    },
    work: workOnTask,
  },
  queue: {
    at: TASKS,
    by: [/^Evening round/, 'Edit queue'],
    saveButton: 'Done',
    changes: ['more', 'more', 'add', 'delete', 'gear'],
    async change(books, what) {
      if (what === 'add') {
        await tap('Add plan');
        // One that he has taken out comes back as a new one.
        const isBack = books.mine.has('job T2 502 0');
        // Once job 502 is in `mine`, adding brings back the windows, otherwise the yard.
        const [planId, name] = isBack ? ['502', 'Along the windows'] : ['508', 'Yard'];
        if (await tap(`Add ${name}`)) books.want(`new job ${++made}`, { planId, repetition: 1 });
        return;
      }
      await tap(/^Queue order/);
      if (what === 'delete') {
        if (!(await tap('Delete Along the windows')) || !(await tap('Confirm'))) return;
        // Finds the job that the press has hit. After deleting, adding and deleting again, that is
        // the added one, such as 'new job 4', and not 'job T2 502 0'.
        const added = [...books.mine].find(([, own]) => own?.planId === '502');
        books.want(added?.[0] ?? 'job T2 502 0');
      } else if (what === 'gear') {
        if (!(await tap('Plan parameters Entrance hall')) || !(await tap('Power'))) return;
        if (await tap('Confirm')) books.want('job T2 501 0', { gear: { mode: 3, level: 2 } });
      } else if (await tap('More Entrance hall')) {
        // Read from the page after the press, so no count has to be kept here.
        const count = screen.getAllByLabelText('Execution count Entrance hall').at(-1);
        books.want('job T2 501 0', { repetition: Number(count?.props.value) });
      }
      return undefined;
    },
    work: workOnTask,
  },
  'new task': {
    at: TASKS,
    by: ['Create task', 'Next'],
    saveButton: 'Done',
    changes: ['add'],
    async change(books, _, nth) {
      const plans = { 501: 'Entrance hall', 502: 'Along the windows', 508: 'Yard', 509: 'Roof' };
      // Number-like keys come in rising order, so nth 5 means plan 502.
      const [planId, name] = at(Object.entries(plans), nth)!;
      // A plan goes in once; the zero wait skips at once what isn't offered.
      if (books.mine.has(`new job ${planId}`) || !(await tap(`Add ${name}`, 0))) return;
      books.want('new task', { robotId: '101', isOn: false });
      books.want(`new job ${planId}`, { planId, repetition: 1 });
      return undefined;
    },
    work: workOnTask,
  },
  battery: {
    at: { fleet: '/highSetting' },
    by: ['Battery'],
    saveButton: 'Save',
    changes: ['slide'],
    async change(books, _, nth) {
      // A function, because the sliders must be looked up again after the press to see the new
      // value.
      const sliders = () => screen.queryAllByRole('adjustable');
      const i = nth % 2;
      const increment = { nativeEvent: { actionName: 'increment' } };
      if (!sliders()[i]) return;
      fireEvent(sliders()[i]!, 'accessibilityAction', increment);
      await wait(100);
      // The slider counts in percent and the books in fractions: 25 becomes 0.25.
      const value = Number(sliders()[i]!.props['aria-valuenow']) / 100;
      const field = i ? 'highBatteryThreshold' : 'lowBatteryThreshold';
      books.want('setting 101 100', { [field]: value });
      return undefined;
    },
    // The page saves its own three values whole.
    work(world, _, what, nth) {
      // Fields other than the two thresholds the user slides. Adding sets the flag, deleting
      // clears it.
      const other =
        what === 'moves' ? { exceptionWaitSeconds: nth * 60 } : { needAttachSide: what === 'adds' };
      Object.assign(world.params.get('101 100')!, other);
    },
  },
  sketchpad: {
    at: { robot: ROBOT_MAP },
    by: ['Sketchpad'],
    saveButton: 'Save',
    stays: true,
    changes: ['draw'],
    // `change` enters nothing for a drawing, so the strokes get into the books here.
    sees: (books) => books.want('picture 11', { strokes: paper.strokes() }),
    async change(_, __, nth) {
      paper.draw(nth);
      await wait(100);
      return undefined;
    },
    /** He corrects the map over the fleet server, which gives it a new picture. */
    work(world) {
      const map = lobbyOf(world);
      map.drawn = undefined;
      map.corrections += 1;
      map.changed += 60_000;
    },
  },
} satisfies Record<string, Editor>;
export type EditorName = keyof typeof EDITORS;

/** More than the scene has, with digits that no reckoning brings back. */
export function furnish(world: World) {
  // Starts ids, names and places afresh, so that a run can be repeated.
  made = 0;
  paper.world = world;
  // A rectangle turned by 45 degrees. The wall and the zone below share this array, which holds as
  // long as moves replace it.
  const corners = [
    { x: 0.123456789012, y: 0.234567890123 },
    { x: 1.123456789012, y: 1.234567890123 },
    { x: 0.523456789012, y: 1.834567890123 },
    { x: -0.476543210988, y: 0.834567890123 },
  ];
  const [hall] = world.plans;
  hall!.walls.push({ ...hall!.walls[0]!, id: '5012', name: 'Turned', corners });
  world.zones.push({ ...world.zones[0]!, id: '711', name: 'Turned', outline: 2, corners });
  // The point that the 'lift' edit connects, and one the colleague leaves alone.
  world.points.push({ ...world.points[3]!, id: '811', x: 1.123456789012, y: 2.1, heading: 0.7 });
  // Of a longer list not all is drawn, and nobody here scrolls.
  for (const [i, name] of ['Yard', 'Roof', 'Cellar', 'Stairs'].entries()) {
    // Gives 508 and 509 on map 11, which the user adds to tasks, and 510 and 511 on map 12, which
    // the colleague adds.
    world.plans.push(areaPlan(`${508 + i}`, i < 2 ? '11' : '12', name, [i, 1, 1, 1]));
  }
  const round = roundOf(world);
  round.isOn = true;
  round.jobs.push({ ...round.jobs[0]!, id: 'T2-3', planId: '509' });
  paramsOf(world, world.robots[0]!, 100);
}
