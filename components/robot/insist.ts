/** From a try that has failed to the next one, in ms. It doubles: a robot may be away all night. */
const PAUSE = 3000;
const LONGEST_PAUSE = 60_000;

/**
 * Tries until a try gives true, and calls back then. The newest one counts: the signal ends an older one, which
 * may hang on a dead line. No try may reject.
 */
export function insist(tryOnce: (signal: AbortSignal) => Promise<boolean>, onDone: () => void) {
  let newest = new AbortController();
  let wait = PAUSE;
  let timer: ReturnType<typeof setTimeout>;

  async function next() {
    clearTimeout(timer);
    newest.abort();
    newest = new AbortController();
    const { signal } = newest;
    const isDone = await tryOnce(signal);
    if (signal.aborted) return;
    if (isDone) return onDone();
    timer = setTimeout(next, wait);
    wait = Math.min(2 * wait, LONGEST_PAUSE);
  }

  return {
    /** Without a pause: the first time, and whenever it may go better by now. */
    tryNow() {
      wait = PAUSE;
      next();
    },
    stop() {
      newest.abort();
      clearTimeout(timer);
    },
  };
}
