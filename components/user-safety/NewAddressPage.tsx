/*
 * Binds a new phone number or e-mail address to the account, after a code sent to it has been
 * confirmed. An update may reach the server while its answer gets lost, so the page then asks the
 * server for the user's data and compares. What was lost is remembered until the next attempt,
 * which asks again before it uses the code. The phone's own record changes last.
 */
import { useRef } from 'react';
import {
  CODE_PURPOSE,
  getUserInfoApi,
  type Target,
  type UserInfo,
  updateUserinfoApi,
} from '@/api/account';
import { isAccepted } from '@/components/page/answers';
import { goBackOr } from '@/components/shell/open-fresh';
import { useInFront } from '@/components/shell/use-in-front';
import { type AddressKind, CodePage } from '@/components/verify/CodeForm';
import { checkCode } from '@/components/verify/code-requests';
import { hasNoAnswer } from '@/lib/http';
import { useAppTranslation } from '@/locales';
import { showAppSuccessToastV2 } from '@/stores/feedback/toasts';
import { isStillSignedIn, type SignedIn, updateSignedIn, whoIsSignedIn } from '@/stores/user-store';

const TEXTS = {
  phone: { title: 't_bind_new_phone', reminder: 't_next_login_can_use_new_phonenum_to_login' },
  email: { title: 't_bind_new_email', reminder: 't_you_can_login_by_the_email_next_time' },
} as const;

/**
 * Takes the place of a lost answer once the address is known to be bound, so that `isAccepted`
 * sees a success.
 */
const DONE = { code: 200, message: '', data: null };

/** For when the answer to the change was lost. */
async function isBound({ openid, token }: UserInfo, target: Target) {
  const answer = await getUserInfoApi({ openid, token }, { noNetworkAlert: true }).catch(
    () => null,
  );
  return Object.entries(target).every(([field, value]) => answer?.data?.[field] === value);
}

/** Gives the user's account another phone number or e-mail address. */
export function NewAddressPage({ address }: { address: AddressKind }) {
  const { t } = useAppTranslation();
  const inFront = useInFront();

  /** Nobody has heard yet what came of the last change. */
  const isLost = useRef(false);

  /** Whether the server agreed; else the user has been told why not. */
  async function change({ user }: SignedIn, target: Target) {
    const { openid, token } = user;
    const fields = { openid, token, ...target };
    const request = updateUserinfoApi(fields, { noNetworkAlert: true }).catch(async (error) => {
      // An answer that refuses the change sets this back to false, as there is nothing left to
      // find out.
      isLost.current = hasNoAnswer(error);
      if (isLost.current && (await isBound(user, target))) return DONE;
      // Thrown on so that `isAccepted` can tell the user.
      throw error;
    });
    return isAccepted(request, 't_failed_to_get_data');
  }

  const bind = async (target: Target, code: string) => {
    const who = whoIsSignedIn();
    if (!who) return;
    // The server takes no code twice.
    if (!isLost.current || !(await isBound(who.user, target))) {
      // The user is compared after the wait for the code: another one may have signed in, whose
      // account must not get this address.
      if (!(await checkCode(target, code, CODE_PURPOSE.BIND)) || !isStillSignedIn(who)) return;
      if (!(await change(who, target))) return;
    }
    updateSignedIn(who, target);
    showAppSuccessToastV2(t('t_operation_success'));
    if (await inFront()) goBackOr('/user-safety');
  };

  return (
    <CodePage
      address={address}
      purpose={CODE_PURPOSE.BIND}
      title={t(TEXTS[address].title)}
      reminder={t(TEXTS[address].reminder)}
      action={t('t_text_common_confirm')}
      onConfirm={bind}
    />
  );
}
