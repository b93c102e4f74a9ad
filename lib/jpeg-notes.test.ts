/*
 * Builds a tiny JPEG by hand to show which parts survive.
 */
import { withoutNotes } from './jpeg-notes';

const START = [0xff, 0xd8];
const part = (kind: number, ...content: number[]) => [
  0xff,
  kind,
  0,
  content.length + 2,
  ...content,
];
/**
 * The ff e1 within the scan looks like an Exif part; it stays because the walk ends at ff da.
 */
const PICTURE = [0xff, 0xda, 0, 2, 1, 0xff, 0xe1, 0, 3, 0xff, 0xd9];

test('of a picture its colours stay, and what the file tells of place and time goes', () => {
  const [frame, exif, iptc] = [part(0xc0, 8, 1), part(0xe1, 69, 120), part(0xed, 80)];
  const jpeg = Uint8Array.from([...START, ...exif, ...frame, ...iptc, ...PICTURE]);
  expect([...withoutNotes(jpeg)]).toEqual([...START, ...frame, ...PICTURE]);
});
