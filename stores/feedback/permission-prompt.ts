/*
 * Holds the one permission explanation on show, in a zustand store that the two exported functions
 * also reach from outside React components.
 */
import { create } from 'zustand';

/** Why the app is about to ask for a permission, in translated texts. */
export interface PermissionPromptRequest {
  title: string;
  message: string;
}

interface AppPermissionPromptState {
  visible: boolean;
  currentPrompt: PermissionPromptRequest | null;
  showPrompt: (request: PermissionPromptRequest) => void;
  hidePrompt: () => void;
}

export const useAppPermissionPromptStore = create<AppPermissionPromptState>()((set) => ({
  visible: false,
  currentPrompt: null,
  // A request made while another is on show replaces it, with no queue and no callback to the
  // earlier caller.
  showPrompt: (request) => set({ visible: true, currentPrompt: request }),
  hidePrompt: () => set({ visible: false, currentPrompt: null }),
}));

export const showAppPermissionPrompt = (request: PermissionPromptRequest) =>
  useAppPermissionPromptStore.getState().showPrompt(request);

export const hideAppPermissionPrompt = () => useAppPermissionPromptStore.getState().hidePrompt();
