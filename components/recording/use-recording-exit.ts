import { useCallback, useEffect, useRef, useState } from 'react';
import { useAppCover } from '@/components/page/use-app-cover';
import { useInFront } from '@/components/shell/use-in-front';
import { useLeaveGuard } from '@/components/shell/use-leave-guard';
import { useRobotTaken } from '@/components/shell/use-robot-taken';
import { type ConfirmRequest, confirmAppAlert } from '@/stores/feedback/alert';

interface RecordingExitOptions {
  /** A command runs, or the robot has yet to report a start that it has accepted. */
  isBusy: boolean;
  isRecording: boolean;
  question: ConfirmRequest;
  /**
   * Discards the recording; gives whether that was accepted, and tells the user if not. `isLeaving`: the
   * screen goes whatever the answer.
   */
  cancel(isLeaving: boolean): Promise<boolean>;
  /** The screen's own way out. */
  goOut(): void;
}

/**
 * How a screen that records is left. The user can't while a command runs; while the robot records he
 * is asked, and his yes discards the recording. A cancel that has failed once holds him no longer.
 * Let buttons just navigate, and call `close` for what follows an accepted finish.
 */
export function useRecordingExit(options: RecordingExitOptions) {
  const inFront = useInFront();
  const [isClosing, setClosing] = useState(false);
  const [isCancelling, setCancelling] = useState(false);
  useAppCover(isCancelling);

  const now = useRef({ ...options, isCancelling, hasFailed: false });
  useEffect(() => {
    Object.assign(now.current, options, { isCancelling });
  });

  const isTaken = useRobotTaken();

  /** Leaves without a question, once this screen is in front. */
  const close = useCallback(
    async (leave = now.current.goOut) => {
      setClosing(true);
      if (await inFront()) leave();
    },
    [inFront],
  );

  const cancelAndClose = async () => {
    const { cancel, hasFailed } = now.current;
    if (hasFailed) {
      cancel(true);
      return close();
    }
    setCancelling(true);
    now.current.isCancelling = true;
    now.current.hasFailed = !(await cancel(false));
    setCancelling(false);
    if (!now.current.hasFailed) await close();
  };

  const { isBusy, isRecording } = options;
  useLeaveGuard(!isClosing && (isBusy || isCancelling || isRecording), async () => {
    if (isTaken.current) return true;
    const { isBusy, isCancelling, isRecording, question } = now.current;
    if (isBusy || isCancelling) return false;
    // It may have ended since the last render.
    if (!isRecording) return true;
    if (await confirmAppAlert(question)) cancelAndClose();
    return false;
  });

  return close;
}
