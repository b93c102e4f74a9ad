import { useMemo, useReducer } from 'react';
import { cloudPort, type RobotParamModule } from '@/api/params';
import { dataOf } from '@/components/page/answers';
import { useLoad } from '@/components/page/use-load';
import { useChanges } from '@/components/robot-settings/use-changes';
import { isRobotWorking } from '@/components/robot-settings/working';
import { goBackOr } from '@/components/shell/open-fresh';
import { useInFront } from '@/components/shell/use-in-front';
import type { ApiResponse } from '@/lib/client';
import type { Order } from '@/lib/order';
import { toSafeNumber } from '@/lib/values';
import { useRobotStore } from '@/stores';
import { showAppAlert } from '@/stores/feedback/alert';
import { refreshPage } from './refresh';
import type { ShownRobot } from './use-shown-robot';

export const SAVED = { tone: 'info', text: 't_save_success' } as const;
export const RESET = { tone: 'info', text: 't_reset_success' } as const;

/** Whether a change has to wait for the robot's work; then an alert says so. */
export function isRobotBusy() {
  const { robotStatus, haveTaskRunning } = useRobotStore.getState().robotInfo ?? {};
  const works = isRobotWorking(toSafeNumber(robotStatus), !!haveTaskRunning);
  if (works) showAppAlert({ message: 't_is_working_message' });
  return works;
}

/** What one of the robot's modules holds. A page waits for `load`; without a robot there is none. */
export function useRobotModule({ id }: ShownRobot, moduleType: number) {
  const [reading, beginReading] = useReducer((count: number) => count + 1, 0);
  const port = useMemo(() => cloudPort(id), [id]);
  const load = useLoad(
    id ? (signal) => dataOf(port.read(moduleType, signal)) : null,
    [id, moduleType, reading],
    { log: `[settings] module ${moduleType}` },
  );
  const values: RobotParamModule = { ...load.data };
  const put = (keys: RobotParamModule) => load.change((held) => ({ ...held, ...keys }));
  // As when the page was opened.
  return { port, load: id ? load : undefined, values, put, readAnew: beginReading };
}

interface SaveOptions {
  /** What the settings below show from then on. */
  saved?: RobotParamModule;
  /** "save", or "restore". */
  name?: string;
  /** After a save without an answer. */
  readAgain?: () => unknown;
}

/** Changes of a page about a robot, which the user hears of. */
export function useRobotActions({ id }: ShownRobot) {
  const { change, isPending } = useChanges('cloud');
  const inFront = useInFront();

  /** The page closes after a good answer. */
  const save = async (
    send: (order: Order) => Promise<ApiResponse<unknown>>,
    { saved, name = 'save', readAgain }: SaveOptions = {},
  ) => {
    if (!(await change(name, send, SAVED, readAgain))) return;
    if (await inFront()) goBackOr('/highSetting');
    if (saved) refreshPage(id, saved);
  };

  /** What is changed now would be lost when the page closes. */
  const busy = isPending('save') || isPending('restore');
  return { change, isPending, busy, save };
}
