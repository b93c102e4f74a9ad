/*
 * Checks the conversion between headings and quaternions, with its change of sign, in both
 * directions.
 */
import { angleToQuaternion, quaternionToAngle } from './point-types';

/**
 * Both the sine and the cosine of 45°, half of a quarter turn.
 */
const half = Math.SQRT1_2;

test.each([
  ['along the x axis', { z: 0, w: 1 }, 0],
  ['a yaw of +90° points up the scene', { z: half, w: half }, -Math.PI / 2],
  ['backwards', { z: 1, w: 0 }, -Math.PI],
])('heading of a robot: %s', (_, orientation, heading) => {
  expect(quaternionToAngle(orientation)).toBeCloseTo(heading, 12);
});

test('a heading survives the way to the robot and back', () => {
  expect(angleToQuaternion(0)).toEqual({ x: 0, y: 0, z: 0, w: 1 });
  expect(angleToQuaternion(Math.PI / 2).z).toBeCloseTo(-half, 12);
  for (const angle of [-Math.PI, -2.5, -0.1, 0, 1, 3, Math.PI]) {
    const back = quaternionToAngle(angleToQuaternion(angle));
    // The cosine is 1 for a full turn's difference too, so −π and π count as equal.
    expect(Math.cos(back - angle)).toBeCloseTo(1, 12);
    if (angle > -Math.PI) expect(back).toBeCloseTo(angle, 12);
  }
});
