import WebSocket from 'ws';
import { type Simulators, startSimulators } from '.';

let sim: Simulators;
beforeEach(async () => {
  sim = await startSimulators({ fleetPort: 0, robotHttpPort: 0, robotSocketPort: 0 });
});
afterEach(() => sim.stop());

const base64 = (text: string) => Buffer.from(text).toString('base64');

async function post(path: string, form: Record<string, string>) {
  const response = await fetch(sim.fleet.url + path, {
    method: 'POST',
    body: new URLSearchParams(form),
  });
  return response.json();
}

const signIn = async () =>
  (await post('/account/login', { username: 'demo', password: base64('demo') })).data;

/** An open websocket with what came over it. */
async function listen(address: string) {
  const socket = new WebSocket(address);
  const frames: Record<string, unknown>[] = [];
  socket.on('message', (data) => frames.push(JSON.parse(data.toString())));
  const closed = new Promise((resolve) => socket.on('close', resolve));
  await new Promise((resolve, reject) => socket.on('open', resolve).on('error', reject));
  return { socket, frames, closed };
}

const realtime = ({ openid, token }: { openid: string; token: string }) =>
  `ws://127.0.0.1:${sim.fleet.port}/fleetapi/websocketapp/${openid}/${token}`;

test('a session lasts from sign-in to sign-out', async () => {
  expect(await post('/account/login', { username: 'demo', password: 'demo' })).toMatchObject({
    code: 400,
  });
  const { openid, token } = await signIn();
  const check = () => post(`/account/userinfo?openid=${openid}&token=${token}`, {});
  expect(await check()).toMatchObject({ code: 200 });
  await post('/account/logout', { openid, token });
  expect(await check()).toMatchObject({ code: 504 });
  await expect(listen(realtime({ openid, token }))).rejects.toThrow('401');
});

test('a second sign-in tells the first, and ends it', async () => {
  const first = await listen(realtime(await signIn()));
  first.socket.send(JSON.stringify({ type: 'ping', language: 'en_US' }));
  await signIn();
  await first.closed;
  expect(first.frames).toMatchObject([{ type: 'ping' }, { type: 'otherlogin' }]);
});
