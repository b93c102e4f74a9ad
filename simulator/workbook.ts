/*
 * Builds a small spreadsheet file without a library: buildWorkbook writes the XML parts as text,
 * and zip packs them uncompressed into one archive. The parts refer to each other by name, from
 * the root relations to the book and from there to the sheet, so a renamed part has to be changed
 * in each place that names it.
 */
import { crc32 } from 'node:zlib';

export const WORKBOOK_TYPE = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

/**
 * One pass over the text, so the & of a new reference isn't escaped again: "a<b" becomes
 * "a&#60;b".
 */
const escaped = (text: string) => text.replace(/[&<>]/g, (sign) => `&#${sign.charCodeAt(0)};`);

const cell = (value: string | number) =>
  typeof value === 'number'
    ? `<c><v>${value}</v></c>`
    : `<c t="inlineStr"><is><t>${escaped(value)}</t></is></c>`;

const PREFIX = 'http://schemas.openxmlformats.org';
const RELATION = `${PREFIX}/officeDocument/2006/relationships`;
const relations = (type: string, target: string) =>
  `<Relationships xmlns="${PREFIX}/package/2006/relationships"><Relationship Id="r1" Type="${RELATION}/${type}" Target="${target}"/></Relationships>`;

/** A workbook of one sheet with these rows, which spreadsheet programs open. */
export function buildWorkbook(rows: (string | number)[][]): Buffer {
  // Cells carry no address, so their place in the row decides the column.
  const sheet = rows.map((row) => `<row>${row.map(cell).join('')}</row>`).join('');
  const main = `${PREFIX}/spreadsheetml/2006/main`;
  // Both content types below continue this stem, one with ".sheet.main+xml" and the other with
  // ".worksheet+xml".
  const type = WORKBOOK_TYPE.replace('.sheet', '');
  return zip({
    '[Content_Types].xml': `<Types xmlns="${PREFIX}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Override PartName="/book.xml" ContentType="${type}.sheet.main+xml"/><Override PartName="/sheet.xml" ContentType="${type}.worksheet+xml"/></Types>`,
    '_rels/.rels': relations('officeDocument', 'book.xml'),
    'book.xml': `<workbook xmlns="${main}" xmlns:r="${RELATION}"><sheets><sheet name="Reports" sheetId="1" r:id="r1"/></sheets></workbook>`,
    '_rels/book.xml.rels': relations('worksheet', 'sheet.xml'),
    'sheet.xml': `<worksheet xmlns="${main}"><sheetData>${sheet}</sheetData></worksheet>`,
  });
}

/** An archive that holds the texts as they are, so that a test can search it. */
function zip(files: Record<string, string>) {
  const entries: Buffer[] = [];
  const directory: Buffer[] = [];
  let at = 0;
  for (const [name, text] of Object.entries(files)) {
    const content = Buffer.from(text);
    // The 26 bytes that an entry's header and its directory record have in common. What isn't
    // written stays 0, which includes the method: stored, not compressed. That is why both sizes
    // are the same.
    const about = Buffer.alloc(26);
    about.writeUInt16LE(20, 0); // version
    about.writeUInt16LE(0x0021, 8); // the first day of 1980
    about.writeUInt32LE(crc32(content), 10);
    about.writeUInt32LE(content.length, 14);
    about.writeUInt32LE(content.length, 18);
    // Counts characters where the format wants bytes, so names have to be plain ASCII, as they are
    // above.
    about.writeUInt16LE(name.length, 22);
    const entry = Buffer.concat([Buffer.from('PK\x03\x04'), about, Buffer.from(name), content]);
    const place = Buffer.alloc(14);
    // Where the entry begins in the archive, so this must be written before at moves on.
    place.writeUInt32LE(at, 10);
    const version = Buffer.from([20, 0]);
    directory.push(Buffer.from('PK\x01\x02'), version, about, place, Buffer.from(name));
    entries.push(entry);
    // With "book.xml" and a text of 100 bytes, the next entry begins 30 + 8 + 100 = 138 bytes
    // further on.
    at += entry.length;
  }
  const listed = Buffer.concat(directory);
  const end = Buffer.alloc(18);
  end.writeUInt16LE(entries.length, 4);
  end.writeUInt16LE(entries.length, 6);
  end.writeUInt32LE(listed.length, 8);
  // After the loop, at is the length of all entries together, which is where the directory begins.
  end.writeUInt32LE(at, 12);
  return Buffer.concat([...entries, listed, Buffer.from('PK\x05\x06'), end]);
}
