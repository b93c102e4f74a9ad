import { CanceledRequestError } from '@/lib/http';
import { i18n } from '@/locales';
import { showAppInfoToastV2 } from '@/stores/feedback/toasts';
import { isSameRobot } from '@/stores/robot-store';

/**
 * Whether the user still works with the robot that a page or a question was about; else he has been
 * told. A colleague may have it by now, and nobody here hears what it does.
 */
export function isStillUsed(robotId: string): boolean {
  if (!robotId || isSameRobot(robotId)) return true;
  showAppInfoToastV2(i18n.t('t_device_no_longer_used'));
  return false;
}

/** Sends a command to such a robot, or ends like a request that was cancelled. */
export const sendIfUsed = <T>(robotId: string, send: () => Promise<T>): Promise<T> =>
  isStillUsed(robotId) ? send() : Promise.reject(new CanceledRequestError());
