import type { TransportError } from '@/lib/http';
import { i18n } from '@/locales';
import { openAppSettings } from '@/platform/app-settings';
import { type AlertRequest, showAppAlert, useAppAlertStore } from './feedback/alert';
import { showAppErrorToastV2, useToastV2Store } from './feedback/toasts';

export const getRequestErrorMessage = ({ code }: TransportError) =>
  i18n.t(code === 'timeout' ? 't_request_timeout' : 't_network_connect_error');

let unanswered: AlertRequest | undefined;

/** Gives whether it does: beside a question, or a button that stops a robot, a toast tells instead. */
function showInAlert(message: string, alert: AlertRequest) {
  const isAsked = !!useAppAlertStore.getState().currentAlert?.actions;
  const isStopInFront = useToastV2Store.getState().stops.length > 0;
  const isInAlert = !isAsked && (!isStopInFront || !!alert.actions);
  if (isInAlert) showAppAlert(alert);
  else showAppErrorToastV2(message);
  return isInAlert;
}

export function showFailure(message: string) {
  showInAlert(message, { title: 't_tip', message });
}

/** For requests to the fleet server and to a robot alike. */
export function showUnanswered(error: TransportError, more?: Partial<AlertRequest>) {
  const message = getRequestErrorMessage(error);
  const alert = { title: 't_tip', message, ...more };
  if (showInAlert(message, alert)) unanswered = alert;
}

export const isUnansweredShown = () =>
  unanswered !== undefined && useAppAlertStore.getState().currentAlert === unanswered;

/** For an iPhone that has reached no robot yet: its user may have refused the app the local network. */
export const askForLocalNetwork = (error: TransportError) =>
  showUnanswered(error, {
    messageLines: [{ text: getRequestErrorMessage(error) }, { text: 't_local_network_question' }],
    actions: [
      { key: 'cancel', label: 't_text_common_cancel', variant: 'neutral' },
      { key: 'settings', label: 't_setting', variant: 'primary', onPress: openAppSettings },
    ],
  });

const CONFIRM = 'logout-confirm';

/** Further refusals while the alert shows say nothing new. */
export function showSignedOutAlert(onConfirm: () => void) {
  const shown = useAppAlertStore.getState().currentAlert?.actions ?? [];
  if (shown.some(({ key }) => key === CONFIRM)) return;
  showAppAlert({
    title: 't_tip',
    message: 't_please_login_again',
    actions: [
      { key: CONFIRM, label: 't_text_common_confirm', variant: 'primary', onPress: onConfirm },
    ],
  });
}
