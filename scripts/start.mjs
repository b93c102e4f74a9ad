// Runs the app on this machine: simulated servers, and the browser build with hot reload.
import { createServer } from 'node:net';
import { expoEnvironment } from './bundles.mjs';
import { tool } from './files.mjs';
import { main, Problem, start, withProgress } from './processes.mjs';
import { checkNode, installPackages } from './setup.mjs';

const webPort = 8081;
// The simulated robot is on this machine alone.
const env = { APP_ROBOT_ADDRESSES: '127.0.0.1', ...expoEnvironment };
const address = `http://localhost:${webPort}`;
const ports = [
  [webPort, 'the app'],
  [28080, 'the simulated fleet server'],
  [29876, 'the simulated robot'],
  [29997, 'the simulated robot'],
];

const checkPort = ([port, user]) =>
  new Promise((free, taken) => {
    const server = createServer();
    server.once('error', () =>
      taken(
        new Problem(
          `Port ${port}, which ${user} needs, is taken: end what uses it, then start again.`,
        ),
      ),
    );
    server.listen(port, '127.0.0.1', () => server.close(free));
  });

let fail;
const broken = new Promise((_, reject) => {
  fail = reject;
});

/** Starts a server that runs until the end; gives it and its first words. */
async function serve(name, command, ...args) {
  const server = start(tool(command), args, { env });
  let errors = '';
  server.stderr.on('data', (text) => {
    errors += text;
  });
  server.once('close', () => fail(new Problem(errors.trim() || `${name} ended.`)));
  return new Promise((ready) => server.stdout.once('data', (text) => ready([server, `${text}`])));
}

/** Asks for the app as a browser would, so that opening it needs no waiting. */
async function bundle() {
  const page = await (await fetch(address)).text();
  const script = page.match(/<script src="([^"]+)"/)[1].replaceAll('&amp;', '&');
  await (await fetch(new URL(script, address))).arrayBuffer();
}

async function open() {
  const [[, accounts], [app]] = await Promise.all([
    serve('The simulated servers', 'tsx', 'simulator/main.ts'),
    serve('The server of the app', 'expo', 'start', '--localhost', '--port', `${webPort}`),
  ]);
  console.log('Building the app; the first time takes half a minute.');
  await withProgress('building', bundle);
  console.log(
    `\nOpen ${address}\n\n${accounts}\nChanged code shows at once. Ctrl+C ends everything.\n`,
  );
  app.stdout.pipe(process.stdout);
  app.stderr.pipe(process.stderr);
}

main(async () => {
  checkNode();
  await Promise.all(ports.map(checkPort));
  await installPackages();
  await Promise.race([open(), broken]);
  await broken;
});
