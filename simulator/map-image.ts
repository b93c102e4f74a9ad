import { crc32, deflateSync } from 'node:zlib';
import type { Family } from './family';
import { refuse } from './wire';
import type { FloorMap, Rectangle } from './world/maps';

export const METRES_PER_PIXEL = 0.05;
const WALL = 0.15;
const SHADES = { wall: 0, unknown: 205, open: 254 };

const inside = ([left, bottom, width, height]: Rectangle, x: number, y: number, margin = 0) =>
  x > left - margin &&
  x < left + width + margin &&
  y > bottom - margin &&
  y < bottom + height + margin;

/** Where people stood in the way of the laser: spots of 20 cm. */
const isSpot = (column: number, row: number) => ((column >> 2) * 53 + (row >> 2) * 131) % 71 === 0;

/**
 * The map as a robot's laser would have drawn it: a grey PNG. The first correction takes the spots
 * away, and each makes the surroundings lighter.
 */
function drawMap({ origin, size, open, pillars }: FloorMap, corrections: number) {
  const width = Math.round(size.width / METRES_PER_PIXEL);
  const height = Math.round(size.height / METRES_PER_PIXEL);
  const unknown = Math.min(SHADES.open, SHADES.unknown + 16 * corrections);
  return greyPng(width, height, (column, row) => {
    const x = origin.x + (column + 0.5) * METRES_PER_PIXEL;
    const y = origin.y + size.height - (row + 0.5) * METRES_PER_PIXEL;
    if (pillars.some((pillar) => inside(pillar, x, y))) return SHADES.wall;
    if (open.some((part) => inside(part, x, y))) {
      return corrections === 0 && isSpot(column, row) ? SHADES.unknown : SHADES.open;
    }
    return open.some((part) => inside(part, x, y, WALL)) ? SHADES.wall : unknown;
  });
}

/** Below the address of either server; `isResult` names what a correction has made of the map. */
export const mapImagePath = ({ id }: { id: string }, isResult = false) =>
  `/files/map/${id}${isResult ? '-corrected' : ''}.png`;

/** By the number of corrections: drawing one takes longer than most answers. */
const drawn = new WeakMap<FloorMap, Buffer[]>();

function imageOf(map: FloorMap, corrections: number) {
  const images = drawn.get(map) ?? [];
  drawn.set(map, images);
  images[corrections] ??= drawMap(map, corrections);
  return images[corrections];
}

/** Both servers give the images to whoever asks. */
export const mapImages: Family<never>['open'] = {
  'GET /files/map/:name': ({ world, path }) => {
    for (const map of world.maps) {
      for (const isResult of [false, true]) {
        if (path !== mapImagePath(map, isResult)) continue;
        return { type: 'image/png', body: imageOf(map, map.corrections + Number(isResult)) };
      }
    }
    return { ...refuse(404, 'No such map'), status: 404 };
  },
};

function greyPng(width: number, height: number, shade: (column: number, row: number) => number) {
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  header[8] = 8; // bits a pixel; colour type 0 is grey
  // Each row begins with its filter, 0 for none.
  const pixels = Buffer.alloc((width + 1) * height);
  for (let row = 0; row < height; row++) {
    for (let column = 0; column < width; column++) {
      pixels[row * (width + 1) + column + 1] = shade(column, row);
    }
  }
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(pixels)),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

function chunk(name: string, data: Buffer) {
  const body = Buffer.concat([Buffer.from(name), data]);
  const framed = Buffer.alloc(body.length + 8);
  framed.writeUInt32BE(data.length, 0);
  body.copy(framed, 4);
  framed.writeUInt32BE(crc32(body), body.length + 4);
  return framed;
}
