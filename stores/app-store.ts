import { create } from 'zustand';
import { defaultServerCode } from '@/config/servers';
import { i18n } from '@/locales';
import { showAppErrorToastV2, showAppInfoToastV2, useToastV2Store } from './feedback/toasts';

/** The device and log kind that the alarm and operation list shows. */
export interface AlarmOperation {
  device?: { id?: string; name?: string };
  /** 2: operation log, 3: fault alarm, which also holds without it. */
  type?: number;
  /** All else that came with the row, the notice or the frame that led there. */
  [field: string]: unknown;
}

const initialState = {
  /** Catalogue code, sent with every request and acknowledgement. Change it with `i18n`. */
  language: i18n.language,
  serverCode: defaultServerCode || 'chinese_mainland',
  /** The robot is relocalising. */
  isLoading: false,
  alarmOperation: null as AlarmOperation | null,
  toastMessage: null as string | null,
  toastType: null as string | null,
};

interface AppActions {
  setServerCode(serverCode: string): void;
  setLoading(isLoading: boolean): void;
  setAlarmOperation(alarmOperation: AlarmOperation | null): void;
  /** `type` is "info" or "error". */
  showToast(message: string, type: string): void;
}

export const useAppStore = create<typeof initialState & AppActions>((set) => ({
  ...initialState,
  setServerCode: (serverCode) => set({ serverCode }),
  setLoading: (isLoading) => set({ isLoading }),
  setAlarmOperation: (alarmOperation) => set({ alarmOperation }),
  showToast(toastMessage, toastType) {
    set({ toastMessage, toastType });
    // Screens also toast some of these themselves, and the client its business errors.
    const onScreen = useToastV2Store.getState().toasts.some(({ title }) => title === toastMessage);
    if (!toastMessage || onScreen) return;
    const show = toastType === 'error' ? showAppErrorToastV2 : showAppInfoToastV2;
    show(toastMessage);
  },
}));

i18n.on('languageChanged', (language) => useAppStore.setState({ language }));
