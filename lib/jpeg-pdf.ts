/** Sides of a page beyond this many units need larger units. */
const LONGEST_SIDE = 14_400;

/** Width, height and colour components out of the frame's header. */
function readJpeg(jpeg: Uint8Array) {
  const word = (at: number) => (jpeg[at]! << 8) | jpeg[at + 1]!;
  // After the two bytes of the start each segment begins with its kind and length.
  for (let at = 2; at < jpeg.length; at += 2 + word(at + 2)) {
    const kind = jpeg[at + 1]!;
    const isFrame = kind >= 0xc0 && kind <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(kind);
    if (isFrame) return { height: word(at + 5), width: word(at + 7), components: jpeg[at + 9] };
    if (jpeg[at] !== 0xff) break;
  }
  throw new Error('not a JPEG picture');
}

/** A PDF of one page that the picture fills; width and height are the page's, in points. */
export function jpegToPdf(jpeg: Uint8Array, width: number, height: number): Uint8Array {
  const picture = readJpeg(jpeg);
  const unit = Math.ceil(Math.max(width, height) / LONGEST_SIDE);
  const [right, top] = [width / unit, height / unit];
  const space = picture.components === 1 ? 'DeviceGray' : 'DeviceRGB';
  const drawing = `q ${right} 0 0 ${top} 0 0 cm /Picture Do Q`;

  const encode = (text: string) => new TextEncoder().encode(text);
  const parts: Uint8Array[] = [];
  let length = 0;
  const add = (part: Uint8Array) => {
    parts.push(part);
    length += part.length;
  };
  const places: number[] = [];
  const addObject = (fields: string, stream?: Uint8Array) => {
    places.push(length);
    add(
      encode(
        `${places.length} 0 obj\n<< ${fields}${stream ? ` /Length ${stream.length}` : ''} >>\n`,
      ),
    );
    if (stream) for (const part of [encode('stream\n'), stream, encode('\nendstream\n')]) add(part);
    add(encode('endobj\n'));
  };

  add(encode('%PDF-1.6\n'));
  addObject('/Type /Catalog /Pages 2 0 R');
  addObject('/Type /Pages /Kids [3 0 R] /Count 1');
  addObject(
    `/Type /Page /Parent 2 0 R /MediaBox [0 0 ${right} ${top}] /UserUnit ${unit} /Contents 4 0 R /Resources << /XObject << /Picture 5 0 R >> >>`,
  );
  addObject('', encode(drawing));
  addObject(
    `/Type /XObject /Subtype /Image /Width ${picture.width} /Height ${picture.height} /ColorSpace /${space} /BitsPerComponent 8 /Filter /DCTDecode`,
    jpeg,
  );
  const table = length;
  const entries = places.map((place) => `${String(place).padStart(10, '0')} 00000 n \n`).join('');
  const size = places.length + 1;
  add(encode(`xref\n0 ${size}\n0000000000 65535 f \n${entries}`));
  add(encode(`trailer\n<< /Size ${size} /Root 1 0 R >>\nstartxref\n${table}\n%%EOF\n`));

  const pdf = new Uint8Array(length);
  let at = 0;
  for (const part of parts) {
    pdf.set(part, at);
    at += part.length;
  }
  return pdf;
}
