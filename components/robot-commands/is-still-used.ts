import { Realtime_WS } from '@/api/realtime';
import { hearOfRobot } from '@/components/robot/links';
import { CanceledRequestError } from '@/lib/http';
import { i18n } from '@/locales';
import { showAppInfoToastV2 } from '@/stores/feedback/toasts';
import { isSameRobot, useRobotStore } from '@/stores/robot-store';

/**
 * Whether the user still works with the robot that a page or a question was about; else he has been
 * told. A colleague may have it by now, and nobody here hears what it does.
 */
export function isStillUsed(robotId: string): boolean {
  if (!robotId || isSameRobot(robotId)) return true;
  showAppInfoToastV2(i18n.t('t_device_no_longer_used'));
  return false;
}

/** More than an answer takes on a line that lives, in ms. */
const ANSWER_MS = 500;

/**
 * Sends a command to such a robot, or ends like a request that was cancelled. Where the colleague may
 * have come without a word, as while the phone slept, the server is asked first.
 */
export async function sendIfUsed<T>(robotId: string, send: () => Promise<T>): Promise<T> {
  const isHeld = robotId !== '' && useRobotStore.getState().usedRobotId === robotId;
  const isInDoubt =
    useRobotStore.getState().heardIn !== Realtime_WS.gaps || Realtime_WS.unansweredMs > ANSWER_MS;
  const isLost = isHeld && isInDoubt && (await hearOfRobot({ silent: false })) === undefined;
  if (isLost) throw new CanceledRequestError();
  return stopIfUsed(robotId, send);
}

/** The same for a stop, which doesn't wait until it is known whose robot it is. */
export async function stopIfUsed<T>(robotId: string, send: () => Promise<T>): Promise<T> {
  if (!isStillUsed(robotId)) throw new CanceledRequestError();
  return send();
}
