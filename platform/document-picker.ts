import { getDocumentAsync } from 'expo-document-picker';
import type { LocalFile } from './file-part';

/** A file of one of these MIME types, which the user picks, or null. A browser asks only in a press. */
export async function pickDocument(types: string[]): Promise<LocalFile | null> {
  const { assets } = await getDocumentAsync({ type: types, base64: false });
  const [file] = assets ?? [];
  return file
    ? { uri: file.uri, name: file.name, type: file.mimeType || 'application/octet-stream' }
    : null;
}
