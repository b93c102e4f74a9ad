import type { LocalFile } from './file-part';

export async function buildFilePart({ uri, name, type }: LocalFile): Promise<Blob> {
  const answer = await fetch(uri);
  return new File([await answer.blob()], name, { type });
}
