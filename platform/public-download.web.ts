/*
 * Saves a file as a browser download and keeps its name, type and bytes in
 * `standIns.downloads.files`. What `next` says is settled before the source is touched.
 */
import type { PublicDownloadRequest } from './public-download';
import { SavePermissionDeniedError } from './save-permission-denied';
import { standIns } from './stand-ins';

export { SavePermissionDeniedError };

export const asksWhereTo = () => false;

export async function saveFileToPublicDownload({
  sourceUri,
  fileName,
  mimeType = '',
}: PublicDownloadRequest): Promise<void> {
  const { next, files } = standIns.downloads;
  // Either failure leaves `sourceUri` valid, so the same request can be tried again.
  if (next === 'permission refused') throw new SavePermissionDeniedError();
  if (next === 'copy failed') throw new Error('no space left');
  const source = await fetch(sourceUri);
  const bytes = new Uint8Array(await source.arrayBuffer());
  // The bytes are all in memory by now. After this an object URL is spent: a second save needs a
  // new one.
  URL.revokeObjectURL(sourceUri);
  files.push({ name: fileName, type: mimeType, bytes });
  if (typeof document !== 'undefined') download(fileName, new Blob([bytes], { type: mimeType }));
}

function download(name: string, file: Blob) {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = name;
  link.click();
  // The browser reads it a moment later.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}
