import { type Href, router } from 'expo-router';

/** The tabs, and the home of a robot. */
const HOMES = /^\/(message|mine|pages-locale\/home)?(\?|$)/;

/**
 * The address that a link leads to, "/mine" for "robotapp://(tabs)/mine/#x". Anybody can write one: it may
 * say which map or task a page is about, but not what the page shows of it, and leads past no notice.
 */
function addressOf(link: string) {
  // As the router will read it: "/a/../b" is "/b", and "x:/a" is "/a".
  const { pathname, search } = new URL(link.replace(/^([^:/?#]+:)?/, 'http://app/'));
  const names = pathname.split('/').filter((name) => !/^(index|\(.*\)|.*:.*)?$/.test(name));
  const page = names[0] === 'write-off' ? names[0] : names.join('/');
  const ids = search
    .slice(1)
    .split('&')
    .filter((field) => /^\w*id=[\w-]+$/i.test(field));
  return `/${page}${ids.length ? `?${ids.join('&')}` : ''}`;
}

/**
 * A link that reaches the running app opens above what is open. Homes lie below all of that: on the way
 * to them each page asks what it always asks, which the router alone would skip.
 */
export function openLink({ path, initial }: { path: string; initial: boolean }) {
  const address = addressOf(path);
  if (initial || !router.canDismiss()) return address;
  if (HOMES.test(address)) router.dismissTo(address as Href);
  else router.push(address as Href);
  return null;
}
