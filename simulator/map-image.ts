import { crc32, deflateSync } from 'node:zlib';
import type { Family } from './family';
import { refuse } from './wire';
import { allMaps } from './world/imports';
import type { FloorMap, Rectangle } from './world/maps';

export const METRES_PER_PIXEL = 0.05;
const WALL = 0.15;
const SHADES = { wall: 0, unknown: 205, open: 254 };

/** Grey pixels; each row begins with its filter, 0 for none. */
class Picture {
  readonly pixels: Buffer;

  constructor(
    private readonly map: FloorMap,
    readonly width = Math.round(map.size.width / METRES_PER_PIXEL),
    readonly height = Math.round(map.size.height / METRES_PER_PIXEL),
  ) {
    this.pixels = Buffer.alloc((width + 1) * height);
  }

  /** Metres on the map; `margin` widens the rectangle on each side. */
  fill([left, bottom, width, height]: Rectangle, shade: number, margin = 0) {
    const { origin, size } = this.map;
    const pixel = (metres: number, limit: number) =>
      Math.min(limit, Math.max(0, Math.round(metres / METRES_PER_PIXEL)));
    const from = pixel(left - margin - origin.x, this.width);
    const to = pixel(left + width + margin - origin.x, this.width);
    const top = pixel(origin.y + size.height - bottom - height - margin, this.height);
    const end = pixel(origin.y + size.height - bottom + margin, this.height);
    for (let row = top; row < end; row++) {
      const start = row * (this.width + 1) + 1;
      this.pixels.fill(shade, start + from, start + to);
    }
  }

  toPng() {
    return toPng(this.width, this.height, COLOURS.grey, this.pixels);
  }
}

/** PNG's numbers for what a pixel holds, eight bits each. */
export const COLOURS = { grey: 0, redGreenBlueOpacity: 6 };

/** Each row of `pixels` begins with its filter, 0 for none. */
export function toPng(width: number, height: number, colours: number, pixels: Buffer) {
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  header[8] = 8;
  header[9] = colours;
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(pixels)),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

/** Where people stood in the way of the laser: parts of a room's width and height, from its middle. */
const SPOTS = [-0.3, -0.1, 0.2, 0.35].map((x, i) => ({ x, y: [0.2, -0.3, 0.1, -0.15][i]! }));

/** Wider than what a robot sees around itself. */
const isRoom = ([, , width, height]: Rectangle) => width * height > 10;

/**
 * The map as a robot's laser would have drawn it: a grey PNG. The first correction takes the spots
 * away, and each makes the surroundings lighter.
 */
export function drawMap(map: FloorMap, corrections = map.corrections) {
  const { origin, size, open, pillars } = map;
  const picture = new Picture(map);
  const unknown = Math.min(SHADES.open, SHADES.unknown + 16 * corrections);
  picture.fill([origin.x, origin.y, size.width, size.height], unknown);
  for (const part of open) picture.fill(part, SHADES.wall, WALL);
  for (const part of open) picture.fill(part, SHADES.open);
  for (const [left, bottom, width, height] of corrections ? [] : open.filter(isRoom)) {
    for (const { x, y } of SPOTS) {
      const spot = [left + width * (0.5 + x), bottom + height * (0.5 + y)] as const;
      picture.fill([...spot, 0.25, 0.25], SHADES.unknown);
    }
  }
  for (const pillar of pillars) picture.fill(pillar, SHADES.wall);
  return picture.toPng();
}

/** Below the address of either server; `isResult` names what a correction has made of the map. */
export const mapImagePath = ({ id }: { id: string }, isResult = false) =>
  `/files/map/${id}${isResult ? '-corrected' : ''}.png`;

/** Beside it lies the map's first picture. */
const originPath = (map: { id: string }) => mapImagePath(map).replace('.png', '_origin.png');

/** Both servers give the images to whoever asks. */
export const mapImages: Family<never>['open'] = {
  'GET /files/map/:name': ({ world, path }) => {
    for (const map of allMaps(world)) {
      if (path === originPath(map) && !map.hasNoOrigin) {
        return { type: 'image/png', body: drawMap(map, 0) };
      }
      if (path === mapImagePath(map) && map.drawn) return { type: 'image/png', body: map.drawn };
      for (const isResult of [false, true]) {
        if (path !== mapImagePath(map, isResult)) continue;
        return { type: 'image/png', body: drawMap(map, map.corrections + Number(isResult)) };
      }
    }
    return { ...refuse(404, 'No such map'), status: 404 };
  },
};

function chunk(name: string, data: Buffer) {
  const body = Buffer.concat([Buffer.from(name), data]);
  const framed = Buffer.alloc(body.length + 8);
  framed.writeUInt32BE(data.length, 0);
  body.copy(framed, 4);
  framed.writeUInt32BE(crc32(body), body.length + 4);
  return framed;
}
