import { File, Paths } from 'expo-file-system';
import { TransportError } from '@/lib/http';

/** Keeps a file until the phone needs the space. Gives its address. */
export async function writeCacheFile(name: string, bytes: Uint8Array): Promise<string> {
  const file = new File(Paths.cache, name);
  file.create({ overwrite: true });
  file.write(bytes);
  return file.uri;
}

/** Rejects with a `TransportError` when no whole file comes. */
export async function downloadCacheFile(url: string, name: string): Promise<string> {
  try {
    const target = new File(Paths.cache, name);
    const { uri } = await File.downloadFileAsync(url, target, { idempotent: true });
    return uri;
  } catch (error) {
    throw new TransportError('network', error instanceof Error ? error.message : String(error));
  }
}
