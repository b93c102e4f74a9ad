import { useRef, useState } from 'react';
import { robotLinks, useIsConnected } from '@/components/remote-control/robot-link';
import type { RealtimeMode } from './mode';
import { commandedState, type TaskCommand, unheardStateOf } from './task-actions';

/** A command that has no answer after so many ms may be lost, and the robot may have to stop. */
const PATIENCE = 3000;

/** What the robot is taken to do, and a way to command it. */
export function useTaskCommands(mode: RealtimeMode) {
  const { channel } = robotLinks[mode.scope];
  const isConnected = useIsConnected(channel);
  const isHeard = mode.useIsHeard();
  const reported = mode.useRobotState();
  /** By what it was told since it can't report. */
  const [commanded, setCommanded] = useState<number>();
  if (isConnected && isHeard && commanded !== undefined) setCommanded(undefined);

  /** "Continue task", until it is answered: a second one, or a late one, could undo a pause. */
  const continuing = useRef<AbortController>(null);
  const [isContinuing, setContinuing] = useState(false);
  function holdContinuing(next: AbortController | null) {
    continuing.current?.abort();
    continuing.current = next;
    setContinuing(next !== null);
  }

  /** Ends with the answer, or when the robot can be told more. */
  async function command(key: TaskCommand, isSure: () => Promise<boolean>) {
    const own = new AbortController();
    let goOn = () => {};
    const patience = new Promise<undefined>((end) => {
      goOn = () => end(undefined);
    });
    const answer = mode.command(
      key,
      async () => {
        if (!(await isSure())) return false;
        holdContinuing(key === 'startClean' ? own : null);
        setTimeout(goOn, PATIENCE);
        return true;
      },
      own.signal,
    );
    answer.then(() => continuing.current === own && holdContinuing(null));
    const isDone = await Promise.race([answer, patience]);
    if (!channel.connected) setCommanded((last) => commandedState(last, key, isDone));
  }

  return {
    state: commanded ?? (isHeard ? reported : unheardStateOf(reported)),
    isContinuing,
    command,
  };
}
