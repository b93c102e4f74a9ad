import { useEffect, useRef, useState } from 'react';
import {
  GAP,
  type RobotLink,
  robotLinks,
  useIsConnected,
} from '@/components/remote-control/robot-link';
import { SOON } from '@/components/widgets/press-rule';
import { ROBOT_STATE_CODE } from '@/config/robot-states';
import type { RealtimeMode, SendCommand } from './mode';
import { commandedState, type TaskCommand, unheardStateOf } from './task-actions';

/** A command that has no answer after so many ms may be lost, and the robot may have to stop. */
const PATIENCE = 3000;

const wait = (ms: number) => new Promise<undefined>((end) => setTimeout(end, ms));

/** Whether the robot reports what it does, or has done so until a moment ago. */
function useReporting({ channel, useHeardIn }: RobotLink, hasReported: boolean) {
  const isConnected = useIsConnected(channel);
  const isReporting = useHeardIn() === channel.gaps && isConnected;
  const [isHeard, setHeard] = useState(true);
  if (isReporting && !isHeard) setHeard(true);
  useEffect(() => {
    if (isReporting) return;
    const timer = setTimeout(() => setHeard(false), GAP);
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
  /** "Continue task" on its way: it must not arrive after a pause. */
  const continuing = useRef<AbortController>(null);
  /** A robot may set off at once, and "Pause task" would take the second tap. */
  const [isSettingOff, setSettingOff] = useState(false);

  /** `free`: until the robot can be told something else; `over`: until it can be told the same again. */
  function command(key: TaskCommand, send: SendCommand) {
    const own = new AbortController();
    continuing.current?.abort();
    continuing.current = key === 'startClean' ? own : null;
    const answer = send(own.signal);
    const patience = wait(PATIENCE);
    const free = Promise.race([answer, patience]);
    const soon = wait(SOON);
    setSettingOff(key === 'startClean');
    soon.then(() => setSettingOff(false));
    // A robot that follows reports that soon, which brings other buttons.
    const done = answer.then((isDone) => isDone && patience);
    // Not sooner, for the same reason.
    Promise.all([free, soon]).then(([isDone]) => {
      if (!link.channel.connected) setCommanded((last) => commandedState(last, key, isDone));
    });
    // A second one of these, too, could arrive after a pause.
    return { free, over: key === 'startClean' ? done : Promise.race([done, patience]) };
  }

  const state = commanded ?? (isHeard ? reported : unheardStateOf(reported));
  return {
    state: isSettingOff ? ROBOT_STATE_CODE.PAUSING : state,
    mayHaveTask: () => !isHeard || mode.isTaskRunning(),
    command,
  };
}
