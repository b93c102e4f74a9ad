import type { PropsWithChildren } from 'react';
import { useNotifications } from './use-notifications';
import { useSessionEvents } from './use-session-events';

/** The one place where what the server pushes becomes navigation and notifications. */
export function BusBox({ children }: PropsWithChildren) {
  useNotifications();
  useSessionEvents();
  return children;
}
