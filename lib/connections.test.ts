/*
 * Follows which requests hold the four connections to one server as commands crowd out reads.
 */
import { sendAtOnce, sendInTurn } from './connections';

test('a command never waits, then comes what it asks first, and then all that only reads', () => {
  const underWay = new Set<string>();
  const send = (name: string) => (signal: AbortSignal) => {
    underWay.add(name);
    signal.addEventListener('abort', () => underWay.delete(name));
    // Never settles, so a name leaves the set only by an abort.
    return new Promise<never>(() => {});
  };
  const { signal } = new AbortController();
  const tell = (name: string) => sendAtOnce('http://robot/', signal, send(name));
  const read = (name: string, isNeeded?: boolean) =>
    sendInTurn('http://robot/', signal, send(name), isNeeded);
  for (const name of ['map', 'plans']) read(name);
  for (const name of ['pause', 'end']) tell(name);
  // Two commands leave two places. A needed read sorts first, so `owner` and `map` get them and
  // `plans` is put off.
  read('owner', true);
  expect([...underWay]).toEqual(['map', 'pause', 'end', 'owner']);
  for (const name of ['gear off', 'remote off']) tell(name);
  expect([...underWay]).toEqual(['pause', 'end', 'gear off', 'remote off']);
});
