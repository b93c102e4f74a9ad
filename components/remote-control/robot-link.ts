import { useEffect, useState } from 'react';
import { getDeviceUseStatusApi, switchNavModeApi } from '@/api/device';
import { Realtime_WS } from '@/api/realtime';
import { Realtime_WS as Robot_WS } from '@/api-locale/realtime';
import { getRobotInfo, setNavControl } from '@/api-locale/robot';
import { dataOf } from '@/components/page/answers';
import { ROBOT_STATE_CODE } from '@/config/robot-states';
import type { Channel, SocketFrame } from '@/lib/channel';
import type { ApiResponse } from '@/lib/client';
import { useRobotStore, useUserStore } from '@/stores';
import { useLocaleRobotStore, useLocaleUserStore } from '@/stores/locale';
import { isStop, type RemoteControlCommand } from './drive';

export interface RemoteControlTransport {
  requestRemoteControlMode(isOn: boolean): Promise<ApiResponse>;
  /** Drops what can't go at once. */
  sendCommand(command: RemoteControlCommand): void;
}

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
  isSignedIn(): boolean;
  /** Gives a question for later: whether the same robot answers, and is still this user's. */
  remember(robotId: string): () => Promise<boolean>;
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
export function useIsConnected(channel: Channel<SocketFrame>) {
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
  isSignedIn: () => useUserStore.getState().getOpenidAndToken().token !== '',
  remember: (id) => async () =>
    (await dataOf(getDeviceUseStatusApi({}, { silent: true })))?.id === id,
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
  isSignedIn: () => useLocaleUserStore.getState().token !== '',
  // On their own networks all robots have the same address.
  remember() {
    const { robotBatch } = useLocaleRobotStore.getState().baseInfo;
    return async () => (await dataOf(getRobotInfo({ silent: true })))?.robotBatch === robotBatch;
  },
};

export const robotLinks = { cloud, locale };
