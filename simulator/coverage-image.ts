import type { Family } from './family';
import { COLOURS, METRES_PER_PIXEL, toPng } from './map-image';
import { refuse } from './wire';
import type { Point } from './world/maps';
import { isArea, PATH_WIDTH, type Plan } from './world/plans';
import type { RunJob } from './world/runs';

/** Red, green, blue, opacity. */
const COVERED = [0x68, 0xce, 0x98, 0x88];
const UNCOVERED = [0xff, 0x58, 0x4e, 0x88];

/** What the picture shows around the plan, metres. */
const MARGIN = 0.5;

function frameOf({ vertices }: Plan) {
  const xs = vertices.map(({ x }) => x);
  const ys = vertices.map(({ y }) => y);
  const [left, bottom] = [Math.min(...xs) - MARGIN, Math.min(...ys) - MARGIN];
  const pixels = (metres: number) => Math.round(metres / METRES_PER_PIXEL);
  return {
    left,
    bottom,
    width: pixels(Math.max(...xs) + MARGIN - left),
    height: pixels(Math.max(...ys) + MARGIN - bottom),
  };
}

/** Where the picture's lower left corner lies on the map, metres. */
export function coverageOrigin({ plan }: RunJob): Point {
  const { left: x, bottom: y } = frameOf(plan);
  return { x, y };
}

/** How far the robot had come when it was there, 0 to 1; nothing where the plan is not. */
function progressAt(plan: Plan, at: Point): number | undefined {
  const { vertices } = plan;
  if (isArea(plan)) {
    const isInside = vertices.reduce((inside, a, i) => {
      const b = vertices[(i + 1) % vertices.length]!;
      const isCrossed =
        a.y > at.y !== b.y > at.y && at.x < a.x + ((at.y - a.y) / (b.y - a.y)) * (b.x - a.x);
      return isCrossed ? !inside : inside;
    }, false);
    const { left, width } = frameOf(plan);
    return isInside ? (at.x - left - MARGIN) / (width * METRES_PER_PIXEL - 2 * MARGIN) : undefined;
  }
  for (const [i, a] of vertices.slice(0, -1).entries()) {
    const b = vertices[i + 1]!;
    const [x, y] = [b.x - a.x, b.y - a.y];
    const along = ((at.x - a.x) * x + (at.y - a.y) * y) / (x * x + y * y);
    const part = Math.min(1, Math.max(0, along));
    if (Math.hypot(a.x + x * part - at.x, a.y + y * part - at.y) > PATH_WIDTH / 2) continue;
    return (i + part) / (vertices.length - 1);
  }
}

/** What a job covered of its plan: half transparent, to be laid over the map. */
function drawCoverage({ plan, covered }: RunJob) {
  const { left, bottom, width, height } = frameOf(plan);
  const pixels = Buffer.alloc((width * 4 + 1) * height);
  for (let row = 0; row < height; row++) {
    for (let column = 0; column < width; column++) {
      const progress = progressAt(plan, {
        x: left + (column + 0.5) * METRES_PER_PIXEL,
        y: bottom + (height - row - 0.5) * METRES_PER_PIXEL,
      });
      if (progress === undefined) continue;
      pixels.set(progress <= covered ? COVERED : UNCOVERED, row * (width * 4 + 1) + 1 + column * 4);
    }
  }
  return toPng(width, height, COLOURS.redGreenBlueOpacity, pixels);
}

/** Below the address of either server. Ids hold a "+". */
export const coveragePath = ({ id }: RunJob) => `/files/coverage/${encodeURIComponent(id)}.png`;

/** Both servers give the pictures to whoever asks. */
export const coverageImages: Family<never>['open'] = {
  'GET /files/coverage/:name': ({ world, path }) => {
    const job = world.runs.flatMap(({ jobs }) => jobs).find((each) => coveragePath(each) === path);
    if (!job) return { ...refuse(404, 'No such job'), status: 404 };
    return { type: 'image/png', body: drawCoverage(job) };
  },
};
