/*
 * Takes a new password twice and sends it with the code and address proved on the page before.
 * When the server accepts, it says so and opens the sign-in page afresh, which also closes the
 * recovery page below and thereby clears the proof.
 */
import { useState } from 'react';
import { changePasswordApi } from '@/api/account';
import { FormButton } from '@/components/form/FormButton';
import { FormHeading } from '@/components/form/FormHeading';
import { FormPage } from '@/components/form/FormPage';
import { NewPasswordInput } from '@/components/form/NewPasswordInput';
import { validateNewPassword } from '@/components/form/password-rules';
import { isAccepted } from '@/components/page/answers';
import { NavBar } from '@/components/page/NavBar';
import { openFresh } from '@/components/shell/open-fresh';
import { useInFront } from '@/components/shell/use-in-front';
import { stringToBase64 } from '@/lib/base64';
import { useAppTranslation } from '@/locales';
import { dismissKeyboard } from '@/platform/keyboard';
import { showAppErrorToastV2, showAppSuccessToastV2 } from '@/stores/feedback/toasts';
import { checkedProof } from './checked-password';

/** Sets a new password in the place of a forgotten one. */
export function ResetPasswordPage() {
  const { t } = useAppTranslation();
  const inFront = useInFront();
  const [password, setPassword] = useState('');
  const [confirmPassword, setConfirmPassword] = useState('');

  const reset = async () => {
    dismissKeyboard();
    // Read at each press. It is null when this page was opened directly, without the recovery page
    // below it.
    const proof = checkedProof();
    const problem = validateNewPassword(password, confirmPassword, t('t_new_pwd'));
    // A problem with the password is told first; with a valid password, a missing proof brings the
    // request for a verification code.
    if (problem || !proof) {
      showAppErrorToastV2(problem || t('t_please_input_verification_code'));
      return;
    }
    // The code is filled up with zeros to six characters: '1234' is sent as '001234', and '123456'
    // stays as it is. The target adds the phone or the mailbox.
    const request = changePasswordApi({
      password: stringToBase64(password),
      verifycode: proof.code.padStart(6, '0'),
      ...proof.target,
    });
    // Unless the server accepts, the page stays open with its fields, and the proof is still there
    // for another try.
    if (!(await isAccepted(request, 't_failed_to_get_data', 't_new_password_may_hold'))) return;
    showAppSuccessToastV2(t('t_operation_success'));
    // The success is told in any case, but a user who has moved on meanwhile is not pulled to the
    // sign-in page.
    if (await inFront()) openFresh('/login');
  };

  return (
    <FormPage header={<NavBar />}>
      <FormHeading title={t('t_reset_pwd')} />
      <NewPasswordInput
        label={t('t_new_pwd')}
        placeholder={t('t_eight_sixteen_english_num_symbol_combine')}
        value={password}
        onChangeText={setPassword}
      />
      <NewPasswordInput
        label={t('t_sure_pwd')}
        placeholder={t('t_please_input_sure_pwd')}
        value={confirmPassword}
        onChangeText={setConfirmPassword}
      />
      <FormButton title={t('t_text_common_confirm')} onPress={reset} />
    </FormPage>
  );
}
