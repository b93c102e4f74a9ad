import { File } from 'expo-file-system';
import { Platform } from 'react-native';
import { base64ToBytes } from '@/lib/base64';
import { withoutNotes } from '@/lib/jpeg-notes';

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
  // Android's picker turns a picture upright, and leaves in it where it was taken.
  const isNoted = Platform.OS === 'android' && type === 'image/jpeg';
  const bytes = async () => (isNoted ? withoutNotes(await readBytes(uri)) : readBytes(uri));
  return { name: plainName(name), type, bytes } as unknown as Blob;
}

/** Expo writes a name with other characters as in an address, and no server reads it so. */
const plainName = (name: string) =>
  encodeURIComponent(name) === name ? name : `file${/\.\w+$/.exec(name)?.[0] ?? ''}`;

function readBytes(uri: string) {
  if (!uri.startsWith('data:')) return new File(uri).bytes();
  return base64ToBytes(uri.slice(uri.indexOf(',') + 1));
}
