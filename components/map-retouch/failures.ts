import { needsNoWord, reasonOf, tellFailure } from '@/components/page/answers';
import { i18n } from '@/locales';
import { showAppAlert } from '@/stores/feedback/alert';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';

const FAILED = 't_map_update_failed_please_try_again';

/** Says why something was not done: on the screen once it is in front, or in passing when it has gone. */
export async function alertFailure(error: unknown, inFront: () => Promise<boolean>) {
  if (needsNoWord(error)) return;
  if (!(await inFront())) return tellFailure(error, FAILED);
  showAppAlert({ title: FAILED, message: reasonOf(error) || 't_common_try_again_later' });
}

/** The screen has gone, and nobody knows whether the correction has ended. */
export const tellUncertainEnd = () =>
  showAppWarningToastV2(
    [
      i18n.t('t_map_retouch_page_exited'),
      i18n.t('t_map_retouch_background_task_may_continue'),
    ].join('\n'),
    { duration: 4000 },
  );
