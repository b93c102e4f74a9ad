import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect, useState, useSyncExternalStore } from 'react';
import { links, REPORT_TIME, type RobotWord, type Scope } from './links';

/**
 * "live": it reports to this user. "fresh": it has done so, or its server has told of it, until a moment ago.
 * "old": by now it may do something else, and be somebody else's.
 */
type Sureness = 'live' | 'fresh' | 'old';

/** What is known of the user's robot at this moment. */
export interface KnownRobot extends RobotWord {
  sure: Sureness;
}

/** A gap in the connection that is no longer, in ms, says nothing of the robot. */
export const SHORT_GAP = 6000;

/** When each way was lost. */
const lostAt: Record<Scope, number> = {
  cloud: Number.NEGATIVE_INFINITY,
  locale: Number.NEGATIVE_INFINITY,
};
for (const scope of ['cloud', 'locale'] as const) {
  const { channel } = links[scope];
  let isOpen = false;
  const lose = () => {
    if (isOpen) lostAt[scope] = performance.now();
    isOpen = false;
  };
  channel.on('open', () => {
    isOpen = true;
  });
  channel.on('closing', lose);
  // Each vain attempt to open it again ends with one more.
  channel.on('close', lose);
}

const freshUntil = (scope: Scope, { heardAt }: RobotWord) =>
  Math.max(heardAt, lostAt[scope]) + SHORT_GAP;

export function robotNow(scope: Scope): KnownRobot {
  const word = links[scope].read();
  const { connected, gaps } = links[scope].channel;
  if (!word.isTold) return { ...word, sure: 'old' };
  if (word.heardIn === gaps && connected) return { ...word, sure: 'live' };
  return { ...word, sure: performance.now() < freshUntil(scope, word) ? 'fresh' : 'old' };
}

/** Calls back when any of that may have changed. Returns its own undo. */
function onNews(scope: Scope, listener: () => void) {
  const { channel, onWord } = links[scope];
  let timer: ReturnType<typeof setTimeout>;
  const tell = () => {
    clearTimeout(timer);
    const robot = robotNow(scope);
    const left = freshUntil(scope, robot) - performance.now();
    if (robot.sure === 'fresh') timer = setTimeout(tell, Math.max(left, 0) + 1);
    listener();
  };
  // The connection is still there when it says so.
  const tellSoon = () => queueMicrotask(tell);
  const undo = [
    onWord(tell),
    channel.on('open', tell),
    channel.on('closing', tellSoon),
    channel.on('close', tellSoon),
    () => clearTimeout(timer),
  ];
  return () => {
    for (const stop of undo) stop();
  };
}

/** Calls back when the chosen value changes, also where React passes over it. Returns its own undo. */
export function onRobotNews<T>(
  scope: Scope,
  select: (robot: KnownRobot) => T,
  listener: (value: T) => void,
) {
  let last = select(robotNow(scope));
  return onNews(scope, () => {
    const value = select(robotNow(scope));
    if (Object.is(value, last)) return;
    last = value;
    listener(value);
  });
}

/** Draws anew only when the chosen value changes, which has to be a plain one. */
export function useRobotNow<T>(scope: Scope, select: (robot: KnownRobot) => T): T {
  const subscribe = useCallback((listener: () => void) => onNews(scope, listener), [scope]);
  return useSyncExternalStore(subscribe, () => select(robotNow(scope)));
}

/** Whether a robot that reports would have done so since a command: the line may be dead without a sign. */
export function useIsOverdue(scope: Scope, since = Number.NEGATIVE_INFINITY): boolean {
  const isAwaited = useRobotNow(scope, ({ heardAt }) => heardAt < since);
  const [overdueSince, setOverdueSince] = useState<number>();
  useEffect(() => {
    if (!isAwaited) return;
    const timer = setTimeout(setOverdueSince, REPORT_TIME, since);
    return () => clearTimeout(timer);
  }, [isAwaited, since]);
  return isAwaited && overdueSince === since;
}

/**
 * How often the wait for a lost channel doubles while somebody looks at a robot. If all of 10,000 phones
 * do, a restarted server still lets them in; with 2 it would break down again.
 */
const PATIENCE = 3;
const LOOK_INTERVAL = 1000;
/** From a robot's last word to a question, and from one question to the next, in ms. */
const SILENCE = [15_000, 30_000] as const;
/** The same after a gap, until it is known whose robot it is. */
const DOUBT = [3000, 3000] as const;

/**
 * For a screen on which the robot can be commanded: while it is in front, a lost channel comes back soon, and
 * a robot that reports nothing is asked for.
 */
export function useAttention(scope: Scope) {
  useFocusEffect(
    useCallback(() => {
      const { channel, renew } = links[scope];
      let askedAt = performance.now();
      let isAsking = false;
      async function look() {
        const { sure, heardAt } = robotNow(scope);
        const [silence, pause] = channel.connected && sure !== 'live' ? DOUBT : SILENCE;
        const now = performance.now();
        if (isAsking || now - heardAt < silence || now - askedAt < pause) return;
        askedAt = now;
        isAsking = true;
        await renew?.();
        isAsking = false;
      }
      const timer = setInterval(look, LOOK_INTERVAL);
      const stopHurry = channel.hurry(PATIENCE);
      return () => {
        clearInterval(timer);
        stopHurry();
      };
    }, [scope]),
  );
}

/** A screen's robot is lost to it once another one is current; while there is none, it may come back. */
export const isOtherRobot = (currentId: string, ownId = '') =>
  currentId !== '' && ownId !== '' && currentId !== ownId;
