import {
  type CodePurpose,
  getEmailCodeApi,
  getPhoneSendsmsApi,
  type Identity,
  type LoginPayload,
} from '@/api/account';
import type { ApiResponse } from '@/api/request';
import type { TransportError } from '@/lib/http';
import { i18n } from '@/locales';
import { dismissKeyboard } from '@/platform/keyboard';
import { useUserStore } from '@/stores';
import { showAppErrorToastV2 } from '@/stores/feedback/toasts';

/** Whether the server agreed; else a toast has said why not. */
export async function isAccepted(
  request: Promise<ApiResponse<unknown>>,
  refusal = 't_failed_to_get_data',
): Promise<boolean> {
  const problem = await request.then(
    ({ code, message }) => (code === 200 ? null : message || i18n.t(refusal)),
    () => i18n.t('t_failed_to_get_data'),
  );
  if (problem !== null) showAppErrorToastV2(problem);
  return problem === null;
}

/** The signed-in user, or false once the reason was shown. */
export const signIn = (payload: LoginPayload) =>
  useUserStore
    .getState()
    .login(payload)
    .catch(({ code }: TransportError) => {
      // The client itself reports a 401 and a missing answer, but no other HTTP status.
      return typeof code === 'number' && code !== 401 && fails('t_failed_to_get_data');
    });

const fails = (key: string) => {
  showAppErrorToastV2(i18n.t(key));
  return false as const;
};

/** For the `getCode` of a code field: has the server send a code to this phone number. */
export async function sendPhoneCode(phone: string, type: CodePurpose, identity?: Identity) {
  dismissKeyboard();
  if (!phone) return fails('t_please_input_phonenum');
  return isAccepted(getPhoneSendsmsApi({ phone, type, ...identity }));
}

/** The same for an e-mail address. */
export async function sendEmailCode(
  mailbox: string,
  type: CodePurpose,
  identity: Identity = { openid: '', token: '' },
) {
  dismissKeyboard();
  if (!mailbox) return fails('t_please_input_email');
  return isAccepted(getEmailCodeApi({ mailbox, type, ...identity }));
}
