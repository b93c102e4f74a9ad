import { type Href, router } from 'expo-router';

/** The tabs, and the home of a robot. */
const HOMES = /^\/(message|mine|pages-locale\/home)?\/?(\?|$)/;

/**
 * A link that reaches the running app opens above what is open. Homes lie below all of that: on the way
 * to them each page asks what it always asks, which the router alone would skip.
 */
export function openLink({ path, initial }: { path: string; initial: boolean }) {
  if (initial || !router.canDismiss()) return path;
  const address = path.replace(/^[^:/]+:\/*/, '/');
  if (HOMES.test(address)) router.dismissTo(address as Href);
  else router.push(address as Href);
  return null;
}
