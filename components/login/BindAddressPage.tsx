/*
 * Finishes a registration: joins the user name from the route and the password kept by the page
 * before with an address and its code, creates the account, saves it on the device and signs in.
 * If the answer to the registration is lost, a trial sign-in finds out whether the account exists.
 */
import { useLocalSearchParams } from 'expo-router';
import { useRef, useState } from 'react';
import {
  CODE_PURPOSE,
  loginApi,
  registerByMailboxApi,
  registerUserApi,
  type Target,
} from '@/api/account';
import { AgreementBox } from '@/components/form/AgreementBox';
import { FormPage } from '@/components/form/FormPage';
import { dataOf, Refusal, tellFailure } from '@/components/page/answers';
import { openFresh } from '@/components/shell/open-fresh';
import { type AddressKind, CodeForm } from '@/components/verify/CodeForm';
import { signIn } from '@/components/verify/sign-in';
import { pause } from '@/lib/pause';
import { useAppTranslation } from '@/locales';
import { useAppStore, useUserStore } from '@/stores';
import {
  dismissAppToastV2,
  showAppErrorToastV2,
  showAppLoadingToastV2,
  showAppSuccessToastV2,
} from '@/stores/feedback/toasts';
import { saveUserToList } from '@/stores/saved-accounts';
import { checkedPassword } from './checked-password';
import { LoginLink } from './LoginLink';

/** The sign-in follows even when the user has left the page, unless he signs in there himself. */
const SIGN_IN_AFTER_MS = 1000;

/** The second page: proves a phone number or an e-mail address, and creates the account with it. */
export function BindAddressPage({ address }: { address: AddressKind }) {
  const { t } = useAppTranslation();
  const { username } = useLocalSearchParams<{ username?: string }>();
  const [isAgreed, setIsAgreed] = useState(false);
  /** An answer was lost: the server may have created the account. */
  const mayExist = useRef(false);

  const register = async (target: Target, verifycode: string) => {
    // The password lives in module memory, so it is missing when this page is opened directly;
    // nothing is sent then.
    const password = checkedPassword();
    if (!username || !password) {
      showAppErrorToastV2(t('t_failed_to_get_data'));
      return;
    }
    // The kept password is Base64 already and must not be encoded again.
    const account = { username, password };
    // The user may choose another server before the answer comes.
    const { serverCode } = useAppStore.getState();
    // The same turn is handed to the trial sign-in as its abort signal and to the final sign-in,
    // which ties both to this attempt.
    const turn = useUserStore.getState().endSignIn();
    const loading = showAppLoadingToastV2('');
    try {
      await dataOf(
        'phone' in target
          ? registerUserApi({ ...account, ...target, verifycode })
          : registerByMailboxApi({ ...account, ...target, verifycode }),
      ).catch(async (error) => {
        // A Refusal is a definite answer; any other error leaves the outcome open. The ref
        // remembers that for later presses: if the first press loses its answer and the trial
        // sign-in fails too, a refusal on the second press still leads to a trial, and code 200
        // there counts as a successful registration.
        if (!(error instanceof Refusal)) mayExist.current = true;
        if (!mayExist.current) throw error;
        // The trial is silent and its own error becomes null, so the user is told of the
        // registration's error instead.
        const login = await loginApi(account, { signal: turn, silent: true }).catch(() => null);
        if (login?.code !== 200) throw error;
      });
      // Saved before the sign-in, so the account stays in the list even if that fails.
      await saveUserToList({ ...account, avatar: '', serverCode });
      await pause(SIGN_IN_AFTER_MS);
    } catch (error) {
      tellFailure(error);
      return;
    } finally {
      // Runs after the early return in catch as well, so the loading toast goes on both paths.
      dismissAppToastV2(loading);
    }
    if (!(await signIn(account, turn))) return;
    showAppSuccessToastV2(t('t_register_success'));
    openFresh('/(tabs)');
  };

  return (
    <FormPage>
      <CodeForm
        address={address}
        purpose={CODE_PURPOSE.REGISTER}
        title={t(address === 'phone' ? 't_bind_phonenum' : 't_bind_email')}
        action={t('t_register')}
        disabled={!isAgreed}
        onConfirm={register}
      />
      <AgreementBox isAgreed={isAgreed} setIsAgreed={setIsAgreed} />
      <LoginLink />
    </FormPage>
  );
}
