/*
 * Runs the packet and frame steps without React or Reanimated. Plain cells take the place of
 * shared values; robotAfter feeds packets through stepPacket, puts each course into the cells and
 * returns a function that plays frames. The expected numbers follow from the constants for follow
 * time, blending and prediction.
 */
import {
  getNearestAnimatedAngle,
  getRobotVisualScale,
  type RobotMotion,
  type RobotPacket,
  type RobotTrack,
  stepFrame,
  stepPacket,
} from './robot-motion';

const cell = (value: number) => ({
  get: () => value,
  set: (next: number) => {
    value = next;
  },
});

/** A robot that has received these packets, and the frames it shows from then on. */
function robotAfter(...packets: RobotPacket[]) {
  let track: RobotTrack | null = null;
  const motion = { animatedX: cell(0), animatedY: cell(0), animatedAngle: cell(0) } as RobotMotion;
  for (const packet of packets) {
    const step = stepPacket(track, packet);
    // The animated cells start at 0, so the first packet must place the picture; otherwise it
    // would glide in from there.
    if (!track) {
      motion.animatedX.set(packet.x);
      motion.animatedY.set(packet.y);
      motion.animatedAngle.set(packet.angle);
    }
    track = step.track;
    for (const [key, value] of Object.entries(step.course)) {
      motion[key as keyof RobotMotion] = cell(value);
    }
  }
  const frames = (count: number, deltaMs = 16) => {
    for (let frame = 0; frame < count; frame++) stepFrame(motion, deltaMs);
    return [motion.animatedX, motion.animatedY, motion.animatedAngle].map(({ get }) => get());
  };
  return { track, motion, frames };
}

const at = (updatedAt: number, x: number, angle = 0): RobotPacket => ({
  x,
  y: 20,
  angle,
  updatedAt,
});

test('a robot stands where its first packet puts it', () => {
  expect(robotAfter(at(1000, 10)).frames(50)).toEqual([10, 20, 0]);
});

test('between packets it glides on, for a bounded time, and comes to rest', () => {
  // The smoothed interval is 180 + (200 - 180) * 0.35 = 187 ms, and times 1.18 it gives 220.66 ms
  // to follow. The lead stops at 1.4 times that, 308.92 ms, so the robot rests at 1 + 0.005 *
  // 308.92 = 2.5446.
  const { track, motion, frames } = robotAfter(at(1000, 0), at(1200, 1));
  expect(motion.velocityX.get()).toBeCloseTo(0.005);
  expect(track?.smoothedIntervalMs).toBeCloseTo(187);
  expect(motion.followDuration.get()).toBeCloseTo(220.66);
  let last = 0;
  for (let frame = 0; frame < 20; frame++) {
    const [x = 0] = frames(1);
    expect(x).toBeGreaterThan(last);
    last = x;
  }
  expect(frames(300)[0]).toBeCloseTo(2.5446);
  expect(frames(1)).toEqual(frames(1));
});

test('the follow time approaches the packet rate', () => {
  const packets = [0, 100, 200, 300].map((time) => at(time, 0));
  const durations = [2, 3, 4].map((count) =>
    robotAfter(...packets.slice(0, count)).motion.followDuration.get(),
  );
  // The smoothed interval goes 152, 133.8, 121.97 towards 100; each is multiplied by 1.18.
  expect(durations.map((ms) => ms.toFixed(2))).toEqual(['179.36', '157.88', '143.92']);
});

test.each([
  ['the same time', 1000],
  ['an earlier time', 900],
  ['no time', Number.NaN],
])('a packet of %s moves the robot without a prediction', (_, time) => {
  const { track, motion, frames } = robotAfter(at(1000, 0), at(time, 5));
  expect([motion.velocityX.get(), motion.followDuration.get()]).toEqual([0, 180]);
  expect(track?.smoothedIntervalMs).toBe(180);
  expect(frames(1, 18)[0]).toBeCloseTo(5 * (1 - Math.exp(-0.1)));
  expect(frames(300)[0]).toBe(5);
});

test('packets that arrive together carry it no further than a quick robot', () => {
  // The step of 1 ms counts as 90 for the velocity. The follow time is 117.35 * 1.18 = 138.47 ms
  // and the lead 193.86 ms, so it ends at 1 + 193.86 / 90 = 3.15.
  expect(robotAfter(at(1000, 0), at(1001, 1)).frames(300)[0]).toBeCloseTo(3.15);
});

test('it turns by the shorter way, and a pause moves it by no more than a frame', () => {
  // The difference of -6.2 is more than half a turn, so a whole turn is added: 3.1 - 6.2 + 2π =
  // 3.1832.
  expect(robotAfter(at(0, 0, 3.1), at(100, 0, -3.1)).motion.targetAngle.get()).toBeCloseTo(
    3.1832,
    4,
  );
  expect(getNearestAnimatedAngle(0, -Math.PI)).toBe(-Math.PI);
  expect(getNearestAnimatedAngle(20, 0)).toBeCloseTo(6 * Math.PI);
  const packets = [at(0, 0), at(200, 1)] as const;
  expect(robotAfter(...packets).frames(1, 500)).toEqual(robotAfter(...packets).frames(1, 34));
});

test('its size on the screen', () => {
  const width = (scale: number) => 12 * scale * getRobotVisualScale(scale);
  // At 2 the factor stops at 0.75: 12 * 2 * 0.75 = 18. At 0 the factor stays finite, so the
  // product is 0 and not NaN.
  expect([1, 2, 0.5, 0.02, 0].map(width)).toEqual([12, 18, 12, 12, 0]);
});
