import { CONNECTIONS } from '@/lib/connections';
import { CanceledRequestError } from '@/lib/http';
import type { Order, OrderOptions } from '@/lib/order';
import { onPageEnd } from '@/platform/page-end';
import { KINDS, type Kind } from './kinds';
import type { Scope } from './links';

/** The robot that a command is for, and the user who gives it, both of the moment of his press. */
export interface Addressee {
  scope: Scope;
  id: string;
  user: string;
}

/** What somebody can set going by hand. */
export type Hand = 'drive' | 'gear';

/** A command that is under way, or waits for its turn. It belongs to its robot, whatever screen has sent it. */
interface Entry {
  to: Addressee;
  kind: Kind;
  /** What it switches on or off: a `Hand`, or a part of the robot. */
  part?: string;
  abort: AbortController;
  isSent: boolean;
}

const entries = new Set<Entry>();

/** On its own network there is only one, whose number may not be known at first. */
const isSameRobot = (one: Addressee, other: Addressee) =>
  one.scope === other.scope && (one.scope === 'locale' || one.id === other.id);

/** For a user who lets go of it: what would switch it on may still wait, or hang. */
export function takeBack(scope: Scope, hand: Hand) {
  for (const { to, kind, part, abort } of entries) {
    if (to.scope === scope && part === hand && kind !== 'off') abort.abort();
  }
}

/**
 * Of stops that hang one after another, the first may still arrive, and the newest may find a better line. So
 * many at most, for a phone has few connections.
 */
const MOST = { stop: 3, off: 2 };

/** What hangs must not keep a new stop waiting for a connection. */
function makeRoom(hanging: Entry[]) {
  const isRepeated = ({ kind, part }: Entry, i: number) =>
    hanging.findIndex((other) => other.kind === kind && other.part === part) < i;
  const least =
    hanging.find(({ kind }) => kind !== 'stop' && kind !== 'off') ?? hanging.find(isRepeated);
  if (hanging.length < CONNECTIONS || !least) return;
  least.abort.abort();
  makeRoom(hanging.filter((other) => other !== least));
}

/** Takes back what must not arrive after it. */
export function enter(to: Addressee, kind: Kind, part?: string) {
  const others = [...entries].filter((other) => isSameRobot(other.to, to));
  const underWay = () => others.filter(({ abort }) => !abort.signal.aborted);
  for (const other of others) {
    // Two that switch the same on could arrive the wrong way round.
    const isReplaced = other.kind !== 'off' && part && other.part === part;
    if (KINDS[kind].takesBack.includes(other.kind) || isReplaced) other.abort.abort();
  }
  if (kind === 'stop' || kind === 'off') {
    const same = underWay().filter((other) => other.kind === kind && other.part === part);
    if (same.length >= MOST[kind]) same[1]?.abort.abort();
    makeRoom(underWay().filter(({ isSent }) => isSent));
  }
  const abort = new AbortController();
  const own: Entry = { to, kind, part, abort, isSent: false };
  entries.add(own);
  // What still waits when the phone locks would go out as it is unlocked, and nobody expects it.
  const stopWaiting = onPageEnd(() => abort.abort());
  return {
    order(options: OrderOptions = {}) {
      stopWaiting();
      own.isSent = true;
      return { ...options, signal: abort.signal, canWait: false } as Order;
    },
    /** After each wait: another command may have taken it back. */
    check() {
      if (abort.signal.aborted) throw new CanceledRequestError();
    },
    leave() {
      stopWaiting();
      entries.delete(own);
    },
  };
}
