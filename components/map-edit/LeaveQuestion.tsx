import { confirmLeaving, useLeaveGuard } from '@/components/shell/use-leave-guard';
import { useRobotTaken } from '@/components/shell/use-robot-taken';
import type { EditStatus } from '@/src/skiav1/graphics/types';
import { useEditStatusStore } from '@/src/skiav1/scene/stores';

interface LeaveQuestionProps {
  isSaving: boolean;
  hasEdits(status: EditStatus): boolean;
  ask?(): Promise<boolean>;
}

/**
 * Asks once before unsaved edits are left, whichever way; so the back button just goes back. A
 * component, since an edit then redraws nothing else.
 */
export function LeaveQuestion({ isSaving, hasEdits, ask = confirmLeaving }: LeaveQuestionProps) {
  const isEdited = useEditStatusStore(hasEdits);
  const isTaken = useRobotTaken();
  useLeaveGuard(isEdited, async () => {
    // A save may have ended since the last render.
    if (!hasEdits(useEditStatusStore.getState())) return true;
    // What runs is stored, whatever the user says.
    return isSaving ? isTaken.current : ask();
  });
  return null;
}
