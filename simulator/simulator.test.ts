/*
 * Starts the simulated fleet server and robot for each test and checks them from outside, over
 * HTTP and websockets. A session from signIn is what listen needs to open a websocket, and post
 * sends forms to the fleet server. The tests of driving use a world of their own instead, where
 * time moves only through passTime, so an hour of work takes no real hour.
 */
import { setTimeout as wait } from 'node:timers/promises';
import WebSocket from 'ws';
import { type Simulators, startSimulators } from '.';
import { openScene, passTime } from './world';
import { poseOf, STATE } from './world/robots';
import { steer, switchRemoteControl } from './world/steering';

/**
 * Port 0 lets the system pick a free port, so runs don't collide; the real ports are read from
 * sim.
 */
const FREE = { fleetPort: 0, robotHttpPort: 0, robotSocketPort: 0 };

/**
 * Each test has new simulators, so the helpers below read this when they are called and must not
 * keep a copy.
 */
let sim: Simulators;
beforeEach(async () => {
  sim = await startSimulators(FREE);
});
afterEach(() => sim.stop());

/**
 * Encodes the UTF-8 bytes. The global btoa would give another text for "pässwort", as it takes ä
 * as a single byte.
 */
const base64 = (text: string) => Buffer.from(text).toString('base64');

async function post(path: string, form: Record<string, string> = {}) {
  const body = new URLSearchParams(form);
  // fetch sets the form's content type by itself. The HTTP status is not looked at, since the
  // tests compare the code in the body.
  return (await fetch(sim.fleet.url + path, { method: 'POST', body })).json();
}

/**
 * The password is the username unless given. A refused sign-in gives null rather than an error.
 */
const signIn = async (username = 'demo', password = username) =>
  (await post('/account/login', { username, password: base64(password) })).data;

/** An open websocket with the frames that came over it. */
async function listen({ openid, token }: { openid: string; token: string }) {
  const socket = new WebSocket(
    `ws://127.0.0.1:${sim.fleet.port}/fleetapi/websocketapp/${openid}/${token}`,
  );
  const frames: { type: string; msg: string }[] = [];
  // Attached before the socket is open, so that frames sent right after the handshake are not
  // lost.
  socket.on('message', (data) => frames.push(JSON.parse(data.toString())));
  const closed = new Promise((resolve) => socket.on('close', resolve));
  // A refused handshake comes as an error event whose message holds the status, and so rejects
  // listen itself.
  await new Promise((resolve, reject) => socket.on('open', resolve).on('error', reject));
  const until = async (count: number, type: string) => {
    // Counts from the opening of the socket, so a frame that came earlier ends the wait at once.
    // The listener above was added first, so a new frame is already in the list when this one
    // wakes. If the frame never comes, only the test's own timeout ends the loop.
    while (frames.filter((frame) => frame.type === type).length < count) {
      await new Promise((resolve) => socket.once('message', resolve));
    }
    return frames.filter((frame) => frame.type === type);
  };
  return { socket, frames, closed, until };
}

test('a session lasts from sign-in to sign-out', async () => {
  // The password goes in plain here, not in base64, and is refused although it is the right one.
  expect(await post('/account/login', { username: 'demo', password: 'demo' })).toMatchObject({
    code: 400,
  });
  const session = await signIn();
  const check = () => post(`/account/userinfo?${new URLSearchParams(session)}`);
  expect(await check()).toMatchObject({ code: 200 });
  await post('/account/logout', session);
  expect(await check()).toMatchObject({ code: 504 });
  // The ended session doesn't open a websocket either: the handshake is refused with 401.
  await expect(listen(session)).rejects.toThrow('401');
});

test('a second sign-in tells the first, and ends it', async () => {
  const first = await listen(await signIn());
  first.socket.send(JSON.stringify({ type: 'ping', language: 'en_US' }));
  // The answer to the ping shows that the first connection is being served before the second
  // sign-in ends it.
  await first.until(1, 'ping');
  await signIn();
  await first.closed;
  // Frames arrive before the close, so "otherlogin" is already in the list here and until has
  // nothing to wait for.
  expect(await first.until(1, 'otherlogin')).toHaveLength(1);
});

test('an account is made, recovered and deleted with the codes that were sent', async () => {
  const phone = '+8613900000009';
  const verifycode = sim.world.verifyCode;
  const register = () =>
    post('/account/register', {
      username: 'newone',
      password: base64('pässwort'),
      phone,
      verifycode,
    });
  // The code is the right one, but it counts only after it has been sent to this phone.
  expect(await register()).toMatchObject({ code: 400, message: 'Wrong verification code' });
  await post('/account/sendsms', { phone, type: '1' });
  expect(await register()).toMatchObject({ code: 200 });
  expect(await signIn('newone', 'pässwort')).toMatchObject({ phone });

  // Each purpose has its own type of message: "1" before registering, "2" before a new password,
  // "5" before deleting the account.
  await post('/account/sendsms', { phone, type: '2' });
  await post('/account/forgetpassword', { phone, verifycode, password: base64('secret') });
  const { openid, token } = await signIn('newone', 'secret');

  await post('/account/sendsms', { phone, type: '5', openid, token });
  expect(await post('/account/unregister', { phone, verifycode, openid, token })).toMatchObject({
    code: 200,
  });
  expect(await signIn('newone', 'secret')).toBeNull();
});

test('the chosen robot drives on its map, and the map is an image for any page', async () => {
  const session = await signIn();
  const { until } = await listen(session);
  // The position is JSON text inside the frame's JSON, so msg has to be parsed once more.
  const [from, to] = (await until(2, 'device_position')).map(({ msg }) => JSON.parse(msg));
  expect(to.position).not.toEqual(from.position);

  const { data } = await post('/device/usemap', { ...session, id: '101' });
  const image = await fetch(data.mapinfo.avatar);
  expect(image.headers.get('access-control-allow-origin')).toBe('*');
  const png = Buffer.from(await image.arrayBuffer());
  // A PNG starts with 8 bytes of signature, then 4 of length and 4 of chunk name, so the width is
  // at byte 16 and the height at byte 20.
  expect([png.readUInt32BE(16), png.readUInt32BE(20)]).toEqual([600, 440]);
});

test('a robot that has done its task drives back and charges', () => {
  const world = openScene('default');
  const [robot] = world.robots;
  const states = [robot!.state];
  // An hour in steps of one second. A state is noted only when it differs from the last, so the
  // list shows the order of the phases and not their length.
  for (let second = 0; second < 3600; second++) {
    passTime(world, 1);
    if (robot!.state !== states.at(-1)) states.push(robot!.state);
  }
  expect(states).toEqual([STATE.working, STATE.returning, STATE.charging]);
  expect(poseOf(world, robot!)).toMatchObject({ position: { x: -8, y: -4.5 }, speed: 0 });
});

test('in remote control a robot drives as it is told for two seconds, later back to its way', () => {
  const world = openScene('default');
  const [robot] = world.robots;
  const drive = (seconds: number) => {
    for (let second = 0; second < seconds; second++) passTime(world, 1);
    return poseOf(world, robot!)?.position;
  };
  // Told before remote control is on, this has no effect: after five seconds the robot is still
  // where it started.
  steer(world, '101', { speed: 0.4, angle: 0 });
  switchRemoteControl(robot!, 1);
  expect(drive(5)).toMatchObject({ x: -8, y: -4.5 });
  // A command holds for two seconds of the five, so the robot turns by twice a quarter of pi and
  // faces along y. The next command then moves it 0.4 * 2 = 0.8, from y -4.5 to -3.7, while x
  // stays at -8.
  steer(world, '101', { speed: 0, angle: Math.PI / 4 });
  drive(5);
  steer(world, '101', { speed: 0.4, angle: 0 });
  expect(drive(5)?.x).toBeCloseTo(-8);
  expect(drive(5)?.y).toBeCloseTo(-3.7);
  switchRemoteControl(robot!, 2);
  expect(robot!.state).toBe(STATE.paused);
  robot!.state = STATE.working;
  // It is back at y -4.5, on its route, and doesn't go on from the place it was steered to.
  expect(drive(3)).toMatchObject({ x: -7.4, y: -4.5 });

  // A task that begins meanwhile waits for its end.
  switchRemoteControl(robot!, 1);
  robot!.state = STATE.working;
  const place = drive(1)!;
  expect(drive(5)).toEqual(place);
  switchRemoteControl(robot!, 2);
  expect(drive(5)).not.toEqual(place);
});

test('a robot out of reach reports nothing', async () => {
  sim.reset('offline');
  const { frames } = await listen(await signIn());
  // Nothing signals a frame that doesn't come, so the test gives it some time to appear.
  await wait(300);
  expect(frames).toEqual([]);
});

test('a robot changes hands, and who loses it is told', async () => {
  sim.reset('no-robot');
  const [demo, operator] = [await signIn('demo'), await signIn('operator')];
  const current = async (session: Record<string, string>) =>
    (await post('/device/usestatus', session)).data?.id;
  const choose = (session: Record<string, string>) =>
    post(`/device/switchto?${new URLSearchParams({ ...session, id: '102' })}`);

  expect(await current(operator)).toBeUndefined();
  await choose(operator);
  expect(await current(operator)).toBe('102');
  const { until } = await listen(operator);
  await choose(demo);
  expect(await until(1, 'has_use_device')).toMatchObject([{ name: 'demo' }]);
  // A robot has one user at a time: when demo takes it, the operator is left with none.
  expect([await current(demo), await current(operator)]).toEqual(['102', undefined]);
});

test('any answer can be refused, cut or delayed, and as often as asked', async () => {
  const check = () => post('/account/userinfo');
  // Used up by one request. The next gets the real answer, which is 504 because check sends no
  // session.
  sim.answer({ path: '/account/userinfo', code: 1121, message: 'No', times: 1 });
  expect(await check()).toEqual({ code: 1121, message: 'No', data: null });
  expect(await check()).toMatchObject({ code: 504 });

  // Without a number of times the rule stays until it is undone, so both requests are cut.
  const undo = sim.answer({ path: '/account/userinfo', drop: true });
  await expect(check()).rejects.toThrow('fetch failed');
  await expect(check()).rejects.toThrow('fetch failed');
  undo();

  sim.answer({ path: '/account/userinfo', delay: 80, status: 500 });
  const start = Date.now();
  expect((await fetch(`${sim.fleet.url}/account/userinfo`)).status).toBe(500);
  // One millisecond of slack, because the timer and the clock may round differently.
  expect(Date.now() - start).toBeGreaterThanOrEqual(79);
  // One refused, one answered, two cut and one delayed: a request is recorded before a rule
  // decides on it.
  expect(sim.received.find('/account/userinfo')).toHaveLength(5);
});

test('the robot gives its token in a header, which then opens the rest', async () => {
  const url = `http://127.0.0.1:${sim.robot.httpPort}`;
  const hardware = async (headers = {}) => (await fetch(`${url}/robot/hwConf`, { headers })).json();
  expect(await hardware()).toMatchObject({ code: 504 });
  const reply = await fetch(`${url}/user/login`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ account: 'demo', password: 'demo' }),
  });
  const token = reply.headers.get('x-token');
  expect(await hardware({ 'x-token': token })).toMatchObject({ data: { productCode: '00' } });
});

test('an uploaded picture comes back byte for byte', async () => {
  const session = await signIn();
  // Holds every byte value once. If the upload were read as text on its way, the bytes from 128 up
  // would not survive.
  const bytes = Buffer.from(Array.from({ length: 256 }, (_, i) => i));
  const body = new FormData();
  for (const name of ['openid', 'token']) body.append(name, session[name]);
  body.append('image', new Blob([bytes], { type: 'image/png' }), 'me.png');
  const url = `${sim.fleet.url}/account/updateuserinfo`;
  // No Content-Type is given, since fetch has to add the boundary of the multipart form itself.
  const { data } = await (await fetch(url, { method: 'POST', body })).json();
  expect(Buffer.from(await (await fetch(data.avatar)).arrayBuffer())).toEqual(bytes);
});

test('another process can drive it, and a taken port is an error', async () => {
  const { socket, until } = await listen(await signIn());
  // Requests under this path steer the simulator: they are not recorded, and rules don't touch
  // them.
  const control = `http://127.0.0.1:${sim.fleet.port}/_sim`;
  const body = JSON.stringify({ side: 'fleet', frame: { type: 'planrecord', msg: '' } });
  await fetch(`${control}/push`, { method: 'POST', body });
  expect(await until(1, 'planrecord')).toHaveLength(1);
  socket.close();
  // The fleet port is held by this test's own simulators, so the second start has to reject
  // instead of waiting.
  await expect(startSimulators({ ...FREE, fleetPort: sim.fleet.port })).rejects.toMatchObject({
    code: 'EADDRINUSE',
  });
});
