import { DocumentPage } from '@/components/documents/DocumentPage';
import { i18n } from '@/locales';
import { useAppStore } from '@/stores';

const tellFailure = () =>
  useAppStore.getState().showToast(i18n.t('t_message_alert_load_failed'), 'error');

export const UserServerScreen = () => (
  <DocumentPage
    type="user"
    failureLog="get user agreement failed"
    onFailed={tellFailure}
    canReload
  />
);

export const PrivacyPolicyScreen = () => (
  <DocumentPage
    type="privacy"
    failureLog="get privacy policy failed"
    onFailed={tellFailure}
    canReload
  />
);
