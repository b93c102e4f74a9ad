import { CODE_PURPOSE, type CodePurpose, changePhoneApi, type Target } from '@/api/account';
import { isAccepted, sendEmailCode, sendPhoneCode } from '@/components/sign-in/account-requests';
import { useUserStore } from '@/stores';

/** Who asks: a signed-in user, or nobody yet for the codes of the login pages. */
const identityFor = (purpose: CodePurpose) =>
  purpose >= CODE_PURPOSE.IDENTITY_CHECK ? useUserStore.getState().getOpenidAndToken() : undefined;

/** Has a code sent. True when that worked; else a toast has said why not. */
export const sendCode = (target: Target, purpose: CodePurpose) =>
  'phone' in target
    ? sendPhoneCode(target.phone, purpose, identityFor(purpose))
    : sendEmailCode(target.mailbox, purpose, identityFor(purpose));

/** Whether the server finds the code right; else a toast has said so. */
export const checkCode = (target: Target, verifycode: string, purpose: CodePurpose) => {
  const { openid, token } = identityFor(purpose) ?? { openid: '', token: '' };
  return isAccepted(
    changePhoneApi({ ...target, verifycode, type: purpose, openid, token }),
    't_verification_code_error',
  );
};
