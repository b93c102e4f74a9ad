import type { LocalNotification } from './notifications';

/** What a browser puts in the place of a phone's abilities, open to tests. */
export interface StandIns {
  secureStorage: 'works' | 'unavailable' | 'fails';
  notifications: {
    granted: boolean;
    canAskAgain: boolean;
    /** Every notification raised, the newest last. */
    raised: LocalNotification[];
    /** The one whose tap started the app. */
    launching: LocalNotification | null;
    tap(notification: LocalNotification): void;
  };
}

const page = globalThis as { standIns?: Partial<StandIns> };

/**
 * A test reads and changes it as `window.standIns`. What it sets there before the page loads is
 * taken over.
 */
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
