import { useRef } from 'react';
import { dataOf, Refusal, tellFailure } from '@/components/page/answers';
import type { ApiResponse } from '@/lib/client';
import type { TextKey } from '@/locales';
import type { TaughtPlan, TaughtRoute } from './mode';
import type { RecordPlanCommand } from './record-plan';

/**
 * `end` finishes or cancels a recording, and gives whether it has ended; else the user knows why not. A
 * command whose answer was lost may have been carried out. As long as nobody knows, which `isLost` tells,
 * a refusal of the next one says that it was.
 */
export function useEnd(
  route: TaughtRoute,
  send: (
    command: RecordPlanCommand,
    plan: TaughtPlan,
    isQuiet: boolean,
  ) => Promise<ApiResponse<unknown>>,
) {
  const isLost = useRef(false);

  async function end(command: RecordPlanCommand, plan: TaughtPlan, failure: TextKey) {
    try {
      await dataOf(send(command, plan, isLost.current));
      return true;
    } catch (error) {
      if (error instanceof Refusal) {
        if (isLost.current && !error.wasTold) return true;
      } else {
        const isOver = await route.isOver();
        if (isOver) return true;
        isLost.current = isOver === undefined;
      }
      tellFailure(error, failure);
      return false;
    }
  }

  return [end, isLost] as const;
}
