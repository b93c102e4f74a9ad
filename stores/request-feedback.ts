import type { TransportError } from '@/lib/http';
import { i18n } from '@/locales';
import { showAppAlert, useAppAlertStore } from './feedback/alert';

export const getRequestErrorMessage = ({ code }: TransportError) =>
  i18n.t(code === 'timeout' ? 't_request_timeout' : 't_network_connect_error');

/** For requests to the fleet server and to a robot alike. */
export const showUnanswered = (error: TransportError) =>
  showAppAlert({ title: 't_tip', message: getRequestErrorMessage(error) });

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
