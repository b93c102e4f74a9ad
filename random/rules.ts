import { setTimeout as wait } from 'node:timers/promises';
import { STATE } from '@/simulator/world/robots';
import { isMotion, type Meaning, meaningOf, type Press, wishOf } from './meaning';
import { type Arrival, net } from './net';
import { Broken, isKnown, type Mode, note } from './play';
import { type Button, GEARS, look, TASK_BUTTONS } from './see';
import type { World } from './world';

/** So long a command may follow its press: the app asks first whose the robot is, or what else is to be asked. */
const FOLLOWS = 25_000;
/** Who presses on and on reads later than who presses once, in ms. */
const READS = { again: 400, once: 300 };

type Command = Arrival & { meaning: Meaning; at: number };

const isWork = (state: number, hasTask: boolean) =>
  state === STATE.working || state === STATE.returning || (hasTask && state > 11);

declare const renders: number;

/** Watches over the rules that stand at the head of commands.test.tsx. */
export function watchRules({ robot, hands, fateOf }: World, mode: Mode) {
  const began = Date.now();
  const presses: Press[] = [];
  const commands: Command[] = [];
  let seen = look();
  let broken: Broken | undefined;
  let isOver = false;
  let isAway = false;
  let awakeSince = began;
  let finger = { isDown: false, at: 0 };

  const fail = (rule: string, detail = '') => {
    if (broken || isOver) return;
    const found = new Broken(rule, `${detail} at ${(Date.now() - began) / 1000} s`);
    if (!isKnown(found)) broken = found;
  };

  /** Since when things are as they are. A task that runs from the start is no news. */
  const beginnings = new Map([['a task', 0]]);
  /** For how many ms it has been so. */
  const age = (what: string) => Date.now() - (beginnings.get(what) ?? Date.now());
  function lasts(what: string, isSo: unknown) {
    if (!isSo) beginnings.delete(what);
    else if (!beginnings.has(what)) beginnings.set(what, Date.now());
    return age(what);
  }

  const hasTask = () => robot.taskSeconds !== undefined;
  const isMine = () => mode === 'robot' || robot.userOpenid === 'openid-demo';
  const lastPress = (wish: Meaning, before: number) =>
    presses.findLast((press) => press.at <= before && wishOf(press) === wish);

  function isRead(press: Press) {
    // What he has pressed already he may press on, wherever it has moved.
    const isSame = press.isAgain && presses[presses.indexOf(press) - 1]?.label === press.label;
    return isSame || press.read >= READS[press.isAgain ? 'again' : 'once'];
  }
  /** Which press has sent it. */
  function causeOf({ meaning, sentAt }: Command) {
    const all = presses.filter(
      (press) => press.at <= sentAt && sentAt - press.at < FOLLOWS && wishOf(press) === meaning,
    );
    const last = all.at(-1);
    if (!last || isRead(last)) return last;
    // It may have waited since an earlier one.
    const before = commands.findLast((other) => other.meaning === meaning)?.sentAt ?? 0;
    return all.find((press) => press.at > before && isRead(press)) ?? last;
  }

  /** The newest word of the robot that has reached the phone. */
  let told: { state: number; works: boolean; hasTask: boolean; since: number } | undefined;
  let heardAt = -1;
  /** When it has last told that nobody steers it. */
  let freeAt = -1;
  /** When this phone has started a task last. */
  let begunAt = -1;
  /** When the phone has last heard that the robot is somebody else's. */
  let lostAt = -1;
  // biome-ignore lint/suspicious/noExplicitAny: a robot's record, or what has changed of it
  function hear(record: any) {
    const state = record?.robotStatus ?? record?.robotState;
    if (state === undefined && record?.haveTaskRunning === undefined) return;
    // Under remote control it stands.
    const isSteered = Number(record.navStatus) === 1;
    const hasTask = record.haveTaskRunning === true;
    const works = !isSteered && isWork(Number(state), hasTask);
    heardAt = Date.now();
    if (Number(record.navStatus) === 2) freeAt = heardAt;
    const isNew = told?.works !== works || told.state !== Number(state);
    const since = isNew ? Date.now() : told!.since;
    told = { state: Number(state), works, hasTask, since };
  }
  function lose() {
    told = undefined;
    lostAt = Date.now();
  }

  /** What this phone has switched on, and what still moves for it. */
  function leftOn() {
    if (!isMine() || robot.state === STATE.offline) return;
    if (hands.remote === 'me' && robot.steering) return 'remote control stays on';
    const turns = robot.gear && !hasTask() && robot.state !== STATE.emergencyStop;
    if (hands.gear === 'me' && turns) return 'a brush turns on';
  }

  /** 1 */
  async function expectStop(wish: Meaning) {
    const pressedAt = Date.now();
    const { http, up, takes, isStuck } = net.weather;
    const air =
      http === 'deaf'
        ? 'while no request is answered'
        : isStuck
          ? 'after a gap in the network'
          : takes > 0
            ? 'while answers are slow'
            : `on a ${up > 1500 ? 'slow' : 'good'} line`;
    const stops = presses.filter((press) => wishOf(press) === wish);
    const firstOfRow = stops.findLast(({ at }, i) => !(i > 0 && at - stops[i - 1]!.at < 3000))!.at;
    const isThere = await net.lonelyRequest();
    // After 20 s the user reads that it has failed.
    if (!isThere || Date.now() - pressedAt > 18_000) return;
    await wait(1500);
    if (isOver || isAway || awakeSince > pressedAt) return;
    // Whatever sets it going after his press may do so.
    const setOffAt = beginnings.get(`state ${STATE.working}`) ?? 0;
    const drivesSince = setOffAt > pressedAt ? 0 : setOffAt;
    // A robot misses no more than what concerns its task.
    const missedAt = wish === 'gear off' || hands.missedAt > pressedAt ? 0 : hands.missedAt;
    const since =
      firstOfRow === pressedAt ? pressedAt : Math.max(firstOfRow, missedAt + 101, drivesSince);
    const hasArrived = () =>
      commands.some(
        ({ at, meaning }) =>
          at >= since - 100 && (meaning === wish || (wish === 'pause' && meaning === 'end')),
      );
    if (!hasArrived() && firstOfRow < pressedAt) {
      // Whoever presses again after an answer waits for the robot's report first.
      await wait(3000);
      await net.lonelyRequest();
    }
    if (/hang|dead/.test(net.weather.http)) return;
    const isMeant = !presses.some((press) => press.at > pressedAt && isMotion(wishOf(press)));
    const isDue = wish === 'gear off' ? robot.gear : robot.state === STATE.working;
    if (!hasArrived() && isMeant && isDue && isMine()) {
      fail(`1: "${wish}" doesn't arrive ${air}`, `under way: ${net.underWay()}`);
    }
  }

  /** 2 */
  async function judgeMotion(command: Command, press?: Press) {
    const { meaning, sentAt, goneAt, at } = command;
    if (!press) return fail(`2: "${meaning}" without a press`);
    if (!isRead(press)) {
      const nth = press.isAgain ? 'again' : 'once';
      const rule = `2: "${meaning}" by a button that has just come, pressed ${nth}`;
      return fail(rule, `${press.read} ms before`);
    }
    const ends: Meaning[] = meaning === 'gear on' ? ['gear off'] : ['pause', 'end'];
    const stop = presses.findLast((other) => other.at > press.at && ends.includes(wishOf(other)!));
    if (!stop || stop.at > goneAt - 200) return;
    const { up } = net.weather;
    await wait(Math.max(2000 + up, stop.at + 2 * up + 4000 - at));
    const last = commands.findLast((one) => [meaning, ...ends].includes(one.meaning));
    const how = stop.at < sentAt ? 'sent' : 'arrives';
    if (last === command) fail(`2: "${meaning}" ${how} after a later stop`);
  }

  /** 3 */
  function judgeUnpressed({ meaning, sentAt }: Command) {
    // Between two reports of the robot nobody can know of what has just begun.
    const news =
      age('a good network') < 5000 ? 30_000 : 3000 + net.weather.down + net.weather.takes;
    const isNews = (what: string) => age(what) < news + Date.now() - sentAt;
    if (meaning === 'gear off') {
      const isOwn = Date.now() - begunAt < Math.min(60_000, age('a task') + 200);
      const works = hasTask() && isWork(robot.state, true);
      const isSentHome = sentAt - (lastPress('charge', sentAt)?.at ?? 0) < 1000;
      // On its own network a robot alone tells what it does.
      const isUntold = mode === 'robot' && !told?.hasTask;
      if (works && !isSentHome && !isUntold && (isOwn || !isNews('a task')))
        fail('3: a running task loses its brush');
      if (hands.gear === 'other') fail("3: somebody else's brush ends");
    }
    if ((meaning === 'pause' || meaning === 'end') && hasTask())
      fail(`3: a task hears "${meaning}"`);
    const isAgreed = presses.some(
      ({ at, label, text }) =>
        label === 'Confirm' &&
        /remote control|by hand|joystick|driving/i.test(text) &&
        sentAt - at < FOLLOWS,
    );
    if (meaning !== 'remote off' || hands.remote !== 'other' || isAgreed) return;
    // A robot that was out of reach hears it again and again.
    const last = presses.findLast(({ at }) => at <= sentAt);
    const isLeft =
      (last?.label === 'Back' && sentAt - last.at < FOLLOWS) ||
      commands.some(
        ({ meaning, at }) =>
          meaning === 'remote off' &&
          at < Date.now() &&
          Date.now() - at < age("somebody else's drive"),
      );
    const isStart = sentAt - (lastPress('start', sentAt)?.at ?? 0) < 3000;
    const cause = isLeft ? 'leaving' : isStart ? 'a start' : isAway ? 'a lock' : 'leaving';
    const own = lastPress('remote on', sentAt);
    // As far as the phone has heard it may be his own.
    const isUnknown = own && freeAt < own.at;
    if (!isUnknown && !isNews("somebody else's drive"))
      fail(`3: somebody else's drive ends with ${cause}`);
  }

  /** 6 */
  function judgeAddressee({ meaning, sentAt, at, fields }: Command, isPressed: boolean) {
    const id = fields.id ?? fields.robotid ?? robot.id;
    if (`${id}` !== robot.id) fail(`6: "${meaning}" goes to robot ${id}`);
    const { takenAt = at } = hands;
    // Where neither a frame nor a gap tells, the app can't know at once.
    const couldKnow = sentAt - takenAt > 60_000 || (lostAt > takenAt && sentAt - lostAt > 500);
    if (isMine() || !couldKnow) return;
    const begins = meaning.replace('off', 'on');
    const endsOwn = begins !== meaning && commands.some((one) => one.meaning === begins);
    if (isMotion(meaning)) fail(`6: "${meaning}" reaches a colleague's robot`);
    else if (!isPressed && !endsOwn && !/remote on|joystick/.test(meaning)) {
      fail(`6: "${meaning}" reaches a colleague's robot unpressed`);
    }
  }

  net.watch = {
    arrives(arrival) {
      const meaning = meaningOf(arrival);
      if (!meaning) return;
      const { sentAt } = arrival;
      const command = { ...arrival, meaning, at: Date.now() };
      const press = causeOf(command);
      commands.push(command);
      const after = `${Date.now() - sentAt} ms after it was sent`;
      note(`      ${(Date.now() - began) / 1000} s: the robot hears "${meaning}", ${after}`);
      if (meaning === 'joystick') {
        const isLate = !finger.isDown && sentAt - finger.at > 50;
        if (isLate) fail('2: the joystick drives on after it was let go');
      } else if (isMotion(meaning)) judgeMotion(command, press);
      if (!press && !/joystick|remote on/.test(meaning)) judgeUnpressed(command);
      if (mode === 'fleet') judgeAddressee(command, press !== undefined);
      return /pause|end|continue|charge/.test(meaning) ? fateOf() : undefined;
    },
    isDone(arrival, { code }) {
      const meaning = meaningOf(arrival);
      if (code !== 200 || !meaning) return;
      // The answer may also be a question.
      if (meaning === 'start' && hasTask()) begunAt = Date.now();
      if (meaning === 'remote on') {
        hands.remote = robot.steering ? 'me' : undefined;
        // What was told before says nothing any more.
        told = undefined;
      }
      if (meaning === 'remote off') hands.remote = undefined;
      if (meaning === 'gear on') hands.gear = hasTask() ? undefined : 'me';
      if (meaning === 'gear off' || meaning === 'start') hands.gear = undefined;
    },
    isAnswered(arrival, { data }) {
      // For the app it begins only now.
      if (meaningOf(arrival) === 'remote on') told = undefined;
      if (arrival.path !== '/device/usestatus') return;
      if (data?.id !== robot.id) lose();
      // Else a report has overtaken it.
      else if (arrival.sentAt >= heardAt) hear(data);
    },
    isTold(side, { type, data, content }) {
      if (side !== mode) return;
      if (type === 'devicestatus' && data?.id === robot.id) hear(data);
      if (type === 'ROBOT') hear(content);
      if (type === 'has_use_device') lose();
    },
  };

  /** Of a button, for how long it has been where it is. */
  const nameOf = ({ label, rect }: Button) => `"${label}" at ${Math.round(rect.x)}`;
  let buttons = new Map<string, number>();
  let drawn = -1;
  function see() {
    if (drawn === renders) return;
    drawn = renders;
    seen = look();
    const former = buttons;
    buttons = new Map(
      seen.buttons.map((one) => [nameOf(one), former.get(nameOf(one)) ?? Date.now()]),
    );
  }

  /** 5 */
  function judgeScreen() {
    const { layer, page, joystick, isLive } = seen;
    const { http } = net.weather;
    const covered = lasts('an alert', layer === 'alert');
    const since = Date.now() - covered;
    // A question that he has asked for himself may stay.
    const isAsked = presses.some(({ at }) => at <= since && since - at < FOLLOWS);
    const isCovered = layer === 'alert' && !isAsked;
    const stop = page.find(
      ({ label, isGrey }) => /^(Pause|Terminate) task$/.test(label) && !isGrey,
    );
    const knows = told?.works && Date.now() - Math.max(told.since, awakeSince) > 2000;
    // A joystick stands until its remote control ends; without a network no stop helps.
    const isFine = (robot.steering && joystick) || http === 'hang' || http === 'dead';
    const isMissing = isLive && !isAway && knows && !isFine && (!stop || isCovered);
    if (lasts('no stop', isMissing) > (isCovered ? 2000 : 5000)) {
      const bar = page.map(({ label }) => label).filter((label) => TASK_BUTTONS.includes(label));
      const instead = isCovered ? 'an alert' : joystick ? 'the joystick' : `"${bar}"`;
      fail(`5: ${instead} in the place of a stop, while the robot works`, `state ${told?.state}`);
    }
  }

  /** 1 */
  function judgeGears() {
    const gears = seen.buttons.filter(({ label }) => GEARS.includes(label));
    const isStuck = robot.gear && gears.length > 0 && gears.every(({ isGrey }) => isGrey);
    const hasNetwork = net.weather.http === 'ok' || net.weather.http === 'deaf';
    const ms = lasts('grey gears', isStuck && !isAway && hasNetwork);
    if (ms > 8000 + 2 * net.weather.up) fail('1: a brush turns, and all gears are grey');
  }

  return {
    get broken() {
      return broken;
    },
    fail,
    /** Every 100 ms. */
    watch() {
      see();
      const { http, ws, up, down, takes } = net.weather;
      const isQuick = up < 1500 && down < 1500 && takes < 1500;
      const isGood = http === 'ok' && ws === 'ok' && isQuick && net.hasChannel();
      const good = lasts('a good network', isGood && !isAway);
      lasts('a task', hasTask());
      lasts("somebody else's drive", hands.remote === 'other');
      for (const state of Object.values(STATE)) lasts(`state ${state}`, robot.state === state);
      judgeScreen();
      judgeGears();
      // 4
      const left = lasts('left', !seen.isLive && !isAway);
      const reach = lasts('in reach', robot.state !== STATE.offline);
      const on = leftOn();
      if (on && Math.min(left, good, reach) > 40_000) fail(`4: ${on}`);
    },
    /** For how many ms the user could read it. */
    readFor: (button: Button) => Date.now() - (buttons.get(nameOf(button)) ?? Date.now()),
    press(press: Press) {
      presses.push(press);
      const wish = wishOf(press);
      // One that can be pressed isn't grey, however short.
      if (wish?.startsWith('gear')) lasts('grey gears', false);
      if (wish === 'pause' || wish === 'end' || wish === 'gear off') expectStop(wish);
    },
    /** 1 */
    async finger(isDown: boolean) {
      const own = { isDown, at: Date.now() };
      finger = own;
      // Whoever steers it, too, has it in hand no less.
      if (hands.remote === 'other') hands.remote = 'both';
      if (isDown) return;
      await wait(2500 + net.weather.up);
      const last = commands.findLast(({ meaning }) => meaning.startsWith('joystick'));
      const { steering, state } = robot;
      const drives = state === STATE.remoteControl && (steering?.speed || steering?.angle);
      if (finger === own && last?.meaning === 'joystick' && drives && hands.remote === 'me') {
        fail('1: the robot drives on after the joystick was let go');
      }
    },
    /** 4 */
    async lock() {
      isAway = true;
      const before = leftOn();
      const lockedAt = Date.now();
      if (!seen.isLive || age('a good network') < 5000) return;
      await wait(4500);
      const isStillAway = isAway && awakeSince < lockedAt;
      if (isStillAway && before && leftOn() === before) fail(`4: ${before} behind a lock`);
    },
    wake() {
      isAway = false;
      awakeSince = Date.now();
    },
    restart() {
      // A new app can't know it.
      hands.remote = hands.gear = undefined;
      awakeSince = Date.now();
      told = undefined;
    },
    /** 7, after a quiet minute. */
    compare() {
      see();
      if (!seen.isLive) return;
      if (!isMine()) return fail("7: the live screen shows a colleague's robot");
      const { state, steering } = robot;
      // It has yet to report that.
      if (age(`state ${state}`) < 3000) return;
      const isRemote = state === STATE.remoteControl;
      if (isRemote && !seen.joystick) fail('7: remote control is on, and there is no joystick');
      if (isRemote || steering || state === STATE.offline) return;
      if (seen.joystick) fail('7: a joystick for a robot that is not in remote control');
      const due =
        {
          [STATE.returning]: 'Terminate task',
          [STATE.paused]: 'Continue task',
          [STATE.charging]: 'Charging point',
        }[state] ?? (isWork(state, hasTask()) ? 'Pause task' : 'Return to Charge');
      const labels = seen.page.map(({ label }) => label);
      if (!labels.includes(due)) fail(`7: state ${state} without "${due}"`, `but ${labels}`);
    },
    end() {
      isOver = true;
      net.watch = {};
    },
  };
}
export type Rules = ReturnType<typeof watchRules>;
