import { useNavigation } from 'expo-router';
import { dataOf, needsNoWord } from '@/components/page/answers';
import { untilSheetsAreGone } from '@/components/widgets/SheetWindow';
import type { ApiResponse } from '@/lib/client';
import { TransportError } from '@/lib/http';
import { logFailure } from '@/lib/log';
import { parseTime } from '@/lib/parse-time';
import { useSingleFlight } from '@/lib/use-single-flight';
import { i18n, type TextKey } from '@/locales';
import { downloadCacheFile } from '@/platform/cache-file';
import {
  asksWhereTo,
  SavePermissionDeniedError,
  saveFileToPublicDownload,
} from '@/platform/public-download';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';

const MIME_TYPES = {
  pdf: 'application/pdf',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
};

interface ExportRequest {
  /** Begins the file's name; the time and the type follow. */
  prefix: string;
  type: keyof typeof MIME_TYPES;
  /** Makes the file in the cache and gives its address; null when nobody waits for it any more. */
  make: (fileName: string) => Promise<string | null>;
}

/** For `make`: loads the file whose address a request answers with. */
export const downloadOf =
  (request: () => Promise<ApiResponse<string>>): ExportRequest['make'] =>
  async (fileName) => {
    const address = await dataOf(request());
    if (!address) throw new Error('an answer without an address');
    return downloadCacheFile(address, fileName);
  };

const tell = (text: TextKey) => showAppWarningToastV2(i18n.t(text));

const wantsFile = (name: string) =>
  asksWhereTo() ||
  confirmAppAlert({
    title: 't_tip',
    message: `${i18n.t('t_clean_report_saved_to')}Download/Robot/${name}`,
  });

async function save(fileName: string, { type, make }: ExportRequest, isInFront: () => boolean) {
  try {
    const sourceUri = await make(fileName);
    if (sourceUri === null) return;
    if (asksWhereTo()) {
      await untilSheetsAreGone();
      // The phone's window must not open over another screen.
      if (!isInFront()) return;
    }
    await saveFileToPublicDownload({ sourceUri, fileName, mimeType: MIME_TYPES[type] });
    if (!asksWhereTo()) tell('t_clean_report_download_success');
  } catch (error) {
    if (error instanceof SavePermissionDeniedError) return tell('t_storage_permission_denied');
    logFailure('[export]', error);
    if (error instanceof TransportError) return tell('t_common_try_again_later');
    if (!needsNoWord(error)) tell('t_action_failed');
  }
}

/**
 * Puts a file where the user finds it, one at a time: asks, makes it, saves it and says how that
 * ended. `const [exportFile, exporting] = useExport();`, which is true from the user's consent on.
 */
export function useExport() {
  const navigation = useNavigation();
  const [run, exporting] = useSingleFlight(save);
  const [exportFile] = useSingleFlight(async (request: ExportRequest) => {
    const time = parseTime(new Date(), '{y}{m}{d}{h}{i}{s}');
    const fileName = `${request.prefix}${time}.${request.type}`;
    if (await wantsFile(fileName)) await run(fileName, request, navigation.isFocused);
  });
  return [exportFile, exporting] as const;
}
