import {
  CODE_PURPOSE,
  type CodePurpose,
  changePhoneApi,
  getEmailCodeApi,
  getPhoneSendsmsApi,
  type Target,
} from '@/api/account';
import { isAccepted } from '@/components/page/answers';
import { i18n, type TextKey } from '@/locales';
import { dismissKeyboard } from '@/platform/keyboard';
import { useUserStore } from '@/stores';
import { showAppErrorToastV2 } from '@/stores/feedback/toasts';

const NOBODY = { openid: '', token: '' };

/** Who asks: a signed-in user, or nobody yet for the codes of the login pages. */
const identityFor = (purpose: CodePurpose) =>
  purpose >= CODE_PURPOSE.IDENTITY_CHECK ? useUserStore.getState().getOpenidAndToken() : undefined;

/** The text that asks for a phone number or an e-mail address that is not there yet. */
export function missingAddress(target: Target): TextKey | undefined {
  if ('phone' in target) return target.phone ? undefined : 't_please_input_phonenum';
  return target.mailbox ? undefined : 't_please_input_email';
}

/** Has a code sent. True when that worked; else a toast has said why not. */
export async function sendCode(target: Target, purpose: CodePurpose): Promise<boolean> {
  dismissKeyboard();
  const missing = missingAddress(target);
  if (missing) {
    showAppErrorToastV2(i18n.t(missing));
    return false;
  }
  const identity = identityFor(purpose);
  return isAccepted(
    'phone' in target
      ? getPhoneSendsmsApi({ ...target, type: purpose, ...identity })
      : getEmailCodeApi({ ...target, type: purpose, ...(identity ?? NOBODY) }),
    't_failed_to_get_data',
  );
}

/** Whether the server finds the code right; else a toast has said so. */
export const checkCode = (target: Target, verifycode: string, purpose: CodePurpose) =>
  isAccepted(
    changePhoneApi({
      ...target,
      verifycode,
      type: purpose,
      ...(identityFor(purpose) ?? NOBODY),
    }),
    't_verification_code_error',
  );
