import type { LocalNotification, TappedNotification } from './notifications';

export type RaisedNotification = LocalNotification & TappedNotification;

/** What a browser puts in the place of a phone's abilities, open to tests. */
export interface StandIns {
  secureStorage: 'works' | 'unavailable' | 'fails';
  notifications: {
    granted: boolean;
    canAskAgain: boolean;
    /** The newest last. */
    raised: RaisedNotification[];
    /** The one whose tap launched the app or last opened it. */
    launching: TappedNotification | null;
    tap(notification: TappedNotification): void;
  };
}

type Settings = Partial<Omit<StandIns, 'notifications'>> & {
  notifications?: Partial<StandIns['notifications']>;
};

const page = globalThis as { standIns?: Settings };

/** `window.standIns` in a test. What it holds before the page loads is taken over. */
export const standIns: StandIns = {
  secureStorage: 'works',
  ...page.standIns,
  notifications: {
    granted: false,
    canAskAgain: true,
    raised: [],
    launching: null,
    tap: () => {},
    ...page.standIns?.notifications,
  },
};
page.standIns = standIns;
