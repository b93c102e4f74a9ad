import { create } from 'zustand';

export interface LoadingRequest {
  /** Shown as it is; the translated "loading" when empty. */
  title?: string;
}

interface AppLoadingState {
  visible: boolean;
  currentLoading: LoadingRequest | null;
  showLoading: (request: LoadingRequest) => void;
  hideLoading: () => void;
}

export const useAppLoadingStore = create<AppLoadingState>()((set) => ({
  visible: false,
  currentLoading: null,
  showLoading: (request) => set({ visible: true, currentLoading: request }),
  hideLoading: () => set({ visible: false, currentLoading: null }),
}));

/** Blocks the whole window until `hideLoading`; calls are not counted. */
export const showLoading = (title = '') => useAppLoadingStore.getState().showLoading({ title });

export const hideLoading = () => useAppLoadingStore.getState().hideLoading();
