import { useEffect, useState } from 'react';

/** Whether a rejection only says that the request was given up. */
export const isCanceledRequest = (value: unknown): boolean =>
  typeof value === 'object' && value !== null && !!(value as { isCanceled?: unknown }).isCanceled;

export interface RequestCancelHandle {
  /**
   * Without a key: one signal for all such requests of the screen. With a key: a new one, which
   * cancels the former request of that key.
   */
  getRequestSignal(key?: string): AbortSignal;
  cancelRequests(): void;
}

const SHARED = '__shared__';

function createHandle(): RequestCancelHandle {
  const controllers = new Map<string, AbortController>();
  return {
    getRequestSignal(key) {
      const held = controllers.get(key ?? SHARED);
      if (key === undefined && held && !held.signal.aborted) return held.signal;
      held?.abort();
      const controller = new AbortController();
      controllers.set(key ?? SHARED, controller);
      return controller.signal;
    },
    cancelRequests() {
      for (const controller of controllers.values()) controller.abort();
      controllers.clear();
    },
  };
}

/** Signals for a screen's requests, which end with the screen. */
export function useRequestCancel(): RequestCancelHandle {
  const [handle] = useState(createHandle);
  useEffect(() => () => handle.cancelRequests(), [handle]);
  return handle;
}
