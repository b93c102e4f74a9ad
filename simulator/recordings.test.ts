/*
 * Records maps and routes with a remotely controlled robot and checks what both servers answer and
 * push over their sockets. Each test signs in, opens its sockets if it needs them, starts a
 * recording and drives in steps of a fifth of a second. It then waits for the frames before it
 * compares them. The world's clock is moved by hand, which makes distances and frame counts exact.
 */
import WebSocket from 'ws';
import { controlRecordMapApi, controlRecordPlanApi } from '@/api/device';
import { getAvailableMapsApi } from '@/api/map';
import { controlRecordPlan, getMaps, getRecordPlan, recordMapApi } from '@/api-locale/map';
import { order } from '@/jest/order';
import { useUserStore } from '@/stores';
import { useLocaleUserStore } from '@/stores/locale/user-store';
import { launchSimulators } from './in-test';
import { passTime } from './world';
import { steer, switchRemoteControl } from './world/steering';

const sim = launchSimulators();
/**
 * Sockets opened by the running test, kept so that they can be closed after it.
 */
const sockets: WebSocket[] = [];

/** What a server tells a client, by type. */
async function listen(address: string) {
  const socket = new WebSocket(address);
  sockets.push(socket);
  // biome-ignore lint/suspicious/noExplicitAny: whatever the server sends
  const frames: any[] = [];
  // The listener is attached before the wait for the opening, so that no early frame is missed.
  socket.on('message', (data) => frames.push(JSON.parse(data.toString())));
  await new Promise((resolve) => socket.on('open', resolve));
  // The filter runs anew at each call, so later calls also see frames that have arrived since.
  return (type: string) => frames.filter((frame) => frame.type === type);
}

const me = () => useUserStore.getState().getOpenidAndToken();
/**
 * The address holds the openid and token of the current session, so this works only after signing
 * in.
 */
const toFleet = () =>
  listen(`ws://127.0.0.1:${sim.fleet.port}/fleetapi/websocketapp/${me().openid}/${me().token}`);
const toRobot = () => listen(`ws://127.0.0.1:${sim.robot.socketPort}/robot`);

/** In the idle robot's remote control, for so many seconds. */
function drive(speed: number, seconds: number) {
  // Five steps a second: at a speed of 0.4 each step covers 0.08, and 20 seconds make 100 steps
  // and a distance of 8.
  for (let step = 0; step < seconds * 5; step++) {
    steer(sim.world, '101', { speed, angle: 0 });
    passTime(sim.world, 0.2);
    sim.tell();
  }
}

async function begin(scene = 'idle') {
  sim.reset(scene);
  // Time is to pass through passTime alone, or the counts of frames would vary.
  sim.world.live = false;
  await useUserStore.getState().login({ username: 'demo', password: btoa('demo') });
  await useLocaleUserStore.getState().login({ account: 'demo', password: 'demo' });
  // Steering needs remote control. The robot is looked up after the reset, in the world of the new
  // scene.
  switchRemoteControl(sim.world.robots[0]!, 1);
}

beforeEach(() => {
  jest.spyOn(console, 'warn').mockImplementation();
  // The promise is returned so that the test waits for the sign-ins.
  return begin();
});
afterEach(() => {
  // splice empties the list while handing over its sockets, so none is closed again after the next
  // test.
  for (const socket of sockets.splice(0)) socket.close();
});

/**
 * The extra settings are spread last and so can replace a default, such as pillar.
 */
const onFleet = (status: 0 | 1 | 2, more: object = {}) =>
  controlRecordMapApi({ id: '101', status, pillar: 1, floor: 3, name: 'Hall', ...more }, order);
/**
 * The width in a PNG is a big-endian number at byte 16, after the 8-byte signature and the length
 * and type of the first chunk, 4 bytes each.
 */
const width = ({ bytes }: { bytes: string }) => Buffer.from(bytes, 'base64').readUInt32BE(16);
/**
 * Looks every 10 ms. It has no limit of its own: if the condition is never met, the test runs into
 * its timeout.
 */
const wait = (test: () => boolean) =>
  new Promise<void>((resolve) => {
    const look = () => (test() ? resolve() : setTimeout(look, 10));
    look();
  });

test('a new map grows under the robot, and is on both servers once it is finished', async () => {
  const [fleet, robot] = [await toFleet(), await toRobot()];
  expect((await onFleet(0)).code).toBe(200);
  // A second start is refused while the first recording goes on.
  expect((await onFleet(0)).code).toBe(400);
  drive(0.4, 20);
  await wait(() => fleet('recordmaps').length === 100 && robot('REALTIME_MAPPING').length === 100);

  const seen = fleet('recordmaps').map(({ msg }) => JSON.parse(msg));
  expect(seen[0]).toMatchObject({ mapName: 'Hall', mapRecordingStatus: 1, method: 0 });
  // The picture widens from 120 to 260 pixels as the robot drives on.
  expect([width(seen[0]), width(seen.at(-1))]).toEqual([120, 260]);
  expect(robot('REALTIME_MAPPING').at(-1).content).toMatchObject({
    bytes: seen.at(-1).bytes,
    floorNum: 3,
  });
  expect(fleet('devicestatus').at(-1).data.mapRecording).toBe(true);
  const { position } = JSON.parse(fleet('device_position').at(-1).msg);
  // A new map has its own coordinates, beginning where the robot stood, so 20 seconds at 0.4 lead
  // to x = 8.
  expect([position.x, position.y]).toEqual([expect.closeTo(8), 0]);

  expect((await onFleet(1)).code).toBe(200);
  const hall = (await getAvailableMapsApi({ robotId: '101' })).data.at(-1);
  expect(hall).toMatchObject({ name: 'Hall', floor: '3', identifyTriangle: true });
  expect((await getMaps()).data.at(-1)).toMatchObject({ mapId: hall?.id, mapName: 'Hall' });
});

test('an extension is finished only where it began', async () => {
  const settings = { method: 2, mapName: 'Lobby_Increment' };
  // The original map is named only at the start; for another status the spread of false adds
  // nothing.
  const send = async (status: 0 | 1 | 2) =>
    (await recordMapApi({ ...settings, status, ...(status === 0 && { originMapId: '11' }) }, order))
      .code;
  // Finishing straight after the start is refused as well, although the robot hasn't moved.
  expect([await send(0), await send(1)]).toEqual([200, 400]);
  drive(0.4, 10);
  expect(await send(1)).toBe(400);
  // Back over the same distance of 4, which brings the robot to where it began.
  drive(-0.4, 10);
  expect(await send(1)).toBe(200);
  expect((await getMaps()).data.map(({ mapName }) => mapName)).toEqual([
    'Lobby',
    'Offices',
    'Car park',
    'Lobby_Increment',
  ]);
});

test('a broken recording stands in the way of the next until it is cancelled; a pile must be near', async () => {
  await begin('unfinished-map');
  const codes = [];
  // One after the other, since each answer depends on the former command: start and finish are
  // refused, the cancel clears the broken recording, and the next start succeeds.
  for (const status of [0, 1, 2, 0] as const) codes.push((await onFleet(status)).code);
  expect(codes).toEqual([400, 400, 200, 200]);
  await begin('idle-away');
  // Away from the pile a start with pillar 1 is refused, and one with pillar 0 is accepted.
  expect([(await onFleet(0)).code, (await onFleet(0, { pillar: 0 })).code]).toEqual([400, 200]);
});

test('a route has its points at the chosen spacing, whole on the fleet server and one by one on the robot', async () => {
  const [fleet, robot] = [await toFleet(), await toRobot()];
  const plan = { mapId: '11', planName: 'Night', planType: 1, interval: 0.5 };
  expect((await controlRecordPlan({ ...plan, status: 0 }, order)).code).toBe(200);
  // 26 steps of 0.08 make 2.08. A spacing of 0.5 is first exceeded after 7 steps, at 0.56, so
  // points fall at 0, 0.56, 1.12 and 1.68; the next would be at 2.24.
  drive(0.4, 5.2);
  await wait(() => fleet('planrecord').length === 4 && robot('STRUCTURED_POINT').length === 4);

  const { data } = await getRecordPlan();
  expect(data).toMatchObject({ planId: '', planName: 'Night', interval: 0.5, status: 0 });
  expect(JSON.parse(fleet('planrecord').at(-1).msg)).toEqual(data);
  // Joined together, the robot's single points equal the whole list of the fleet server.
  expect(robot('STRUCTURED_POINT').flatMap(({ content }) => content)).toEqual(data?.points);
  // The robot starts at x = -8 on this map; adding 8 gives the distance driven.
  const ways = data!.points!.map(({ position }) => position.x + 8);
  expect(ways).toEqual([0, 0.56, 1.12, 1.68].map((x) => expect.closeTo(x)));

  expect((await controlRecordPlan({ ...plan, status: 1 }, order)).code).toBe(200);
  expect((await getRecordPlan()).data).toBeNull();
  // This time the route is recorded for an existing plan, from the fleet server, and the robot
  // reports it by that plan's name.
  const command = { robotId: '101', id: '502', interval: 0.5 };
  expect((await controlRecordPlanApi({ ...command, status: 0 }, order)).code).toBe(200);
  expect((await getRecordPlan()).data?.planName).toBe('Along the windows');
});
