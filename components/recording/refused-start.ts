import type { Refusal } from '@/components/page/answers';
import { confirmAppAlert } from '@/stores/feedback/alert';

/** A robot that refuses to begin may hold an unfinished recording: asks whether to discard that. */
export const whetherToDiscard = ({ message }: Refusal) =>
  confirmAppAlert({
    title: 't_text_common_confirm',
    message: message || 't_current_unfinished_recording_exit_can_not_save',
  });
