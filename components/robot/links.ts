import { cleanModeCurupdate, getDeviceUseStatusApi, switchNavModeApi } from '@/api/device';
import { Realtime_WS } from '@/api/realtime';
import { Realtime_WS as Robot_WS } from '@/api-locale/realtime';
import {
  applyRobotParam,
  closeRobotCleanDevice,
  getRobotInfo,
  setNavControl,
} from '@/api-locale/robot';
import { robotLink } from '@/api-locale/session';
import { dataOf } from '@/components/page/answers';
import {
  isRobotOfflineState,
  ROBOT_MODULE_TYPES,
  ROBOT_STATE_CODE,
  taskStateOf,
} from '@/config/robot-states';
import type { Channel, SocketFrame } from '@/lib/channel';
import type { ApiResponse } from '@/lib/client';
import { logFailure } from '@/lib/log';
import type { Order } from '@/lib/order';
import { pause } from '@/lib/pause';
import { i18n } from '@/locales';
import type { LiveOverlayScope } from '@/src/skiav1/scene/live-overlay-store';
import { useAppStore, useRobotStore, useUserStore } from '@/stores';
import { showAppInfoToastV2 } from '@/stores/feedback/toasts';
import { useLocaleRobotStore } from '@/stores/locale';
import { readNumber } from '@/stores/locale/readers';
import { isSameRobot, type RobotRecord, readRobot } from '@/stores/robot-store';
import { isStop, type RemoteControlCommand } from './steering';

export type Scope = LiveOverlayScope;

export const NAV_STATUS = { REMOTE: 1, BY_ITSELF: 2 };

/** What the user's robot does, by its own last word or its server's. */
export interface RobotWord {
  /** "" without one. On its own network it is the serial number: all robots have the same address there. */
  id: string;
  /** It has told how it is, and hasn't dropped out since. */
  isTold: boolean;
  /** As `taskStateOf` gives it; undefined until it has told any. */
  state: number | undefined;
  isOutOfReach: boolean;
  hasTask: boolean;
  /** One of `NAV_STATUS`, or 0. */
  navStatus: number;
  isRecordingMap: boolean;
  isLocating: boolean;
  /** After how many gaps in its channel that came, and when. */
  heardIn: number;
  heardAt: number;
}

/** What it is at, as far as that ends what was set going by hand. */
export interface Doing extends Pick<RobotWord, 'hasTask' | 'navStatus'> {
  /** By its last word, which may be older than what has changed since. */
  isOld?: boolean;
}

/** What turns by hand: a level of a task mode. */
export interface Gear {
  mode: number;
  level: number;
}

/**
 * A drive command that had to wait behind others would be driven late, so it is dropped. A stop
 * always goes.
 */
function steer(
  channel: Channel<SocketFrame>,
  command: RemoteControlCommand,
  maxBufferedBytes: number,
  address: object = {},
) {
  if (!isStop(command) && (channel.bufferedAmount ?? 0) > maxBufferedBytes) return;
  const { speed, angle } = command;
  channel.send({ ...address, speed, angle });
}

/** A way to a robot: over the fleet server, or on the robot's own network. */
interface Link {
  /** Its "closing" is the last chance to stop the robot. */
  channel: Channel<SocketFrame>;
  read(): RobotWord;
  /** Also calls back for other news. Returns its own undo. */
  onWord(listener: () => void): () => void;
  /** Tells one sign-in from the next; "" for nobody. */
  user(): string;
  /** Whether the robot is the user's, as far as the app knows. */
  isOwn(id: string): boolean;
  /**
   * Asks whose robot it is and what it does, and lets the app know. Gives whether it is still the user's; else
   * he has read that it isn't.
   */
  ask(id: string): Promise<boolean>;
  /** Asks what a robot does that reports nothing, and never rejects; missing where it alone tells that. */
  renew?(): Promise<unknown>;
  /**
   * Asks the same without a word to anybody: null if it is no longer the user's. Rejects as long as nobody
   * knows.
   */
  look(id: string, signal: AbortSignal): Promise<Doing | null>;
  switchDrive(id: string, isOn: boolean, order: Order): Promise<ApiResponse>;
  switchGear(id: string, gear: Gear, isOn: boolean, order: Order): Promise<ApiResponse<unknown>>;
  steer(id: string, command: RemoteControlCommand): void;
}

/** More than an answer takes on a line that lives, in ms. */
const ANSWER_MS = 500;

/** It may have died without a sign. */
export const isSilent = ({ unansweredMs }: Channel<SocketFrame>) => unansweredMs > ANSWER_MS;

interface HearOptions {
  silent: boolean;
  /** A command waits for it. */
  isNeeded?: boolean;
  /** The answer counts no more. */
  isOver?: () => boolean;
  /** The user sees that he has no robot. */
  showsNone?: () => boolean;
}

/** Whether another user, or another robot, has come in between. */
function watchHolder() {
  const { token } = useUserStore.getState();
  const { usedRobotId } = useRobotStore.getState();
  return () =>
    useUserStore.getState().token !== token || useRobotStore.getState().usedRobotId !== usedRobotId;
}

/**
 * Which robot the user has, by the fleet server. `take` lets the app know, unless a report has overtaken the
 * answer.
 */
async function askServer(
  options: Parameters<typeof getDeviceUseStatusApi>[1],
  isAgain = false,
): Promise<{ robot: RobotRecord | null; take(): void }> {
  const { gaps } = Realtime_WS;
  const { heardAt } = useRobotStore.getState();
  const data = await dataOf(getDeviceUseStatusApi({}, options));
  const robot = data?.id ? readRobot(data) : null;
  const { robotInfo, heardAt: lastAt, SET_ROBOT_INFO } = useRobotStore.getState();
  // A late word of another one counts for nothing.
  const isOvertaken = lastAt !== heardAt && robotInfo?.id === robot?.id;
  // Nobody knows which of the two is newer.
  if (isOvertaken && !isAgain && robot?.robotStatus !== robotInfo?.robotStatus) {
    return askServer(options, true);
  }
  return {
    robot,
    take() {
      if (!robot || isOvertaken) return;
      SET_ROBOT_INFO(robot);
      useRobotStore.setState({ heardIn: gaps });
    },
  };
}

/**
 * Asks the fleet server which robot the user has, and tells the app what no frame has told. Gives nothing
 * once `isOver`, or when the user hears only now that somebody else has taken the robot.
 */
export async function hearOfRobot({
  silent,
  isNeeded = false,
  isOver = watchHolder(),
  showsNone = () => false,
}: HearOptions): Promise<RobotRecord | null | undefined> {
  const { usedRobotId: heldId } = useRobotStore.getState();
  const { robot, take } = await askServer({ silent, isNeeded });
  if (isOver()) return;
  const store = useRobotStore.getState();
  if (!robot && heldId && heldId === store.usedRobotId) {
    store.loseRobot();
    // It may have been a colleague's for long: whatever closes now asks before it tells the robot anything.
    useRobotStore.setState({ heardIn: -1 });
    if (showsNone()) return null;
    Realtime_WS.emit('deviceLoginOut', {});
    return;
  }
  take();
  return robot;
}

const cloud: Link = {
  channel: Realtime_WS,
  read() {
    const { robotInfo, lastRobot, usedRobotId, heardIn, heardAt } = useRobotStore.getState();
    // That record goes while the robot is out of reach.
    const record = robotInfo ?? lastRobot;
    const hasTask = record?.haveTaskRunning === true;
    return {
      id: usedRobotId,
      isTold: robotInfo !== null,
      state: taskStateOf(robotInfo?.robotStatus, hasTask),
      isOutOfReach: isRobotOfflineState(robotInfo?.robotStatus),
      hasTask,
      navStatus: robotInfo?.navStatus ?? 0,
      isRecordingMap: record?.mapRecording === true,
      isLocating: false,
      heardIn,
      heardAt,
    };
  },
  onWord: (listener) => useRobotStore.subscribe(listener),
  user: () => useUserStore.getState().getOpenidAndToken().token,
  isOwn: isSameRobot,
  ask: async () => (await hearOfRobot({ silent: false, isNeeded: true })) !== undefined,
  renew: () => hearOfRobot({ silent: true }).catch((error) => logFailure('[robot]', error)),
  async look(id, signal) {
    const isOver = watchHolder();
    const { robot, take } = await askServer({ silent: true, isNeeded: true, signal });
    if (robot?.id !== id) return null;
    if (!isOver() && isSameRobot(id)) take();
    const { robotStatus, haveTaskRunning, navStatus = NAV_STATUS.REMOTE } = robot;
    if (isRobotOfflineState(robotStatus)) throw new Error('out of reach');
    return { hasTask: haveTaskRunning === true, navStatus };
  },
  switchDrive: (id, isOn, order) => switchNavModeApi({ id, type: isOn ? 1 : 2 }, order),
  switchGear: (id, { mode, level }, isOn, order) =>
    cleanModeCurupdate({ id, type: mode, strong: level, status: isOn ? 1 : 0 }, order),
  steer(robotid, command) {
    if (!robotid) return;
    const uuid = `${Date.now()}-${Math.random().toString(36).slice(2, 10)}`;
    steer(Realtime_WS, command, 1024, { robotid, mode: '1', type: 'padjoy', uuid });
  },
};

/** A robot reports within so many ms, after a new connection as after a command that it follows. */
export const REPORT_TIME = 3000;

const isSerial = async (id: string, options: { silent?: boolean; signal?: AbortSignal } = {}) => {
  const info = await dataOf(getRobotInfo({ ...options, isNeeded: true }));
  return !id || info?.robotBatch === id;
};

const isRobotHeard = () => useLocaleRobotStore.getState().heardIn === Robot_WS.gaps;

const locale: Link = {
  channel: Robot_WS,
  read() {
    const { baseInfo, realtime, meta, heardIn, heardAt } = useLocaleRobotStore.getState();
    const { haveTaskRunning, navStatus, mapRecording } = realtime;
    // "Offline" is only what the app says of one that is out of reach.
    const reported = readNumber(meta.rawRealtime ?? {}, 'robotState') || undefined;
    return {
      id: baseInfo.robotBatch,
      isTold: meta.rawRealtime !== null,
      state: taskStateOf(realtime.robotState || reported, haveTaskRunning),
      isOutOfReach:
        meta.rawRealtime?.robotState != null && isRobotOfflineState(realtime.robotState),
      hasTask: haveTaskRunning,
      navStatus,
      isRecordingMap: mapRecording,
      isLocating: useAppStore.getState().isLoading,
      heardIn,
      heardAt,
    };
  },
  onWord(listener) {
    const undo = [useLocaleRobotStore.subscribe(listener), useAppStore.subscribe(listener)];
    return () => {
      for (const stop of undo) stop();
    };
  },
  user() {
    const { token, visit } = robotLink().asker();
    return token && `${visit}`;
  },
  isOwn: (id) => !id || id === useLocaleRobotStore.getState().baseInfo.robotBatch,
  async ask(id) {
    if (!(await isSerial(id))) {
      showAppInfoToastV2(i18n.t('t_device_no_longer_used'));
      return false;
    }
    // What it does, it alone tells.
    if (!Robot_WS.connected) Robot_WS.connect();
    const end = performance.now() + REPORT_TIME;
    while (!isRobotHeard() && performance.now() < end) await pause(100);
    return true;
  },
  async look(id, signal) {
    if (!(await isSerial(id, { silent: true, signal }))) return null;
    const robot = locale.read();
    if (isRobotHeard() && !isSilent(Robot_WS) && !robot.isOutOfReach) return robot;
    if (Robot_WS.connected) throw new Error('no report yet');
    return { ...robot, navStatus: NAV_STATUS.REMOTE, isOld: true };
  },
  switchDrive: (_, isOn, order) => setNavControl({ type: isOn ? 1 : 2 }, order),
  switchGear(_, { mode, level }, isOn, order) {
    const send = isOn ? applyRobotParam : closeRobotCleanDevice;
    const { CHASSIS_CONTROL: moduleType } = ROBOT_MODULE_TYPES;
    return send({ moduleType, modeType: mode, cleanIntensityType: level }, order);
  },
  steer: (_, command) => steer(Robot_WS, command, 256),
};

export const links: Record<Scope, Link> = { cloud, locale };

/** Why a robot can't be driven whatever it is told: an emergency stop, or it is out of reach. */
export function haltOf({ state, isOutOfReach }: RobotWord) {
  if (isOutOfReach) return ROBOT_STATE_CODE.ERROR;
  if (state === ROBOT_STATE_CODE.STOP) return ROBOT_STATE_CODE.STOP;
}
