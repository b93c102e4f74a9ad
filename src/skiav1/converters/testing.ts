import type { BackendPosition } from './types';

/** Corners as a set, to a tenth of a millimetre. */
export const cornerSet = (points: BackendPosition[]) =>
  points
    .map(({ x, y }) => `${Math.round(x * 1e4) / 1e4 + 0} ${Math.round(y * 1e4) / 1e4 + 0}`)
    .sort();

/** A rectangle in metres, turned by 30 degrees; counterclockwise as seen from above. */
export const turnedRectangle = (cx: number, cy: number, width: number, height: number) =>
  [
    [-width / 2, -height / 2],
    [width / 2, -height / 2],
    [width / 2, height / 2],
    [-width / 2, height / 2],
  ].map(([x, y]) => ({
    x: cx + x! * Math.cos(Math.PI / 6) - y! * Math.sin(Math.PI / 6),
    y: cy + x! * Math.sin(Math.PI / 6) + y! * Math.cos(Math.PI / 6),
    z: 0,
  }));
