import { isAccepted } from '@/components/page/answers';
import type { ApiResponse } from '@/lib/client';
import { i18n } from '@/locales';
import { showAppSuccessToastV2 } from '@/stores/feedback/toasts';

/**
 * Tells how a request to the robot ended; gives whether it agreed. Undefined is no answer: perhaps it
 * was done.
 */
export async function command(request: Promise<ApiResponse<unknown>>) {
  if (!(await isAccepted(request, 't_action_failed'))) {
    return request.then(
      () => false,
      () => undefined,
    );
  }
  showAppSuccessToastV2((await request).message || i18n.t('t_operation_success'));
  return true;
}
