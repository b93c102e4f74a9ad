import { dataOf, Refusal, tellFailure } from '@/components/page/answers';
import type { ApiResponse } from '@/lib/client';
import { pause } from '@/lib/pause';
import { i18n } from '@/locales';
import { showAppSuccessToastV2 } from '@/stores/feedback/toasts';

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
    tellFailure(error, 't_request_failed');
    return error instanceof Refusal ? false : undefined;
  }
  const { data, message } = await request;
  if (!isDone(data)) return false;
  showAppSuccessToastV2(message || i18n.t('t_operation_success'));
  return true;
}

/** So long, in ms, a switch waits for its answer: what it has switched on may go, and have to stop. */
const PATIENCE = 5000;

/** What comes of a switch; nothing if that takes longer. */
export const awaitSwitch = <T>(outcome: Promise<T>) => Promise.race([outcome, pause(PATIENCE)]);
