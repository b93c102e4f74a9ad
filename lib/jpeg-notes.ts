/** Where and when a picture was taken, and with what: Exif and XMP, IPTC. */
const NOTES = [0xe1, 0xed];
/** From here on a JPEG holds the picture itself. */
const SCAN = 0xda;

/** The picture without what its file tells beside it, how it is to be turned included. */
export function withoutNotes(jpeg: Uint8Array<ArrayBuffer>): Uint8Array<ArrayBuffer> {
  const result = new Uint8Array(jpeg.length);
  let length = 0;
  const keep = (from: number, to = jpeg.length) => {
    result.set(jpeg.subarray(from, to), length);
    length += Math.min(to, jpeg.length) - from;
  };
  let at = 2;
  keep(0, at);
  // After the start each part begins with its kind and length.
  while (jpeg[at] === 0xff && jpeg[at + 1] !== SCAN) {
    const end = at + 2 + ((jpeg[at + 2]! << 8) | jpeg[at + 3]!);
    if (!NOTES.includes(jpeg[at + 1]!)) keep(at, end);
    at = end;
  }
  if (at < jpeg.length) keep(at);
  return result.slice(0, length);
}
