import type { Connection, Exchange, Received } from './exchange';
import { type Reply, refuse } from './wire';
import type { World } from './world';

/** What an endpoint is given: the request, the world behind it and the open websockets. */
export interface Call extends Received {
  /** The ":name" steps of the path. */
  params: Record<string, string>;
  world: World;
  sockets: Connection[];
  /** "http://" and the address by which the client reached the server: the start of image addresses. */
  origin: string;
}

type Answer<C> = (call: C) => Reply | Promise<Reply>;

/** What a frame's handler is given. */
interface Heard {
  /** As the client sent it. */
  // biome-ignore lint/suspicious/noExplicitAny: whatever the client sent
  frame: any;
  client: Connection;
  world: World;
  sockets: Connection[];
}

export interface Report {
  /** Milliseconds from one to the next, in steps of 200. */
  every: number;
  /** What the client is told, or nothing. */
  frame(world: World, client: Connection): object | undefined;
}

/** One family of endpoints and frames. Keys are the method and the path: "POST /account/login". */
export interface Family<User> {
  /** Answered without a session. */
  open?: Record<string, Answer<Call>>;
  /** Refused without a valid session; `user` is who is signed in. */
  signedIn?: Record<string, Answer<Call & { user: User }>>;
  /** Frames of clients by their `type`, "" for those without one. What it gives is the answer. */
  frames?: Record<string, (heard: Heard) => object | undefined>;
  /** What a client is told as soon as its websocket is open. */
  greets?(world: World): object[];
  /** What each client is told by itself, while time passes. */
  reports?: Report[];
}

function find<A>(routes: Record<string, A>, { method, path }: Received) {
  const asked = `${method} ${path}`.split('/');
  for (const [key, answer] of Object.entries(routes)) {
    const steps = key.split('/');
    const params: Record<string, string> = {};
    const fits = steps.every((step, i) => {
      if (!step.startsWith(':')) return step === asked[i];
      params[step.slice(1)] = decodeURIComponent(asked[i] ?? '');
      return true;
    });
    if (fits && steps.length === asked.length) return { answer, params };
  }
}

/** Answers requests from the families; a path that none of them has gives nothing. */
export function route<User>(
  families: Family<User>[],
  whoAsks: (request: Received) => User | undefined,
  world: World,
  { sockets }: Exchange,
) {
  return (request: Received) => {
    const call = { ...request, world, sockets, origin: `http://${request.headers.host}` };
    for (const family of families) {
      const open = find(family.open ?? {}, request);
      if (open) return open.answer({ ...call, params: open.params });
      const signedIn = find(family.signedIn ?? {}, request);
      if (!signedIn) continue;
      const user = whoAsks(request);
      if (!user) return refuse(504, 'Please sign in again');
      return signedIn.answer({ ...call, params: signedIn.params, user });
    }
  };
}

/** Answers a client's frames from the families. */
export const hear =
  (families: Pick<Family<unknown>, 'frames'>[], world: World, { sockets }: Exchange) =>
  (frame: { type?: string }, client: Connection) => {
    const handler = families.find(({ frames }) => frames?.[frame.type ?? '']);
    return handler?.frames?.[frame.type ?? '']?.({ frame, client, world, sockets });
  };

/** Sends the clients what is due after so many milliseconds. */
export function report(
  families: Pick<Family<unknown>, 'reports'>[],
  clients: Connection[],
  world: World,
  elapsed: number,
) {
  for (const { every, frame } of families.flatMap(({ reports }) => reports ?? [])) {
    if (elapsed % every !== 0) continue;
    for (const client of clients) {
      const due = frame(world, client);
      if (due) client.send(due);
    }
  }
}
