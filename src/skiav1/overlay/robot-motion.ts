import {
  ROBOT_DURATION_OVERLAP_FACTOR,
  ROBOT_INITIAL_FOLLOW_DURATION_MS,
  ROBOT_INTERVAL_BLEND_FACTOR,
  ROBOT_MAX_FOLLOW_DURATION_MS,
  ROBOT_MAX_FRAME_DELTA_MS,
  ROBOT_MAX_PREDICTION_LEAD_FACTOR,
  ROBOT_MIN_FOLLOW_DURATION_MS,
  ROBOT_MIN_POSITION_DELTA,
  ROBOT_MIN_ROTATION_DELTA,
} from './constants';

/*
 * A robot reports its pose in packets. In between, its picture is carried on along the velocity of
 * the last two, for a bounded time, and eased towards that prediction once a frame.
 * Positions are scene units, angles scene radians, times ms.
 */

export interface RobotPacket {
  x: number;
  y: number;
  angle: number;
  updatedAt: number;
}

/** What the next packet is compared with. */
export interface RobotTrack {
  /** Its angle is unwrapped: it may leave the range of one turn. */
  lastPacket: RobotPacket;
  smoothedIntervalMs: number;
}

/** Where a packet sends the robot. */
export interface RobotCourse {
  targetX: number;
  targetY: number;
  targetAngle: number;
  /** A ms. */
  velocityX: number;
  velocityY: number;
  velocityAngle: number;
  followDuration: number;
  elapsedSincePacketMs: number;
}

/** A UI-thread value, as far as the frame step needs one. */
interface Cell {
  get(): number;
  set(value: number): void;
}

export type RobotMotion = Record<
  keyof RobotCourse | 'animatedX' | 'animatedY' | 'animatedAngle',
  Cell
>;

/** How long the picture takes to follow, by the rate at which packets come. */
export function getRobotFollowDuration(
  updatedAt: number,
  previousUpdatedAt?: number | null,
  previousInterval?: number | null,
): { duration: number; nextInterval: number } {
  const initial = ROBOT_INITIAL_FOLLOW_DURATION_MS;
  if (previousUpdatedAt == null) return { duration: initial, nextInterval: initial };
  const step = updatedAt - previousUpdatedAt;
  if (!Number.isFinite(step) || step <= 0) {
    return { duration: initial, nextInterval: previousInterval ?? initial };
  }
  const estimate = previousInterval ?? step;
  const nextInterval = estimate + (step - estimate) * ROBOT_INTERVAL_BLEND_FACTOR;
  const duration = Math.min(
    Math.max(nextInterval * ROBOT_DURATION_OVERLAP_FACTOR, ROBOT_MIN_FOLLOW_DURATION_MS),
    ROBOT_MAX_FOLLOW_DURATION_MS,
  );
  return { duration, nextInterval };
}

/** The target heading, by whole turns away from itself, that is reached by the shorter way round. */
export function getNearestAnimatedAngle(current: number, target: number): number {
  const turn = (target - current) % (2 * Math.PI);
  if (turn > Math.PI) return current + turn - 2 * Math.PI;
  if (turn < -Math.PI) return current + turn + 2 * Math.PI;
  return current + turn;
}

/** Keeps the picture at 12 points on the screen; when the view comes close, it grows with the map. */
export function getRobotVisualScale(sceneScale: number): number {
  'worklet';
  return Math.max(1 / Math.max(sceneScale, 0.0001), 0.75);
}

/** Takes in a packet; the first one has no track to compare with. */
export function stepPacket(
  track: RobotTrack | null,
  { x, y, angle, updatedAt }: RobotPacket,
): { track: RobotTrack; course: RobotCourse } {
  const previous = track?.lastPacket;
  const { duration, nextInterval } = getRobotFollowDuration(
    updatedAt,
    previous?.updatedAt,
    track?.smoothedIntervalMs,
  );
  const packet = {
    x,
    y,
    angle: previous ? getNearestAnimatedAngle(previous.angle, angle) : angle,
    updatedAt,
  };
  const velocity = (key: 'x' | 'y' | 'angle') => {
    if (!previous || !(updatedAt > previous.updatedAt)) return 0;
    // Packets that were held up arrive together: what lies between them took longer.
    const step = Math.max(updatedAt - previous.updatedAt, ROBOT_MIN_FOLLOW_DURATION_MS);
    return (packet[key] - previous[key]) / step;
  };
  return {
    track: { lastPacket: packet, smoothedIntervalMs: nextInterval },
    course: {
      targetX: x,
      targetY: y,
      targetAngle: packet.angle,
      velocityX: velocity('x'),
      velocityY: velocity('y'),
      velocityAngle: velocity('angle'),
      followDuration: duration,
      elapsedSincePacketMs: 0,
    },
  };
}

/** Eases one coordinate, and lands on the prediction when it is as good as there. */
function ease(current: number, predicted: number, alpha: number, minDelta: number): number {
  'worklet';
  const next = current + (predicted - current) * alpha;
  return Math.abs(predicted - next) < minDelta ? predicted : next;
}

/** Moves the picture on by a frame. A long pause counts as one frame, so that it never jumps. */
export function stepFrame(motion: RobotMotion, timeSincePreviousFrame: number) {
  'worklet';
  const deltaMs = Math.min(timeSincePreviousFrame, ROBOT_MAX_FRAME_DELTA_MS);
  const elapsed = motion.elapsedSincePacketMs.get() + deltaMs;
  const followDuration = motion.followDuration.get();
  const lead = Math.min(elapsed, followDuration * ROBOT_MAX_PREDICTION_LEAD_FACTOR);
  const alpha = 1 - Math.exp(-deltaMs / Math.max(followDuration, 1));
  const x = motion.targetX.get() + motion.velocityX.get() * lead;
  const y = motion.targetY.get() + motion.velocityY.get() * lead;
  const angle = motion.targetAngle.get() + motion.velocityAngle.get() * lead;
  motion.elapsedSincePacketMs.set(elapsed);
  motion.animatedX.set(ease(motion.animatedX.get(), x, alpha, ROBOT_MIN_POSITION_DELTA));
  motion.animatedY.set(ease(motion.animatedY.get(), y, alpha, ROBOT_MIN_POSITION_DELTA));
  motion.animatedAngle.set(
    ease(motion.animatedAngle.get(), angle, alpha, ROBOT_MIN_ROTATION_DELTA),
  );
}
