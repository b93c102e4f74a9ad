// From the module, not the global: a test's fake timers must not stop the wait.
import { setTimeout as wait } from 'node:timers/promises';
import type { UploadedFile } from './body';

export type Side = 'fleet' | 'robot';

/** One request or websocket frame, as it came in. */
export interface Received {
  side: Side;
  /** When, by the machine's clock in ms. */
  at: number;
  /** "GET", "POST" ...; "FRAME" for a frame that a client sent over its websocket. */
  method: string;
  /** Below "/fleetapi" on the fleet server ("/account/login"). */
  path: string;
  /** As requested: whole path and query. */
  url: string;
  headers: Record<string, string>;
  query: Record<string, string>;
  form: Record<string, string>;
  /** The JSON body, or the frame. */
  // biome-ignore lint/suspicious/noExplicitAny: whatever the client sent
  json: any;
  files: UploadedFile[];
}

/** What to do with the next requests of a path, or with frames of a type, in place of answering. */
export interface AnswerRule {
  /** "/account/login"; for a websocket's handshake "/websocketapp" or "/robot". */
  path?: string;
  /** A client's websocket frame by its `type` ("ping", "HEARTBEAT"), in place of `path`. */
  frame?: string;
  side?: Side;
  method?: string;
  /** Answer with this envelope code, `message` and `data`; nothing else happens on the server. */
  code?: number;
  message?: string;
  data?: unknown;
  headers?: Record<string, string>;
  /** Answer with this HTTP status. */
  status?: number;
  /** Milliseconds before anything else happens. */
  delay?: number;
  /**
   * Cut the connection (a frame: ignore it) without an answer; "answer" does so after the server has
   * done what was asked.
   */
  drop?: boolean | 'answer';
  /** How many requests it holds for; all when absent. */
  times?: number;
}

export class AnswerSwitch {
  private rules: AnswerRule[] = [];

  /** The newest rule that fits wins. Returns its undo. */
  add(rule: AnswerRule) {
    const own = { ...rule };
    this.rules.unshift(own);
    return () => {
      this.rules = this.rules.filter((other) => other !== own);
    };
  }

  clear() {
    this.rules = [];
  }

  take(received: Received) {
    const rule = this.rules.find(
      (r) =>
        (r.times ?? 1) > 0 &&
        (!r.side || r.side === received.side) &&
        (!r.method || r.method.toUpperCase() === received.method) &&
        (received.method === 'FRAME'
          ? r.frame !== undefined && r.frame === received.json?.type
          : r.path === received.path),
    );
    if (rule?.times) rule.times--;
    return rule;
  }
}

const KEPT = 10_000;

/** Everything that came in, oldest first. */
export class Journal {
  readonly all: Received[] = [];
  private waiting = new Set<() => void>();

  add(received: Received) {
    this.all.push(received);
    if (this.all.length > KEPT) this.all.shift();
    for (const look of [...this.waiting]) look();
  }

  /** Requests of a path, without websocket frames. */
  find(path: string, method?: string) {
    return this.all.filter(
      (r) => r.method !== 'FRAME' && r.path === path && (!method || r.method === method),
    );
  }

  last(path: string, method?: string) {
    return this.find(path, method).at(-1);
  }

  /** Websocket frames that clients sent, all or those of a `type`. */
  frames(type?: string) {
    return this.all.flatMap((r) =>
      r.method === 'FRAME' && (!type || r.json?.type === type) ? [r.json] : [],
    );
  }

  /** The first entry that passes, now or within the time. */
  async until(test: (received: Received) => boolean, timeout = 20_000) {
    const deadline = new AbortController();
    let look = () => {};
    const found = new Promise<Received>((resolve) => {
      look = () => {
        const entry = this.all.find(test);
        if (entry) resolve(entry);
      };
      this.waiting.add(look);
      look();
    });
    const late = wait(timeout, undefined, { signal: deadline.signal }).then(() => {
      throw new Error(`Nothing of the kind came in within ${timeout} ms`);
    });
    late.catch(() => {});
    try {
      return await Promise.race([found, late]);
    } finally {
      this.waiting.delete(look);
      deadline.abort();
    }
  }

  clear() {
    this.all.length = 0;
  }
}

/** An open websocket of a client. */
export interface Connection {
  side: Side;
  /** Who opened it; "" on the robot. */
  openid: string;
  token: string;
  send(frame: object): void;
  close(): void;
}

/** Shared by every server of one simulation. */
export interface Exchange {
  received: Journal;
  answers: AnswerSwitch;
  sockets: Connection[];
}
