import { ask, net } from './net';

/* What happens around the phone: the robot lives, and a colleague ("operator") works over the fleet server. */

// biome-ignore lint/suspicious/noExplicitAny: the simulators
type Any = any;
declare const simClock: Any;

export const ME = 'openid-demo';
export const OTHER = 'openid-operator';

export interface Hands {
  /** Who has switched on remote control, and the gear that turns by hand. */
  remote?: 'me' | 'other';
  gear?: 'me' | 'other';
  /** Since when the robot is somebody else's. */
  takenAt?: number;
}

export const COLLEAGUE = [
  'takes',
  'starts',
  'pauses',
  'continues',
  'ends',
  'sends home',
  'drives',
  'lets go',
] as const;
export const ROBOT = [
  'begins its schedule',
  'ends its task',
  'emergency stop',
  'stop released',
  'odd state',
  'known state',
  'out of reach',
  'in reach',
  'waits at its charger',
  'misses a command',
] as const;

export function createWorld(sim: Any) {
  const hands: Hands = {};
  let token = '';
  const robot = () => sim.world.robots[0];
  async function post(path: string, fields: object = {}, json?: object) {
    const query = new URLSearchParams({ openid: OTHER, token, ...fields }).toString();
    await ask(`${sim.fleet.url}${path}?${query}`, {
      method: 'POST',
      headers: { 'content-type': json ? 'application/json' : 'application/x-www-form-urlencoded' },
      body: json ? JSON.stringify(json) : query,
    });
  }
  const act = (type: number) => post('/device/taskaction', { id: '101', type: String(type) });
  const begin = async () => {
    const one = robot();
    if (one.taskSeconds !== undefined || one.state === 0 || one.state === 10) return;
    hands.gear = undefined;
    await post('/clean/default/start', { id: '101', taskId: 'T1', reachChargePoint: 'true' });
  };
  const idleState = (one: Any) => (one.steering ? 8 : one.taskSeconds === undefined ? 1 : 4);

  const colleague: Record<(typeof COLLEAGUE)[number], () => Promise<void> | void> = {
    async takes() {
      if (robot().userOpenid === OTHER) return;
      hands.takenAt = simClock.now();
      await post('/device/switchto', { id: '101' });
    },
    starts: begin,
    pauses: () => act(1),
    continues: () => act(0),
    ends: () => act(2),
    'sends home': () => act(3),
    async drives() {
      if (robot().steering || robot().state === 10 || robot().state === 0) return;
      hands.remote = 'other';
      await post('/device/switchnavmode', { id: '101', type: '1' });
    },
    async 'lets go'() {
      if (hands.remote !== 'other') return;
      hands.remote = undefined;
      await post('/device/switchnavmode', { id: '101', type: '2' });
    },
  };
  const events: Record<(typeof ROBOT)[number], () => Promise<void> | void> = {
    'begins its schedule': begin,
    'misses a command'() {
      net.misses = true;
    },
    'ends its task'() {
      if (robot().taskSeconds !== undefined && robot().state === 2) robot().taskSeconds = 1799.9;
    },
    'emergency stop'() {
      if (robot().state !== 0) robot().state = 10;
    },
    'stop released'() {
      if (robot().state === 10) robot().state = idleState(robot());
    },
    'odd state'() {
      if (robot().state === 2) robot().state = 42;
    },
    'known state'() {
      if (robot().state === 42) robot().state = 2;
    },
    'out of reach'() {
      if (robot().state === 0) return;
      Object.assign(robot(), { simBefore: robot().state, state: 0 });
    },
    'in reach'() {
      if (robot().state === 0) robot().state = robot().simBefore ?? 1;
    },
    'waits at its charger'() {
      if (robot().taskSeconds === undefined && !robot().steering && robot().state !== 0) {
        Object.assign(robot(), { state: 9, driven: 0, place: undefined, job: undefined });
      }
    },
  };
  return {
    hands,
    robot,
    async signIn() {
      const answer = await ask(`${sim.fleet.url}/account/login`, {
        method: 'POST',
        headers: { 'content-type': 'application/x-www-form-urlencoded' },
        body: new URLSearchParams({ username: 'operator', password: btoa('operator') }).toString(),
      });
      token = (await answer.json()).data.token;
    },
    colleague: (what: (typeof COLLEAGUE)[number]) => colleague[what](),
    event: (what: (typeof ROBOT)[number]) => events[what](),
  };
}
export type World = ReturnType<typeof createWorld>;
