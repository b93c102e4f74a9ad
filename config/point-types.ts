/** Type codes of business points. Distinct bits, but compared for equality, never combined. */
export const PointType = {
  CHARGING: 16,
  CHARGE_PILE: 32,
  STOP: 64,
  WATER_SUPPLY: 128,
  /** Where the robot waits for an elevator. */
  WAIT_ELEVATOR: 256,
  /** Where the robot rides the elevator. */
  RIDE_ELEVATOR: 512,
  START: 1024,
} as const;

export type PointType = (typeof PointType)[keyof typeof PointType];

/** Orientation as the server and the robot exchange it. Only `z` and `w` carry the heading. */
export interface Quaternion {
  x: number;
  y: number;
  z: number;
  w: number;
}

/*
 * A heading is in scene radians: the scene's y points down, so it is the negative of the robot's yaw.
 * "0 - value" rather than "-value" keeps a heading of zero from becoming -0.
 */

/** The heading, between −π and π; 0 for a missing one. */
export function quaternionToAngle(
  orientation: Partial<Pick<Quaternion, 'z' | 'w'>> | null | undefined,
): number {
  'worklet';
  const { z = 0, w = 1 } = orientation ?? {};
  return 0 - Math.atan2(2 * w * z, 1 - 2 * z * z);
}

export function angleToQuaternion(angle: number): Quaternion {
  'worklet';
  return { x: 0, y: 0, z: 0 - Math.sin(angle / 2), w: Math.cos(angle / 2) };
}
