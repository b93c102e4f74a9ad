import type { PropsWithChildren } from 'react';
import { useLiveChannels } from './use-live-channels';
import { useNotifications } from './use-notifications';
import { useSessionEvents } from './use-session-events';

/** The one place where what the server pushes becomes navigation and notifications. */
export function BusBox({ children }: PropsWithChildren) {
  useLiveChannels();
  useNotifications();
  useSessionEvents();
  return children;
}
