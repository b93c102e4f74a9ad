import { File } from 'expo-file-system';
import { base64ToBytes } from '@/lib/base64';

export interface LocalFile {
  /** Of a file on the phone, or "data:" with its content as Base64. */
  uri: string;
  name: string;
  /** MIME type. */
  type: string;
}

/** A file as `FormData.append` takes it. */
export async function buildFilePart({ uri, name, type }: LocalFile): Promise<Blob> {
  // Expo's `fetch` refuses React Native's own parts, which name only an address.
  return { name: plainName(name), type, bytes: async () => readBytes(uri) } as unknown as Blob;
}

/** Expo writes a name with other characters as in an address, and no server reads it so. */
const plainName = (name: string) =>
  encodeURIComponent(name) === name ? name : `file${/\.\w+$/.exec(name)?.[0] ?? ''}`;

function readBytes(uri: string) {
  if (!uri.startsWith('data:')) return new File(uri).bytes();
  return base64ToBytes(uri.slice(uri.indexOf(',') + 1));
}
