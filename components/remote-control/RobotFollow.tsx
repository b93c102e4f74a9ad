import { useIsFocused } from 'expo-router';
import { useContext, useEffect, useEffectEvent, useRef, useState } from 'react';
import { MapCovered } from '@/components/map-scene/MapPanel';
import { ToolButton } from '@/components/widgets/ToolButton';
import { useSpokenLabels } from '@/locales/spoken-labels';
import {
  getLiveOverlayStore,
  type LiveOverlayScope,
  type LiveRobotItem,
  useLiveOverlayStoreByScope,
} from '@/src/skiav1/scene/live-overlay-store';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { followedRobot } from './followed-robot';
import { CoveredHeight } from './RemoteControlTool';

interface RobotFollowProps {
  /** Whose robot. */
  scope: LiveOverlayScope;
  /** How much of the map's head is covered, in px. */
  coveredHead?: number;
}

/**
 * Scene units. No joystick drives a robot so far from one report to the next: a new map has begun where
 * it stands, or it has found its place.
 */
const JUMP = 20;

/**
 * While it is on, the robot stays in the middle of what is free of the map. Whoever takes the joystick
 * sees the robot without it, too.
 */
export function RobotFollow({ scope, coveredHead = 0 }: RobotFollowProps) {
  const label = useSpokenLabels();
  const [isFollowing, setFollowing] = useState(false);
  const hasRobot = useLiveOverlayStoreByScope(
    scope,
    (overlay) => followedRobot(scope, overlay) !== undefined,
  );
  // Under another screen the one map is that screen's.
  const isFocused = useIsFocused();
  const joystick = useContext(CoveredHeight);
  // What is covered at the head moves the middle down again.
  const covered = joystick - coveredHead;

  // Past React: the robot moves many times a second.
  useEffect(() => {
    if (!isFollowing || !isFocused) return;
    const store = getLiveOverlayStore(scope);
    let last: LiveRobotItem | undefined;
    const look = () => {
      const robot = followedRobot(scope, store.getState());
      if (!robot || robot === last) return;
      last = robot;
      const { x, y, angle } = robot;
      sceneManager.followTarget({ x, y, angle, lockRotation: false }, covered);
    };
    look();
    return store.subscribe(look);
  }, [isFollowing, isFocused, scope, covered]);

  // Once for each time that it comes up, and after a jump: from then on the view is the user's. The
  // map's image, which may come later, changes the view, too.
  const isCovered = useContext(MapCovered);
  const isDriven = joystick > 0 && hasRobot && isFocused && !isCovered;
  const putBack = useRef<() => void>(undefined);
  const showRobot = useEffectEvent((robot: LiveRobotItem, last?: LiveRobotItem) => {
    const isShown = last
      ? Math.hypot(robot.x - last.x, robot.y - last.y) < JUMP
      : sceneManager.isInSight(robot, coveredHead, joystick);
    if (isShown) return;
    const { x, y, angle } = robot;
    const undo = sceneManager.followTarget({ x, y, angle, lockRotation: false }, covered);
    // After a jump the view before it may show another map.
    putBack.current = last ? undefined : undo;
  });
  useEffect(() => {
    if (!isDriven) return;
    const store = getLiveOverlayStore(scope);
    let last: LiveRobotItem | undefined;
    const look = () => {
      const robot = followedRobot(scope, store.getState());
      if (!robot || robot === last) return;
      showRobot(robot, last);
      last = robot;
    };
    look();
    return store.subscribe(look);
  }, [isDriven, scope]);
  const hasJoystick = joystick > 0;
  useEffect(() => {
    if (hasJoystick) return;
    putBack.current?.();
    putBack.current = undefined;
  }, [hasJoystick]);

  return (
    <ToolButton
      icon="locate-outline"
      label={label('follow')}
      isOn={isFollowing}
      disabled={!isFollowing && !hasRobot}
      onPress={() => setFollowing(!isFollowing)}
    />
  );
}
