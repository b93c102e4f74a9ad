import { forSameReader } from './client';
import { pause } from './pause';

/** Ends when the writes of each thing that run now have ended. */
const running = new Map<string, Promise<void>>();

/**
 * A write of something that the app also reads; `thing` names it. Whoever left the screen before the
 * answer, and comes back, is to see what was saved.
 */
export function writing<T>(thing: string, request: Promise<T>): Promise<T> {
  const end = Promise.allSettled([running.get(thing), request]).then(async () => {
    // A newer value that has waited for this answer goes first.
    await pause();
    if (running.get(thing) === end) running.delete(thing);
  });
  running.set(thing, end);
  return request;
}

/** In place of a thing, while nobody knows what will be written: no read begins before that. */
export const ANYTHING = '';

/** Reads the thing once no write of it runs any more, however that has ended. */
export async function afterWrites<T>(thing: string, read: () => Promise<T>): Promise<T> {
  const next = () => running.get(ANYTHING) ?? running.get(thing);
  const readLater = forSameReader(read);
  while (next()) await next();
  return readLater();
}

/** What one robot never answers is not to hold up the next one. */
export const forgetWrites = () => running.clear();
