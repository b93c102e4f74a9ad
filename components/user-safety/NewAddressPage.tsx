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
import { isStillSignedIn, updateSignedIn, whoIsSignedIn } from '@/stores/user-store';

const TEXTS = {
  phone: { title: 't_bind_new_phone', reminder: 't_next_login_can_use_new_phonenum_to_login' },
  email: { title: 't_bind_new_email', reminder: 't_you_can_login_by_the_email_next_time' },
} as const;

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

  const bind = async (target: Target, code: string) => {
    const who = whoIsSignedIn();
    if (!who || !(await checkCode(target, code, CODE_PURPOSE.BIND)) || !isStillSignedIn(who))
      return;
    const { openid, token } = who.user;
    const change = { openid, token, ...target };
    const request = updateUserinfoApi(change, { noNetworkAlert: true }).catch(async (error) => {
      if (hasNoAnswer(error) && (await isBound(who.user, target))) return DONE;
      throw error;
    });
    if (!(await isAccepted(request, 't_failed_to_get_data'))) return;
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
