import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { dataOf } from '@/components/page/answers';
import { logFailure } from '@/lib/log';
import { useRequestCancel } from '@/lib/request-cancel';
import type { ParameterPort, RobotParamModule } from './port';
import type { Endings } from './use-changes';

/** A module that was read once stays "ready", also while it is read anew and when that fails. */
type ModuleState = 'unread' | 'loading' | 'failed' | 'ready';

export interface Modules {
  /** Of all modules, flat. */
  values: RobotParamModule;
  state(moduleType: number): ModuleState;
  /** Ends when the module has been read, or a newer read of it has begun; never rejects. */
  read(moduleType: number): Promise<void>;
  /**
   * The same after a change without an answer: what was read before counts no longer. The user has heard
   * of the loss, so only the page tells when this fails, too.
   */
  readAgain(moduleType: number): Promise<void>;
  /** A change that was accepted, or what a page has saved. */
  put(keys: RobotParamModule): void;
}

interface Held {
  values: RobotParamModule;
  states: Readonly<Record<number, ModuleState>>;
}

/**
 * Several modules of one robot as one list. Another robot needs a new list: give the component a key.
 * `endings` tells the user of reads that fail; without it nobody does.
 */
export function useModules(port: ParameterPort, endings?: Endings): Modules {
  const [held, setHeld] = useState<Held>({ values: {}, states: {} });
  const { getRequestSignal } = useRequestCancel();
  const latest = useRef({ port, endings });
  useEffect(() => {
    latest.current = { port, endings };
  });
  /** Counts reads and puts, so that a read knows which keys were put after it began. */
  const clock = useRef(0);
  const putAt = useRef(new Map<string, number>());

  const load = useCallback(
    async (moduleType: number, endings?: Endings) => {
      const began = ++clock.current;
      // Only the newest read of a module counts.
      const signal = getRequestSignal(String(moduleType));
      const enter = (state: ModuleState, keys?: RobotParamModule) =>
        setHeld(({ values, states }) => ({
          values: keys ? { ...values, ...keys } : values,
          states: states[moduleType] === 'ready' ? states : { ...states, [moduleType]: state },
        }));
      enter('loading');
      try {
        const data = await dataOf(latest.current.port.read(moduleType, signal));
        if (signal.aborted) return;
        const isNews = ([key]: [string, unknown]) => (putAt.current.get(key) ?? 0) < began;
        enter('ready', Object.fromEntries(Object.entries(data ?? {}).filter(isNews)));
      } catch (error) {
        if (signal.aborted) return;
        logFailure(`[settings] module ${moduleType}`, error);
        enter('failed');
        endings?.(error, 'read');
      }
    },
    [getRequestSignal],
  );

  const read = useCallback(
    (moduleType: number) => load(moduleType, latest.current.endings),
    [load],
  );
  const readAgain = useCallback(
    (moduleType: number) => {
      setHeld(({ values, states }) => ({ values, states: { ...states, [moduleType]: 'unread' } }));
      return load(moduleType);
    },
    [load],
  );

  const put = useCallback((keys: RobotParamModule) => {
    const now = ++clock.current;
    for (const key of Object.keys(keys)) putAt.current.set(key, now);
    setHeld(({ values, states }) => ({ values: { ...values, ...keys }, states }));
  }, []);

  return useMemo(
    () => ({
      values: held.values,
      state: (moduleType) => held.states[moduleType] ?? 'unread',
      read,
      readAgain,
      put,
    }),
    [held, read, readAgain, put],
  );
}
