/*
 * Collects the user name and password of a new account, checks them here and then with the server,
 * and leads on to the page that proves an address. The name travels in the route, the password
 * through module memory, where it stays until this page is unmounted. The account itself is
 * created by the second page.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { useEffect, useState } from 'react';
import { getVerifyunphoneApi } from '@/api/account';
import { AgreementBox } from '@/components/form/AgreementBox';
import { FormButton } from '@/components/form/FormButton';
import { FormHeading } from '@/components/form/FormHeading';
import { FormPage } from '@/components/form/FormPage';
import { MyInput } from '@/components/form/MyInput';
import { NewPasswordInput } from '@/components/form/NewPasswordInput';
import { validateNewPassword } from '@/components/form/password-rules';
import { validateUsername } from '@/components/form/username-rule';
import { isAccepted } from '@/components/page/answers';
import { useHandOver } from '@/components/shell/use-hand-over';
import { stringToBase64 } from '@/lib/base64';
import { useAppTranslation } from '@/locales';
import { dismissKeyboard } from '@/platform/keyboard';
import { showAppErrorToastV2 } from '@/stores/feedback/toasts';
import { keepPassword } from './checked-password';
import { LoginLink } from './LoginLink';

/** The first of two pages: name and password of the new account. */
export function RegisterPage() {
  const { t } = useAppTranslation();
  const [handOver] = useHandOver();
  // 'phone' leads to the phone page; any other value, or none, leads to the one for e-mail.
  const { type } = useLocalSearchParams<{ type?: string }>();
  const [username, setUsername] = useState('');
  const [password, setPassword] = useState('');
  const [confirmPassword, setConfirmPassword] = useState('');
  // The tick is not carried over: the second page starts with its own, unticked.
  const [isAgreed, setIsAgreed] = useState(false);

  // This page stays below the second one, and goes with it.
  useEffect(() => () => keepPassword(''), []);

  // Inside handOver a double press asks the server once: the test presses Next twice and finds a
  // single request.
  const next = () =>
    handOver(async () => {
      dismissKeyboard();
      // The first text that is not empty wins, so a problem with the name is told before one with
      // the password, and neither reaches the server.
      const problem =
        validateUsername(username) ||
        validateNewPassword(password, confirmPassword, t('t_pwd_blank'));
      if (problem) {
        showAppErrorToastV2(problem);
        return;
      }
      // Encoded once: the string the server checks here is the very one kept for the registration.
      const encoded = stringToBase64(password);
      const request = getVerifyunphoneApi({ username, password: encoded });
      // When the server does not accept, nothing is kept and no page opens; the fields stay
      // filled.
      if (!(await isAccepted(request, 't_failed_to_get_data'))) return;
      // The password is stored before the push, since the second page cannot register without it.
      return () => {
        keepPassword(encoded);
        router.push({
          pathname: type === 'phone' ? '/login/registerPhone' : '/login/registerEmail',
          params: { username },
        });
      };
    });

  return (
    <FormPage>
      <FormHeading title={t('t_register')} />
      <MyInput
        label={t('t_user_name')}
        placeholder={t('t_account_input_limit')}
        value={username}
        onChangeText={setUsername}
        keyboardType="username"
        maxLength={18}
        inlineLabel
      />
      <NewPasswordInput
        label={t('t_pwd_blank')}
        placeholder={t('t_eight_sixteen_english_num_symbol_combine')}
        value={password}
        onChangeText={setPassword}
      />
      <NewPasswordInput
        label={t('t_sure_pwd')}
        placeholder={t('t_please_enter_the_password_again')}
        value={confirmPassword}
        onChangeText={setConfirmPassword}
      />
      <FormButton title={t('t_next')} onPress={next} disabled={!isAgreed} />
      <AgreementBox isAgreed={isAgreed} setIsAgreed={setIsAgreed} />
      <LoginLink />
    </FormPage>
  );
}
