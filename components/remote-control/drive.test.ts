/*
 * Checks the curve from knob offset to command, and then the timing with which a drive sends such
 * commands. The first table calls commandAt alone. The second plays timed steps of a hand against
 * a fresh drive under a fake clock and compares what was sent, and when.
 */
import { commandAt, createDrive, type Drive } from './drive';

const full = { travelRadius: 68, maxSpeed: 0.4, maxAngle: 0.8 };

// Up 20 px: 20 / 68 = 0.294, past the dead zone about 0.174 of the curve, with the floor 0.306,
// times 0.4 gives 0.122. Down, 0.18 comes off again and the rest is spread: 0.126 / 0.82 = 0.154,
// so -0.061.
test.each([
  ['up, in the dead zone', 0, -5, 0, 0],
  ['up, just outside', 0, -6, 0.065, 0],
  ['up', 0, -20, 0.122, 0],
  ['all the way up', 0, -68, 0.4, 0],
  ['further up', 0, -100, 0.4, 0],
  ['down, with the floor taken off', 0, 8, 0, 0],
  ['down, just outside', 0, 9, -0.003, 0],
  ['down', 0, 20, -0.061, 0],
  ['all the way down', 0, 68, -0.4, 0],
  ['left, in the dead zone', -8, 0, 0, 0],
  ['left, just outside', -9, 0, 0, 0.001],
  ['left', -20, 0, 0, 0.06],
  ['all the way left', -68, 0, 0, 0.8],
  ['all the way right', 68, 0, 0, -0.8],
  ['up and to the left', -50, -50, 0.288, 0.451],
])('a knob that is %s', (_, x, y, speed, angle) => {
  // toEqual tells 0 from -0; the rounding by way of text drops the sign that a knob at rest would
  // get.
  expect(commandAt(x, y, full)).toEqual({ speed, angle });
});

type Step = [ms: number, hand: 'grab' | 'release' | number];
const UP = [20, 40, 68].map((y) => commandAt(0, -y, full).speed) as [number, number, number];

/** Numbers move the knob up by so many px. Sent are the time and the speed. */
test.each<[string, Step[], [ms: number, speed: number][]]>([
  [
    'a touch that moves nothing',
    [
      [0, 'grab'],
      [900, 'release'],
    ],
    [],
  ],
  [
    'the newest command of 800 ms, repeats, one stop',
    [
      [0, 'grab'],
      [0, 20],
      [100, 40],
      [300, 68],
      [1700, 'release'],
    ],
    [
      [0, UP[0]],
      [800, UP[0]],
      [800, UP[2]],
      [1600, UP[2]],
      [1700, 0],
    ],
  ],
  [
    'a way back to the last command',
    [
      [0, 'grab'],
      [0, 20],
      [100, 68],
      [200, 20],
      [790, 'release'],
    ],
    [
      [0, UP[0]],
      [790, 0],
    ],
  ],
  [
    'the middle, still held, and on from there',
    [
      [0, 'grab'],
      [0, 20],
      [100, 0],
      [200, 68],
      [1000, 'release'],
    ],
    [
      [0, UP[0]],
      [100, 0],
      [900, UP[2]],
      [1000, 0],
    ],
  ],
  [
    'steps that arrive after the stop',
    [
      [0, 'grab'],
      [0, 20],
      [100, 'release'],
      [110, 68],
      [3000, 68],
    ],
    [
      [0, UP[0]],
      [100, 0],
    ],
  ],
  [
    'a command that still waited at the stop',
    [
      [0, 'grab'],
      [0, 20],
      [100, 68],
      [200, 'release'],
      [3000, 'release'],
    ],
    [
      [0, UP[0]],
      [200, 0],
    ],
  ],
  [
    'a new touch right after the stop',
    [
      [0, 'grab'],
      [0, 20],
      [100, 'release'],
      [200, 'grab'],
      [210, 68],
      [1750, 'release'],
    ],
    [
      [0, UP[0]],
      [100, 0],
      [900, UP[2]],
      [1000, UP[2]],
      [1750, 0],
    ],
  ],
])('%s', (_, steps, expected) => {
  // The clock starts again at 0 for each row, so Date.now() is the time of the step.
  jest.useFakeTimers({ now: 0 });
  const sent: [number, number][] = [];
  const drive: Drive = createDrive(() => ({
    ...full,
    throttleMs: 800,
    sendCommand: ({ speed }) => sent.push([Date.now(), speed]),
  }));
  // A timer that is due at a step's time runs before the step.
  for (const [ms, hand] of steps) {
    jest.advanceTimersByTime(ms - Date.now());
    if (typeof hand === 'number') drive.move(0, -hand);
    else drive[hand]();
  }
  // Long enough for a forgotten timer to send something after the last step.
  jest.advanceTimersByTime(3000);
  expect(sent).toEqual(expected);
});
