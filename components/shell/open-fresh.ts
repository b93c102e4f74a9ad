import { type Href, router } from 'expo-router';

/** Goes to `href` with no screen left below it to go back to. */
export function openFresh(href: Href) {
  if (router.canDismiss()) router.dismissAll();
  router.replace(href);
}

/** Goes back to the home tab. One navigation, so that a screen with unsaved edits asks once. */
export function openHome() {
  if (router.canDismiss()) router.dismissTo('/');
  else router.replace('/(tabs)');
}

/** Goes back, or to `href` where nothing lies below, as after a reload in a browser. */
export function goBackOr(href: Href) {
  if (router.canGoBack()) router.back();
  else router.replace(href);
}
