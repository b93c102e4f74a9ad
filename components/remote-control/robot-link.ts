import { switchNavModeApi } from '@/api/device';
import { Realtime_WS } from '@/api/realtime';
import { Realtime_WS as Robot_WS } from '@/api-locale/realtime';
import { setNavControl } from '@/api-locale/robot';
import { ROBOT_STATE_CODE } from '@/config/robot-states';
import type { Channel, SocketFrame } from '@/lib/channel';
import type { ApiResponse } from '@/lib/client';
import { useRobotStore as useCloudRobot, useUserStore as useCloudUser } from '@/stores';
import { useRobotStore, useUserStore } from '@/stores/locale';
import type { RemoteControlCommand } from './drive';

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
  useIsStopped(): boolean;
  createTransport(robotId: string): RemoteControlTransport;
  /** Its "closing" is the last chance to stop the robot. */
  channel: Channel<SocketFrame>;
  isSignedIn(): boolean;
}

/**
 * A drive command that had to wait behind others would be driven late, so it is dropped. A stop
 * always goes.
 */
function send(
  channel: Channel<SocketFrame>,
  { speed, angle }: RemoteControlCommand,
  maxBufferedBytes: number,
  address: object = {},
) {
  const isStop = speed === 0 && angle === 0;
  if (!isStop && (channel.bufferedAmount ?? 0) > maxBufferedBytes) return;
  channel.send({ ...address, speed, angle });
}

const modeType = (isOn: boolean) => (isOn ? 1 : 2);

const cloud: RobotLink = {
  useRobotId: () => useCloudRobot(({ robotInfo, robotId }) => robotInfo?.id || robotId),
  useNavStatus: () => useCloudRobot(({ robotInfo }) => robotInfo?.navStatus ?? 0),
  useIsStopped: () =>
    useCloudRobot(({ robotInfo }) => robotInfo?.robotStatus === ROBOT_STATE_CODE.STOP),
  createTransport: (id) => ({
    requestRemoteControlMode: (isOn) =>
      switchNavModeApi({
        type: modeType(isOn),
        id,
        ...useCloudUser.getState().getOpenidAndToken(),
      }),
    sendCommand(command) {
      if (!id) return;
      const uuid = `${Date.now()}-${Math.random().toString(36).slice(2, 10)}`;
      send(Realtime_WS, command, 1024, { robotid: id, mode: '1', type: 'padjoy', uuid });
    },
  }),
  channel: Realtime_WS,
  isSignedIn: () => useCloudUser.getState().getOpenidAndToken().token !== '',
};

const locale: RobotLink = {
  // There is one robot at the other end, whatever its name.
  useRobotId: () => '',
  useNavStatus: () => useRobotStore(({ realtime }) => realtime.navStatus),
  useIsStopped: () =>
    useRobotStore(({ realtime }) => realtime.robotState === ROBOT_STATE_CODE.STOP),
  createTransport: () => ({
    requestRemoteControlMode: (isOn) => setNavControl({ type: modeType(isOn) }),
    sendCommand: (command) => send(Robot_WS, command, 256),
  }),
  channel: Robot_WS,
  isSignedIn: () => useUserStore.getState().token !== '',
};

export const robotLinks = { cloud, locale };
