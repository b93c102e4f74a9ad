import { ROBOT_STATE_CODE } from '@/config/robot-states';
import { i18n } from '@/locales';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';

const { WORK, RETURN, PAUSING } = ROBOT_STATE_CODE;
const WORKING: unknown[] = [WORK, RETURN, PAUSING];

export const isRobotWorking = (robotStatus: number, haveTaskRunning: boolean) =>
  WORKING.includes(robotStatus) || haveTaskRunning;

/** Whether a change has to wait; then the user is told. */
export function isWorking(
  robot: { robotStatus?: number | string; haveTaskRunning?: boolean } | null | undefined,
): boolean {
  // The state may come as a text.
  const works = !!robot && isRobotWorking(Number(robot.robotStatus), !!robot.haveTaskRunning);
  if (works) showAppWarningToastV2(i18n.t('t_is_working_message'));
  return works;
}
