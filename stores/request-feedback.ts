import type { TransportError } from '@/lib/http';
import { i18n } from '@/locales';
import { openAppSettings } from '@/platform/app-settings';
import { confirmAppAlert, showAppAlert, useAppAlertStore } from './feedback/alert';
import { showAppErrorToastV2 } from './feedback/toasts';

export const getRequestErrorMessage = ({ code }: TransportError) =>
  i18n.t(code === 'timeout' ? 't_request_timeout' : 't_network_connect_error');

const isUserAsked = () => !!useAppAlertStore.getState().currentAlert?.actions;

/** In an alert, which never takes the place of a question: beside one it is a toast. */
export function showFailure(message: string) {
  if (isUserAsked()) showAppErrorToastV2(message);
  else showAppAlert({ title: 't_tip', message });
}

/** For requests to the fleet server and to a robot alike. */
export const showUnanswered = (error: TransportError) => showFailure(getRequestErrorMessage(error));

/** For an iPhone that has reached no robot yet: its user may have refused the app the local network. */
export async function askForLocalNetwork(error: TransportError) {
  if (isUserAsked()) return showUnanswered(error);
  const goesThere = await confirmAppAlert({
    title: 't_tip',
    messageLines: [{ text: getRequestErrorMessage(error) }, { text: 't_local_network_question' }],
    confirmLabel: 't_setting',
  });
  if (goesThere) await openAppSettings();
}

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
