import { useState } from 'react';
import { useAppCover } from '@/components/page/use-app-cover';
import { submitPlanStartTask } from './steps';

/** `submitPlanStartTask` for a screen: nobody leaves it before the robot begins, or asks one thing more. */
export function useSubmitStart(): typeof submitPlanStartTask {
  const [isSending, setSending] = useState(false);
  useAppCover(isSending);
  return async (...start) => {
    setSending(true);
    const result = await submitPlanStartTask(...start);
    setSending(false);
    return result;
  };
}
