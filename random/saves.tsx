/*
 * Saves at random: a user edits, a colleague works on the same list, and answers get lost or are odd. What must hold:
 *
 * 1. What the user has changed and takes for saved is on the server: the editor has closed or put it down, and
 *    no failure was told.
 * 2. What he left alone is as the colleague or the server had it, also where the app doesn't know the field.
 * 3. Nothing is there twice.
 * 4. After a failed save the editor still has his edits, and a later save brings them.
 * 5. No error leaves a timer: on a phone it would close the app.
 */
import { cleanup, fireEvent, screen } from '@testing-library/react-native';
import { router } from 'expo-router';
import { openApp, pathname } from '@/jest/open-app';
import { mapIsThere } from '@/jest/open-map-editor';
import { openBooks } from './books';
import {
  EDITORS,
  type Editor,
  type EditorName,
  furnish,
  type Play,
  tap,
  type Work,
} from './editors';
import { POINTS } from './hand';
import { type Arrival, type Fate, net, open } from './net';
import {
  Broken,
  dice,
  isKnown,
  listeners,
  type Mode,
  moveApp,
  note,
  pick,
  play,
  say,
  wait,
  weigh,
} from './play';
import { look } from './see';

jest.mock('@/simulator/wire', () => ({
  ...jest.requireActual('@/simulator/wire'),
  serve: require('./net').serve,
}));
jest.mock('@/components/sketchpad/SketchpadCanvas', () => require('./canvas'));
// As real servers do, the simulated ones give no id twice.
let mockLastId = 20_000;
jest.mock('@/simulator/world/items', () => {
  const { keepItem } = jest.requireActual('@/simulator/world/items');
  return {
    keepItem: (items: object[], item: { id: string }) =>
      keepItem(items, { ...item, id: item.id || `${++mockLastId}` }),
  };
});
jest.mock('@/simulator/world/plans', () => {
  const plans = jest.requireActual('@/simulator/world/plans');
  return {
    ...plans,
    keepWall: (world: object, plan: object, id: string, ...rest: unknown[]) =>
      plans.keepWall(world, plan, id || `${++mockLastId}`, ...rest),
  };
});

// biome-ignore lint/suspicious/noExplicitAny: the simulators
type Any = any;
declare const simClock: Any;

const TROUBLE = ['refused', 'lost before', 'lost after', 'slow', 'null', 'empty', 'bare'] as const;
type Trouble = (typeof TROUBLE)[number];
type Step =
  | { do: 'open'; editor: EditorName }
  | { do: 'change'; what: string; nth: number }
  | { do: 'save'; times?: number }
  /** He presses "Back" right after it. */
  | { do: 'save and go' }
  | { do: 'return' }
  /** The phone is put away for a minute. */
  | { do: 'lock' }
  | { do: 'colleague'; what: Work; nth: number }
  | { do: 'trouble'; at: 'read' | 'write' | 'request'; what: Trouble; nth: number };

const WORK: Work[] = ['moves', 'adds', 'deletes'];

const READS =
  /^(GET \/map\/(shapes?|mapPoint|points|planDetail|virtualWall|mapDetail)|POST \/maps\/plan\/list|POST \/clean\/list|GET \/task\/(task|taskDetail)|GET \/params\/robot|GET \/robot\/param)$/;
const WRITES =
  /^((POST|DELETE) \/map\/(shapes?|mapPoint|point|structuredPoint|virtualWall|modify)|POST \/maps\/plan\/point\/updateall|POST \/clean\/update|POST \/task\/(task|setTask)|PUT \/params\/robot.*|PUT \/robot\/param)$/;

/** Without its corners, whatever its list is called. */
const bare = (data: Any, nth: number): Any => {
  if (!Array.isArray(data)) return data && 'points' in data ? { ...data, points: null } : data;
  return data.map((item, i) =>
    i === nth % data.length
      ? { ...item, points: null, ...(item.position && { position: null }) }
      : item,
  );
};
const fateOf = (what: Trouble, nth: number): Fate => {
  switch (what) {
    case 'refused':
      return { isRefused: true };
    case 'lost before':
      return { lost: 'before' };
    case 'lost after':
      return { lost: 'after' };
    case 'slow':
      return { takes: 4000 };
    case 'null':
      return { alter: () => null };
    case 'empty':
      return { alter: (data) => (Array.isArray(data) ? [] : data) };
    case 'bare':
      return { alter: (data) => bare(data, nth) };
  }
};

/** What a robot has left to do of a job: at the robot the app hands it on, and a new job can't have any. */
const withRest = (task: Any) =>
  task?.jobList
    ? {
        ...task,
        jobList: task.jobList.map((job: Any) => ({ ...job, remainingRegion: `of ${job.planId}` })),
      }
    : task;
function findStrayRest(jobs: Any[], { has, mine }: Play['books']) {
  for (const { planId, remainingRegion } of jobs) {
    const name = `job T2 ${planId} 0`;
    const isNew = mine.has(name) && !mine.get(name);
    if (isNew && remainingRegion)
      return new Broken('2', 'a new job has what was left of a former one');
    if (has(name) && !isNew && remainingRegion !== `of ${planId}`)
      return new Broken('2', 'a job has lost what the app does not know of it');
  }
}

/** The app has no request under way for a second. */
async function calm() {
  for (let quiet = 0, past = 0; quiet < 1000 && past < 60_000; past += 100) {
    await wait(100);
    quiet = open.size ? 0 : quiet + 100;
  }
}

/** Reads and answers what is asked or told; gives the words. */
async function listen(answer = /Confirm|Leave|OK|Yes/) {
  let words = '';
  await wait(200);
  for (let i = 0; i < 5; i++) {
    const { layer, text, buttons } = look();
    if (layer !== 'alert') break;
    const isOffer = /start the task now/.test(text);
    if (!isOffer) words += `${text}. `;
    const button =
      buttons.find(({ label }) => (isOffer ? /Cancel/ : answer).test(label)) ?? buttons[0]!;
    fireEvent.press(button.node);
    await wait(200);
  }
  return words;
}

const hasEditor = () => /edit$|edit-task$|task-queue$|electric$|sketchpad$/.test(pathname());

/** How often each editor was opened, and how often something was saved there. */
const visits = new Map<EditorName, { opened: number; saved: number }>();

async function run(sim: Any, seed: number, mode: Mode, given?: Step[]) {
  const roll = dice(seed);
  moveApp('active');
  cleanup();
  await wait(60_000 - (Date.now() % 60_000));
  net.reset();
  listeners.clear();
  sim.reset('idle');
  sim.world.live = false;
  furnish(sim);
  mockLastId = 20_000;
  // Some servers list things in another order, and some robots switch a schedule off with each save.
  const isLoose = seed % 3 === 0;
  sim.world.hasLooseTasks = isLoose;

  const steps: Step[] = [];
  let broken: Broken | undefined;
  const books = openBooks(sim);
  const play: Play = { sim, mode, books };
  let name: EditorName | undefined;
  const editor = () => EDITORS[name!] as Editor;
  let trouble: Extract<Step, { do: 'trouble' }> | undefined;
  let wrong: Broken | undefined;
  /** Since a lost answer: an odd list would then hide what the server has stored, and both at once are too rare. */
  let isUnsure = false;
  net.fateOf = ({ method, path, fields }: Arrival): Fate | undefined => {
    const request = `${method} ${path}`;
    if (request === 'POST /task/setTask' && fields.taskId === 'T2')
      wrong ??= findStrayRest(fields.jobList ?? [], books);
    const hit =
      trouble && { read: READS, write: WRITES, request: /(?<!png)$/ }[trouble.at].test(request)
        ? trouble
        : undefined;
    const what = isUnsure && hit && TROUBLE.indexOf(hit.what) > 3 ? 'refused' : hit?.what;
    if (what) {
      trouble = undefined;
      isUnsure ||= what === 'lost after';
      note(`      ${request}: ${what}`);
    }
    const { alter = (data: Any) => data, ...fate } = what ? fateOf(what, hit!.nth) : {};
    if (request === 'GET /task/taskDetail')
      return { ...fate, alter: (data) => withRest(alter(data)) };
    if (!READS.test(request)) return fate;
    return {
      ...fate,
      alter: (data) =>
        isLoose && Array.isArray(data) ? (alter(data)?.toReversed() ?? null) : alter(data),
    };
  };
  /** What a robot's own network saves one by one is still in hand. */
  const isHeld = () => (editor().hand ? editor().hand!.inHand() !== undefined : hasEditor());
  const isAtOnce = () => mode === 'robot' && !!editor().hand;

  async function enter() {
    const visit = visits.get(name!) ?? { opened: 0, saved: 0 };
    visits.set(name!, visit);
    if (++visit.opened === 20 && !visit.saved)
      say(`The simulation itself fails: nobody can save anything in "${name}"`);
    for (const each of editor().by) {
      if (typeof each === 'function') await each(books);
      else if (!(await tap(each, 8000))) return;
    }
    await calm();
    if (editor().hand && hasEditor()) await mapIsThere().catch(() => note('      no map'));
    await listen();
  }
  /** Presses the button and sees what comes of it. */
  async function save(button: string | undefined, times = 1) {
    editor().sees?.(books);
    if (button && !(await tap(button))) return;
    for (let i = 1; i < times; i++) await tap(button!, 0);
    await wait(300);
    let told = '';
    for (let i = 0; i < 3; i++) {
      await calm();
      told += await listen();
    }
    const isClosed = isAtOnce() ? !isHeld() : !hasEditor();
    const isSaved = !told && (editor().stays || isClosed);
    note(`      ${isSaved ? 'saved' : `not saved${isClosed ? ', closed' : ''}: ${told}`}`);
    books.tell();
    // A thing that was put down, or an editor that has closed, can't bring the edits any more.
    books.check(isSaved || (!!button && isClosed));
    if (isSaved) {
      isUnsure = false;
      visits.get(name!)!.saved++;
    }
    return isSaved;
  }

  async function leave() {
    for (let i = 0; i < 3 && hasEditor(); i++) {
      await tap('Back');
      await wait(500);
      await listen(/Leave/);
      await calm();
    }
    books.check(false);
    books.close();
    isUnsure = false;
  }

  async function take(step: Step) {
    if (step.do === 'open') {
      if (name) {
        await leave();
        name = step.editor;
        router.push(editor().at[mode] as '/');
        await calm();
        return enter();
      }
      name = step.editor;
      const path = editor().at[mode] ?? '';
      if (mode === 'fleet') await openApp(sim, path, { account: 'demo' });
      else await openApp(sim, '/pages-locale/home', { onRobot: true });
      await wait(1000);
      sim.tell();
      await calm();
      // At the robot, the home page has read what the others build on.
      if (mode === 'robot') router.push(path as '/');
      return enter();
    }
    if (!name) return;
    switch (step.do) {
      case 'change': {
        if (!hasEditor()) await enter();
        // Loading covers the app, and no finger gets through.
        await calm();
        if (!hasEditor()) return;
        if (isAtOnce() && isHeld() && !(await save('Done'))) return;
        const end = await editor().change(play, step.what, step.nth);
        if (end === 'deleted') {
          if (isAtOnce()) {
            const gone = [...books.mine].filter(([, own]) => !own).map(([each]) => each);
            if (!(await save(undefined))) gone.forEach(books.forget);
          } else await listen();
        } else if (end && isAtOnce()) await save('Done');
        else if (editor().hand === POINTS) await POINTS.putDown();
        else if (end) await tap('Done');
        return;
      }
      case 'save':
        if (!hasEditor() || (isAtOnce() && !isHeld())) return;
        return void (await save(isAtOnce() ? 'Done' : editor().saveButton, step.times));
      case 'save and go': {
        if (!hasEditor() || isAtOnce() || editor().stays || !(await tap(editor().saveButton)))
          return;
        await tap('Back', 0);
        const asked = await listen(/Leave/);
        // A toast goes by itself.
        let isTold = false;
        for (let i = 0; i < 30 && !isTold; i++) {
          await wait(100);
          isTold = screen.queryAllByText(/Not now|Network|fail|Minimum/).length > 0;
        }
        await calm();
        const told = `${isTold ? 'that it failed. ' : ''}${await listen()}`;
        note(`      ${hasEditor() ? 'still there' : 'gone'}: ${asked}${told}`);
        books.check(!asked && !told && !hasEditor());
        return;
      }
      case 'lock':
        moveApp('inactive');
        moveApp('background');
        await wait(5000);
        simClock.freeze(true);
        await wait(60_000);
        simClock.freeze(false);
        moveApp('active');
        await calm();
        return void (await listen());
      case 'return':
        await leave();
        return hasEditor() ? undefined : enter();
      case 'colleague':
        return books.change(() => editor().work(sim.world, books, step.what, step.nth));
      case 'trouble':
        trouble = step;
    }
  }

  const names = (Object.keys(EDITORS) as EditorName[]).filter((each) => mode in EDITORS[each].at);
  const invent = (i: number): Step => {
    const nth = Math.floor(roll() * 12);
    if (i === 0) return { do: 'open', editor: pick(roll, names) };
    return weigh<() => Step>(roll, [
      [5, () => ({ do: 'change', what: pick(roll, editor().changes), nth })],
      [3, () => ({ do: 'save', ...(nth > 8 && { times: 2 }) })],
      [0.5, () => ({ do: 'save and go' })],
      [0.5, () => ({ do: 'lock' })],
      [1, () => ({ do: 'return' })],
      [0.5, () => ({ do: 'open', editor: pick(roll, names) })],
      [3, () => ({ do: 'colleague', what: pick(roll, WORK), nth })],
      [
        3,
        () => {
          const at = pick(roll, ['read', 'read', 'write', 'write', 'request'] as const);
          return {
            do: 'trouble',
            at,
            what: pick(roll, at === 'read' ? TROUBLE : TROUBLE.slice(0, 4)),
            nth,
          };
        },
      ],
    ])();
  };

  (globalThis as Any).simFailed = (error: Any) => {
    wrong ??= new Broken(
      '5',
      `an error ends the app: ${String(error?.message ?? error).slice(0, 120)}`,
    );
  };
  try {
    for (let i = 0; i < (given?.length ?? 14); i++) {
      const step = given ? given[i]! : invent(i);
      steps.push(step);
      note(`  ${i + 1}. ${tell(step)}`);
      await take(step);
      if (wrong) throw wrong;
    }
  } catch (error) {
    if (!(error instanceof Broken)) throw error;
    note(`      ${error.message}`);
    const found = new Broken(error.rule, `${name}: ${error.cause}`, error.detail);
    if (!isKnown(found, mode)) broken = found;
  }
  return { steps, broken };
}

const tell = (step: Step): string => {
  switch (step.do) {
    case 'open':
      return `open the ${step.editor}`;
    case 'change':
      return `${step.what} (${step.nth})`;
    case 'colleague':
      return `a colleague ${step.what} (${step.nth})`;
    case 'trouble':
      return `the next ${step.at}: ${step.what}`;
    case 'save':
      return step.times ? `save, pressed ${step.times} times` : 'save';
    case 'return':
      return 'leave and come back';
    case 'lock':
      return 'put the phone away for a minute';
    default:
      return step.do;
  }
};
const simpler = (step: Step): Step | undefined =>
  step.do === 'save' && step.times ? { do: 'save' } : undefined;

test('nothing breaks a rule', () => play({ run, tell, simpler }));
