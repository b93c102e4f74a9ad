/*
 * Has the user prove a phone number or an e-mail address with a code before a new password may be
 * chosen. An accepted code is kept together with its address in module memory, where the next page
 * reads it; the route carries neither.
 */
import { router } from 'expo-router';
import { useEffect } from 'react';
import { CODE_PURPOSE, type Target } from '@/api/account';
import { useHandOver } from '@/components/shell/use-hand-over';
import { type AddressKind, CodePage } from '@/components/verify/CodeForm';
import { checkCode } from '@/components/verify/code-requests';
import { useAppTranslation } from '@/locales';
import { keepProof } from './checked-password';

const TEXTS = {
  phone: { title: 't_verify_phone_num', reminder: 't_forget_pwd_need_to_verify_phonenum' },
  email: { title: 't_verify_email', reminder: 't_forget_pwd_need_to_verify_email' },
} as const;

/** Checks that a forgotten password is reset by the owner of the account. */
export function RecoveryCodePage({ address }: { address: AddressKind }) {
  const { t } = useAppTranslation();
  const [handOver] = useHandOver();
  // This page stays below the next one, and goes with it.
  useEffect(() => () => keepProof(null), []);

  // Returns the step to the next page as a function, or nothing when the code is not accepted,
  // which leaves the user here to correct it.
  const verify = (target: Target, code: string) =>
    handOver(async () => {
      if (!(await checkCode(target, code, CODE_PURPOSE.FORGOTTEN_PASSWORD))) return;
      return () => {
        // Kept before the push and not before the check, so a code that fails leaves no proof
        // behind.
        keepProof({ code, target });
        router.push('/login/changePassword');
      };
    });

  return (
    <CodePage
      address={address}
      purpose={CODE_PURPOSE.FORGOTTEN_PASSWORD}
      title={t(TEXTS[address].title)}
      reminder={t(TEXTS[address].reminder)}
      action={t('t_next')}
      onConfirm={verify}
    />
  );
}
