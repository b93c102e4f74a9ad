import { useLayoutEffect, useState } from 'react';
import { type Addressee, command } from '@/components/robot/command';
import { useIsOverdue, useRobotNow } from '@/components/robot/known';
import { tellOutcome } from '@/components/robot/outcome';
import { SOON } from '@/components/widgets/press-rule';
import { ROBOT_STATE_CODE } from '@/config/robot-states';
import { pause } from '@/lib/pause';
import type { RealtimeMode } from './mode';
import { commandedState, isStop, type TaskCommand, unheardStateOf } from './task-actions';

/**
 * A command that has no answer after so many ms may be lost, and the robot may have to stop. One that follows
 * reports that within the same time.
 */
const PATIENCE = 3000;

/** What the robot does about its task, as far as the user can know, and a way to change that. */
export function useTask(mode: RealtimeMode) {
  const { scope } = mode;
  const reported = useRobotNow(scope, ({ state }) => state);
  const sure = useRobotNow(scope, (robot) => robot.sure);
  /** Answers of its server alone would change the buttons to and fro. */
  const [isLost, setLost] = useState(false);
  if (sure !== 'fresh' && isLost !== (sure === 'old')) setLost(sure === 'old');
  /** By what it was told last, until it or its server has a newer word. */
  const [commanded, setCommanded] = useState<{ state?: number; at: number }>();
  const isOverdue = useIsOverdue(scope, commanded?.at);
  const isCommanded = useRobotNow(
    scope,
    ({ sure, heardAt }) => !!commanded && (sure !== 'live' || isOverdue) && heardAt < commanded.at,
  );
  const known = isLost ? unheardStateOf(reported) : reported;
  const state = isCommanded ? commanded?.state : known;

  /** What can't be pressed anew yet, and whether somebody has pressed it all the same. */
  const [underWay] = useState(() => new Map<TaskCommand, { isAgain: boolean }>());
  /** A robot may set off at once, and "Pause task" would take the second tap. */
  const [isSettingOff, setSettingOff] = useState(false);

  /**
   * Sends it, whatever else is under way, and ends when the same can be told anew. A stop that is pressed
   * again before goes out once more, unless the robot follows by then.
   */
  async function tell(to: Addressee, key: TaskCommand): Promise<void> {
    // What it replaces can be told anew at once.
    for (const other of underWay.keys()) {
      if (!isStop(other) || !isStop(key)) underWay.delete(other);
    }
    const own = { isAgain: false };
    underWay.set(key, own);
    const answer = tellOutcome(
      command(to, isStop(key) ? 'stop' : 'go', (order) => mode.send(key, to.id, order)),
    );
    const patience = pause(PATIENCE);
    const soonAnswer = Promise.race([answer, patience]);
    const soon = pause(SOON);
    setSettingOff(key === 'startClean');
    soon.then(() => setSettingOff(false));
    // Not sooner: other buttons come then.
    Promise.all([soonAnswer, soon]).then(([isDone]) =>
      setCommanded({ state: commandedState(state, key, isDone), at: performance.now() }),
    );
    // A second "Continue task" could arrive after a pause.
    const isDone = await (key === 'startClean' ? answer : soonAnswer);
    if (isDone) await patience;
    if (underWay.get(key) !== own) return;
    underWay.delete(key);
    if (own.isAgain && isDone !== false) await tell(to, key);
  }

  /** Whether the same is under way. */
  function isUnderWay(key: TaskCommand) {
    const own = underWay.get(key);
    if (own) own.isAgain = isStop(key);
    return own !== undefined;
  }

  // The robot does something else by now.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the change ends them
  useLayoutEffect(() => underWay.clear(), [known]);
  return {
    state: isSettingOff ? ROBOT_STATE_CODE.PAUSING : state,
    isUnderWay,
    tell,
  };
}
