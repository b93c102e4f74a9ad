/*
 * Asks for a code by phone or email and, once it is confirmed, deletes the account on the server,
 * forgets its saved login and ends its session. The user is captured before the request, since
 * someone else may be signed in when the answer comes. A refused request changes nothing on the
 * device.
 */
import { CODE_PURPOSE, type Target, unregisterUserApi } from '@/api/account';
import { isAccepted } from '@/components/page/answers';
import { openFresh } from '@/components/shell/open-fresh';
import { type AddressKind, CodePage } from '@/components/verify/CodeForm';
import { useAppTranslation } from '@/locales';
import { useUserStore } from '@/stores';
import {
  dismissAppToastV2,
  showAppLoadingToastV2,
  showAppSuccessToastV2,
} from '@/stores/feedback/toasts';
import { removeUserFromList } from '@/stores/saved-accounts';
import { isStillSignedIn, whoIsSignedIn } from '@/stores/user-store';

const TEXTS = {
  phone: {
    title: 't_verify_phone_num',
    reminder: 't_please_verify_phone_num_when_unregister_account',
  },
  email: { title: 't_verify_email', reminder: 't_forget_pwd_need_to_verify_email' },
} as const;

/** Deletes the account of whoever is signed in, once a code has proved that it is his. */
export function DeletionCodePage({ address }: { address: AddressKind }) {
  const { t } = useAppTranslation();

  const deleteAccount = async (target: Target, verifycode: string) => {
    // Everything below works with this snapshot, not with the store's current user.
    const who = whoIsSignedIn();
    if (!who) return;
    const { openid, token, username } = who.user;
    const toast = showAppLoadingToastV2('');
    const isDeleted = await isAccepted(
      unregisterUserApi({ ...target, verifycode, openid, token }),
      't_failed_to_get_data',
    );
    // Comes before the early return, so that the loading toast goes after a refusal too.
    dismissAppToastV2(toast);
    if (!isDeleted) return;
    if (username) await removeUserFromList({ username, serverCode: who.serverCode });
    // Wherever the user is by now: his session is over. Another one's isn't.
    const isOver = isStillSignedIn(who);
    // `isOver` was worked out before the store is cleared, because the navigation below needs the
    // same answer. If another user has signed in, only the success toast is shown.
    if (isOver) useUserStore.getState().clearAllInfoAndToLogin();
    showAppSuccessToastV2(t('t_operation_success'));
    if (isOver) openFresh('/login');
  };

  return (
    <CodePage
      address={address}
      purpose={CODE_PURPOSE.DELETE_ACCOUNT}
      title={t(TEXTS[address].title)}
      reminder={t(TEXTS[address].reminder)}
      action={t('t_sure_unregister')}
      danger
      onConfirm={deleteAccount}
    />
  );
}
