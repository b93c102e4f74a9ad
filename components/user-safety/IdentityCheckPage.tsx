/*
 * Asks for a code sent to a phone number and opens the password page once the server has found it
 * right. The form collects number and code and hands them to `check`, whose result is the path to
 * go on to.
 */
import { CODE_PURPOSE, type Target } from '@/api/account';
import { useHandOver } from '@/components/shell/use-hand-over';
import { CodePage } from '@/components/verify/CodeForm';
import { checkCode } from '@/components/verify/code-requests';
import { useAppTranslation } from '@/locales';

/** Checks a phone number before the password is changed. */
export function IdentityCheckPage() {
  const { t } = useAppTranslation();
  const [handOver] = useHandOver();

  const check = (target: Target, code: string) =>
    handOver(async () => {
      // A wrong code gives no path, so the user stays here and can enter another.
      const isRight = await checkCode(target, code, CODE_PURPOSE.IDENTITY_CHECK);
      return isRight ? '/user-safety/changePassword' : undefined;
    });

  return (
    <CodePage
      address="phone"
      purpose={CODE_PURPOSE.IDENTITY_CHECK}
      title={t('t_phone_num_verification')}
      reminder={t('t_to_ensure_account_security_need_to_authentication')}
      action={t('t_next')}
      onConfirm={check}
    />
  );
}
