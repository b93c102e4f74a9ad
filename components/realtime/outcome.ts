import { isAccepted } from '@/components/page/answers';
import type { ApiResponse } from '@/lib/client';
import { i18n } from '@/locales';
import { showAppSuccessToastV2 } from '@/stores/feedback/toasts';

/** Above the buttons for the task: the next one may be urgent. */
const LIFT = 56;

/** Tells the user what has come of a command; gives whether the robot follows it. */
export async function tellOutcome<T>(
  request: Promise<ApiResponse<T>>,
  isDone = (_: T) => true,
): Promise<boolean> {
  if (!(await isAccepted(request))) return false;
  const { data, message } = await request;
  if (!isDone(data)) return false;
  showAppSuccessToastV2(message || i18n.t('t_operation_success'), { lift: LIFT });
  return true;
}
