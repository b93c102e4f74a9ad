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
import { setTimeout as wait } from 'node:timers/promises';
import { cleanup, fireEvent, screen } from '@testing-library/react-native';
import { router } from 'expo-router';
import { openApp, pathname } from '@/jest/open-app';
import { mapIsThere } from '@/jest/open-map-editor';
import type { Simulators } from '@/simulator';
import { openBooks } from './books';
import { phone } from './clock';
import { EDITORS, type Editor, type EditorName, furnish, WORK, type Work } from './editors';
import { tap } from './hand';
import { net } from './net';
import { Broken, dice, isKnown, type Mode, moveApp, note, pick, play, tell, weigh } from './play';
import { look } from './see';
import { ANSWERS, FATES, meetTrouble, type Trouble } from './trouble';

jest.mock('@/simulator/wire', () => require('./net').wire);
jest.mock('@/components/sketchpad/SketchpadCanvas', () => require('./canvas'));
// As real servers do, the simulated ones give no id twice.
let mockLastId = 20_000;
jest.mock('@/simulator/world/new-id', () => ({ newId: () => `${++mockLastId}` }));

type Step =
  | { open: EditorName }
  | { change: string; nth?: number }
  | 'save'
  | 'save, pressed twice'
  | 'save and go back at once'
  | 'leave and come back'
  | 'lock the phone for a minute'
  | { colleague: Work; nth?: number }
  | Trouble;

const STEPS = 14;

/** The app has no request under way for a second. */
async function calm() {
  for (let quiet = 0, past = 0; quiet < 10 && past < 600; past++) {
    await wait(100);
    quiet = net.underWay().length > 0 ? 0 : quiet + 1;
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
    const liked = buttons.find(({ label }) => (isOffer ? /Cancel/ : answer).test(label));
    fireEvent.press((liked ?? buttons[0]!).part);
    await wait(200);
  }
  return words;
}

const hasEditor = () => /edit$|edit-task$|task-queue$|electric$|sketchpad$/.test(pathname());

/** How often each editor was opened before the first save there. */
const visits = new Map<EditorName, number>();

async function run(sim: Simulators, seed: number, mode: Mode, given?: Step[]) {
  const roll = dice(seed);
  cleanup();
  await wait(60_000 - (Date.now() % 60_000));
  net.cut();
  sim.reset('idle');
  sim.world.live = false;
  furnish(sim.world);
  // Some servers list things in another order, and some robots switch a schedule off with each save.
  const isLoose = seed % 3 === 0;
  sim.world.hasLooseTasks = isLoose;
  const books = openBooks(sim.world);
  const servers = meetTrouble(isLoose);
  let wrong: Broken | undefined;
  phone.fail = (error) => {
    wrong ??= new Broken(`5: an error ends the app: ${error.message}`);
  };
  net.watch = {
    arrives(arrival) {
      const { path, fields } = arrival;
      if (path === '/task/setTask' && fields.taskId === 'T2') {
        wrong ??= books.findStrayRest(fields.jobList ?? []);
      }
      return servers.fateOf(arrival);
    },
  };

  let name: EditorName | undefined;
  let editor: Editor;
  /** At the robot each thing on a map is saved by itself, as it is put down. */
  const isAtOnce = () => mode === 'robot' && !!editor.hand;
  const isHeld = () => (isAtOnce() ? editor.hand!.inHand() !== undefined : hasEditor());

  async function enter() {
    const count = (visits.get(name!) ?? 0) + 1;
    visits.set(name!, count);
    if (count === 30) throw new Error(`Nobody can save anything in "${name}"`);
    for (const each of editor.by) {
      if (typeof each === 'function') {
        // A list that has failed loads again first.
        await calm();
        each(books);
      } else if (!(await tap(each, 8000))) return;
    }
    await calm();
    if (editor.hand && hasEditor()) await mapIsThere().catch(() => note('      no map'));
    await listen();
  }

  /** Presses the button, unless he has done so, and sees what comes of it. */
  async function save(button?: string, times = 1) {
    editor.sees?.(books);
    if (button && !(await tap(button))) return;
    for (let i = 1; i < times; i++) await tap(button!, 0);
    await wait(300);
    let told = '';
    for (let i = 0; i < 3; i++) {
      await calm();
      told += await listen();
    }
    const isClosed = !isHeld();
    const isSaved = !told && (editor.stays || isClosed);
    note(`      ${isSaved ? 'saved' : `not saved${isClosed ? ', closed' : ''}: ${told}`}`);
    // A thing that was put down, or an editor that has closed, can't bring the edits any more.
    books.check(isSaved || (!!button && isClosed));
    if (!isSaved) return;
    servers.settle();
    visits.set(name!, Number.NEGATIVE_INFINITY);
    return true;
  }

  async function saveAndGo() {
    if (!hasEditor() || isAtOnce() || editor.stays || !(await tap(editor.saveButton))) return;
    await tap('Back', 0);
    let told = await listen(/Leave/);
    // A toast goes by itself.
    for (let i = 0; i < 30 && !told; i++) {
      await wait(100);
      if (screen.queryAllByText(/Not now|Network|fail|Minimum/).length > 0) told = 'that it failed';
    }
    await calm();
    told += await listen();
    note(`      ${hasEditor() ? 'still there' : 'gone'}: ${told}`);
    books.check(!told && !hasEditor());
    // What he was told may be about the page behind it.
    if (!hasEditor()) books.close();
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
    servers.settle();
  }

  async function open(next: EditorName) {
    const isFirst = !name;
    if (!isFirst) await leave();
    name = next;
    editor = EDITORS[next];
    const path = editor.at[mode]!;
    if (isFirst) {
      if (mode === 'fleet') await openApp(sim, path, { account: 'demo' });
      else await openApp(sim, '/pages-locale/home', { onRobot: true });
      await wait(1000);
      sim.tell();
      await calm();
    }
    // At the robot, the home page has read what the others build on.
    if (!isFirst || mode === 'robot') router.push(path as '/');
    await calm();
    await enter();
  }

  async function change(what: string, nth: number) {
    if (!hasEditor()) await enter();
    // Loading covers the app, and no finger gets through.
    await calm();
    if (!hasEditor()) return;
    if (isAtOnce() && isHeld() && !(await save('Done'))) return;
    const end = await editor.change(books, what, nth);
    if (end === 'deleted') {
      if (!isAtOnce()) await listen();
      else if (!(await save())) books.forgetDeleted();
    } else if (end && isAtOnce()) await save('Done');
    else if (end) await editor.hand!.putDown();
  }

  async function lock() {
    moveApp('inactive', 'background');
    await wait(5000);
    phone.isAsleep = true;
    await wait(60_000);
    phone.isAsleep = false;
    moveApp('active');
    await calm();
    await listen();
  }

  async function take(step: Step) {
    if (step === 'save' || step === 'save, pressed twice') {
      if (!hasEditor() || !isHeld()) return;
      await save(isAtOnce() ? 'Done' : editor.saveButton, step === 'save' ? 1 : 2);
    } else if (step === 'save and go back at once') await saveAndGo();
    else if (step === 'lock the phone for a minute') await lock();
    else if (step === 'leave and come back') {
      await leave();
      if (!hasEditor()) await enter();
    } else if ('open' in step) await open(step.open);
    else if ('change' in step) await change(step.change, step.nth ?? 0);
    else if ('trouble' in step || 'answer' in step) servers.expect(step);
    else books.change(() => editor.work(sim.world, books, step.colleague, step.nth ?? 0));
  }

  const names = (Object.keys(EDITORS) as EditorName[]).filter((each) => mode in EDITORS[each].at);
  const namesOf = <T extends object>(record: T) => Object.keys(record) as (keyof T)[];
  function invent(): Step {
    const nth = Math.floor(roll() * 12);
    if (!name) return { open: pick(roll, names) };
    return weigh<() => Step>(roll, [
      [5, () => ({ change: pick(roll, editor.changes), nth })],
      [2.2, () => 'save'],
      [0.8, () => 'save, pressed twice'],
      [0.5, () => 'save and go back at once'],
      [0.5, () => 'lock the phone for a minute'],
      [1, () => 'leave and come back'],
      [0.5, () => ({ open: pick(roll, names) })],
      [3, () => ({ colleague: pick(roll, WORK), nth })],
      [
        2,
        () => ({
          trouble: pick(roll, namesOf(FATES)),
          at: pick(roll, ['read', 'write', undefined]),
        }),
      ],
      [1.5, () => ({ answer: pick(roll, namesOf(ANSWERS)), after: pick(roll, [0, 0, 1, 2]), nth })],
    ])();
  }

  const steps: Step[] = [];
  try {
    for (let i = 0; i < (given?.length ?? STEPS); i++) {
      const step = given?.[i] ?? invent();
      steps.push(step);
      note(`  ${tell(step)}`);
      // Without an editor there is nothing to do.
      if (name || (typeof step === 'object' && 'open' in step)) await take(step);
      if (wrong) throw wrong;
    }
  } catch (error) {
    if (!(error instanceof Broken)) throw error;
    const broken = new Broken(error.rule.replace(':', `: ${name}:`), error.detail);
    if (!isKnown(broken)) return { steps, broken };
  }
  return { steps };
}

play({ half: 'saves', run });
