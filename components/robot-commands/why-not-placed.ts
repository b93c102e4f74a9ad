import { isRobotDrivingState } from '@/config/robot-states';
import { i18n, type TextKey } from '@/locales';
import type { LiveOverlayScope } from '@/src/skiav1/scene/live-overlay-store';
import { useAppStore, useRobotStore } from '@/stores';
import { showAppInfoToastV2 } from '@/stores/feedback/toasts';
import { useLocaleRobotStore } from '@/stores/locale';

function isDriving(scope: LiveOverlayScope) {
  if (scope === 'locale') {
    const { robotState, haveTaskRunning } = useLocaleRobotStore.getState().realtime;
    return isRobotDrivingState(robotState, haveTaskRunning);
  }
  const { robotInfo } = useRobotStore.getState();
  return isRobotDrivingState(robotInfo?.robotStatus ?? 0, robotInfo?.haveTaskRunning === true);
}

/**
 * Why the user's robot can't be told that it stands elsewhere, or on another map: while it drives by
 * itself it would go on, and take its walls and forbidden zones to be elsewhere; and one on its own
 * network may still be looking for its place. Nothing for one that stands, also with a paused task.
 */
export function whyNotPlaced(scope: LiveOverlayScope): TextKey | undefined {
  if (isDriving(scope)) return 't_robot_has_to_stop_first';
  const isLocating = scope === 'locale' && useAppStore.getState().isLoading;
  return isLocating ? 't_positioning_please_wait' : undefined;
}

/** Whether it can be told so; else the user has read why not. */
export function canBePlaced(scope: LiveOverlayScope): boolean {
  const reason = whyNotPlaced(scope);
  if (reason) showAppInfoToastV2(i18n.t(reason));
  return !reason;
}
