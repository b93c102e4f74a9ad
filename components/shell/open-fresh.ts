import { type Href, router } from 'expo-router';

/** Goes to `href` with no screen left below it to go back to. */
export function openFresh(href: Href) {
  if (router.canDismiss()) router.dismissAll();
  router.replace(href);
}
