import { dataOf, Refusal, tellFailure } from '@/components/page/answers';
import type { ApiResponse } from '@/lib/client';
import { i18n } from '@/locales';
import { ABOVE_TASK_BUTTONS, showAppSuccessToastV2 } from '@/stores/feedback/toasts';

const PLACE = { lift: ABOVE_TASK_BUTTONS };

/** For commands: what they tell must not cover the next one, which may be a stop. */
export const UNCOVERED = { noNetworkAlert: true };

/**
 * Tells the user what has come of a command; gives whether the robot follows it, or undefined when nobody
 * knows.
 */
export async function tellOutcome<T>(
  request: Promise<ApiResponse<T>>,
  isDone = (_: T) => true,
): Promise<boolean | undefined> {
  try {
    await dataOf(request);
  } catch (error) {
    tellFailure(error, 't_request_failed', PLACE);
    return error instanceof Refusal ? false : undefined;
  }
  const { data, message } = await request;
  if (!isDone(data)) return false;
  showAppSuccessToastV2(message || i18n.t('t_operation_success'), PLACE);
  return true;
}
