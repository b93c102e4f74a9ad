import type { ApiResponse } from '@/lib/client';
import type { RobotLink } from './robot-link';

/** From a try that has failed to the next one, in ms. It doubles: a robot may be away all night. */
const PAUSE = 3000;
const LONGEST_PAUSE = 60_000;

/** By what a robot has yet to hear: each ends the wait for that. */
const waits = new Map<string, () => void>();

/** Whoever has come back to the robot will leave it again, and tells it then. */
export const stayWithRobot = (about: string) => waits.get(about)?.();

/**
 * Tells a robot what it must not go on with, since its user leaves it. Without a network it hears that as
 * soon as there is one, unless somebody else has it by then. Gives whether it has agreed, once there is no
 * more to do.
 */
export const leaveRobot = (
  { channel, isHeard, userNow }: RobotLink,
  about: string,
  isStillDue: () => Promise<boolean>,
  tell: (isLate: boolean) => Promise<ApiResponse<unknown>>,
) =>
  new Promise<boolean>((resolve) => {
    const user = userNow();
    if (!user) return resolve(false);
    stayWithRobot(about);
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
        }
        const { code } = await tell(!isSure);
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
      waits.delete(about);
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
    waits.set(about, () => end(false));
    tryNow(isHeard());
  });
