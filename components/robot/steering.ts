/** Positive: forwards, and to the left. */
export interface RemoteControlCommand {
  speed: number;
  angle: number;
}

export const STOP: RemoteControlCommand = { speed: 0, angle: 0 };

export const isStop = ({ speed, angle }: RemoteControlCommand) => speed === 0 && angle === 0;
