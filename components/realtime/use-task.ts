import { useEffect, useLayoutEffect, useState } from 'react';
import {
  type RobotLink,
  robotLinks,
  SHORT_GAP,
  useHearing,
} from '@/components/remote-control/robot-link';
import { SOON } from '@/components/widgets/press-rule';
import { ROBOT_STATE_CODE } from '@/config/robot-states';
import { pause } from '@/lib/pause';
import type { RealtimeMode, SendCommand } from './mode';
import { commandedState, isStop, type TaskCommand, unheardStateOf } from './task-actions';

/** A command that has no answer after so many ms may be lost, and the robot may have to stop. */
const PATIENCE = 3000;

/** A command that has gone out. */
interface Order {
  abort: AbortController;
  /** Another press sends the same anew. */
  isOver: boolean;
  /** A stop that was pressed once more meanwhile. */
  again?: SendCommand;
}

/** Whether the robot reports what it does, or has done so until a moment ago. */
function useReporting(link: RobotLink, hasReported: boolean) {
  const { isReporting } = useHearing(link);
  const [isHeard, setHeard] = useState(true);
  if (isReporting && !isHeard) setHeard(true);
  useEffect(() => {
    if (isReporting) return;
    const timer = setTimeout(() => setHeard(false), SHORT_GAP);
    return () => clearTimeout(timer);
  }, [isReporting]);
  return { isReporting, isHeard: isReporting || (isHeard && hasReported) };
}

/** What the robot does about its task, as far as the user can know, and a way to change that. */
export function useTask(mode: RealtimeMode) {
  const link = robotLinks[mode.scope];
  const reported = mode.useRobotState();
  const { isReporting, isHeard } = useReporting(link, reported !== undefined);
  /** By what it was told since it can't report. */
  const [commanded, setCommanded] = useState<number>();
  if (isReporting && commanded !== undefined) setCommanded(undefined);
  mode.useSilence(() => setCommanded(undefined));
  /** The last ones, by what they tell. */
  const [orders] = useState(() => new Map<TaskCommand, Order>());
  const endAll = () => {
    for (const order of orders.values()) order.isOver = true;
  };
  /** A robot may set off at once, and "Pause task" would take the second tap. */
  const [isSettingOff, setSettingOff] = useState(false);

  /**
   * Sends it, whatever else is under way, and ends when the same can be told anew. A stop that is pressed
   * again before goes out once more, unless the first one is answered.
   */
  async function command(key: TaskCommand, send: SendCommand): Promise<void> {
    // None that sets the robot going may arrive after it, and one that hangs takes a phone's connection.
    for (const [other, { abort }] of orders) if (other === key || !isStop(other)) abort.abort();
    if (!isStop(key)) endAll();
    const own: Order = { abort: new AbortController(), isOver: false };
    orders.set(key, own);
    const answer = send(own.abort.signal);
    const soonAnswer = Promise.race([answer, pause(PATIENCE)]);
    const soon = pause(SOON);
    setSettingOff(key === 'startClean');
    soon.then(() => setSettingOff(false));
    // Not sooner: other buttons come then.
    Promise.all([soonAnswer, soon]).then(([isDone]) => {
      if (!link.channel.connected) setCommanded((last) => commandedState(last, key, isDone));
    });
    // A second "Continue task" could arrive after a pause.
    const isDone = await (key === 'startClean' ? answer : soonAnswer);
    // A robot that follows reports that soon.
    if (isDone) await pause(PATIENCE);
    if (own.isOver) return;
    own.isOver = true;
    if (own.again && isDone === undefined) await command(key, own.again);
  }

  /** Whether the same is under way. */
  function isUnderWay(key: TaskCommand, again: SendCommand) {
    const order = orders.get(key);
    if (!order || order.isOver) return false;
    if (isStop(key)) order.again = again;
    return true;
  }

  const state = commanded ?? (isHeard ? reported : unheardStateOf(reported));
  // The robot does something else by now.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the change ends them
  useLayoutEffect(endAll, [state]);
  return {
    state: isSettingOff ? ROBOT_STATE_CODE.PAUSING : state,
    mayHaveTask: () => !isHeard || mode.isTaskRunning(),
    isUnderWay,
    command,
  };
}
