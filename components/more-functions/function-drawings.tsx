/*
 * Builds the two-tone symbols of the robot functions from SVG path strings, each on a pale tile of
 * its own colour. `drawing` joins a filled part, the lines and the tile; small helpers give the
 * path pieces that several symbols share. The pieces start with an absolute move, so they can be
 * strung together in one path.
 */
import { Path } from 'react-native-svg';
import { twoToneDrawing } from '@/components/widgets/two-tone-drawing';

/**
 * Fills the whole view box, from -6 to 30 both ways, with corners of radius 10; a change of the
 * box needs a change here, too.
 */
const TILE = 'M4-6h16A10 10 0 0 1 30 4v16a10 10 0 0 1-10 10H4A10 10 0 0 1-6 20V4A10 10 0 0 1 4-6';

/** A symbol on a tile of its own colour, on a grid of 24 with a margin. */
const drawing = (colour: string, filled: string, lines: string) =>
  twoToneDrawing(filled, lines, {
    colour,
    viewBox: '-6 -6 36 36',
    ground: <Path d={TILE} fill={colour} fillOpacity={0.1} />,
  });

const blue = '#3A77F4';
const teal = '#0E9F9A';
const amber = '#E58A1F';
const violet = '#7566E8';
const red = '#E5484D';

/**
 * Two half circles, because an SVG arc that ends where it starts draws nothing. `ring(3)` goes
 * from 12,9 down to 12,15 and back, around the centre 12,12.
 */
const ring = (radius: number) =>
  `M12 ${12 - radius}a${radius} ${radius} 0 1 0 0 ${2 * radius}a${radius} ${radius} 0 1 0 0 ${-2 * radius}`;

/**
 * `x` and `y` are the top left of a box 6 wide and high, with corners of radius 1: `square(4.5,
 * 4.5)` reaches to 10.5, which leaves 3 to its neighbour at 13.5.
 */
const square = (x: number, y: number) =>
  `M${x + 1} ${y}h4a1 1 0 0 1 1 1v4a1 1 0 0 1-1 1h-4a1 1 0 0 1-1-1v-4a1 1 0 0 1 1-1`;

/**
 * The body alone, used both as filling and as the start of the lines. The two wheel symbols add
 * the shackle: one ends in the air, the other comes back down to the body at 11.
 */
const LOCK =
  'M6.5 11h11a1.5 1.5 0 0 1 1.5 1.5v6a1.5 1.5 0 0 1-1.5 1.5h-11A1.5 1.5 0 0 1 5 18.5v-6A1.5 1.5 0 0 1 6.5 11';

/** What can be done with a robot, for menus and sheets. */
export const functionDrawings = {
  maps: drawing(
    blue,
    'M9 4l6 2.5V20l-6-2.5z',
    'M3.5 6.5L9 4l6 2.5L20.5 4v13.5L15 20l-6-2.5L3.5 20zM9 4v13.5M15 6.5V20',
  ),
  tasks: drawing(
    teal,
    'M9 3h6v4H9z',
    'M9 5H6.5A1.5 1.5 0 0 0 5 6.5v12.5A1.5 1.5 0 0 0 6.5 20.5h11a1.5 1.5 0 0 0 1.5-1.5V6.5A1.5 1.5 0 0 0 17.5 5H15M9 3h6v4H9zM8 12l1.2 1.2 2.2-2.4M14 12h2M8 16.5l1.2 1.2 2.2-2.4M14 16.5h2',
  ),
  records: drawing(
    violet,
    'M14 3v5h5z',
    'M14 3H6.5A1.5 1.5 0 0 0 5 4.5v15A1.5 1.5 0 0 0 6.5 21h11a1.5 1.5 0 0 0 1.5-1.5V8zM14 3v5h5M9 17.5v-2.5M12 17.5V12M15 17.5v-4',
  ),
  more: drawing(
    amber,
    `${square(4.5, 4.5)}${square(13.5, 13.5)}`,
    `${square(4.5, 4.5)}${square(13.5, 4.5)}${square(4.5, 13.5)}${square(13.5, 13.5)}`,
  ),
  maintenance: drawing(
    amber,
    'M3.8 17.7L10 11.5l2.5 2.5-6.2 6.2a1.77 1.77 0 0 1-2.5-2.5',
    'M20.3 7.7a5 5 0 0 1-6.6 5.6l-6.9 6.9a2.12 2.12 0 0 1-3-3l6.9-6.9a5 5 0 0 1 5.6-6.6l-2.7 2.7.7 2.9 2.9.7z',
  ),
  device: drawing(
    blue,
    'M8.5 9h7v3.5h-7z',
    'M5.5 17.5V9A3.5 3.5 0 0 1 9 5.5h6A3.5 3.5 0 0 1 18.5 9v8.5M8.5 9h7v3.5h-7zM3.5 17.5h17M7.5 17.5v2.5M16.5 17.5v2.5M12 5.5V3',
  ),
  locating: drawing(
    teal,
    ring(3),
    `${ring(6.5)}${ring(2)}M12 3v2.5M12 18.5V21M3 12h2.5M18.5 12H21`,
  ),
  settings: drawing(
    violet,
    'M15 4.5a2 2 0 1 0 0 4a2 2 0 1 0 0-4M8.5 10a2 2 0 1 0 0 4a2 2 0 1 0 0-4M14 15.5a2 2 0 1 0 0 4a2 2 0 1 0 0-4',
    'M4 6.5h9M17 6.5h3M4 12h2.5M10.5 12H20M4 17.5h8M16 17.5h4M15 4.5a2 2 0 1 0 0 4a2 2 0 1 0 0-4M8.5 10a2 2 0 1 0 0 4a2 2 0 1 0 0-4M14 15.5a2 2 0 1 0 0 4a2 2 0 1 0 0-4',
  ),
  freeWheels: drawing(amber, LOCK, `${LOCK}M8.5 11V7.5a3.5 3.5 0 0 1 6.8-1.2M12 14.5v2.5`),
  lockWheels: drawing(teal, LOCK, `${LOCK}M8.5 11V7.5a3.5 3.5 0 0 1 7 0V11M12 14.5v2.5`),
  stopReset: drawing(red, ring(3.2), `${ring(3.2)}M4 12a8 8 0 1 0 2.6-5.9L4 8.5M4 4v4.5h4.5`),
};
