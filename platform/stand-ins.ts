import type { LocalNotification, TappedNotification } from './notifications';
import type { Permission } from './permission';
import type { WifiOutcome, WifiPermission } from './wifi';

export type RaisedNotification = LocalNotification & TappedNotification;

/** What a browser puts in the place of a phone's abilities, open to tests. */
export interface StandIns {
  /** Nobody reads the welcome in a test. */
  welcomeMs: number;
  /** A browser can show one window after another at once. */
  windowPauseMs: number;
  /** The user doesn't see what lies over what. */
  screenReader: boolean;
  secureStorage: 'works' | 'unavailable' | 'fails';
  notifications: Permission & {
    /** The newest last. */
    raised: RaisedNotification[];
    /** The one whose tap launched the app or last opened it. */
    launching: TappedNotification | null;
    tap(notification: TappedNotification): void;
  };
  wifi: {
    /** Networks can be seen and joined only with the location permission. */
    permission: WifiPermission;
    /** As an iPhone does. */
    asksForLocalNetwork: boolean;
    /** The one that the phone is on. */
    network: string | null;
    /** What keeps the phone from all of them. */
    off: Exclude<WifiOutcome, 'joined' | 'refused'> | null;
    /** Null: whatever is named like a robot. */
    inRange: string[] | null;
    /** What the app tried to join, the newest last; "" for what is out of range. */
    joins: string[];
    /** Ends once the app's traffic goes over the Wi-Fi. */
    binding: Promise<void>;
    /** How many keep the app's traffic on the Wi-Fi. */
    holders: number;
  };
  camera: Permission & { fails: boolean };
  downloads: {
    /** What becomes of those to come. */
    next: 'saved' | 'permission refused' | 'copy failed';
    /** The newest last. */
    files: { name: string; type: string; bytes: Uint8Array }[];
  };
  /** How often the app sent the user to its page in the system settings. */
  settingsVisits: number;
}

type Settings = { [Name in keyof StandIns]?: Partial<StandIns[Name]> };

const page = globalThis as { standIns?: Settings };

const unasked: Permission = { granted: false, canAskAgain: true };

/** `window.standIns` in a test. What it holds before the page loads is taken over. */
export const standIns: StandIns = {
  welcomeMs: 1800,
  windowPauseMs: 0,
  screenReader: false,
  secureStorage: 'works',
  settingsVisits: 0,
  ...page.standIns,
  notifications: {
    ...unasked,
    raised: [],
    launching: null,
    tap: () => {},
    ...page.standIns?.notifications,
  },
  wifi: {
    permission: 'open',
    asksForLocalNetwork: false,
    network: null,
    off: null,
    inRange: null,
    joins: [],
    binding: Promise.resolve(),
    holders: 0,
    ...page.standIns?.wifi,
  },
  camera: { ...unasked, fails: false, ...page.standIns?.camera },
  downloads: { next: 'saved', files: [], ...page.standIns?.downloads },
};
page.standIns = standIns;
