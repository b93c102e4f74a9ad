import { confirmLeaving, useLeaveGuard } from '@/components/shell/use-leave-guard';
import type { EditStatus } from '@/src/skiav1/graphics/types';
import { useEditStatusStore } from '@/src/skiav1/scene/stores';

interface LeaveQuestionProps {
  hasEdits(status: EditStatus): boolean;
  ask?(): Promise<boolean>;
}

/**
 * Asks once before unsaved edits are left, whichever way; so the back button just goes back. A
 * component, since an edit then redraws nothing else.
 */
export function LeaveQuestion({ hasEdits, ask = confirmLeaving }: LeaveQuestionProps) {
  const isEdited = useEditStatusStore(hasEdits);
  useLeaveGuard(
    isEdited,
    async () =>
      // A save may have ended since the last render.
      !hasEdits(useEditStatusStore.getState()) || ask(),
  );
  return null;
}
