import type { Refusal } from '@/components/page/answers';
import { confirmAppAlert } from '@/stores/feedback/alert';

/**
 * A robot that refuses to begin may hold an unfinished recording: asks whether to discard that. Its
 * reason alone, which may be another one, doesn't say what a yes does. `canGoOn`: it may be what the user
 * wants to record here, begun on an earlier visit.
 */
export const whetherToDiscard = ({ message }: Refusal, canGoOn = false) =>
  confirmAppAlert({
    title: 't_text_common_confirm',
    message: 't_current_unfinished_recording_exit_can_not_save',
    ...(message && {
      messageLines: [
        { text: message },
        { text: 't_unfinished_recording_will_be_discarded' },
        ...(canGoOn ? [{ text: 't_unfinished_recording_can_go_on' }] : []),
      ],
    }),
  });
