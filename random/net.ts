import { EventEmitter } from 'node:events';
import { Readable } from 'node:stream';
import { setTimeout as wait } from 'node:timers/promises';
import type { Exchange, Side } from '@/simulator/exchange';
import type { Service } from '@/simulator/wire';
import { phone } from './clock';

/*
 * The phone's network, inside of the process: requests and frames take their time by the clock of the run, and
 * get lost. The simulated servers answer as they always do.
 */

export interface Weather {
  /** From a request to its arrival, and from an answer to the phone, in ms. */
  up: number;
  down: number;
  /** What the server needs for an answer, in ms. */
  takes: number;
  /** "hang": nothing gets through for now; "dead": all fails at once; "deaf": no request is answered. */
  http: 'ok' | 'hang' | 'dead' | 'deaf';
  /** "silent": it has died, and nobody says so; "stall": it lives, but the robot's reports don't come. */
  ws: 'ok' | 'silent' | 'stall' | 'refused';
  /** What was under way before stays dead, as after a change of the access point; all else works. */
  isStuck?: boolean;
}
const GOOD: Weather = { up: 60, down: 60, takes: 0, http: 'ok', ws: 'ok' };

/** A request or frame of the phone that has reached a server. */
export interface Arrival {
  side: Side;
  sentAt: number;
  /** Since when nothing could call it back. */
  goneAt: number;
  /** "GET", "POST" ..., or "FRAME". */
  method: string;
  path: string;
  // biome-ignore lint/suspicious/noExplicitAny: whatever the app sends
  fields: Record<string, any>;
}

/** What becomes of one request, whatever the weather. */
export interface Fate {
  /** Before the server does what it asks for, or after. */
  lost?: 'before' | 'after';
  /** What the server says in the place of doing it. */
  says?: { code: number; message: string; data: null };
  /** For its answer, in ms. */
  takes?: number;
  /** The answer's data, as the phone gets them. */
  alter?(data: unknown): unknown;
}

// biome-ignore lint/suspicious/noExplicitAny: whatever the servers say
type Json = any;

/** Who looks on. */
interface Watch {
  /** Before the server does anything. */
  arrives?(arrival: Arrival): Fate | undefined;
  /** The server has answered. */
  isDone?(arrival: Arrival, answer: Json): void;
  /** The phone gets that. */
  isAnswered?(arrival: Arrival, answer: Json): void;
  isTold?(side: Side, frame: Json): void;
}

/** As many as an iPhone has to one server at a time; Android has five. */
const CONNECTIONS = 4;

const wireOf = () => jest.requireActual<typeof import('@/simulator/wire')>('@/simulator/wire');
type Handlers = ReturnType<ReturnType<typeof wireOf>['handlersOf']>;
const servers = new Map<number, Handlers & { service: Service }>();
/** For `jest.mock('@/simulator/wire')`. */
export const wire = {
  ...wireOf(),
  async serve(service: Service, _host: string, _port: number, exchange: Exchange) {
    const port = 40_000 + servers.size;
    servers.set(port, { service, ...wireOf().handlersOf(service, exchange) });
    return { port, stop: async () => {} };
  },
};

let turned: Promise<void>;
let turn = () => {};
/** What has left before such an end never gets an answer, nor does anybody say so. */
let ends = 0;
/** Requests without an answer. */
let open = new Set<{ host: string; name: string }>();
const sockets = new Set<PhoneSocket>();

export const net = {
  weather: GOOD,
  watch: {} as Watch,
  /** Of the servers, by those that the app knows. */
  ports: {} as Record<string, number>,
  /** Whether the phone has a channel that lives. One that dies without a sign it misses for up to 20 s. */
  hasChannel: () => [...sockets].some((socket) => socket.lives),
  underWay: () => [...open].map(({ name }) => name),
  turn(weather: Partial<Weather> = {}) {
    net.weather = { ...GOOD, ...weather };
    const { http, ws, isStuck } = net.weather;
    // What is on its way comes before all that follows.
    turn();
    turned = new Promise((go) => {
      turn = go;
    });
    if (isStuck) ends++;
    if (isStuck || http === 'dead' || ws === 'silent') {
      for (const socket of sockets) socket.die(http === 'dead' ? 4000 : undefined);
    }
  },
  /** Takes as long as a request that leaves now and is left alone; whether that arrives. */
  async lonelyRequest() {
    const own = ends;
    await travel((net.weather.up * 2) / 3);
    await travel(net.weather.up / 3);
    return own === ends && net.weather.http !== 'dead';
  },
  /** The app ends, and with it all that it has open. */
  cut() {
    ends++;
    open = new Set();
    for (const socket of sockets) socket.die();
    net.turn();
  },
};
net.turn();

async function travel(ms: number) {
  await Promise.race([wait(ms), turned]);
  while (net.weather.http === 'hang') await turned;
}
/** Nothing reaches an app that sleeps. */
async function wake() {
  while (phone.isAsleep) await wait(200);
}

function serverOf({ port, pathname }: URL) {
  const server = servers.get(net.ports[port] ?? Number(port))!;
  return { ...server, path: pathname.replace(server.service.base ?? '', '') };
}

async function deliver(url: URL, init: RequestInit) {
  const { method, headers, body } = new Request(url, init);
  const request = Object.assign(Readable.from(body ?? []), {
    method,
    url: url.pathname + url.search,
    headers: { host: url.host, ...Object.fromEntries(headers) },
  });
  return new Promise<{ status: number; headers: HeadersInit; body: string | Buffer }>((done) => {
    let head: { status: number; headers: HeadersInit };
    const response = {
      writeHead(status: number, headers: HeadersInit) {
        head = { status, headers };
      },
      end: (content: string | Buffer) => done({ ...head, body: content }),
    };
    serverOf(url).answer(request as never, response as never);
  });
}

/** Straight to a server, as somebody else. */
export async function ask(address: string, init: RequestInit): Promise<Json> {
  const { body } = await deliver(new URL(address), init);
  return JSON.parse(body.toString());
}

function read(body: unknown) {
  if (typeof body !== 'string') return {};
  return body.startsWith('{') ? JSON.parse(body) : Object.fromEntries(new URLSearchParams(body));
}

async function send(url: URL, init: RequestInit, sentAt: number) {
  const own = ends;
  const check = () => {
    if (init.signal?.aborted || net.weather.http === 'dead') throw new Error('no network');
  };
  const reach = () => (own === ends ? undefined : new Promise(() => {}));
  // So long the connection takes to open; then nothing calls it back.
  await travel((net.weather.up * 2) / 3);
  check();
  const goneAt = Date.now();
  await travel(net.weather.up / 3);
  await reach();
  const { service, path } = serverOf(url);
  const { method = 'GET', body } = init;
  const fields = { ...Object.fromEntries(url.searchParams), ...read(body) };
  const arrival = { side: service.side, sentAt, goneAt, method, path, fields };
  const { lost, says, takes = 0, alter } = net.watch.arrives?.(arrival) ?? {};
  if (lost === 'before') throw new Error('lost');
  const answer = says
    ? { status: 200, headers: {}, body: JSON.stringify(says) }
    : await deliver(url, init);
  if (lost) throw new Error('lost');
  let json: Json = {};
  if (typeof answer.body === 'string') {
    json = JSON.parse(answer.body);
    if (alter) answer.body = JSON.stringify({ ...json, data: alter(json.data) });
  }
  net.watch.isDone?.(arrival, json);
  if (net.weather.http === 'deaf') await new Promise(() => {});
  await travel(takes + net.weather.takes + net.weather.down);
  check();
  await wake();
  await reach();
  net.watch.isAnswered?.(arrival, json);
  return new Response(answer.body as BodyInit, answer);
}

const { fetch } = globalThis;

export async function phoneFetch(address: string, init: RequestInit = {}) {
  const url = new URL(address);
  // A file on the phone.
  if (url.protocol === 'data:') return fetch(address);
  const { signal } = init;
  const sentAt = Date.now();
  const all = open;
  const isFull = () =>
    all === open && [...all].filter(({ host }) => host === url.host).length >= CONNECTIONS;
  while (isFull() && !signal?.aborted) await wait(20);
  if (all !== open) throw new Error('the app has ended');
  const own = { host: url.host, name: url.pathname };
  all.add(own);
  // Whoever gives up hears so at once, whatever becomes of it.
  const stop = new Promise<never>((_, reject) => {
    const end = () => reject(new Error('aborted'));
    if (signal?.aborted) end();
    signal?.addEventListener('abort', end);
  });
  try {
    return await Promise.race([stop, send(url, init, sentAt)]);
  } finally {
    all.delete(own);
  }
}

export class PhoneSocket {
  static OPEN = 1;
  readyState = 0;
  onopen?: () => void;
  onmessage?: (event: { data: string }) => void;
  onclose?: (event: object) => void;
  /** The server's end of it. */
  private far = Object.assign(new EventEmitter(), {
    OPEN: 1,
    readyState: 1,
    send: (text: string) => this.hear(text),
    close: () => this.end(),
  });
  private isDead = false;

  constructor(private address: string) {
    sockets.add(this);
    this.open();
  }

  get lives() {
    return this.readyState === PhoneSocket.OPEN && !this.isDead;
  }

  private get server() {
    return serverOf(new URL(this.address));
  }

  private async open() {
    await travel(net.weather.up + net.weather.down);
    await wake();
    if (this.readyState !== 0) return;
    const { service, open, path } = this.server;
    const who = service.admit?.(path);
    if (!who || net.weather.http === 'dead' || net.weather.ws === 'refused') return this.end();
    this.readyState = 1;
    open(this.far as never, path, who);
    this.onopen?.();
  }

  private async hear(text: string) {
    const frame = JSON.parse(text);
    const isReport = !['ping', 'HEARTBEAT', 'has_use_device'].includes(frame.type);
    if (isReport && net.weather.ws === 'stall') return;
    await travel(net.weather.down / 3);
    await wake();
    if (this.isDead || this.readyState !== 1) return;
    net.watch.isTold?.(this.server.service.side, frame);
    this.onmessage?.({ data: text });
  }

  async send(text: string) {
    const sentAt = Date.now();
    await travel(net.weather.up / 3);
    if (this.isDead) return;
    const { side } = this.server.service;
    const fields = JSON.parse(text);
    net.watch.arrives?.({ side, sentAt, goneAt: sentAt, method: 'FRAME', path: '', fields });
    this.far.emit('message', text);
  }

  /** Nothing gets through any more; the phone hears that after so many ms, or never. */
  async die(after?: number) {
    this.isDead = true;
    this.leave();
    if (after === undefined) return;
    await wait(after);
    this.end();
  }

  private leave() {
    this.far.emit('close');
    this.far.removeAllListeners();
  }

  private async end() {
    this.leave();
    await wake();
    this.close();
    this.onclose?.({});
  }

  close() {
    this.readyState = 3;
    sockets.delete(this);
    this.leave();
  }
}
