/** An iPhone opens no more to one server. Android opens five, a browser six. */
export const CONNECTIONS = 4;

/** Sends a request and reads its answer, until the signal ends that. */
type Send<T> = (signal: AbortSignal) => Promise<T>;

interface Read {
  /** A command waits for it. */
  isNeeded: boolean;
  /** Unless it is under way. */
  send(): void;
  /** Another one needs its connection: it goes out anew later. */
  putOff(): void;
}

interface Server {
  /** How many requests are under way that can't wait, whatever they do. */
  urgent: number;
  /** What is needed first, then the oldest. */
  reads: Read[];
}

const servers = new Map<string, Server>();

function serverOf(url: string): Server {
  const [address] = /^\w+:\/\/[^/]*/.exec(url) ?? [''];
  const server = servers.get(address) ?? { urgent: 0, reads: [] };
  servers.set(address, server);
  return server;
}

/** The first reads have the connections that the others leave. */
function share({ urgent, reads }: Server) {
  const left = Math.max(0, CONNECTIONS - urgent);
  for (const read of reads.slice(left)) read.putOff();
  for (const read of reads.slice(0, left)) read.send();
}

/** For what can't wait: it finds a connection, whatever is read meanwhile. */
export async function sendAtOnce<T>(url: string, signal: AbortSignal, send: Send<T>): Promise<T> {
  const server = serverOf(url);
  server.urgent++;
  share(server);
  try {
    return await send(signal);
  } finally {
    server.urgent--;
    share(server);
  }
}

/** For what only reads: it may have to wait, and may go out more than once. */
export function sendInTurn<T>(
  url: string,
  signal: AbortSignal,
  send: Send<T>,
  isNeeded = false,
): Promise<T> {
  const server = serverOf(url);
  return new Promise((resolve, reject) => {
    let underWay: AbortController | undefined;
    const read: Read = {
      isNeeded,
      send() {
        if (underWay) return;
        const own = new AbortController();
        underWay = own;
        send(own.signal).then(
          (answer) => underWay === own && end(() => resolve(answer)),
          (error) => underWay === own && end(() => reject(error)),
        );
      },
      putOff() {
        underWay?.abort();
        underWay = undefined;
      },
    };
    function end(tell: () => void) {
      signal.removeEventListener('abort', giveUp);
      server.reads = server.reads.filter((other) => other !== read);
      share(server);
      tell();
    }
    function giveUp() {
      read.putOff();
      end(() => reject(new Error('aborted')));
    }
    signal.addEventListener('abort', giveUp);
    server.reads.push(read);
    server.reads.sort((a, b) => Number(b.isNeeded) - Number(a.isNeeded));
    if (signal.aborted) giveUp();
    else share(server);
  });
}
