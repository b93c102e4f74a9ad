import type { ReactNode } from 'react';
import { create } from 'zustand';

/** Texts that begin with "t_" are translation keys; any other text is shown as it is. */
export interface AlertRequest {
  title?: string;
  message?: string;
  /** Replace `message` as soon as one of them has text. */
  messageLines?: AlertMessageLine[];
  /** Replaces `message` and `messageLines`. */
  messageNode?: ReactNode;
  tone?: 'feature';
  /** One confirm button when absent or empty. */
  actions?: AlertAction[];
  /** Called once when the alert goes away without a press: back key, newer alert, change of route. */
  onDismiss?: () => void;
}

export interface AlertMessageLine {
  text: string;
  tone?: 'secondary';
}

export interface AlertAction {
  key: string;
  label: string;
  variant?: 'primary' | 'neutral' | 'danger';
  /** It sets a robot going: see `Pressable`. */
  onceSeen?: boolean;
  onPress?: () => unknown;
}

interface AppAlertState {
  visible: boolean;
  currentAlert: AlertRequest | null;
  /** Which one it is since the app began. */
  number: number;
  showAlert: (request: AlertRequest) => void;
  hideAlert: () => void;
}

const hidden = { visible: false, currentAlert: null };

export const useAppAlertStore = create<AppAlertState>()((set, get) => ({
  ...hidden,
  number: 0,
  showAlert: (request) => {
    const { currentAlert: replaced, number } = get();
    set({ visible: true, currentAlert: request, number: number + 1 });
    replaced?.onDismiss?.();
  },
  hideAlert: () => {
    const dismissed = get().currentAlert;
    set(hidden);
    dismissed?.onDismiss?.();
  },
}));

export const showAppAlert = (request: AlertRequest) =>
  useAppAlertStore.getState().showAlert(request);

export const hideAppAlert = () => useAppAlertStore.getState().hideAlert();

/**
 * The user's press on a button of `alert`. The alert goes first, so that the handler may raise the
 * next one; a second press before the screen is redrawn finds it gone and does nothing.
 */
export async function pressAlertAction(alert: AlertRequest, action: AlertAction) {
  if (useAppAlertStore.getState().currentAlert !== alert) return;
  useAppAlertStore.setState(hidden);
  await action.onPress?.();
}

export interface ConfirmRequest extends Omit<AlertRequest, 'actions' | 'onDismiss'> {
  confirmLabel?: string;
  cancelLabel?: string;
  /** Draws the confirm button red. */
  danger?: boolean;
  /** The confirm button sets a robot going: see `Pressable`. */
  onceSeen?: boolean;
}

/** Asks yes or no. An alert that closes in any other way than by its confirm button answers no. */
export const confirmAppAlert = ({
  confirmLabel = 't_text_common_confirm',
  cancelLabel = 't_text_common_cancel',
  danger = false,
  onceSeen,
  ...request
}: ConfirmRequest) =>
  new Promise<boolean>((answer) => {
    showAppAlert({
      ...request,
      actions: [
        { key: 'cancel', label: cancelLabel, variant: 'neutral', onPress: () => answer(false) },
        {
          key: 'confirm',
          label: confirmLabel,
          variant: danger ? 'danger' : 'primary',
          onceSeen,
          onPress: () => answer(true),
        },
      ],
      onDismiss: () => answer(false),
    });
  });
