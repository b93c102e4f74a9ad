import type { IncomingMessage } from 'node:http';
import type { AnswerRule, Connection, Journal, Received, Side } from './exchange';
import type { News } from './fleet/message';
import { ok, type Reply, refuse } from './wire';
import type { World } from './world';

export interface Account {
  name: string;
  password: string;
}

export interface Simulators {
  fleet: { port: number; url: string };
  robot: { httpPort: number; socketPort: number };
  /** What the servers know; a test may change it at any time. */
  world: World;
  accounts: { fleet: Account[]; robot: Account };
  received: Journal;
  /** Websockets that clients hold open. */
  sockets: readonly Connection[];
  /** Refuses, delays or drops what comes next; returns its undo. */
  answer(rule: AnswerRule): () => void;
  /** Sends a frame to every open client of a side; returns how many there are. */
  push(side: Side, frame: object): number;
  /** Tells every client at once what it else hears every so often; for a world that stands still. */
  tell(): void;
  /** An alarm or an operation: an entry in the robot's log, and a notice to users. */
  raise(news?: Partial<News>): void;
  /** Begins a scene anew: nobody signed in, nothing on record, every answer as usual. */
  reset(scene?: string): void;
  stop(): Promise<void>;
}

const LOOPBACK = /^(::1$|(::ffff:)?127\.)/;

/** The switches for whoever drives the simulators from another process, below "/_sim". */
export function control(sim: Simulators, request: Received, from: IncomingMessage) {
  if (!LOOPBACK.test(from.socket.remoteAddress ?? '')) {
    return { ...refuse(403, 'Only from this machine'), status: 403 };
  }
  const { json, query, form } = request;
  if (Object.keys(form).length > 0) return refuse(400, 'Send JSON, with its content type');
  const actions: Record<string, () => Reply> = {
    'GET /_sim/world': () => ok({ accounts: sim.accounts, verifyCode: sim.world.verifyCode }),
    'GET /_sim/received': () =>
      ok(
        sim.received.all
          .filter(({ path }) => !query.path || path === query.path)
          .map((entry) => ({
            ...entry,
            files: entry.files.map(({ bytes, ...file }) => ({ ...file, size: bytes.length })),
          })),
      ),
    'POST /_sim/answer': () => {
      sim.answer(json);
      return ok();
    },
    'POST /_sim/push': () => ok(sim.push(json.side, json.frame)),
    'POST /_sim/raise': () => {
      sim.raise(json);
      return ok();
    },
    'POST /_sim/reset': () => {
      sim.reset(json?.scene);
      return ok();
    },
  };
  return actions[`${request.method} ${request.path}`]?.();
}
