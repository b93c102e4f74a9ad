/*
 * Wraps a hand-made JPEG in a PDF and reads the result back through its cross-reference table, so
 * that wrong byte offsets fail as well as wrong fields.
 */
import { jpegToPdf } from './jpeg-pdf';

/**
 * The first segment carries ff c0 as content: a plain search for a frame marker would stop there
 * and read a wrong size.
 */
const jpeg = new Uint8Array(
  [
    [0xff, 0xd8],
    // To pass over.
    [0xff, 0xe0, 0, 4, 0xff, 0xc0],
    // The header of a frame of 780 by 1200 pixels in three colours.
    [0xff, 0xc0, 0, 17, 8, 1200 >> 8, 1200 & 255, 780 >> 8, 780 & 255, 3],
    [0x80, 0xff, 0x0a, 0xff, 0xd9],
  ].flat(),
);

/** The objects, found as a reader finds them: by the table at the end. */
function open(pdf: Uint8Array) {
  // Latin-1 gives one character per byte, so byte offsets serve as string indexes.
  const text = Buffer.from(pdf).toString('latin1');
  const table = text.slice(Number(/startxref\n(\d+)/.exec(text)?.[1]));
  return [...table.matchAll(/(\d{10}) 00000 n \n/g)].map(([, place], i) => {
    const object = text.slice(Number(place));
    expect(object).toMatch(new RegExp(`^${i + 1} 0 obj\n`));
    return object.slice(0, object.indexOf('endobj'));
  });
}

test('the picture fills the one page, byte by byte as it was', () => {
  const [, , page, drawing, picture] = open(jpegToPdf(jpeg, 390, 600));
  expect(page).toContain('/MediaBox [0 0 390 600] /UserUnit 1 ');
  expect(drawing).toContain('390 0 0 600 0 0 cm');
  expect(picture).toContain('/Width 780 /Height 1200 /ColorSpace /DeviceRGB');
  expect(picture).toContain(`/Length ${jpeg.length}`);
  expect(picture).toContain(`stream\n${Buffer.from(jpeg).toString('latin1')}\nendstream`);
});

test('a page that is too high for plain points has larger units', () => {
  // 30000 / 14400 rounds up to 3, so 390 by 30000 points become 130 by 10000 units.
  expect(open(jpegToPdf(jpeg, 390, 30_000))[2]).toContain('[0 0 130 10000] /UserUnit 3 ');
});

test.each([[[]], [[0x89, 0x50, 0x4e, 0x47, 0, 0, 0, 0]], [[0xff, 0xd8]]])(
  '%j is no picture',
  (bytes) => expect(() => jpegToPdf(new Uint8Array(bytes), 390, 600)).toThrow('not a JPEG'),
);
