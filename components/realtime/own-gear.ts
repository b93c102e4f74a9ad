import { create } from 'zustand';
import { leaveRobot, stayWithRobot } from '@/components/remote-control/left-robot';
import { robotLinks } from '@/components/remote-control/robot-link';
import type { ApiResponse } from '@/lib/client';
import type { LiveOverlayScope } from '@/src/skiav1/scene/live-overlay-store';

interface OwnGear {
  robotId: string;
  mode: number;
  level: number;
  /** Without an answer it may turn all the same. */
  isCertain?: boolean;
}

/** What the user has put to work, also on an earlier visit to the live screen. */
export const useOwnGear = create<Partial<Record<LiveOverlayScope, OwnGear>>>(() => ({}));

/** Remembers what has come of putting a gear to work, or of stopping it: see `tellOutcome`. */
export function keepGear(
  scope: LiveOverlayScope,
  gear: OwnGear,
  isOn: boolean,
  isDone: boolean | undefined,
) {
  if (isOn && isDone !== false) useOwnGear.setState({ [scope]: { ...gear, isCertain: isDone } });
  if (!isOn && isDone) useOwnGear.setState({ [scope]: undefined });
}

const lateStop = (scope: LiveOverlayScope) => `gear of ${scope}`;

/** For a user who is back, and chooses what turns. */
export const dropLateStop = (scope: LiveOverlayScope) => stayWithRobot(lateStop(scope));

/** How it is sent: the page may close, and nobody waits for the answer. */
export const LAST_WORD = { keepalive: true, silent: true };

/** For a user who leaves his robot after a drive by hand: it would go on and clean one spot. */
export async function stopOwnGear(
  scope: LiveOverlayScope,
  robotId: string,
  stop: (gear: OwnGear) => Promise<ApiResponse<unknown>>,
) {
  const own = useOwnGear.getState()[scope];
  if (own?.robotId !== robotId) return;
  // Once: with the loss of a robot its tools close, and those that follow them, too.
  useOwnGear.setState({ [scope]: undefined });
  const link = robotLinks[scope];
  const ask = link.remember(robotId);
  let isLost = false;
  const isStillDue = async () => {
    const robot = await ask();
    isLost = robot === null;
    return robot !== null && !robot.haveTaskRunning;
  };
  const isDone = await leaveRobot(link, lateStop(scope), isStillDue, () => stop(own));
  if (!isDone && !isLost) useOwnGear.setState((now) => ({ [scope]: now[scope] ?? own }));
}
