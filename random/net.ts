import { EventEmitter } from 'node:events';
import { readBody } from '@/simulator/body';

/*
 * The phone's network, inside of the process: requests and websocket frames take their time by the clock of
 * the simulation, and get lost. Stands in the place of the simulator's own servers ("serve" of
 * simulator/wire.ts), whose answers it passes on.
 */

// biome-ignore lint/suspicious/noExplicitAny: whatever stands at either end
type Any = any;
declare const simClock: Any;

export interface Weather {
  /** From a request to its arrival, and back, in ms. Two thirds of the way there open the connection. */
  up: number;
  down: number;
  /** "hang": nothing gets through for now; "dead": all fails at once; "deaf": no request is answered. */
  http: 'ok' | 'hang' | 'dead' | 'deaf';
  /** "silent": it has died, and nobody says so; "stall": it lives, but the robot's reports don't come. */
  ws: 'ok' | 'silent' | 'stall' | 'refused';
  /** What was under way before stays dead, as after a change of the access point; all else works. */
  isStuck?: boolean;
  /** Only its answers take so long, not its reports. */
  isSlowServer?: boolean;
}
export const GOOD: Weather = { up: 60, down: 60, http: 'ok', ws: 'ok' };

/** What becomes of one request, whatever the weather. */
export interface Fate {
  /** Before the server does what it asks for, or after. */
  lost?: 'before' | 'after';
  isRefused?: boolean;
  /** For its answer, in ms. */
  takes?: number;
  /** The answer's data, as the phone gets them. */
  alter?(data: Any): Any;
}

/** As many as an iPhone has to one server at a time; Android has five. */
const CONNECTIONS = 4;

const services = new Map<number, Any>();
let nextPort = 40_000;

export async function serve(service: Any, _host: string, port: number, exchange: Any) {
  const own = port || nextPort++;
  services.set(own, { service, exchange });
  return { port: own, stop: async () => void services.delete(own) };
}

/** What has come in from this phone, with the moment in which it left. */
export interface Arrival {
  side: 'fleet' | 'robot';
  sentAt: number;
  at: number;
  method: string;
  path: string;
  fields: Record<string, Any>;
  robotId: string;
  code?: number;
}

export const net = {
  weather: { ...GOOD } as Weather,
  since: 0,
  /** Its next command gets lost between server and robot, though the server has agreed. */
  misses: false,
  missedAt: -1,
  /** What left before has got lost, and nobody says so. */
  stuckAt: -1,
  events: new EventEmitter(),
  fateOf: undefined as ((arrival: Arrival) => Fate | undefined) | undefined,
  /** Real ports by the ones that the app knows. */
  ports: {} as Record<string, number>,
  turn(weather: Weather) {
    const before = net.weather;
    net.weather = weather;
    net.since = simClock.now();
    // What is on its way comes before all that follows.
    for (const early of [...under]) early();
    if (weather.isStuck) net.stuckAt = simClock.now();
    if (weather.http === 'dead' || weather.ws === 'silent' || weather.isStuck) {
      for (const socket of [...sockets]) socket.die(weather.http === 'dead' ? 4000 : undefined);
    }
    if (before.http !== weather.http) net.events.emit('turn');
  },
  /** The app ends, and with it all that it has open. */
  cut() {
    life++;
    busy.clear();
    open.clear();
    for (const socket of [...sockets]) socket.die();
  },
  reset() {
    net.cut();
    net.weather = { ...GOOD };
    net.stuckAt = -1;
    net.misses = false;
    net.missedAt = -1;
    for (const early of [...under]) early();
    for (const socket of [...sockets]) socket.die(0);
  },
};
net.events.setMaxListeners(0);
const under = new Set<() => void>();

/** Ends after the time, or sooner when the weather turns; what hangs waits for that. */
const travel = (ms: number, signal?: AbortSignal) =>
  new Promise<boolean>((resolve) => {
    const end = (isThere: boolean) => {
      simClock.clearTimeout(timer);
      under.delete(early);
      signal?.removeEventListener('abort', stop);
      resolve(isThere);
    };
    const early = () => end(true);
    const stop = () => end(false);
    const timer = simClock.setTimeout(() => end(true), ms);
    if (signal?.aborted) return stop();
    signal?.addEventListener('abort', stop);
    under.add(early);
  });

const whileHanging = async (signal?: AbortSignal) => {
  while (net.weather.http === 'hang' && !signal?.aborted) {
    await new Promise<void>((go) => {
      const on = () => {
        net.events.off('turn', on);
        signal?.removeEventListener('abort', on);
        go();
      };
      net.events.on('turn', on);
      signal?.addEventListener('abort', on);
    });
  }
};

/** Nothing reaches an app that sleeps. */
const toApp = async () => {
  while (simClock.isFrozen()) await new Promise((go) => simClock.setTimeout(go, 200));
};

let life = 0;
const busy = new Map<string, number>();
/** What has no answer yet, for a reader. */
export const open = new Set<string>();
const portOf = (url: URL) => net.ports[url.port] ?? Number(url.port);

async function entryOf(side: string, base: string, url: URL, init: Any) {
  const headers: Record<string, string> = {};
  for (const [name, value] of Object.entries(init?.headers ?? {}))
    headers[name.toLowerCase()] = String(value);
  const isWithin = base !== '' && url.pathname.startsWith(`${base}/`);
  const type = headers['content-type'] ?? '';
  const body = typeof init?.body === 'string' ? init.body : '';
  const isForm = type.includes('form-urlencoded');
  let json: Any;
  try {
    if (body && !isForm) json = JSON.parse(body);
  } catch {}
  return {
    side,
    at: Date.now(),
    method: (init?.method ?? 'GET').toUpperCase(),
    path: isWithin ? url.pathname.slice(base.length) : url.pathname,
    url: url.pathname + url.search,
    headers: { host: url.host, ...headers },
    query: Object.fromEntries(url.searchParams),
    form: isForm ? Object.fromEntries(new URLSearchParams(body)) : {},
    json,
    files: init?.body instanceof FormData ? await filesOf(init.body) : [],
  };
}

async function filesOf(form: FormData) {
  const sent = new Response(form);
  const parts = [Buffer.from(await sent.arrayBuffer())];
  return (
    await readBody(
      Object.assign(parts, {
        headers: { 'content-type': sent.headers.get('content-type') },
      }) as Any,
    )
  ).files;
}

const answerOf = ({ status = 200, type, headers, body }: Any) => {
  const all: Record<string, string> = { 'content-type': type ?? 'application/json' };
  for (const [name, value] of Object.entries(headers ?? {}))
    all[name.toLowerCase()] = String(value);
  const bytes = () => Buffer.from(body);
  return {
    ok: status < 300,
    status,
    headers: {
      get: (name: string) => all[name.toLowerCase()] ?? null,
      has: (n: string) => n.toLowerCase() in all,
    },
    text: async () => bytes().toString(),
    json: async () => JSON.parse(bytes().toString()),
    arrayBuffer: async () => new Uint8Array(bytes()).buffer,
    blob: async () => new Blob([bytes()], { type: all['content-type'] }),
  };
};

/** Straight to a server, as somebody else. */
export async function ask(address: string, init?: Any) {
  const url = new URL(address);
  const { service, exchange } = services.get(portOf(url)) ?? {};
  if (!service) throw new TypeError('Network request failed');
  const entry = await entryOf(service.side, service.base ?? '', url, init);
  const rule = exchange.answers.take(entry);
  if (rule?.code !== undefined) {
    return answerOf({
      body: JSON.stringify({
        code: rule.code,
        message: rule.message ?? '',
        data: rule.data ?? null,
      }),
    });
  }
  return answerOf(
    (await service.reply?.(entry, { socket: {} })) ?? {
      status: 404,
      body: '{"code":404,"message":"","data":null}',
    },
  );
}

const isDown = () => net.weather.http === 'dead';

export async function phoneFetch(address: Any, init: Any = {}) {
  const url = new URL(String(address));
  // A file on the phone.
  const [, type, content] = /^data:(.*);base64,(.*)$/.exec(url.href) ?? [];
  if (content !== undefined) return answerOf({ type, body: Buffer.from(content, 'base64') });
  const { signal } = init;
  const fail = () => new TypeError(signal?.aborted ? 'Aborted' : 'Network request failed');
  const sentAt = simClock.now();
  const host = url.port;
  const own = life;
  let leftAt = Number.POSITIVE_INFINITY;
  // Nobody is there any more who could be told.
  const whileAlive = () =>
    life === own && leftAt >= net.stuckAt ? undefined : new Promise<never>(() => {});
  while ((busy.get(host) ?? 0) >= CONNECTIONS) {
    if (!(await travel(20, signal)) || signal?.aborted) throw fail();
    if (life !== own) throw fail();
  }
  leftAt = simClock.now();
  busy.set(host, (busy.get(host) ?? 0) + 1);
  const name = `${url.pathname.split('/').slice(-2).join('/')} since ${Math.round(sentAt / 100) / 10}`;
  open.add(name);
  // Whoever gives up hears so at once, whatever becomes of it.
  const gone = new Promise<never>((_, reject) => {
    if (signal?.aborted) reject(fail());
    signal?.addEventListener('abort', () => reject(fail()));
  });
  gone.catch(() => {});
  const way = (async () => {
    await whileHanging(signal);
    if (signal?.aborted) throw fail();
    if (isDown()) {
      await travel(30);
      throw fail();
    }
    if (!(await travel((net.weather.up * 2) / 3, signal))) throw fail();
    await whileHanging(signal);
    if (signal?.aborted || isDown()) throw fail();
    await travel(net.weather.up / 3);
    await whileAlive();
    if (!services.has(portOf(url))) throw fail();
    const { service, exchange } = services.get(portOf(url));
    const entry = await entryOf(service.side, service.base ?? '', url, init);
    exchange.received.add(entry);
    const arrival: Arrival = {
      side: entry.side as Arrival['side'],
      sentAt,
      at: simClock.now(),
      method: entry.method,
      path: entry.path,
      fields: {
        ...entry.query,
        ...entry.form,
        ...(entry.json && typeof entry.json === 'object' ? entry.json : {}),
      },
      robotId: '',
    };
    net.events.emit('arrives', arrival);
    const isMissed = net.misses && /taskaction|task\/(action|quit)/.test(entry.path);
    if (isMissed) {
      net.misses = false;
      net.missedAt = simClock.now();
    }
    const { lost, isRefused, takes = 0, alter } = net.fateOf?.(arrival) ?? {};
    if (lost === 'before') throw fail();
    let answer = isRefused
      ? answerOf({ body: '{"code":400,"message":"Not now","data":null}' })
      : isMissed
        ? answerOf({ body: '{"code":200,"message":"","data":null}' })
        : await ask(String(address), init);
    if (lost) throw fail();
    if (alter) {
      const { data, ...rest } = await answer.json();
      answer = answerOf({ body: JSON.stringify({ ...rest, data: alter(data) }) });
    }
    if (takes) await travel(takes, signal);
    const text = await answer.text();
    arrival.code = JSON.parse(text.startsWith('{') ? text : '{}').code;
    net.events.emit('arrived', arrival);
    if (net.weather.http === 'deaf') await new Promise(() => {});
    await travel(net.weather.down);
    await whileHanging();
    if (isDown()) throw fail();
    await toApp();
    await whileAlive();
    if (!signal?.aborted) net.events.emit('answer', { ...arrival, text });
    return answer;
  })();
  way.catch(() => {});
  const done = Promise.race([way, gone]);
  const free = () => {
    if (life !== own) return;
    open.delete(name);
    busy.set(host, Math.max(0, (busy.get(host) ?? 1) - 1));
  };
  done.then(free, free);
  return done;
}

const sockets = new Set<PhoneSocket>();

export class PhoneSocket {
  static CONNECTING = 0;
  static OPEN = 1;
  static CLOSING = 2;
  static CLOSED = 3;
  readyState = 0;
  binaryType = '';
  bufferedAmount = 0;
  onopen?: (event: object) => void;
  onmessage?: (event: object) => void;
  onclose?: (event: object) => void;
  onerror?: (event: object) => void;
  private connection?: Any;
  private exchange?: Any;
  private service?: Any;
  private isDead = false;
  private upQueue = Promise.resolve();
  private downQueue = Promise.resolve();

  constructor(address: string) {
    sockets.add(this);
    this.open(new URL(address));
  }

  private async open(url: URL) {
    await whileHanging();
    await travel(net.weather.up + net.weather.down);
    await whileHanging();
    const at = services.get(portOf(url));
    const base = at?.service.base ?? '';
    const who = at?.service.admit?.(
      base && url.pathname.startsWith(`${base}/`) ? url.pathname.slice(base.length) : url.pathname,
    );
    if (this.readyState !== 0) return;
    if (isDown() || net.weather.ws === 'refused' || !who) {
      return this.drop({ code: 1006, reason: '' });
    }
    Object.assign(this, at);
    await toApp();
    if (this.readyState !== 0) return;
    this.readyState = 1;
    this.connection = {
      side: at.service.side,
      ...who,
      send: (frame: object) => this.tell(frame),
      close: () => this.drop({ code: 1000, reason: '' }),
    };
    at.exchange.sockets.push(this.connection);
    this.onopen?.({});
    for (const frame of at.service.greet?.() ?? []) this.tell(frame);
  }

  private forget() {
    const { sockets: all } = this.exchange ?? {};
    const at = all?.indexOf(this.connection) ?? -1;
    if (at >= 0) all.splice(at, 1);
  }

  /** Nothing gets through any more; the phone hears that after so many ms, or never. */
  die(after?: number) {
    if (this.isDead) return;
    this.isDead = true;
    this.forget();
    if (after !== undefined)
      simClock.setTimeout(() => this.drop({ code: 1006, reason: '' }), after);
  }

  private async drop(event: object) {
    this.forget();
    await toApp();
    if (this.readyState === 3) return;
    this.readyState = 3;
    sockets.delete(this);
    this.onclose?.(event);
  }

  private tell(frame: Any) {
    if (this.isDead) return;
    if (net.weather.ws === 'stall' && !['ping', 'HEARTBEAT', 'has_use_device'].includes(frame.type))
      return;
    const data = JSON.stringify(frame);
    // All are under way at once, and keep their order.
    const way =
      net.weather.down > 500 && !net.weather.isSlowServer
        ? travel(net.weather.down / 3)
        : undefined;
    this.downQueue = this.downQueue.then(async () => {
      await way;
      await whileHanging();
      await toApp();
      if (this.isDead || this.readyState !== 1) return;
      net.events.emit('frame', { side: this.connection.side, frame });
      this.onmessage?.({ data });
    });
  }

  send(text: string) {
    if (this.readyState !== 1) return;
    const json = JSON.parse(text);
    const sentAt = simClock.now();
    net.events.emit('leaves', json);
    if (this.isDead) return;
    const way = net.weather.up > 500 ? travel(net.weather.up / 3) : undefined;
    this.upQueue = this.upQueue.then(async () => {
      await way;
      await whileHanging();
      if (this.isDead) return;
      const entry = {
        side: this.connection.side,
        at: Date.now(),
        method: 'FRAME',
        path: '',
        url: '',
        headers: {},
        query: {},
        form: {},
        json,
        files: [],
      };
      this.exchange.received.add(entry);
      net.events.emit('arrives', {
        side: entry.side,
        sentAt,
        at: simClock.now(),
        method: 'FRAME',
        path: json.type ?? '',
        fields: json,
        robotId: json.robotid ?? '',
      });
      const reply = this.service.hear?.(json, this.connection);
      if (reply) this.tell(reply);
    });
  }

  close() {
    if (this.readyState >= 2) return;
    this.readyState = 2;
    this.forget();
    simClock.setTimeout(() => this.drop({ code: 1000, reason: '' }), 20);
  }
}
