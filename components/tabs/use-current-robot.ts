import { useFocusEffect, useNavigation } from 'expo-router';
import { useCallback, useEffect, useRef, useState } from 'react';
import { Realtime_WS } from '@/api/realtime';
import { reasonOf, tellFailure } from '@/components/page/answers';
import type { LoadStatus } from '@/components/page/use-load';
import { hearOfRobot } from '@/components/robot/links';
import { renewRole } from '@/components/shell/confirm-session';
import { logFailure } from '@/lib/log';
import { useRobotStore, useUserStore } from '@/stores';
import type { RobotRecord } from '@/stores/robot-store';

/** Whoever only passes by the screen asks nothing. */
const PAUSE_MS = 500;

interface Known {
  /** null: the user has none. Missing as long as nobody knows. */
  robot?: RobotRecord | null;
  /** Why nobody knows. */
  reason?: string;
}

/**
 * The robot that the server has for this user, as it was when the user last came to the screen.
 * `useLoad` asks for what a key names; here the server names the robot, and takes it away.
 */
export function useCurrentRobot(): LoadStatus & { robot?: RobotRecord | null } {
  const navigation = useNavigation();
  const [known, setKnown] = useState<Known>({});
  const [reloading, setReloading] = useState(false);
  const latest = useRef(known);
  const newest = useRef<object>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const tell = useCallback((next: Known) => {
    latest.current = next;
    setKnown(next);
  }, []);

  const ask = useCallback(async () => {
    clearTimeout(timer.current);
    const { openid, token } = useUserStore.getState().getOpenidAndToken();
    if (!openid || !token) return;
    const self = {};
    newest.current = self;
    const isOver = () => newest.current !== self || useUserStore.getState().token !== token;
    if (latest.current.reason !== undefined) tell({});
    try {
      const robot = await hearOfRobot({
        // Under another page nobody waits for the answer.
        silent: !navigation.isFocused(),
        isOver,
        showsNone: () => latest.current.robot === null && navigation.isFocused(),
      });
      if (robot !== undefined) tell({ robot });
    } catch (error) {
      if (isOver()) return;
      logFailure('[current-robot]', error);
      if (latest.current.robot === undefined) tell({ reason: reasonOf(error) });
      else tellFailure(error);
    }
  }, [tell, navigation]);

  const askSoon = useCallback(() => {
    clearTimeout(timer.current);
    timer.current = setTimeout(ask, PAUSE_MS);
  }, [ask]);

  useFocusEffect(
    useCallback(() => {
      if (useUserStore.getState().userInfo?.openid) askSoon();
    }, [askSoon]),
  );

  useEffect(() => {
    /** An answer that is still on its way may name the former one. */
    const forget = (robot?: null) => {
      newest.current = null;
      tell({ robot });
    };
    const undo = [
      Realtime_WS.on('deviceLoginOut', () => {
        forget(null);
        askSoon();
      }),
      // It may be a late frame of the former robot, which is told nothing until the server has named it.
      useRobotStore.subscribe(({ usedRobotId }, last) => {
        const { robot } = latest.current;
        if (!usedRobotId || usedRobotId === last.usedRobotId || usedRobotId === robot?.id) return;
        useRobotStore.setState({ heardIn: -1 });
        if (robot !== undefined) askSoon();
      }),
      Realtime_WS.on('devicesoffline', () => {
        useRobotStore.getState().SET_ROBOT_INFO(null);
        forget();
        askSoon();
      }),
      Realtime_WS.on('open', askSoon),
    ];
    return () => {
      for (const off of undo) off();
      clearTimeout(timer.current);
      newest.current = null;
    };
  }, [askSoon, tell]);

  const reload = useCallback(async () => {
    // An administrator may let the user do less by now.
    renewRole();
    setReloading(true);
    await ask();
    setReloading(false);
  }, [ask]);

  const { robot, reason } = known;
  const status = { robot, reason: reason ?? '', reload };
  if (robot !== undefined) return { ...status, state: robot ? 'ready' : 'empty', reloading };
  return { ...status, state: reason === undefined ? 'loading' : 'failed', reloading: false };
}
