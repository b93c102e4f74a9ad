import type { LoginPayload } from '@/api/account';
import type { ApiResponse } from '@/api/request';
import type { TransportError } from '@/lib/http';
import { i18n, type TextKey } from '@/locales';
import { useUserStore } from '@/stores';
import { showAppErrorToastV2 } from '@/stores/feedback/toasts';

/** Whether the server agreed; else a toast has said why not. */
export async function isAccepted(
  request: Promise<ApiResponse<unknown>>,
  refusal: TextKey = 't_failed_to_get_data',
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
      if (typeof code === 'number' && code !== 401) {
        showAppErrorToastV2(i18n.t('t_failed_to_get_data'));
      }
      return false as const;
    });
