/*
 * Turns robot frames into app state and user feedback. Frames on map correction are merged into
 * the retouch store, where the stored status, progress and result decide what a new frame may
 * replace. Notices switch the loading state by their code and, unless silenced, end in an alert or
 * a toast. One shared timer, along with the closing of the socket, ends a loading state whose last
 * notice fails to come.
 */
import { MAP_RETOUCH_PROCESS_STATUS, type MapRetouchConfig } from '@/api/map';
import { type LocalMessageHandler, Realtime_WS } from '@/api-locale/realtime';
import { labelText } from '@/locales/spoken-labels';
import { useAppStore } from '@/stores/app-store';
import { showAppAlert } from '@/stores/feedback/alert';
import {
  showAppErrorToastV2,
  showAppInfoToastV2,
  showAppSuccessToastV2,
} from '@/stores/feedback/toasts';
import { addressOf, useMapRetouchStore } from '@/stores/retouch-store';
import {
  extractNestedMessageRecord,
  isRecord,
  readNumber,
  readOptionalNumber,
  readRecord,
  readString,
} from './readers';

const { COMPLETED } = MAP_RETOUCH_PROCESS_STATUS;

/** How far the robot's correction of a map is. */
export const mapRetouching: LocalMessageHandler = {
  execute({ content }) {
    const keys = ['mapRetouching', 'mapRetouchingResult', 'data', 'result'];
    const progress = extractNestedMessageRecord(content, keys);
    if (!progress) return;
    const stored = useMapRetouchStore.getState();
    const status = readNumber(progress, ['mapRetouchingStatus', 'status'], 0);
    // A result with its image stays until a screen has dealt with it.
    if (status === COMPLETED && addressOf(stored.retouchedMapConfig)) return;

    const percent = readOptionalNumber(progress, ['refineProgress', 'progress']);
    // Some robots tell the end alone.
    const untold = status === COMPLETED ? 100 : stored.refineProgress;
    // Two decimals are kept: 45.678 becomes 45.68, and 99.996 counts as 100.
    const refineProgress = percent === undefined ? untold : Math.round(percent * 100) / 100;
    // Completed at 99.5 is not finished yet, so the result in that frame is not stored.
    const isFinished = status === COMPLETED && refineProgress >= 100;
    const isChanged =
      status !== stored.mapRetouchingStatus || refineProgress !== stored.refineProgress;
    const result: Partial<MapRetouchConfig> = readRecord(progress, 'retouchedMapConfig') ?? {};
    const ids = ['mapId', 'mapRetouchingMapId'];
    // A new status or percentage makes the stored result stale; a mere repeat keeps it.
    const unfinished = isChanged ? {} : stored.retouchedMapConfig;
    const finished = addressOf(result) ? result : stored.retouchedMapConfig;
    stored.updateMapRetouchingData({
      mapRetouchingStatus: status,
      originalMapConfig: readRecord(progress, 'originalMapConfig') ?? {},
      retouchedMapConfig: isFinished ? finished : unfinished,
      mapRetouchingMapId: String(readString(progress, ids) ?? readNumber(progress, ids) ?? ''),
      refineProgress,
    });
  },
};

/** Relocalising has begun. */
const BEGUN = 3005;
const ENDED: unknown[] = [3001, 3002, 3003, 3004, 3007, 3008, 3014, 3015, 3021];

/** Without another notice it has ended unheard after so many ms: nothing waits for it any longer. */
const LOCATING_TIME = 60_000;
let timer: ReturnType<typeof setTimeout>;

/**
 * Clearing first gives a second begin its full 60 seconds and keeps an old timer from ending a
 * later run. When time is up, the timer calls this function with false.
 */
function setLocating(isLocating: boolean) {
  clearTimeout(timer);
  if (isLocating) timer = setTimeout(setLocating, LOCATING_TIME, false);
  useAppStore.getState().setLoading(isLocating);
}

// No notice of its end will come any more.
for (const event of ['closing', 'close']) Realtime_WS.on(event, () => setLocating(false));

const NO_WAY_BACK = 5023;
const SILENT: unknown[] = [8012, 8013];

/** What the robot tells whoever stands beside it. */
export const notice: LocalMessageHandler = {
  execute({ content }) {
    const { code, message, type, data } = isRecord(content) ? content : {};
    if (code === BEGUN) setLocating(true);
    // No return here: the message may still be shown below, and a silenced notice has done its
    // switching by then.
    if (ENDED.includes(code)) setLocating(false);
    // Stands before the silence and text checks, so the alert appears even without a message.
    if (code === NO_WAY_BACK) {
      return showAppAlert({
        title: 't_tip',
        message: labelText('noWayBack'),
        actions: [{ key: 'confirm', label: 't_text_common_confirm', variant: 'primary' }],
      });
    }
    if (SILENT.includes(code) || data === 1) return;
    if (typeof message !== 'string' || !message.trim()) return;
    // Strict comparison: a missing type, or the text '3', ends up as plain information.
    if (type === 3) showAppErrorToastV2(message, { channel: 'ws', duration: 5000 });
    else {
      const show = type === 0 ? showAppSuccessToastV2 : showAppInfoToastV2;
      show(message, { channel: 'ws', duration: 4000 });
    }
  },
};
