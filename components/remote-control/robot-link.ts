import { useEffect, useState } from 'react';
import { getDeviceUseStatusApi, switchNavModeApi } from '@/api/device';
import { Realtime_WS } from '@/api/realtime';
import { Realtime_WS as Robot_WS } from '@/api-locale/realtime';
import { getRobotInfo, setNavControl } from '@/api-locale/robot';
import { robotLink } from '@/api-locale/session';
import { dataOf } from '@/components/page/answers';
import { hearOfRobot, isHeardOf } from '@/components/robot-commands/hear-of-robot';
import { sendIfUsed } from '@/components/robot-commands/is-still-used';
import { isRobotOfflineState, ROBOT_STATE_CODE } from '@/config/robot-states';
import type { Channel, SocketFrame } from '@/lib/channel';
import type { ApiResponse } from '@/lib/client';
import { useRobotStore, useUserStore } from '@/stores';
import { useLocaleRobotStore } from '@/stores/locale';
import { type RobotRecord, readRobot } from '@/stores/robot-store';
import { isStop, type RemoteControlCommand } from './drive';

export interface RemoteControlTransport {
  requestRemoteControlMode(isOn: boolean): Promise<ApiResponse>;
  /** Drops what can't go at once. */
  sendCommand(command: RemoteControlCommand): void;
}

export const NAV_STATUS = { REMOTE: 1, BY_ITSELF: 2 };

/** As far as it is known. */
type RobotNow = Pick<RobotRecord, 'navStatus' | 'haveTaskRunning'>;

/** All that remote control needs of a robot over the fleet server, or on the robot's own network. */
export interface RobotLink {
  /** Another id is another robot. */
  useRobotId(): string;
  /** 1: in remote control, 2: by itself. */
  useNavStatus(): number;
  /** Why the robot can't be driven whatever it is told, by its last report. */
  useHalt(): Halt;
  /** Tells of each change of that, also of one that React passes over. Returns its own undo. */
  onHaltChange(listener: () => void): () => void;
  createTransport(robotId: string): RemoteControlTransport;
  /** Its "closing" is the last chance to stop the robot. */
  channel: Channel<SocketFrame>;
  /** Whether the robot has reported since the channel's last gap: else somebody else may have it by now. */
  isHeard(): boolean;
  /** After how many gaps it has reported last. */
  useHeardIn(): number;
  /** Asks whose it is, in case that it reports nothing. */
  ask?(): Promise<unknown>;
  /** Sends what only its user may send. */
  sendIfUsed<T>(robotId: string, send: () => Promise<T>): Promise<T>;
  /** "" for nobody. */
  userNow(): string;
  /**
   * Gives a question for later: what the robot does by then; null if it is another one, or another user's.
   * Rejects as long as nobody knows.
   */
  remember(robotId: string): () => Promise<RobotNow | null>;
}

/** A screen's robot is lost to it once another one is current; while there is none, it may come back. */
export const isOtherRobot = (currentId: string, ownId = '') =>
  currentId !== '' && ownId !== '' && currentId !== ownId;

/**
 * How often the wait for a lost channel doubles while somebody looks at a robot. If all of 10,000 phones
 * do, a restarted server still lets them in; with 2 it would break down again.
 */
const PATIENCE = 3;

/** Whether anything can be sent. */
function useIsConnected(channel: Channel<SocketFrame>) {
  const [isConnected, setConnected] = useState(channel.connected);
  useEffect(() => {
    setConnected(channel.connected);
    const undo = [
      channel.hurry(PATIENCE),
      channel.on('open', () => setConnected(true)),
      channel.on('closing', () => setConnected(false)),
      channel.on('close', () => setConnected(false)),
    ];
    return () => {
      for (const stopListening of undo) stopListening();
    };
  }, [channel]);
  return isConnected;
}

/** Whether the robot can be told anything, and whether it reports to this user by now. */
export function useHearing(link: RobotLink) {
  const isConnected = useIsConnected(link.channel);
  const isHeard = link.useHeardIn() === link.channel.gaps;
  return { isConnected, isReporting: isHeard && isConnected };
}

/** From one question to the next, in ms: most robots report sooner. */
const PAUSE = 3000;

/** Whether the robot hears this user, and is still his. */
export function useIsHeld(link: RobotLink, robotId: string) {
  const { isConnected, isReporting } = useHearing(link);
  useEffect(() => {
    if (isReporting || !isConnected || !robotId) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    let isOver = false;
    const askLater = () => {
      if (!isOver) timer = setTimeout(() => link.ask?.().then(askLater, askLater), PAUSE);
    };
    askLater();
    return () => {
      isOver = true;
      clearTimeout(timer);
    };
  }, [link, robotId, isReporting, isConnected]);
  return isReporting;
}

/** A gap in the connection that is no longer, in ms, says nothing of the robot. */
export const SHORT_GAP = 6000;

/** Whether the app's record is all that is left of a robot that nobody hears any more. */
export function useIsOutdated() {
  const isConnected = useIsConnected(Realtime_WS);
  const [outdated, setOutdated] = useState<RobotRecord | null>();
  useEffect(() => {
    if (isConnected) return;
    let timer: ReturnType<typeof setTimeout>;
    const wait = () => {
      clearTimeout(timer);
      timer = setTimeout(() => setOutdated(useRobotStore.getState().robotInfo), SHORT_GAP);
    };
    wait();
    // An answer may tell of it, too.
    const stopListening = useRobotStore.subscribe(
      (now, last) => now.robotInfo !== last.robotInfo && wait(),
    );
    return () => {
      clearTimeout(timer);
      stopListening();
    };
  }, [isConnected]);
  return useRobotStore(({ robotInfo }) => robotInfo === outdated);
}

/**
 * A drive command that had to wait behind others would be driven late, so it is dropped. A stop
 * always goes.
 */
function send(
  channel: Channel<SocketFrame>,
  command: RemoteControlCommand,
  maxBufferedBytes: number,
  address: object = {},
) {
  if (!isStop(command) && (channel.bufferedAmount ?? 0) > maxBufferedBytes) return;
  const { speed, angle } = command;
  channel.send({ ...address, speed, angle });
}

const HALTS = [ROBOT_STATE_CODE.STOP, ROBOT_STATE_CODE.ERROR] as const;
/** An emergency stop, or a robot out of reach. */
type Halt = (typeof HALTS)[number] | undefined;
const haltOf = (state?: number) => HALTS.find((halt) => halt === state);

const cloudHalt = ({ robotInfo }: ReturnType<typeof useRobotStore.getState>) =>
  haltOf(robotInfo?.robotStatus);
/** The store knows 0, too, for a robot that has told no state. */
const robotHalt = ({ realtime, meta }: ReturnType<typeof useLocaleRobotStore.getState>) =>
  haltOf(realtime.robotState || (meta.rawRealtime?.robotState == null ? undefined : 0));

const modeType = (isOn: boolean) => (isOn ? 1 : 2);

const cloud: RobotLink = {
  useRobotId: () => useRobotStore(({ robotInfo, robotId }) => robotInfo?.id || robotId),
  useNavStatus: () => useRobotStore(({ robotInfo }) => robotInfo?.navStatus ?? 0),
  useHalt: () => useRobotStore(cloudHalt),
  onHaltChange: (listener) =>
    useRobotStore.subscribe((now, last) => cloudHalt(now) !== cloudHalt(last) && listener()),
  createTransport: (id) => ({
    requestRemoteControlMode: (isOn) =>
      switchNavModeApi({
        type: modeType(isOn),
        id,
      }),
    sendCommand(command) {
      if (!id) return;
      const uuid = `${Date.now()}-${Math.random().toString(36).slice(2, 10)}`;
      send(Realtime_WS, command, 1024, { robotid: id, mode: '1', type: 'padjoy', uuid });
    },
  }),
  channel: Realtime_WS,
  isHeard: isHeardOf,
  useHeardIn: () => useRobotStore(({ heardIn }) => heardIn),
  ask: () => hearOfRobot({ silent: true }),
  sendIfUsed,
  userNow: () => useUserStore.getState().getOpenidAndToken().token,
  remember: (id) => async () => {
    const robot = await dataOf(getDeviceUseStatusApi({}, { silent: true }));
    if (robot?.id !== id) return null;
    if (isRobotOfflineState(readRobot(robot).robotStatus)) throw new Error('out of reach');
    return robot;
  },
};

const locale: RobotLink = {
  // There is one robot at the other end, whatever its name.
  useRobotId: () => '',
  useNavStatus: () => useLocaleRobotStore(({ realtime }) => realtime.navStatus),
  useHalt: () => useLocaleRobotStore(robotHalt),
  onHaltChange: (listener) =>
    useLocaleRobotStore.subscribe((now, last) => robotHalt(now) !== robotHalt(last) && listener()),
  createTransport: () => ({
    requestRemoteControlMode: (isOn) => setNavControl({ type: modeType(isOn) }),
    sendCommand: (command) => send(Robot_WS, command, 256),
  }),
  channel: Robot_WS,
  isHeard: () => useLocaleRobotStore.getState().heardIn === Robot_WS.gaps,
  useHeardIn: () => useLocaleRobotStore(({ heardIn }) => heardIn),
  sendIfUsed: (_, send) => send(),
  userNow() {
    const { token, visit } = robotLink().asker();
    return token && `${visit}`;
  },
  // On their own networks all robots have the same address.
  remember() {
    const { robotBatch } = useLocaleRobotStore.getState().baseInfo;
    return async () => {
      if ((await dataOf(getRobotInfo({ silent: true })))?.robotBatch !== robotBatch) return null;
      const isHeard = locale.isHeard();
      if (!isHeard && Robot_WS.connected) throw new Error('no report yet');
      return isHeard ? useLocaleRobotStore.getState().realtime : {};
    };
  },
};

export const robotLinks = { cloud, locale };
