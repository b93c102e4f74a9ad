import { sendHttp } from '@/lib/http';

export const writeCacheFile = async (_name: string, bytes: Uint8Array): Promise<string> =>
  URL.createObjectURL(new Blob([bytes as Uint8Array<ArrayBuffer>]));

export async function downloadCacheFile(url: string, name: string): Promise<string> {
  const { body } = await sendHttp({
    url,
    method: 'get',
    headers: {},
    timeout: 0,
    responseType: 'bytes',
    canWait: true,
  });
  return writeCacheFile(name, body as Uint8Array);
}
