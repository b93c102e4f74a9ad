type Spot = [what: string, x: number, y: number, color: string];

/** Where the full scene shows what, and its colour as "red green blue". */
export const SPOTS: Spot[] = [
  ['a marked pixel of the map', 202, -418, '255 0 0'],
  ['zones', 85, -430, '255 167 167'],
  ['an ellipse', 295, -430, '178 202 246'],
  ['a polygon', 80, -320, '197 161 145'],
  ['a plan', 60, -180, '215 228 253'],
  ['a wall', 280, -175, '131 170 241'],
  ['a point', 33, -50, '31 161 79'],
  ['a cleaned area', 160, -260, '127 227 127'],
  ['the map that grows', 190, -335, '255 136 0'],
  ['the running plan', 170, -460, '227 250 252'],
  ['its wall, turned', 365, -245, '131 170 241'],
];

/** Seen from close by, about a place where two lines of the grid cross. */
export const CLOSE_VIEW = { x: 365, y: -35, angle: 0, scale: 8 };
export const CLOSE_SPOTS: Spot[] = [
  ['the front of the robot, which drives down', 370, -27.3, '47 111 237'],
  ['its back', 370, -31.35, '148 163 184'],
  ['its way', 350, -20, '47 128 237'],
  ['the grid', 365, -42, '230 230 230'],
];

/** The spots with the colours that were found: those expected, when they are as good as that. */
export const nameColors = (expected: Spot[], colors: string[]): Spot[] =>
  expected.map(([what, x, y, color], i) => {
    const found = colors[i]!.split(' ').map(Number);
    const isClose = color.split(' ').every((value, k) => Math.abs(Number(value) - found[k]!) <= 3);
    return [what, x, y, isClose ? color : colors[i]!];
  });
