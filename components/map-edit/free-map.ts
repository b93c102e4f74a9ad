import { tellFailure } from '@/components/page/answers';
import { isTasking } from '@/components/plans/is-tasking';
import { isRobotReturningState } from '@/config/robot-states';
import { i18n, type TextKey } from '@/locales';
import { useRobotStore } from '@/stores';
import { showAppAlert } from '@/stores/feedback/alert';
import { showAppInfoToastV2 } from '@/stores/feedback/toasts';
import { useLocaleRobotStore } from '@/stores/locale';

const whyBusy = (isTasking: boolean, isReturning: boolean): TextKey | undefined => {
  if (isTasking) return 't_the_robot_is_operating_can_not_operate';
  if (isReturning) return 't_the_robot_is_returing_can_not_operate';
};

/*
 * Whether a map can be changed now, or its robot is under way there; then the user has been told so.
 * An editor asks when it is opened, and again before it saves.
 */

/** Over the fleet server. */
export async function isCloudMapFree(mapId: string): Promise<boolean> {
  try {
    const hasTask = await isTasking(mapId);
    const { robotInfo, baseInfo } = useRobotStore.getState();
    const isReturning = isRobotReturningState(robotInfo?.robotStatus);
    const reason = whyBusy(hasTask, isReturning && Boolean(baseInfo?.is_use));
    if (reason) showAppInfoToastV2(i18n.t(reason));
    return !reason;
  } catch (error) {
    tellFailure(error);
    return false;
  }
}

/** The robot on whose own network the phone is. */
export async function isRobotMapFree(mapId: string): Promise<boolean> {
  const { baseInfo, realtime } = useLocaleRobotStore.getState();
  if (mapId !== baseInfo.robotMapId) return true;
  const message = whyBusy(realtime.haveTaskRunning, isRobotReturningState(realtime.robotState));
  if (message) showAppAlert({ title: 't_tip', message });
  return !message;
}
