import { launchSimulators } from '@/simulator/in-test';
import { useRobotStore } from '@/stores';
import { useCloudLiveOverlayStore } from '@/stores/live-overlay-store';
import { useTaskStatusStorage } from '@/stores/task-status-store';
import { RealtimeWebsocket } from './realtime';

const sim = launchSimulators();
let socket: RealtimeWebsocket;
let address: string;

const event = (name: string) =>
  new Promise<unknown>((resolve) => {
    const undo = socket.on(name, (value: unknown) => {
      undo();
      resolve(value);
    });
  });

beforeEach(async () => {
  sim.world.live = false;
  const body = new URLSearchParams({ username: 'demo', password: btoa('demo') });
  const signIn = await fetch(`${sim.fleet.url}/account/login`, { method: 'POST', body });
  const { openid, token } = (await signIn.json()).data;
  address = `${sim.fleet.url.replace('http', 'ws')}/websocketapp/${openid}/${token}`;
  socket = new RealtimeWebsocket({ reconnectDelayMs: 40 });
});
afterEach(() => socket.disconnect());

async function open() {
  const opened = event('open');
  socket.connect(address);
  await opened;
}

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

test('it comes back after a close, and stays closed once the app says so', async () => {
  await open();
  socket.connect(address);
  expect(sim.sockets).toHaveLength(1);

  const reopened = event('open');
  for (const client of [...sim.sockets]) client.close();
  await reopened;
  expect(sim.sockets).toHaveLength(1);

  const closed = jest.fn();
  socket.on('close', closed);
  socket.disconnect();
  await pause(100);
  expect(sim.sockets).toHaveLength(0);
  expect(closed).not.toHaveBeenCalled();

  const again = event('open');
  socket.connect();
  await again;
  socket.end();
  const missing = event('missing-url');
  socket.connect();
  await missing;
});

test('another address during the wait replaces the connection', async () => {
  await open();
  for (const client of [...sim.sockets]) client.close();
  await event('close');
  const opened = event('open');
  socket.connect(`${address}?other`);
  await opened;
  await pause(100);
  expect(sim.sockets.length).toBeLessThanOrEqual(1);
  socket.disconnect();
  while (sim.sockets.length > 0) await pause(10);
});

test('frames are acknowledged, notices twice, and broken ones are dropped', async () => {
  await open();
  const notice = event('notification');
  sim.push('fleet', { type: 'notice', uuid: 'n1', category: 3, title: 'Stuck', msg: 'Help' });
  expect(await notice).toMatchObject({ title: 'Stuck' });
  const planned = event('planrecord');
  sim.push('fleet', { msg: 'no type', uuid: 'x1' });
  sim.push('fleet', { type: 'planrecord', uuid: 'p1' });
  await planned;
  await sim.received.until((r) => r.json?.uuid === 'p1');
  const acknowledged = sim.received.frames().map((frame) => frame.uuid);
  expect(acknowledged).toEqual(['n1', 'n1', 'p1']);
});

test('it pings as long as the server answers, and stays open without', async () => {
  socket = new RealtimeWebsocket({ beat: { intervalMs: 20, timeoutMs: 40 } });
  await open();
  while (sim.received.frames('ping').length < 2) await pause(5);
  const undo = sim.answer({ frame: 'ping', drop: true });
  await pause(40);
  const unanswered = sim.received.frames('ping').length;
  undo();
  await pause(100);
  expect(sim.received.frames('ping')).toHaveLength(unanswered);
  expect(socket.connected).toBe(true);
});

describe('what frames change', () => {
  const position = (fields = {}) => ({
    type: 'device_position',
    msg: JSON.stringify({
      position: { x: 1, y: 2 },
      orientation: { x: 0, y: 0, z: 0, w: 1 },
      serial: 'S1',
      ...fields,
    }),
  });
  const push = async (frame: object) => {
    const passed = event('recordmaps_result');
    sim.push('fleet', frame);
    sim.push('fleet', { type: 'recordmaps_result' });
    await passed;
  };
  beforeEach(open);

  test('the robot moves, and on the live map while that is shown', async () => {
    await push(position());
    expect(useRobotStore.getState().realtime).toMatchObject({
      serial: 'S1',
      speed: 0,
      pose: { x: 10, y: -20 },
    });
    expect(useCloudLiveOverlayStore.getState().robots).toEqual([]);

    useCloudLiveOverlayStore.getState().setVisible(true);
    await push(position());
    await push(position({ position: { x: 'far', y: 2 } }));
    expect(useCloudLiveOverlayStore.getState().robots).toMatchObject([{ id: 'S1', x: 10 }]);
  });

  test('the running task ends with the status that says so', async () => {
    const taskId = () => useTaskStatusStorage.getState().baseInfo.taskId;
    await push({ type: 'devicestasktatus', taskId: 'T1' });
    await push({ type: 'devicestatus', data: { id: '101', sn: 'XXXXXXXXX04XXXXXX' } });
    expect(taskId()).toBe('T1');
    expect(useRobotStore.getState().robotModel).toBe('R9Arov');
    await push({ type: 'devicestatus', data: { id: '101', haveTaskRunning: false } });
    expect(taskId()).toBe('');
  });

  test('another user takes the robot', async () => {
    await push({ type: 'devicestatus', data: { id: '101' } });
    const lost = event('deviceLoginOut');
    sim.push('fleet', { type: 'has_use_device', name: 'Ann' });
    expect(await lost).toMatchObject({ name: 'Ann' });
    expect(useRobotStore.getState().robotInfo).toBeNull();
  });
});
