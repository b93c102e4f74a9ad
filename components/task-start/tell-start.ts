/*
 * Turns the result of a start into one message for the user, with the backend's own words before a
 * translated text.
 */
import { tellFailure } from '@/components/page/answers';
import { i18n } from '@/locales';
import { showAppErrorToastV2, showAppSuccessToastV2 } from '@/stores/feedback/toasts';
import type { PlanStartResult } from './steps';

/** Tells the user how a start has ended, after all questions. */
export function tellStart(result: PlanStartResult) {
  if (result.started) showAppSuccessToastV2(result.message || i18n.t('t_operation_success'));
  else if (result.requireReachChargePointConfirm) {
    // A question about the charging point that is still open here counts as a start that failed.
    showAppErrorToastV2(result.message || i18n.t('t_common_try_again_later'));
  } else tellFailure(result.failure, 't_common_try_again_later');
}
