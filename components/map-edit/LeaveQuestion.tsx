import { useLeaveGuard } from '@/components/shell/use-leave-guard';
import type { TextKey } from '@/locales';
import type { EditStatus } from '@/src/skiav1/graphics/types';
import { useEditStatusStore } from '@/src/skiav1/scene/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';

interface LeaveQuestionProps {
  hasEdits(status: EditStatus): boolean;
  message?: TextKey;
}

/**
 * Asks once before unsaved edits are left, whichever way; so the back button just goes back. A
 * component, since an edit then redraws nothing else.
 */
export function LeaveQuestion({
  hasEdits,
  message = 't_shape_edit_unsaved_graphic_message',
}: LeaveQuestionProps) {
  const isEdited = useEditStatusStore(hasEdits);
  useLeaveGuard(
    isEdited,
    async () =>
      // A save may have ended since the last render.
      !hasEdits(useEditStatusStore.getState()) ||
      confirmAppAlert({
        message,
        cancelLabel: 't_continue_edit',
        confirmLabel: 't_confirm_leave',
        danger: true,
      }),
  );
  return null;
}
