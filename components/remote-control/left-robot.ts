import { STOP } from './drive';
import type { RemoteControlTransport, RobotLink } from './robot-link';

/** From a try that has failed to the next one, in ms. It doubles: a robot may be away all night. */
const PAUSE = 3000;
const LONGEST_PAUSE = 60_000;

/** By the robot's id: each ends the wait for a robot that has yet to hear that it was left. */
const waits = new Map<string, () => void>();

/** Whoever has come back to a robot's joystick will leave it again. */
export const stayWithRobot = (robotId: string) => waits.get(robotId)?.();

/**
 * Nobody drives the robot any more, so it must not wait for a driver. Without a network it has heard
 * neither this nor the stop of the joystick: both follow as soon as there is one, unless somebody else
 * has the robot by then. Gives whether it has agreed, once there is no more to do.
 */
export const leaveRobot = (
  { channel, isHeard, userNow }: RobotLink,
  robotId: string,
  isStillDue: () => Promise<boolean>,
  { requestRemoteControlMode, sendCommand }: RemoteControlTransport,
) =>
  new Promise<boolean>((resolve) => {
    const user = userNow();
    if (!user) return resolve(false);
    stayWithRobot(robotId);
    /** The newest one counts: an older one may hang on a dead line. */
    let attempt = {};
    let pause = PAUSE;
    let timer: ReturnType<typeof setTimeout>;

    async function tryNow(isSure = false) {
      clearTimeout(timer);
      const own = {};
      attempt = own;
      try {
        if (!isSure) {
          const isDue = await isStillDue();
          if (attempt !== own) return;
          if (!isDue || userNow() !== user) return end(false);
          sendCommand(STOP);
        }
        const { code } = await requestRemoteControlMode(false);
        if (attempt !== own) return;
        // One that refuses at first may be out of reach.
        if (code === 200 || !isSure) return end(code === 200);
      } catch {}
      if (attempt === own) tryLater();
    }

    function tryLater() {
      // Its "open" leads here again.
      timer = setTimeout(() => channel.connected && tryNow(), pause);
      pause = Math.min(2 * pause, LONGEST_PAUSE);
    }

    function end(isDone: boolean) {
      attempt = {};
      clearTimeout(timer);
      for (const stop of undo) stop();
      resolve(isDone);
    }

    const undo = [
      channel.hurry(0),
      channel.on('open', () => {
        pause = PAUSE;
        tryNow();
      }),
    ];
    waits.set(robotId, () => end(false));
    tryNow(isHeard());
  });
