import { type Href, router } from 'expo-router';

/** The tabs, and the home of a robot. */
const HOMES = /^\/(message|mine|pages-locale\/home)?(\?|$)/;

/** "robotapp://(tabs)/mine/#x" is "/mine". */
const pathOf = (link: string) =>
  link
    .replace(/#.*/, '')
    .replace(/^[^:/?]+:\/*/, '/')
    .replace(/\/\([^)]*\)(?=[/?]|$)/g, '')
    .replace(/\/+(?=\?|$)/, '')
    .replace(/^(?!\/)/, '/');

/**
 * Anybody can write a link. It may say which map or task a page is about, but brings no record or name that
 * the page would show, and leads past no notice.
 */
function withIdsAlone(path: string) {
  const [page = '', query = ''] = path.replace(/^\/write-off\/.*/, '/write-off').split('?');
  const ids = query.split('&').filter((field) => /^\w*id=[\w-]+$/i.test(field));
  return [page || '/', ...(ids.length ? [ids.join('&')] : [])].join('?');
}

/**
 * A link that reaches the running app opens above what is open. Homes lie below all of that: on the way
 * to them each page asks what it always asks, which the router alone would skip.
 */
export function openLink({ path, initial }: { path: string; initial: boolean }) {
  const address = withIdsAlone(pathOf(path));
  if (initial || !router.canDismiss()) return address;
  if (HOMES.test(address)) router.dismissTo(address as Href);
  else router.push(address as Href);
  return null;
}
