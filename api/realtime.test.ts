/*
 * Plays a simulated fleet server against `RealtimeWebsocket` and judges it by two records: the
 * requests and frames that reached the simulator, and `heard`, the socket's own events in order.
 * Before each test a sign-in yields the address, and `create` makes a socket that isn't connected
 * yet. A test lays down the server's behaviour with `sim.answer`, then cuts, pushes or calls, and
 * waits for an event or a frame.
 */
import { launchSimulators } from '@/simulator/in-test';
import { type CloudSocketEnvelope, provideFrameHandlers, RealtimeWebsocket } from './realtime';

const sim = launchSimulators();
let socket: RealtimeWebsocket;
let address: string;
let heard: string[];

/**
 * Settles at the next emission and unsubscribes itself. One that has passed already is missed, so
 * call it before the step that brings it about.
 */
const event = (name: string) =>
  new Promise<void>((resolve) => {
    const undo = socket.on(name, () => {
      undo();
      resolve();
    });
  });

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

beforeEach(async () => {
  sim.world.live = false;
  const body = new URLSearchParams({ username: 'demo', password: btoa('demo') });
  const signIn = await fetch(`${sim.fleet.url}/account/login`, { method: 'POST', body });
  const { openid, token } = (await signIn.json()).data;
  address = `${sim.fleet.url.replace('http', 'ws')}/websocketapp/${openid}/${token}`;

  create();
});
afterEach(() => socket.end());

function create(options = {}) {
  socket = new RealtimeWebsocket({ reconnectDelayMs: 40, pingDelayMs: 20, ...options });
  heard = [];
  for (const name of ['open', 'closing', 'close', 'missing-url']) {
    socket.on(name, () => heard.push(name));
  }
}

/**
 * Counts attempts, not successes: one answered with 503 is in here too.
 */
const connections = () =>
  sim.received.all.filter(
    ({ path, method }) => method === 'GET' && path.startsWith('/websocketapp'),
  );
const pings = () => sim.received.frames('ping');

async function open() {
  const opened = event('open');
  socket.connect(address);
  await opened;
}

const cut = () => {
  for (const client of [...sim.sockets]) client.close();
};

test('it pings as long as the server answers, and stays open without', async () => {
  await open();
  await sim.received.until(() => pings().length === 2);
  expect(pings()[0]).toEqual({ type: 'ping', language: 'en_US' });

  const undo = sim.answer({ frame: 'ping', drop: true });
  await sim.received.until(() => pings().length === 3);
  await pause(80);
  expect([pings().length, socket.connected]).toEqual([3, true]);

  // Unasked ones start one round, not two.
  sim.push('fleet', { type: 'ping' });
  sim.push('fleet', { type: 'ping' });
  await pause(80);
  // The rule still drops this fourth ping, so no fifth can follow; a round for each push would
  // have made it five.
  expect(pings()).toHaveLength(4);
  undo();
});

test('a connection that has died without a sign is replaced; one with frames stays', async () => {
  sim.answer({ frame: 'ping', drop: true });
  await open();
  // Frames at 12 s and 24 s each come within the 15 s of silence that are allowed, so they keep
  // the connection although no ping is answered and no handler knows their type.
  for (let frames = 0; frames < 2; frames++) {
    await pause(12_000);
    sim.push('fleet', { type: 'unknown' });
  }
  expect(heard).toEqual(['open']);
  const silentSince = Date.now();
  await event('open');
  expect((Date.now() - silentSince) / 1000).toBeCloseTo(15, 0);
  expect(heard).toEqual(['open', 'closing', 'close', 'open']);
  expect(sim.sockets).toHaveLength(1);
});

test('whoever comes back to the app finds out at once whether the connection still lives', async () => {
  create({ pingDelayMs: 3_600_000 });
  socket.ask();
  await open();
  socket.ask();
  await pause(20_000);
  expect([pings().length, heard]).toEqual([1, ['open']]);
  sim.answer({ frame: 'ping', drop: true });
  // The last that came before the phone slept: by its clock that was just now.
  sim.push('fleet', { type: 'unknown' });
  await pause(100);
  const returned = Date.now();
  // The frame of 100 ms ago earns no respite: without a new sign of life the connection is
  // replaced after 5 s, not after 15.
  socket.wake();
  await event('open');
  expect((Date.now() - returned) / 1000).toBeCloseTo(5, 0);
  expect(heard).toEqual(['open', 'closing', 'close', 'open']);
});

test('what the server pushes is acknowledged, notices twice, and passed on; broken frames are not', async () => {
  const tell = ({ type, uuid }: CloudSocketEnvelope) => void heard.push(`${type} ${uuid}`);
  const fail = () => {
    throw new Error('a broken handler');
  };
  provideFrameHandlers(
    new Map([
      ['planrecord', { execute: tell }],
      ['broken', { execute: fail }],
    ]),
  );
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  socket.on('notification', ({ uuid }: CloudSocketEnvelope) => heard.push(`notice ${uuid}`));
  await open();
  for (const frame of [
    { msg: 'no type', uuid: '0' },
    { type: 'ping', category: 3, uuid: '1' },
    { type: 'unknown', category: 3, uuid: '2' },
    { type: 'planrecord', category: 2, uuid: '3' },
    { type: 'planrecord', category: '2', uuid: '4' },
    { type: 'broken', uuid: '5' },
    { type: 'planrecord', uuid: '' },
  ]) {
    sim.push('fleet', frame);
  }
  await sim.received.until(({ json }) => json?.uuid === '5');
  const bytes = new TextEncoder().encode('{"type":"planrecord","uuid":"6"}');
  socket.websocket?.onmessage?.({ data: bytes.buffer } as MessageEvent);
  await sim.received.until(({ json }) => json?.uuid === '6');

  const answers = sim.received.frames().filter(({ type }) => type !== 'ping');
  // A frame without a type (0) gets no answer, and neither does an empty id, though its handler
  // runs. A ping gets one even with category 3. Frames 2 and 3 are notices and get two; 4 gets
  // one, because its category is the text "2" and the comparison is strict. Frame 5 is
  // acknowledged although its handler throws.
  expect(answers.map(({ uuid }) => uuid).join(' ')).toBe('1 2 2 3 3 4 5 6');
  expect(answers[0]).toEqual({ uuid: '1', language: 'en_US' });
  expect(heard).toEqual([
    'open',
    'notice 2',
    'notice 3',
    'planrecord 3',
    'planrecord 4',
    'planrecord ',
    'planrecord 6',
  ]);
});

test('it comes back whenever it is lost, until the app closes it', async () => {
  await open();
  // The address is already in use, so this opens nothing: the four connections counted below are
  // the first, two refused and the one let in.
  socket.connect(address);
  cut();
  sim.answer({ path: '/websocketapp', status: 503, times: 2 });
  await event('open');
  expect(connections()).toHaveLength(4);
  expect(heard).toEqual(['open', 'close', 'close', 'close', 'open']);

  cut();
  await event('close');
  sim.answer({ path: '/websocketapp', status: 503, times: 1 });
  socket.connect();
  // Disconnecting from within the close event must also call off the next attempt: two reconnect
  // delays later there are still five connections.
  const undo = socket.on('close', () => socket.disconnect());
  await pause(80);
  undo();
  expect(connections()).toHaveLength(5);

  const reopened = event('open');
  socket.connect();
  await reopened;
  heard = [];
  const replaced = event('open');
  socket.connect(`${address}?other`);
  await replaced;
  expect(heard).toEqual(['closing', 'open']);
  await pause(80);
  expect([sim.sockets.length, connections().length]).toEqual([1, 7]);

  socket.end();
  // `end` has forgotten the address, so there is nothing left to connect to.
  socket.connect();
  expect(heard.slice(2)).toEqual(['closing', 'missing-url']);
});

test('a server that lets nobody in is asked ever more rarely, but for who is in a hurry or returns to the app', async () => {
  const reconnectDelayMs = 250;
  create({ reconnectDelayMs });
  const random = jest.spyOn(Math, 'random').mockReturnValue(0.5);
  const refuse = () => sim.answer({ path: '/websocketapp', status: 503 });
  const letIn = refuse();
  socket.connect(address);
  const waits: number[] = [];
  const wait = async () => {
    const closed = Date.now();
    await event('close');
    waits.push(Math.round(((Date.now() - closed) / reconnectDelayMs) * 2) / 2);
  };
  await event('close');
  for (let attempts = 0; attempts < 7; attempts++) await wait();
  random.mockReturnValue(1);
  socket.wake();
  await wait();
  random.mockReturnValue(0.5);
  const undo = socket.hurry(1);
  await wait();
  await wait();
  undo();
  await wait();
  await wait();
  letIn();
  await event('open');
  await pause(100);
  refuse();
  cut();
  await event('close');
  await wait();
  // In units of the reconnect delay. The waits double up to 32. `wake` starts over, with 1.5
  // because of the higher random value. `hurry(1)` starts over too and holds the waits at 2. The 2
  // that is running when it is undone stays, then comes 8 and not 4, as the attempts were counted
  // on meanwhile. A connection that opened brings the wait back to 1.
  expect(waits).toEqual([1, 2, 4, 8, 16, 32, 32, 1.5, 1, 2, 2, 8, 1]);
});

test('the last word before it closes still arrives', async () => {
  socket.on('closing', () => socket.send({ type: 'stop' }));
  const opened = open();
  // `connect` has been called but the connection isn't up yet: what is sent now is dropped, not
  // kept for later.
  socket.send({ type: 'too early' });
  await opened;
  socket.disconnect();
  socket.send({ type: 'too late' });
  await sim.received.until(({ json }) => json?.type === 'stop');
  const sent = sim.received.frames().filter(({ type }) => type !== 'ping');
  expect(sent).toEqual([{ type: 'stop' }]);
});

test('it is given up when nobody lets it in; a phone that opens it after all closes it', async () => {
  const { WebSocket: Real } = globalThis;
  const late = { readyState: 0, close: jest.fn(), onopen: null as null | (() => void) };
  globalThis.WebSocket = Object.assign(
    jest.fn(() => late),
    { CONNECTING: 0, OPEN: 1 },
  ) as never;
  socket.connect(address);
  await event('close');
  socket.disconnect();
  globalThis.WebSocket = Real;
  // Forgets the calls made while giving up, so that the check below sees the late opening alone.
  late.close.mockClear();
  late.onopen?.();
  expect(late.close).toHaveBeenCalled();
  expect(heard).toEqual(['close']);
});
