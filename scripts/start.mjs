// Runs the app on this machine: simulated servers, and the browser build with hot reload.
import { createServer } from 'node:net';
import { setTimeout as sleep } from 'node:timers/promises';
import { expoEnvironment } from './bundles.mjs';
import { tool } from './files.mjs';
import { main, Problem, start, withProgress } from './processes.mjs';
import { checkNode, installPackages } from './setup.mjs';

const WEB_PORT = 8081;
/** Where the app looks for a fleet server and for a robot, whatever their address. */
const SERVER_PORTS = [28080, 29876, 29997];
/** Held by whoever has found free places and not yet taken them. */
const TURN_PORT = 28079;

/** A server that holds the port, or nothing when another one has it. */
const hold = (host, port) =>
  new Promise((answer) => {
    const server = createServer();
    server.once('error', () => answer());
    server.listen(port, host, () => answer(server));
  });

async function isFree(host, port) {
  const holder = await hold(host, port);
  if (holder) await new Promise((closed) => holder.close(closed));
  return holder !== undefined;
}

async function waitForTurn() {
  for (let waited = 0; waited < 60_000; waited += 200) {
    const turn = await hold('127.0.0.1', TURN_PORT);
    if (turn) return turn;
    await sleep(200);
  }
}

/** The first of a hundred places that nobody has taken, counted on from `first`. */
async function findFree(first, isPlaceFree, taken) {
  for (let place = first; place < first + 100; place++) {
    if (await isPlaceFree(place)) return place;
  }
  throw new Problem(`${taken} End what uses them, then start again.`);
}

const findWebPort = () =>
  findFree(
    WEB_PORT,
    (port) => isFree('127.0.0.1', port),
    `Port ${WEB_PORT} and the next are taken.`,
  );

/** Each `npm start` has servers of its own: the first at 127.0.0.1, the next at 127.0.0.2. */
async function findServerHost() {
  const last = await findFree(
    1,
    async (number) => {
      const free = SERVER_PORTS.map((port) => isFree(`127.0.0.${number}`, port));
      return (await Promise.all(free)).every(Boolean);
    },
    `Ports ${SERVER_PORTS.join(', ')} are taken on each address that this machine has for itself.`,
  );
  return `127.0.0.${last}`;
}

let fail;
const broken = new Promise((_, reject) => {
  fail = reject;
});

/** Starts a server that runs until the end; gives it and its first words. */
async function serve(name, env, command, ...args) {
  const server = start(tool(command), args, { env });
  let errors = '';
  server.stderr.on('data', (text) => {
    errors += text;
  });
  server.once('close', () => fail(new Problem(errors.trim() || `${name} ended.`)));
  return new Promise((ready) => server.stdout.once('data', (text) => ready([server, `${text}`])));
}

/** Asks for the app as a browser would, so that opening it needs no waiting. */
async function bundle(address) {
  const page = await (await fetch(address)).text();
  const script = page.match(/<script src="([^"]+)"/)[1].replaceAll('&amp;', '&');
  await (await fetch(new URL(script, address))).arrayBuffer();
}

async function open() {
  const turn = await waitForTurn();
  const [webPort, host] = await Promise.all([findWebPort(), findServerHost()]);
  const address = `http://localhost:${webPort}`;
  const env = {
    APP_TEST_SERVER: host,
    APP_CHINESE_MAINLAND_SERVER: host,
    APP_JAPAN_SERVER: host,
    APP_ROBOT_ADDRESSES: host,
    ...expoEnvironment,
  };
  const [[, accounts], [app]] = await Promise.all([
    serve('The simulated servers', env, 'tsx', 'simulator/main.ts', host),
    serve('The server of the app', env, 'expo', 'start', '--localhost', '--port', `${webPort}`),
  ]);
  turn?.close();
  console.log('Building the app; the first time takes half a minute.');
  await withProgress('building', () => bundle(address));
  console.log(
    `\nOpen ${address}\n\n${accounts}\nChanged code shows at once, that of the servers after a new start. Ctrl+C ends everything.\n`,
  );
  app.stdout.pipe(process.stdout);
  app.stderr.pipe(process.stderr);
}

main(async () => {
  checkNode();
  await installPackages();
  await Promise.race([open(), broken]);
  await broken;
});
