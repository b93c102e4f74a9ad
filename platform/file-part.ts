import { File } from 'expo-file-system';

export interface LocalFile {
  uri: string;
  name: string;
  /** MIME type. */
  type: string;
}

/** A file as `FormData.append` takes it. */
export async function buildFilePart({ uri, name, type }: LocalFile): Promise<Blob> {
  // Expo's `fetch` refuses React Native's own parts, which name only an address.
  return { name, type, bytes: () => new File(uri).bytes() } as unknown as Blob;
}
