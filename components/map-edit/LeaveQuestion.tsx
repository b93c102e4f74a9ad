import { useLeaveGuard } from '@/components/shell/use-leave-guard';
import type { TextKey } from '@/locales';
import type { EditStatus } from '@/src/skiav1/graphics/types';
import { useEditStatusStore } from '@/src/skiav1/scene/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';

interface LeaveQuestionProps {
  hasEdits(status: EditStatus): boolean;
  ask?(): Promise<boolean>;
}

export const confirmLeaving = (message: TextKey) =>
  confirmAppAlert({
    message,
    cancelLabel: 't_continue_edit',
    confirmLabel: 't_confirm_leave',
    danger: true,
  });

const askAboutItem = () => confirmLeaving('t_shape_edit_unsaved_graphic_message');

/**
 * Asks once before unsaved edits are left, whichever way; so the back button just goes back. A
 * component, since an edit then redraws nothing else.
 */
export function LeaveQuestion({ hasEdits, ask = askAboutItem }: LeaveQuestionProps) {
  const isEdited = useEditStatusStore(hasEdits);
  useLeaveGuard(
    isEdited,
    async () =>
      // A save may have ended since the last render.
      !hasEdits(useEditStatusStore.getState()) || ask(),
  );
  return null;
}
