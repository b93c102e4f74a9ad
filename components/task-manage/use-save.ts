import { useAppCover } from '@/components/page/use-app-cover';
import { useLeaveGuard } from '@/components/shell/use-leave-guard';
import { useRobotTaken } from '@/components/shell/use-robot-taken';
import { useSingleFlight } from '@/lib/use-single-flight';

/**
 * Keeps the user on the screen until the save has ended: whoever opened the task again meanwhile would
 * get the old values, and the next save would bring them back.
 */
export function useSave<Args extends unknown[]>(save: (...args: Args) => Promise<boolean>) {
  const [run, isSaving] = useSingleFlight(save);
  useAppCover(isSaving);
  const isTaken = useRobotTaken();
  useLeaveGuard(isSaving, async () => isTaken.current);
  return run;
}
