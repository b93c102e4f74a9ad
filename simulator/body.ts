/*
 * Gathers a request's whole body in memory, then decodes it by content type. The result has a
 * form, a JSON value and a list of files; what the request doesn't fill stays empty or undefined,
 * also when its JSON can't be parsed. Multipart bodies go to readParts, which fills the same
 * object in place.
 */
import type { IncomingMessage } from 'node:http';

export interface UploadedFile {
  field: string;
  name: string;
  type: string;
  bytes: Buffer;
}

/** Reads a request's body as the form, the JSON value or the files that its content type names. */
export async function readBody(request: IncomingMessage) {
  const chunks: Buffer[] = [];
  for await (const chunk of request) chunks.push(chunk);
  const bytes = Buffer.concat(chunks);
  const type = request.headers['content-type'] ?? '';
  const body = { form: {} as Record<string, string>, json: undefined, files: [] as UploadedFile[] };

  if (type.includes('application/x-www-form-urlencoded')) {
    body.form = Object.fromEntries(new URLSearchParams(bytes.toString()));
  } else if (type.includes('multipart/form-data')) {
    readParts(bytes, type, body);
  } else if (bytes.length > 0) {
    try {
      body.json = JSON.parse(bytes.toString());
    } catch {}
  }
  return body;
}

function readParts(
  bytes: Buffer,
  type: string,
  body: { form: Record<string, string>; files: UploadedFile[] },
) {
  const boundary = /boundary="?([^";]+)/.exec(type)?.[1];
  // latin1 keeps every byte as one character, so positions hold for text and picture alike.
  for (const part of bytes.toString('latin1').split(`--${boundary}`).slice(1, -1)) {
    const end = part.indexOf('\r\n\r\n');
    // Back to bytes and then read as UTF-8, so that names beyond latin1 come out right.
    const head = Buffer.from(part.slice(0, end), 'latin1').toString();
    // Skips the four characters of the blank line, and drops the line break before the next
    // boundary.
    const content = Buffer.from(part.slice(end + 4, -2), 'latin1');
    // The character before "name" keeps filename="a.png" from matching as the field.
    const field = /[; ]name="([^"]*)"/i.exec(head)?.[1] ?? '';
    const name = /filename="([^"]*)"/i.exec(head)?.[1];
    if (name === undefined) body.form[field] = content.toString();
    else {
      const fileType = /content-type: *([^\r\n]+)/i.exec(head)?.[1] ?? '';
      body.files.push({ field, name, type: fileType, bytes: content });
    }
  }
}
