import { useCallback, useEffect, useRef, useState } from 'react';
import { logFailure } from '@/lib/log';
import { useRequestCancel } from '@/lib/request-cancel';
import type { Endings } from './use-changes';

interface Held<T> {
  data: T;
  /** Undefined until the first read has ended; true after a good one. */
  isRead?: boolean;
  isReading: boolean;
}

/**
 * What settings read beside modules, as often as they like: the newest read counts. `first` shows until
 * a good one. `endings` tells the user of reads that fail, where a read brings none of its own.
 */
export function useRead<T>(
  first: T,
  request: (signal: AbortSignal) => Promise<T>,
  endings?: Endings,
) {
  const [held, setHeld] = useState<Held<T>>({ data: first, isReading: false });
  const { getRequestSignal } = useRequestCancel();
  const latest = useRef({ request, endings });
  useEffect(() => {
    latest.current = { request, endings };
  });

  /** Ends when the answer shows, or a newer read has begun; never rejects. */
  const read = useCallback(
    async (tell = latest.current.endings) => {
      const signal = getRequestSignal('read');
      setHeld((held) => ({ ...held, isReading: true }));
      try {
        const data = await latest.current.request(signal);
        if (!signal.aborted) setHeld({ data, isRead: true, isReading: false });
      } catch (error) {
        if (signal.aborted) return;
        logFailure('[settings]', error);
        setHeld(({ data, isRead = false }) => ({ data, isRead, isReading: false }));
        tell?.(error, 'read');
      }
    },
    [getRequestSignal],
  );

  /** After a change without an answer: see `readAgain` of `useModules`. */
  const readAgain = useCallback(() => {
    setHeld((held) => ({ ...held, isRead: undefined }));
    return read(() => {});
  }, [read]);

  /** What the user has entered, or a change that was accepted. */
  const put = useCallback(
    (keys: Partial<T>) => setHeld((held) => ({ ...held, data: { ...held.data, ...keys } })),
    [],
  );
  return { ...held, read, readAgain, put };
}
