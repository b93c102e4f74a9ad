import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import { readFor } from '@/lib/client';
import { logFailure } from '@/lib/log';
import { reasonOf, tellFailure } from './answers';
import { useAppReturn } from './use-app-return';

export interface LoadStatus {
  /** "empty" is a good answer with nothing in it to show, or nothing to ask for. */
  state: 'loading' | 'failed' | 'empty' | 'ready';
  /** Why it failed, in words for the user; "" when nobody knows. */
  reason: string;
  /** Loads anew, in place of a load that still runs. Ends when that has; never rejects. */
  reload: () => Promise<void>;
  /** Such a reload runs, while what was loaded before still shows. */
  reloading: boolean;
}

export type Load<T> = LoadStatus & {
  /** Loads anew, unseen, what nobody has asked for. A failure changes nothing, and isn't told. */
  renew: () => void;
  /**
   * Takes in a change that the backend has accepted: `list.change((tasks) => tasks.filter(...))`. An
   * answer that was asked for before may lack it, and is changed, too; data of another key are not.
   */
  change: (by: (data: T) => T) => void;
} & (
    | { state: 'ready'; data: T }
    | { state: 'empty'; data?: T }
    | { state: 'loading' | 'failed'; data?: undefined }
  );

/** null: there is nothing to ask for. undefined: what to ask for isn't known yet. */
export type Question<Ask> = Ask | null | undefined;

export interface LoadOptions<T> {
  /** Without it, nothing and an empty list are empty. */
  isEmpty?: (data: T) => boolean;
  /** Renews the data each time that the user comes back to the screen, also from another app. */
  onReturn?: boolean;
  /** While it holds, as for ticked rows, what shows changes only when the user reloads it. */
  isHeld?: () => boolean;
  /** From an earlier visit to the screen: shows until the first answer is there. */
  former?: T;
  /** Begins the log's line about a failure. */
  log?: string;
}

interface Held<T> {
  key: string;
  busy: boolean;
  good?: { data: T };
  reason?: string;
}

const hasNothing = (data: unknown) =>
  data === undefined || data === null || (Array.isArray(data) && data.length === 0);

/**
 * What a screen shows of a backend: `useLoad(() => listOf(getPlans(mapId)), [mapId])`.
 *
 * The list names what the request is about. Once a value in it changes, the former data is gone,
 * and so are answers that are still on their way. The request's signal tells that nobody waits for
 * the answer any more. Without a request, null is "empty" and undefined "loading".
 *
 * When a reload fails, what was there stays, and the user is told if he has asked for it.
 */
export function useLoad<T>(
  request: Question<(signal: AbortSignal) => Promise<T>>,
  about: readonly (string | number | boolean | null | undefined)[],
  {
    isEmpty = hasNothing,
    onReturn = false,
    isHeld = () => false,
    former,
    log = 'load failed',
  }: LoadOptions<T> = {},
): Load<T> {
  const key = JSON.stringify([!!request, ...about]);
  const [newest, setHeld] = useState<Held<T>>(() => ({
    key,
    busy: true,
    good: former === undefined ? undefined : { data: former },
  }));
  const { good, busy, reason = '' }: Held<T> = newest.key === key ? newest : { key, busy: true };
  const hasContent = good !== undefined && !isEmpty(good.data);

  const isKept = () => hasContent && isHeld();
  const latest = useRef({ key, request, hasContent, isKept, log });
  useEffect(() => {
    latest.current = { key, request, hasContent, isKept, log };
  });
  // A reload that comes after the screen has gone asks nothing.
  useEffect(
    () => () => {
      latest.current.request = null;
    },
    [],
  );

  const running = useRef<AbortController>(null);
  /** Ends with the screen and its question, not with a reload: that may take what is still on its way. */
  const visit = useRef<AbortSignal>(undefined);
  /** The user waits for it, or for one in whose place it runs. */
  const isAwaited = useRef(false);
  /** Made since the newest request was sent. */
  const changes = useRef<((data: T) => T)[]>([]);
  const load = useCallback(async (isAsked: boolean) => {
    running.current?.abort();
    const { key, request } = latest.current;
    if (!request) return;
    const current = new AbortController();
    running.current = current;
    const { signal } = current;
    const isSeen = isAsked || isAwaited.current;
    isAwaited.current = isSeen;
    const since: typeof changes.current = [];
    changes.current = since;
    setHeld((held) =>
      held.key === key ? { ...held, busy: isSeen || !held.good } : { key, busy: true },
    );
    try {
      const reader = { signal: visit.current, isUnasked: !isSeen };
      const answer: T = await readFor(reader, () => request(signal));
      if (signal.aborted || (!isSeen && latest.current.isKept())) return;
      isAwaited.current = false;
      const data = since.reduce((data, by) => by(data), answer);
      setHeld({ key, busy: false, good: { data } });
    } catch (error) {
      if (signal.aborted) return;
      isAwaited.current = false;
      const { hasContent, log } = latest.current;
      logFailure(log, error);
      if (hasContent && isSeen) tellFailure(error, 't_message_alert_load_failed');
      setHeld(({ good }) => ({
        key,
        busy: false,
        ...(hasContent ? { good } : { reason: reasonOf(error) }),
      }));
    }
  }, []);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another key loads anew
  useEffect(() => {
    const own = new AbortController();
    visit.current = own.signal;
    load(true);
    return () => {
      running.current?.abort();
      own.abort();
    };
  }, [key, load]);

  const renew = useCallback(() => {
    if (!latest.current.isKept()) load(false);
  }, [load]);
  const comeBack = useEffectEvent(() => {
    if (onReturn) renew();
  });
  const wasLeft = useRef(false);
  useFocusEffect(
    useCallback(() => {
      if (wasLeft.current) comeBack();
      return () => {
        wasLeft.current = true;
      };
    }, []),
  );
  useAppReturn(() => comeBack());

  const reload = useCallback(() => load(true), [load]);
  const change = useCallback(
    (by: (data: T) => T) => {
      if (latest.current.key === key) changes.current.push(by);
      setHeld((held) =>
        held.key === key && held.good ? { ...held, good: { data: by(held.good.data) } } : held,
      );
    },
    [key],
  );
  const status = { reason, reload, renew, reloading: busy && good !== undefined, change };
  if (good) return { ...status, state: hasContent ? 'ready' : 'empty', data: good.data };
  if (request === null) return { ...status, state: 'empty' };
  return { ...status, state: busy ? 'loading' : 'failed' };
}
