/*
 * Plays what happens to the robot while the phone is in use. The colleague acts through the fleet
 * server with a token from a stored operator session; the robot's own happenings mostly change the
 * shared robot object directly. The hands record keeps who holds remote control, gear and robot,
 * so that a caller can read it beside the robot's state. The happenings may come in any order,
 * since those that depend on a state check it first.
 */
import type { Simulators } from '@/simulator';
import { storedSession } from '@/simulator/stored-session';
import { idle, STATE, TASK_SECONDS } from '@/simulator/world/robots';
import { ask, type Fate } from './net';

const COLLEAGUE = 'openid-operator';

/** What happens around the phone: the robot lives, and a colleague works on it over the fleet server. */
export async function openWorld({ fleet, world }: Simulators) {
  const robot = world.robots[0]!;
  const { token } = JSON.parse((await storedSession(fleet.url, 'operator')).userInfo);
  const post = (path: string, fields: Record<string, string> = {}) => {
    // Fields given later win over the fixed ones, and the same text goes out as query and as body:
    // act('1') adds type=1 to both.
    const query = `${new URLSearchParams({ openid: COLLEAGUE, token, id: robot.id, ...fields })}`;
    return ask(`${fleet.url}/${path}?${query}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
      body: query,
    });
  };
  const act = (type: string) => post('device/taskaction', { type });
  const switchRemote = (type: string) => post('device/switchnavmode', { type });

  const hands = {
    /** Who has switched on remote control, and the gear that turns by hand. */
    remote: undefined as 'me' | 'other' | 'both' | undefined,
    gear: undefined as 'me' | 'other' | undefined,
    /** Since when the robot is the colleague's. */
    takenAt: undefined as number | undefined,
    /** When a command got lost between the server, which had agreed, and the robot. */
    missedAt: -1,
  };
  let misses = false;
  let stateInReach: number = STATE.idle;

  // Zero seconds count as a task too; only undefined means none.
  const hasTask = () => robot.taskSeconds !== undefined;
  const isStill = () => robot.state === STATE.offline || robot.state === STATE.emergencyStop;
  async function begin() {
    if (hasTask() || isStill()) return;
    hands.gear = undefined;
    await post('clean/default/start', { taskId: 'T1', reachChargePoint: 'true' });
  }

  const happenings = {
    async 'a colleague takes the robot'() {
      // A second taking leaves takenAt at the time of the first.
      if (robot.userOpenid === COLLEAGUE) return;
      hands.takenAt = Date.now();
      await post('device/switchto');
    },
    'a colleague starts a task': begin,
    'a colleague pauses it': () => act('1'),
    'a colleague continues it': () => act('0'),
    'a colleague ends it': () => act('2'),
    'a colleague sends the robot home': () => act('3'),
    async 'a colleague drives the robot'() {
      if (robot.steering || isStill()) return;
      hands.remote = 'other';
      await switchRemote('1');
    },
    async 'a colleague lets go'() {
      // Letting go from 'both' clears the phone's hold as well, not just the colleague's.
      if (hands.remote !== 'other' && hands.remote !== 'both') return;
      hands.remote = undefined;
      await switchRemote('2');
    },
    'the robot begins its schedule': begin,
    'the robot misses the next command'() {
      misses = true;
    },
    'the robot ends its task'() {
      // Moves the task's clock to its full length; the task itself stays, so hasTask() still holds
      // here.
      if (hasTask() && robot.state === STATE.working) robot.taskSeconds = TASK_SECONDS;
    },
    'emergency stop'() {
      if (robot.state !== STATE.offline) robot.state = STATE.emergencyStop;
    },
    'end of the emergency stop'() {
      if (robot.state !== STATE.emergencyStop) return;
      // A task comes back paused, not working, and steering outranks both.
      const state = hasTask() ? STATE.paused : STATE.idle;
      robot.state = robot.steering ? STATE.remoteControl : state;
    },
    'a state that the app does not know'() {
      if (robot.state === STATE.working) robot.state = 42;
    },
    'a known state again'() {
      if (robot.state === 42) robot.state = STATE.working;
    },
    'the robot is out of reach'() {
      // Without this return, a second loss of reach would save offline as the state to come back
      // to.
      if (robot.state === STATE.offline) return;
      stateInReach = robot.state;
      robot.state = STATE.offline;
    },
    'the robot is in reach'() {
      if (robot.state === STATE.offline) robot.state = stateInReach;
    },
    'the robot charges'() {
      if (hasTask() || robot.steering || isStill()) return;
      // The later object wins, so the state is charging whatever idle says.
      Object.assign(robot, idle, { state: STATE.charging, place: undefined, job: undefined });
    },
  };
  return {
    robot,
    hands,
    happenings,
    /** Of a command that the server agrees to. */
    fateOf(): Fate | undefined {
      // Each miss is used up by one command: the flag falls here, and the next call gives
      // undefined again.
      if (!misses) return;
      misses = false;
      hands.missedAt = Date.now();
      return { says: { code: 200, message: '', data: null } };
    },
  };
}
export type World = Awaited<ReturnType<typeof openWorld>>;
/**
 * Comes from the record's keys, so a new happening joins this type by itself.
 */
export type Happening = keyof World['happenings'];
