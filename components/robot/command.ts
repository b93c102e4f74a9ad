import type { ApiResponse } from '@/lib/client';
import { CanceledRequestError } from '@/lib/http';
import type { Order, OrderOptions } from '@/lib/order';
import { ANYTHING, writing } from '@/lib/writes';
import { i18n, type TextKey } from '@/locales';
import { showAppInfoToastV2 } from '@/stores/feedback/toasts';
import {
  endDrive,
  endGear,
  handToTask,
  isDrivenByOther,
  isFollowed,
  stay,
  switching,
} from './in-hand';
import { KINDS, type Kind } from './kinds';
import { robotNow } from './known';
import { type Gear, isSilent, links, type Scope } from './links';
import { type Addressee, enter, type Hand } from './orders';

export type { Addressee };

/** Taken at the press. `id`: of the robot that a page is about, where that may be another one by now. */
export const addressee = (scope: Scope, id = robotNow(scope).id): Addressee => ({
  scope,
  id,
  user: links[scope].user(),
});

/** Frames were missed, or may be by now: a colleague may have come without a word. */
const isInDoubt = (scope: Scope) => {
  const { channel, read } = links[scope];
  return read().heardIn !== channel.gaps || isSilent(channel);
};

/**
 * Why it is not this user's to command, as far as the app knows. What he has begun he may end, whosever robot
 * it is by now.
 */
function whyNotOwn({ scope, id, user }: Addressee, kind?: Kind): TextKey | undefined {
  if (!user) return 't_please_login_again';
  if (!id && scope === 'cloud') return 't_please_select_device';
  const isOwn = kind === 'end' || links[scope].isOwn(id);
  if (links[scope].user() !== user || !isOwn) return 't_device_no_longer_used';
}

/** Whether nothing speaks against it; else the user has read what does. */
function isFine(reason: TextKey | undefined): boolean {
  if (reason) showAppInfoToastV2(i18n.t(reason));
  return !reason;
}

/** Whether the robot is still this user's; else he has read that it isn't. */
export const isStillOwn = (to: Addressee) => isFine(whyNotOwn(to));

/** Why the user's robot can't be told such a thing now: for whoever is about to ask, or to open a page. */
export const whyNot = (scope: Scope, kind: Kind): TextKey | undefined =>
  KINDS[kind].refuses?.(robotNow(scope));

/** Whether it can be told it; else the user has read why not. */
export const canBeTold = (scope: Scope, kind: Kind) => isFine(whyNot(scope, kind));

/** Somebody else drives the robot, and nobody has agreed to end that. */
export class DrivenByOther extends CanceledRequestError {}

interface CommandOptions extends OrderOptions {
  /** What it switches by hand; off if the command is that, else on. */
  hand?: Hand;
  gear?: Gear;
  /** What else it switches: no start of that goes out after its stop. */
  part?: string;
  /** The user has agreed to end what somebody else drives. */
  endsDrive?: boolean;
  /** What speaks against this one beside its kind. */
  refuses?(): TextKey | undefined;
}

/** Several commands within so many ms wait for one answer; a later one may find a better line. */
const SHARED = 3000;
const questions = new Map<Scope, { id: string; at: number; answer: Promise<boolean> }>();

/** Whether the robot is still this user's, by its backend; else he has read that it isn't. */
function ask({ scope, id }: Addressee): Promise<boolean> {
  const last = questions.get(scope);
  if (last?.id === id && performance.now() - last.at < SHARED) return last.answer;
  const question = { id, at: performance.now(), answer: links[scope].ask(id) };
  questions.set(scope, question);
  const end = () => void (questions.get(scope) === question && questions.delete(scope));
  question.answer.then(end, end);
  return question.answer;
}

/**
 * Tells a robot something: the only way to do so. What can't be told it ends like a cancelled request, as does
 * what another command takes back; then the user has read why.
 */
export async function command<Answer extends ApiResponse<unknown>>(
  to: Addressee,
  kind: Kind,
  request: (order: Order) => Promise<Answer>,
  { hand, gear, part, endsDrive = false, refuses, ...options }: CommandOptions = {},
): Promise<Answer> {
  const { scope } = to;
  if (hand) stay(to, hand);
  const entry = enter(to, kind, hand ?? part);
  const refuse = (reason: TextKey | undefined) => {
    if (!isFine(reason)) throw new CanceledRequestError();
  };
  const check = () => {
    entry.check();
    refuse(whyNotOwn(to, kind) ?? whyNot(scope, kind) ?? refuses?.());
  };
  // A stop, and what goes out when the phone locks, has to leave in this very moment.
  try {
    if (KINDS[kind].isForOwner && isInDoubt(scope)) {
      refuse(whyNotOwn(to));
      if (!(await writing(ANYTHING, ask(to)))) throw new CanceledRequestError();
    }
    check();
    if (kind === 'start') {
      if (isDrivenByOther(scope) && !endsDrive) throw new DrivenByOther();
      await endDrive(to);
      check();
    }
    // It would turn on the way home.
    if (kind === 'go') endGear(scope);
    const settle =
      kind === 'start' ? handToTask(to) : hand && switching(to, hand, kind !== 'off', gear);
    try {
      const answer = await request(entry.order(options));
      settle?.(isFollowed(answer));
      return answer;
    } catch (error) {
      settle?.(undefined);
      throw error;
    }
  } finally {
    entry.leave();
  }
}

/** Switches remote control. `request`: in the place of the way's own. */
export const switchDrive = (
  to: Addressee,
  isOn: boolean,
  request = (order: Order) => links[to.scope].switchDrive(to.id, isOn, order),
) => command(to, isOn ? 'drive' : 'off', request, { hand: 'drive' });

/** Puts a gear to work, or stops it. */
export const switchGear = (to: Addressee, gear: Gear, isOn: boolean) =>
  command(
    to,
    isOn ? 'set' : 'off',
    (order) => links[to.scope].switchGear(to.id, gear, isOn, order),
    { hand: 'gear', gear },
  );
