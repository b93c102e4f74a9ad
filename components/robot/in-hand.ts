import { create } from 'zustand';
import { START_CONFIRMATION_CODES } from '@/api/clean';
import type { ApiResponse } from '@/lib/client';
import { TransportError } from '@/lib/http';
import type { Order } from '@/lib/order';
import { onReturnToApp } from '@/platform/foreground';
import { onPageEnd } from '@/platform/page-end';
import { insist } from './insist';
import { onRobotNews, robotNow, useRobotNow } from './known';
import {
  type Doing,
  type Gear,
  haltOf,
  links,
  NAV_STATUS,
  REPORT_TIME,
  type RobotWord,
  type Scope,
} from './links';
import { type Addressee, enter, type Hand, takeBack } from './orders';
import { STOP } from './steering';

/** What this phone has set going by hand. */
export interface InHand {
  to: Addressee;
  /** "maybe": nobody has answered. "over": it has ended, and the robot may go on reporting it for a while. */
  phase: 'asked' | 'maybe' | 'on' | 'over';
  /** Since when. */
  at: number;
  /** Its user has left, and the robot has yet to hear that. */
  isEnding?: boolean;
  /** The robot has reported the same. */
  isReported?: boolean;
  /** Somebody else has begun it: only who leaves the robot ends it, too. */
  isFound?: boolean;
  gear?: Gear;
}

type Hands = Partial<Record<Hand, InHand>>;

export const useInHand = create<Record<Scope, Hands>>(() => ({ cloud: {}, locale: {} }));

const handsOf = (scope: Scope) => useInHand.getState()[scope];

function keep(scope: Scope, hand: Hand, held: InHand | undefined) {
  useInHand.setState((now) => ({ [scope]: { ...now[scope], [hand]: held } }));
}

/** How each of them ends, and when nothing is left to end. */
const ENDS: Record<
  Hand,
  {
    isOver(robot: Doing): boolean;
    tell(held: InHand, order: Order): Promise<ApiResponse<unknown>>;
  }
> = {
  drive: {
    isOver: ({ navStatus }) => navStatus !== NAV_STATUS.REMOTE,
    tell: ({ to }, order) => links[to.scope].switchDrive(to.id, false, order),
  },
  gear: {
    // A task takes over what turns.
    isOver: ({ hasTask }) => hasTask,
    tell: ({ to, gear }, order) => links[to.scope].switchGear(to.id, gear!, false, order),
  },
};

const markOver = (to: Addressee, hand: Hand) =>
  keep(to.scope, hand, hand === 'drive' ? { to, phase: 'over', at: performance.now() } : undefined);

/** Compares remote control with the robot's last word, which decides once it has had time to follow. */
function reviewDrive(scope: Scope) {
  const { drive } = handsOf(scope);
  if (!drive || drive.phase === 'asked') return;
  const { navStatus, heardAt } = links[scope].read();
  const isOn = navStatus === NAV_STATUS.REMOTE;
  const left = drive.isReported ? 0 : drive.at + REPORT_TIME - performance.now();
  if (isOn === (drive.phase !== 'over')) {
    if (!isOn) keep(scope, 'drive', undefined);
    else if (!drive.isReported) {
      const phase = drive.phase === 'maybe' ? 'on' : drive.phase;
      keep(scope, 'drive', { ...drive, phase, isReported: true });
    }
  } else if (heardAt < drive.at) return;
  else if (left <= 0) keep(scope, 'drive', undefined);
  else setTimeout(() => handsOf(scope).drive === drive && reviewDrive(scope), left + 1);
}

for (const scope of ['cloud', 'locale'] as const) {
  let last = links[scope].read();
  links[scope].onWord(() => {
    const before = last;
    last = links[scope].read();
    if (!last.isTold) return;
    const isNews =
      last.heardAt !== before.heardAt ||
      last.navStatus !== before.navStatus ||
      last.hasTask !== before.hasTask;
    if (!isNews) return;
    // A task takes over what turns.
    const hadTask = before.hasTask && before.id === last.id;
    if (last.hasTask && !hadTask && handsOf(scope).gear) keep(scope, 'gear', undefined);
    reviewDrive(scope);
  });
}

/** Whether remote control is on, as far as it is known. */
function isDriveOn(scope: Scope, { id, navStatus }: RobotWord) {
  const { drive } = handsOf(scope);
  const isKnown = drive?.to.id === id && drive.phase !== 'asked' && drive.phase !== 'maybe';
  return isKnown ? drive.phase !== 'over' : navStatus === NAV_STATUS.REMOTE;
}

/** Whether somebody else drives the robot. */
export function isDrivenByOther(scope: Scope) {
  const { navStatus, id } = robotNow(scope);
  const { drive } = handsOf(scope);
  return navStatus === NAV_STATUS.REMOTE && (drive?.to.id !== id || drive.isFound === true);
}

/** When this phone has started a task last: until the robot has reported after that, its word is old. */
const begunAt: Record<Scope, number> = {
  cloud: Number.NEGATIVE_INFINITY,
  locale: Number.NEGATIVE_INFINITY,
};

/** So long after its press a start without an answer may still reach the robot, in ms. */
const LATEST_START = 10_000;

/** What ends by itself, by way and hand: each stops that. */
const endings = new Map<string, () => void>();

/**
 * Ends it for a user who has left. A robot that can't be reached, or refuses, hears it again until it agrees,
 * unless somebody else has it by then.
 */
function end(hand: Hand, left: InHand) {
  const { to, at, phase } = left;
  const { scope, id, user } = to;
  const link = links[scope];
  const { isOver, tell } = ENDS[hand];
  const key = `${scope} ${hand}`;
  endings.get(key)?.();
  // Nobody waits for the answer to its start any more.
  keep(scope, hand, { ...left, phase: phase === 'asked' ? 'maybe' : phase, isEnding: true });
  const held = () => {
    const now = handsOf(scope)[hand];
    return now?.at === at && link.user() === user ? now : undefined;
  };
  let isLate = link.read().heardIn !== link.channel.gaps;
  /** Where no word was missed a try needs to wait for none. */
  function lastWord(): Doing | undefined {
    const { heardIn, heardAt, hasTask, id: current } = link.read();
    const isSure =
      heardIn === link.channel.gaps &&
      (current === id || current === '') &&
      (hand === 'drive' || !(heardAt - begunAt[scope] < REPORT_TIME));
    return isSure ? { hasTask, navStatus: NAV_STATUS.REMOTE, isOld: true } : undefined;
  }
  let known = lastWord();
  /** The robot has agreed. */
  let isTold = phase === 'over';
  let isRefused = false;

  /** Gives whether nothing is left to do. */
  async function tryOnce(signal: AbortSignal) {
    const robot = known ?? (await link.look(id, signal));
    known = undefined;
    const own = held();
    if (!own || signal.aborted) return true;
    if (!robot) keep(scope, hand, undefined);
    if (!robot || isOver(robot)) return !robot?.isOld;
    // It may not have heard that of the joystick, either.
    if (isLate && hand === 'drive') link.steer(id, STOP);
    isLate = true;
    const entry = enter(to, 'off', hand);
    try {
      const answer = await tell(own, entry.order({ keepalive: true, silent: true }));
      // One that refuses at first may be out of reach; a brush may turn again after an emergency stop.
      isRefused = !isFollowed(answer);
      if (isRefused) return hand === 'drive' && !robot.isOld;
      isTold = true;
      // A start without an answer may still be on its way, and come after its end: once more, then.
      const isLast = phase === 'on' || performance.now() - at > LATEST_START;
      // Its user has come back meanwhile.
      if (signal.aborted && held()) markOver(to, hand);
      return isLast;
    } finally {
      entry.leave();
    }
  }

  const tries = insist(
    async (signal) => (await tryOnce(signal).catch(() => false)) || !held(),
    stop,
  );
  const undo = [
    tries.stop,
    link.channel.hurry(0),
    link.channel.on('open', tries.tryNow),
    onPageEnd(() => {
      // The last try may hang, and an app in the background may be frozen at once.
      if (isRefused) known = lastWord();
      tries.tryNow();
    }),
    // The last one may have died while the phone slept.
    onReturnToApp(tries.tryNow),
    onRobotNews(scope, haltOf, (halt) => halt === undefined && tries.tryNow()),
  ];
  function stop() {
    for (const off of undo) off();
    endings.delete(key);
    const now = handsOf(scope)[hand];
    if (now?.at !== at) return;
    if (isTold) return markOver(to, hand);
    const isOwn = link.user() === user && !now.isFound;
    keep(scope, hand, isOwn ? { ...now, isEnding: false } : undefined);
    if (hand === 'drive') reviewDrive(scope);
  }
  endings.set(key, stop);
  tries.tryNow();
}

function endHand(scope: Scope, hand: Hand) {
  takeBack(scope, hand);
  const held = handsOf(scope)[hand];
  if (held && !held.isEnding && held.phase !== 'over') end(hand, held);
}

/** For a user who has come back to his robot, or tells it something newer: he will leave it again. */
export function stay({ scope, id }: Addressee, hand: Hand) {
  if (handsOf(scope)[hand]?.to.id === id) endings.get(`${scope} ${hand}`)?.();
}

export const endGear = (scope: Scope) => endHand(scope, 'gear');

/** For a user who leaves his robot, or whose phone locks. */
export function letGo(scope: Scope) {
  endHand(scope, 'drive');
  endHand(scope, 'gear');
}

/**
 * Whoever drives has the robot in hand, also if remote control was on before he came. `isFound`: he only
 * leaves it.
 */
export function takeOver(to: Addressee, isFound = false) {
  const { drive } = handsOf(to.scope);
  const isHeld = drive?.to.id === to.id && drive.phase !== 'over';
  if (isHeld && (isFound || !drive.isFound)) return;
  keep(to.scope, 'drive', { to, phase: 'on', at: performance.now(), isReported: true, isFound });
}

/**
 * Before a start: a robot that takes a task under remote control stands, and sets off once that ends. One that
 * refuses to end it gets its task all the same.
 */
export async function endDrive(to: Addressee) {
  const { scope, id } = to;
  if (!isDriveOn(scope, robotNow(scope))) return;
  const entry = enter(to, 'off', 'drive');
  try {
    const { code } = await links[scope].switchDrive(id, false, entry.order({ silent: true }));
    if (code === 200) markOver(to, 'drive');
  } catch (error) {
    // Nobody has told of it yet.
    throw error instanceof TransportError ? new TransportError(error.code, error.message) : error;
  } finally {
    entry.leave();
  }
}

/** Whether the robot does as it was told. It may also answer that it doesn't, or with a question. */
export const isFollowed = ({ code, data }: ApiResponse<unknown>) =>
  code === 200 && data !== false && !START_CONFIRMATION_CODES.includes(data);

/** What comes of a command: undefined without an answer. */
type Settle = (isDone: boolean | undefined) => void;

/** A task is about to begin, and takes over what turns. */
export function handToTask(to: Addressee): Settle {
  const { scope } = to;
  begunAt[scope] = performance.now();
  const isEnding = handsOf(scope).gear?.isEnding;
  stay(to, 'gear');
  return (isDone) => {
    if (isDone) keep(scope, 'gear', undefined);
    else if (isEnding) endGear(scope);
  };
}

/** Something is being switched by hand. */
export function switching(to: Addressee, hand: Hand, isOn: boolean, gear?: Gear): Settle {
  const last = handsOf(to.scope)[hand];
  // What was asked for before may have been heard all the same.
  const before: InHand | undefined = last?.phase === 'asked' ? { ...last, phase: 'maybe' } : last;
  const at = performance.now();
  const isNewer = () => (handsOf(to.scope)[hand]?.at ?? at) > at;
  if (!isOn) {
    return (isDone) => {
      if (!isDone || isNewer()) return;
      const now = handsOf(to.scope)[hand];
      // The start may still come. Of a drive the robot itself tells, of a brush perhaps nobody.
      const mayCome = now?.phase === 'maybe' && performance.now() - now.at < LATEST_START;
      if (mayCome && hand === 'gear') end(hand, { ...now, phase: 'over' });
      else markOver(to, hand);
    };
  }
  const held: InHand = { to, phase: 'asked', at, gear };
  keep(to.scope, hand, held);
  return (isDone) => {
    const current = handsOf(to.scope)[hand];
    if (current ? current !== held : !isDone) return;
    const now: InHand = isDone
      ? { ...held, phase: 'on', at: performance.now() }
      : { ...held, phase: 'maybe' };
    keep(to.scope, hand, isDone === false ? before : now);
  };
}

/** Whether remote control is on, and whether that is about to change by itself. */
export function useDrive(scope: Scope) {
  // Also draws anew what `isDriveOn` reads of it.
  const drive = useInHand((now) => now[scope].drive);
  const isOn = useRobotNow(scope, (robot) => isDriveOn(scope, robot));
  return { isOn, isEnding: drive?.isEnding === true };
}
