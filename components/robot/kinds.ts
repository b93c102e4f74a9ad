import { isRobotDrivingState } from '@/config/robot-states';
import type { TextKey } from '@/locales';
import type { KnownRobot } from './known';

/*
 * What a robot can be told. `Kind` by kind:
 *
 * stop   pause or end a task
 * off    end what was begun by hand: remote control, a gear that turns, or wheels that are free
 * go     go on with a task, or return to the charging point: the robot itself decides
 * start  a plan, or a task
 * drive  remote control
 * place  where it is, or on which map, or that it records a map or a route from now on
 * end    finish or cancel a recording, or its search for its place: what this user has begun
 * set    all else: a gear that is to turn, settings, whether it could get to a place
 */
export type Kind = 'stop' | 'off' | 'go' | 'start' | 'drive' | 'place' | 'end' | 'set';

interface Rule {
  /** Those of this robot that are under way, or still wait, must not arrive any more. */
  takesBack: readonly Kind[];
  /** After a gap in the connection it waits until it is known whose robot it is. */
  isForOwner: boolean;
  /** Why the robot can't be told it. */
  refuses?(robot: KnownRobot): TextKey | undefined;
}

/** It would mix two maps, or set off in the middle of one. */
function whileLost({ isLocating, isRecordingMap }: KnownRobot): TextKey | undefined {
  if (isLocating) return 't_positioning_please_wait';
  if (isRecordingMap) return 't_robot_records_a_map';
}

/** It would go on, and take its walls and forbidden zones to be elsewhere. */
const whileBusy = (robot: KnownRobot): TextKey | undefined =>
  isRobotDrivingState(robot.state, robot.hasTask) ? 't_robot_has_to_stop_first' : whileLost(robot);

export const KINDS: Record<Kind, Rule> = {
  stop: { takesBack: ['go', 'start'], isForOwner: false },
  off: { takesBack: [], isForOwner: false },
  go: { takesBack: ['go'], isForOwner: true },
  start: { takesBack: ['go'], isForOwner: true, refuses: whileLost },
  drive: { takesBack: ['go', 'start'], isForOwner: true },
  place: { takesBack: [], isForOwner: true, refuses: whileBusy },
  end: { takesBack: [], isForOwner: false },
  set: { takesBack: [], isForOwner: true },
};
