import { STOP } from './drive';
import type { RemoteControlTransport, RobotLink } from './robot-link';

/** From a try that has failed to the next one, in ms. */
const PAUSE = 3000;

/** By the robot's id: each ends the wait for a robot that has yet to hear that it was left. */
const waits = new Map<string, () => void>();

/** Whoever has come back to a robot's joystick will leave it again. */
export const stayWithRobot = (robotId: string) => waits.get(robotId)?.();

/**
 * Nobody drives the robot any more, so it must not wait for a driver. Without a network it has heard
 * neither this nor the stop of the joystick: both follow as soon as there is one.
 */
export function leaveRobot(
  { channel, isSignedIn }: RobotLink,
  robotId: string,
  isStillOurs: () => Promise<boolean>,
  { requestRemoteControlMode, sendCommand }: RemoteControlTransport,
) {
  if (!isSignedIn()) return;
  stayWithRobot(robotId);
  let isOver = false;
  let timer: ReturnType<typeof setTimeout>;

  const switchOff = () => requestRemoteControlMode(false).then(end, tryLater);

  async function tellAgain() {
    if (!isSignedIn()) return end();
    // Its "open" leads here again.
    if (!channel.connected) return;
    try {
      const isOurs = await isStillOurs();
      if (isOver) return;
      if (!isOurs) return end();
      sendCommand(STOP);
      switchOff();
    } catch {
      tryLater();
    }
  }

  function tryLater() {
    clearTimeout(timer);
    if (!isOver) timer = setTimeout(tellAgain, PAUSE);
  }

  function end() {
    isOver = true;
    clearTimeout(timer);
    for (const stop of undo) stop();
  }

  const undo = [channel.hurry(0), channel.on('open', tellAgain)];
  waits.set(robotId, end);
  switchOff();
}
