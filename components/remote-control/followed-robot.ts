import type {
  LiveOverlayScope,
  LiveOverlayState,
  LiveRobotItem,
} from '@/src/skiav1/scene/live-overlay-store';
import { useLocaleRobotStore } from '@/stores/locale/robot-store';
import { useRobotStore } from '@/stores/robot-store';

type Names = (string | undefined)[];
type Robots = Pick<LiveOverlayState, 'robots' | 'robotsById'>;

/** Under which the live map may know the current robot. */
export const robotNames: Record<LiveOverlayScope, () => Names> = {
  cloud() {
    const { robotInfo, robotId } = useRobotStore.getState();
    return [robotInfo?.id || robotId, robotInfo?.sn];
  },
  locale() {
    const { robotId, robotBatch } = useLocaleRobotStore.getState().baseInfo;
    return [robotId, robotBatch];
  },
};

/** The robot of the first name that the map knows, or else the first one to be seen there. */
export function resolveFollowRobotEntity(
  names: Names,
  { robots, robotsById }: Robots,
): LiveRobotItem | undefined {
  const name = names.find((name) => name && robotsById.has(name));
  return name ? robotsById.get(name) : robots.find(({ visible }) => visible);
}

export const followedRobot = (scope: LiveOverlayScope, overlay: Robots) =>
  resolveFollowRobotEntity(robotNames[scope](), overlay);
