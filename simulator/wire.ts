/*
 * Carries requests, answers and websocket frames between the network and a Service, which holds
 * the actual behaviour. Each request becomes a Received entry, is recorded, and is matched with
 * the rules a test has set; only then does the service reply. A websocket first passes admit
 * during the handshake, then gets the greeting, and its frames go the same way through record and
 * rules to hear. The Exchange is shared with the caller, who sees the record and the open
 * connections there.
 */
import http, { type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
// From the module, not the global: a test's fake timers must not stop the server.
import { setTimeout as wait } from 'node:timers/promises';
import { type WebSocket, WebSocketServer } from 'ws';
import { readBody } from './body';
import type { Connection, Exchange, Received, Side } from './exchange';

/**
 * Without a status and a type this goes out as 200 and JSON. Its headers come last, so they can
 * replace the standard ones.
 */
export interface Reply {
  status?: number;
  type?: string;
  headers?: Record<string, string>;
  body: string | Buffer;
}

/**
 * The code is part of the body and doesn't set the HTTP status: refuse(400, ...) alone arrives as
 * HTTP 200 with code 400 inside.
 */
export const envelope = (code: number, message: string, data: unknown = null): Reply => ({
  body: JSON.stringify({ code, message, data }),
});
export const ok = (data: unknown = null, message = 'Success') => envelope(200, message, data);
export const refuse = (code: number, message: string) => envelope(code, message);

export interface Service {
  side: Side;
  /** Left out of `path`. */
  base?: string;
  /**
   * Undefined means that the service doesn't know the path, which is answered with 404.
   */
  reply?(request: Received, from: IncomingMessage): Reply | undefined | Promise<Reply | undefined>;
  /** Who may open a websocket at this path, or nothing. */
  admit?(path: string): Pick<Connection, 'openid' | 'token'> | undefined;
  /** The first frames of a client. */
  greet?(): object[];
  /** The frame that answers a client's frame, or nothing. */
  hear?(frame: { type?: string }, client: Connection): object | undefined;
}

/**
 * A page on another origin can read x-token from the sign-in only because it is exposed here.
 */
const CORS = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Methods': 'GET, POST, PUT, DELETE, OPTIONS',
  'Access-Control-Allow-Headers':
    'X-Api-Version, Language, Robot-Id, Token, Mobile-User-Id, timestamp, Cache-Control, Pragma, x-token, content-type',
  'Access-Control-Expose-Headers': 'x-token',
  'Access-Control-Max-Age': '600',
};

function write(response: ServerResponse, { status = 200, type, headers, body }: Reply) {
  response.writeHead(status, {
    ...CORS,
    'Content-Type': type ?? 'application/json; charset=utf-8',
    ...headers,
  });
  response.end(body);
}

function describe(request: IncomingMessage, { side, base = '' }: Service) {
  // The host is there only because URL can't parse a bare path.
  const url = new URL(request.url ?? '/', 'http://simulator');
  // The slash is part of the test: with the base "/api", "/api/x" becomes "/x", but "/apix/x"
  // stays whole.
  const within = base !== '' && url.pathname.startsWith(`${base}/`);
  return {
    side,
    at: Date.now(),
    method: request.method ?? 'GET',
    path: within ? url.pathname.slice(base.length) : url.pathname,
    url: request.url ?? '/',
    headers: Object.fromEntries(
      Object.entries(request.headers).map(([name, value]) => [name, String(value)]),
    ),
    query: Object.fromEntries(url.searchParams),
  };
}

/** What a server does with the requests and websockets that reach it. */
export function handlersOf(service: Service, { received, answers, sockets }: Exchange) {
  async function answer(request: IncomingMessage, response: ServerResponse) {
    // A browser silently repeats a request that is cut on a reused connection.
    response.shouldKeepAlive = false;
    // Comes before the record and the rules, so a browser's preflight uses up no rule and isn't
    // counted as a request.
    if (request.method === 'OPTIONS') return write(response, { status: 204, body: '' });

    const entry: Received = { ...describe(request, service), ...(await readBody(request)) };
    // The simulator's own control paths skip the rules, or a rule that cuts everything could not
    // be lifted from outside.
    const control = entry.path.startsWith('/_sim/');
    if (!control) received.add(entry);
    const rule = control ? undefined : answers.take(entry);
    // With ref false a waiting answer doesn't keep the process alive.
    if (rule?.delay) await wait(rule.delay, undefined, { ref: false });
    // The service does its work and the changes stay; just the answer is lost. With another kind
    // of drop the request has no effect at all.
    if (rule?.drop === 'answer') await service.reply?.(entry, request);
    if (rule?.drop) return void request.socket.destroy();
    // A rule with only a delay falls through to the real reply. A status of 500 alone also becomes
    // the code in the body, while a code of 1121 alone goes out with HTTP 200.
    if (rule && (rule.code !== undefined || rule.status !== undefined)) {
      const code = rule.code ?? rule.status ?? 200;
      return write(response, {
        ...envelope(code, rule.message ?? '', rule.data),
        status: rule.status,
        headers: rule.headers,
      });
    }
    write(
      response,
      (await service.reply?.(entry, request)) ?? {
        ...refuse(404, `The simulator has no answer for ${entry.method} ${entry.path} yet`),
        status: 404,
      },
    );
  }

  function open(socket: WebSocket, path: string, who: Pick<Connection, 'openid' | 'token'>) {
    const connection: Connection = {
      side: service.side,
      ...who,
      send: (frame) => socket.send(JSON.stringify(frame)),
      close: () => socket.close(),
    };
    // Listed until the close event, so that others can push frames to this client through the
    // shared list.
    sockets.push(connection);
    for (const frame of service.greet?.() ?? []) connection.send(frame);
    socket.on('error', () => {}); // a close follows
    socket.on('close', () => sockets.splice(sockets.indexOf(connection), 1));
    socket.on('message', async (data) => {
      const text = data.toString();
      // A frame that isn't JSON is recorded as its plain text, but the service doesn't hear it.
      let json: unknown = text;
      try {
        json = JSON.parse(text);
      } catch {}
      const entry: Received = {
        side: service.side,
        at: Date.now(),
        method: 'FRAME',
        path,
        url: path,
        headers: {},
        query: {},
        form: {},
        json,
        files: [],
      };
      received.add(entry);
      const rule = answers.take(entry);
      if (rule?.delay) await wait(rule.delay, undefined, { ref: false });
      // For frames a rule can delay or drop; its code and status play no part here.
      const heard = !rule?.drop && typeof json === 'object' && json !== null;
      const reply = heard ? service.hear?.(json as { type?: string }, connection) : undefined;
      // The client may have left during the delay.
      if (reply && socket.readyState === socket.OPEN) connection.send(reply);
    });
  }

  return { answer, open };
}

/** Starts one server; its websockets are on the same port. */
export async function serve(service: Service, host: string, port: number, exchange: Exchange) {
  const { received, answers } = exchange;
  const { answer, open } = handlersOf(service, exchange);

  const server = http.createServer((request, response) => {
    answer(request, response).catch((error) => {
      if (request.destroyed && !request.complete) return; // the client gave up
      console.error(`[simulator] ${request.method} ${request.url}`, error);
      // Once the headers are out, a second writeHead would throw, so the error is only logged.
      if (!response.headersSent) write(response, { ...refuse(500, String(error)), status: 500 });
    });
  });

  // Without a server of its own, it leaves the upgrade to the handler below, which can refuse
  // before the handshake is made.
  const socketServer = new WebSocketServer({ noServer: true });
  server.on('upgrade', async (request, socket, head) => {
    // An error event that nobody listens to would end the process.
    socket.on('error', () => {});
    const entry: Received = { ...describe(request, service), form: {}, json: undefined, files: [] };
    received.add(entry);
    const who = service.admit?.(entry.path);
    // The handshake's path holds the token, so a rule names its first step alone.
    const rule = answers.take({ ...entry, path: `/${entry.path.split('/')[1]}` });
    if (rule?.delay) await wait(rule.delay, undefined, { ref: false });
    if (rule?.drop) return void socket.destroy();
    // A rule's status wins even over a client who would be admitted; without one, an unknown
    // client gets 401.
    const status = rule?.status ?? (who ? undefined : 401);
    if (status || !who) {
      // There is no ServerResponse for an upgrade, so the refusal is written by hand.
      return void socket.end(`HTTP/1.1 ${status} Refused\r\nConnection: close\r\n\r\n`);
    }
    socketServer.handleUpgrade(request, socket, head, (opened) => open(opened, entry.path, who));
  });

  await new Promise<void>((resolve, reject) => {
    // A taken port rejects here, so the caller gets the error with its code.
    server.once('error', reject);
    server.listen(port, host, resolve);
  });

  // The port really in use, which differs from the one asked for when that was 0.
  return {
    port: (server.address() as AddressInfo).port,
    async stop() {
      // Upgraded sockets are not among those that closeAllConnections ends, and close would wait
      // for them. Calling close before it keeps new connections from slipping in between.
      for (const client of socketServer.clients) client.terminate();
      const closed = new Promise((resolve) => server.close(resolve));
      server.closeAllConnections();
      await closed;
    },
  };
}
