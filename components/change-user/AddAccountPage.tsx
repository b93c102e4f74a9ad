/*
 * Takes a name and a password and signs in with them while another user may still be active. The
 * input is first compared with the saved accounts, and only an unknown one is sent to the server.
 * The realtime connection is closed before the attempt and opened again here if it gives no user;
 * after a success the account is saved before the page is left.
 */
import { useState } from 'react';
import { Realtime_WS } from '@/api/realtime';
import { AgreementBox } from '@/components/form/AgreementBox';
import { FormButton } from '@/components/form/FormButton';
import { FormPage } from '@/components/form/FormPage';
import { MyInput } from '@/components/form/MyInput';
import { PasswordInput } from '@/components/form/PasswordInput';
import { NavBar } from '@/components/page/NavBar';
import { goBackOr } from '@/components/shell/open-fresh';
import { useInFront } from '@/components/shell/use-in-front';
import { useSignIn } from '@/components/verify/sign-in';
import { stringToBase64 } from '@/lib/base64';
import { useAppTranslation } from '@/locales';
import { dismissKeyboard } from '@/platform/keyboard';
import { useAppStore } from '@/stores';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';
import { getUserList, saveSignedIn } from '@/stores/saved-accounts';

/** Signs in with one more account, which the phone then remembers. */
export function AddAccountPage() {
  const { t } = useAppTranslation();
  const inFront = useInFront();
  const [username, setUsername] = useState('');
  const [password, setPassword] = useState('');
  const [isAgreed, setIsAgreed] = useState(false);
  const signIn = useSignIn();

  const leave = async () => {
    // Asked after the slow steps, so that a user who has moved on meanwhile is not navigated away
    // from where he is.
    if (await inFront()) goBackOr('/change-user');
  };

  const add = async () => {
    dismissKeyboard();
    // Encoded before the comparison, because saved accounts hold the password in this form.
    const payload = { username, password: stringToBase64(password) };
    const { serverCode } = useAppStore.getState();
    // All three must match: a known name with another password, or on another server, still goes
    // through the sign-in.
    const isKnown = (await getUserList()).some(
      (account) =>
        account.username === payload.username &&
        account.password === payload.password &&
        account.serverCode === serverCode,
    );
    if (isKnown) {
      showAppWarningToastV2(t('t_exist_account'));
      await leave();
      return;
    }
    Realtime_WS.disconnect();
    const user = await signIn(payload);
    if (!user) {
      // The user signed in before still is.
      Realtime_WS.connect();
      return;
    }
    // Must finish before the page is left, since the account list reads the storage when it gets
    // the focus.
    await saveSignedIn(user, payload);
    Realtime_WS.emit('devicesoffline');
    await leave();
  };

  return (
    <FormPage header={<NavBar title={t('t_add_account')} />}>
      <MyInput
        label={t('t_account_blank')}
        placeholder={t('t_phonenum_or_username')}
        value={username}
        onChangeText={setUsername}
        keyboardType="username"
        inlineLabel
      />
      <PasswordInput value={password} onChangeText={setPassword} />
      <AgreementBox isAgreed={isAgreed} setIsAgreed={setIsAgreed} />
      <FormButton title={t('t_login')} onPress={add} disabled={!isAgreed} />
    </FormPage>
  );
}
