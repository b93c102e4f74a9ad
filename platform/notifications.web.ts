/*
 * Plays the system's notifications inside the page, with permission, raised notifications and the
 * last tap kept in `standIns.notifications`, where a test can preset and read them. Showing one
 * records it and, if allowed, draws a strip. A click on the strip goes through `state.tap`, and so
 * does a test that calls it directly.
 */
import type {
  ForegroundPresentation,
  LocalNotification,
  TappedNotification,
} from './notifications';
import type { Permission } from './permission';
import { type RaisedNotification, standIns } from './stand-ins';

const STRIP_MS = 5000;

const state = standIns.notifications;
const listeners = new Set<(notification: TappedNotification) => void>();
let showsBanner = false;

// Set as the module loads, in place of the `tap` that `standIns` began with. `launching` is
// written first, so a listener that asks for it gets this same notification.
state.tap = (notification) => {
  state.launching = notification;
  for (const listener of listeners) listener(notification);
};

export function setForegroundPresentation({ shouldShowBanner }: ForegroundPresentation) {
  showsBanner = shouldShowBanner;
}

export const getNotificationPermission = async (): Promise<Permission> => ({
  granted: state.granted,
  canAskAgain: state.canAskAgain,
});

export async function requestNotificationPermission(): Promise<Permission> {
  // Asking grants at once while `canAskAgain` is true; otherwise the earlier answer stands.
  state.granted ||= state.canAskAgain;
  return getNotificationPermission();
}

export async function showNotification(notification: LocalNotification): Promise<void> {
  // Ids follow the length of the list: the third one raised gets "3". They stay distinct only
  // while nothing is taken out of `raised`.
  const raised = { ...notification, id: String(state.raised.length + 1) };
  state.raised.push(raised);
  // Recorded above in any case: without permission or banner it still counts as raised, only
  // unseen.
  if (state.granted && showsBanner && globalThis.document) showStrip(raised);
}

export const getLaunchingNotification = (): TappedNotification | null => state.launching;

export function onNotificationTap(listener: (notification: TappedNotification) => void) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

/** The banner at the top of the page; a tap on it is a tap on the notification. */
function showStrip(notification: RaisedNotification) {
  const title = document.createElement('strong');
  title.textContent = notification.title;
  const body = document.createElement('div');
  body.textContent = notification.body;

  const strip = document.createElement('button');
  strip.type = 'button';
  strip.append(title, body);
  strip.style.cssText = `position: fixed; z-index: 99999; top: 8px; left: 8px; right: 8px;
    padding: 12px 16px; border: 0; border-radius: 16px; background: #fff; color: #050f1a;
    font: 14px/20px system-ui, sans-serif; text-align: left; overflow-wrap: anywhere;
    box-shadow: 0 4px 20px rgba(0, 0, 0, 0.25); cursor: pointer`;
  strip.onclick = () => {
    strip.remove();
    state.tap(notification);
  };
  document.body.append(strip);
  setTimeout(() => strip.remove(), STRIP_MS);
}
