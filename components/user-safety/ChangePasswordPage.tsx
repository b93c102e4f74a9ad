/*
 * Lets the signed-in user replace the password after entering the old one and the new one twice.
 * Input is checked on the phone first, then sent, and after the server has agreed the password is
 * stored in the list of saved accounts, so that the next sign-in from there works. Each step that
 * fails ends the change and leaves the fields as they are. The user is noted before the request
 * and compared after it, because someone may log out in between.
 */
import { useState } from 'react';
import { newChangePasswordApi } from '@/api/account';
import { FormButton } from '@/components/form/FormButton';
import { FormHeading } from '@/components/form/FormHeading';
import { FormPage } from '@/components/form/FormPage';
import { MyInput } from '@/components/form/MyInput';
import { NewPasswordInput } from '@/components/form/NewPasswordInput';
import { validateNewPassword, validatePassword } from '@/components/form/password-rules';
import { isAccepted } from '@/components/page/answers';
import { NavBar } from '@/components/page/NavBar';
import { goBackOr } from '@/components/shell/open-fresh';
import { useInFront } from '@/components/shell/use-in-front';
import { stringToBase64 } from '@/lib/base64';
import { useAppTranslation } from '@/locales';
import { dismissKeyboard } from '@/platform/keyboard';
import { showAppErrorToastV2, showAppSuccessToastV2 } from '@/stores/feedback/toasts';
import { saveUserToList } from '@/stores/saved-accounts';
import { isStillSignedIn, whoIsSignedIn } from '@/stores/user-store';

/** Replaces the password of whoever is signed in, and knows the old one. */
export function ChangePasswordPage() {
  const { t } = useAppTranslation();
  const inFront = useInFront();
  const [oldPassword, setOldPassword] = useState('');
  const [newPassword, setNewPassword] = useState('');
  const [confirmPassword, setConfirmPassword] = useState('');

  const change = async () => {
    dismissKeyboard();
    // The first problem found wins, so one toast appears at a time, and the old password is looked
    // at before the new ones.
    const problem =
      validatePassword(oldPassword, t('t_old_password')) ||
      validateNewPassword(newPassword, confirmPassword, t('t_new_pwd'));
    if (problem) {
      showAppErrorToastV2(problem);
      return;
    }
    // Taken before the request, as the later check needs to know for whom it was sent.
    const who = whoIsSignedIn();
    if (!who) return;
    const { openid, token, username } = who.user;
    // The saved account gets the password in the same Base64 form as the server does.
    const password = stringToBase64(newPassword);
    const request = newChangePasswordApi({
      openid,
      token,
      password: stringToBase64(oldPassword),
      newPassword: password,
      confirmPassword: stringToBase64(confirmPassword),
    });
    // The last text is for an answer that got lost: the server may have made the change, so the
    // new password may already be valid.
    if (!(await isAccepted(request, 't_failed_to_get_data', 't_new_password_may_hold'))) return;
    // Whoever has logged out meanwhile leaves no password on the phone.
    const now = isStillSignedIn(who) && whoIsSignedIn();
    // Read afresh, since the avatar may have changed during the request. `now` is false after a
    // logout, and then nothing is saved.
    if (now && username) {
      const { serverCode, user } = now;
      await saveUserToList({ username, password, avatar: user.avatar || '', serverCode });
    }
    showAppSuccessToastV2(t('t_operation_success'));
    // A user who has left this page meanwhile isn't moved away from the one now in front.
    if (await inFront()) goBackOr('/user-safety');
  };

  return (
    <FormPage header={<NavBar />}>
      <FormHeading
        title={t('t_setting_new_password')}
        reminder={t('t_next_login_can_use_new_password_to_login')}
      />
      <MyInput
        label={t('t_old_password')}
        placeholder={t('t_please_input_old_password')}
        value={oldPassword}
        onChangeText={setOldPassword}
        keyboardType="password"
        maxLength={18}
        secureTextEntry
        inlineLabel
      />
      <NewPasswordInput
        label={t('t_new_pwd')}
        placeholder={t('t_password_format')}
        value={newPassword}
        onChangeText={setNewPassword}
      />
      <NewPasswordInput
        label={t('t_sure_pwd')}
        placeholder={t('t_please_input_sure_pwd')}
        value={confirmPassword}
        onChangeText={setConfirmPassword}
      />
      <FormButton title={t('t_text_common_confirm')} onPress={change} />
    </FormPage>
  );
}
