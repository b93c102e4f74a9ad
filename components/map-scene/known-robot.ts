import { robotNames } from '@/components/remote-control/followed-robot';
import { getLiveOverlayStore, type LiveOverlayScope } from '@/src/skiav1/scene/live-overlay-store';
import { useRobotStore } from '@/stores';

/**
 * Puts a scene's robot where it was reported last: one that stands still may not be reported again.
 * Over the fleet server its record, which tells whose place that is, may come later. Returns its own
 * undo.
 */
export function showKnownRobot(scope: LiveOverlayScope, robotId?: string) {
  const show = () => {
    const { lastReported, robotsById, upsertRobots } = getLiveOverlayStore(scope).getState();
    if (!lastReported || robotsById.has(lastReported.id)) return;
    const names = robotNames[scope]();
    if (!names.includes(lastReported.id) || (robotId && !names.includes(robotId))) return;
    upsertRobots([{ ...lastReported, updatedAt: Date.now() }]);
  };
  show();
  return useRobotStore.subscribe(show);
}
