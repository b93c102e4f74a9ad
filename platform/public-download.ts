import { requireNativeModule } from 'expo';
import { shareAsync } from 'expo-sharing';
import { PermissionsAndroid, Platform } from 'react-native';
import { SavePermissionDeniedError } from './save-permission-denied';

export { SavePermissionDeniedError };

export interface PublicDownloadRequest {
  /** Of the file to copy. */
  sourceUri: string;
  /** Of the copy, with its extension. */
  fileName: string;
  mimeType?: string;
  /** Below the phone's own folder for downloads. */
  subDir?: string;
}

interface PublicDownload {
  saveFileToDownload(
    sourceUri: string,
    fileName: string,
    mimeType: string | null,
    subDir: string,
  ): Promise<unknown>;
}

/** The phone itself asks where the file goes, and doesn't tell whether it was kept. */
export const asksWhereTo = () => Platform.OS === 'ios';

async function mayWrite(): Promise<boolean> {
  // Newer versions ask for nothing: the folder is open to all apps.
  if (Number(Platform.Version) >= 29) return true;
  const { PERMISSIONS, RESULTS, request } = PermissionsAndroid;
  return (await request(PERMISSIONS.WRITE_EXTERNAL_STORAGE!)) === RESULTS.GRANTED;
}

/** Copies a file to where its user finds it. */
export async function saveFileToPublicDownload({
  sourceUri,
  fileName,
  mimeType,
  subDir = 'Robot',
}: PublicDownloadRequest): Promise<unknown> {
  if (asksWhereTo()) return shareAsync(sourceUri);
  if (!(await mayWrite())) throw new SavePermissionDeniedError();
  // Looked up late: without it the app still starts.
  const { saveFileToDownload } = requireNativeModule<PublicDownload>('PublicDownload');
  return saveFileToDownload(sourceUri, fileName, mimeType ?? null, subDir);
}
