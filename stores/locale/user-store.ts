/*
 * Keeps the user who is signed in on the robot, in memory and in storage, and lends the session
 * code the token, the addresses and the ways to report a failure. A counter of visits decides
 * whose answers still count: signing in, clearing the sign-in and a new robot address raise it,
 * and a sign-in that finds its number outdated stops without a change. At start the stored user is
 * loaded, unless something has changed the user first.
 */
import { create } from 'zustand';
import { Realtime_WS } from '@/api-locale/realtime';
import { provideRobotLink } from '@/api-locale/session';
import {
  getUserInfo,
  type LocalCredentials,
  type LocalUserInfo,
  login as signIn,
} from '@/api-locale/user';
import { wasTold } from '@/lib/client';
import { logFailure } from '@/lib/log';
import { textOf } from '@/lib/values';
import { forgetWrites } from '@/lib/writes';
import { i18n } from '@/locales';
import { asksForLocalNetwork } from '@/platform/wifi';
import { showAppErrorToastV2 } from '@/stores/feedback/toasts';
import {
  askForLocalNetwork,
  isUnansweredShown,
  showFailure,
  showUnanswered,
} from '@/stores/request-feedback';
import { readStorageJson, removeStorageItem, writeStorageJson } from '@/stores/storage';
import { useApiConfigStore } from './api-config-store';
import { useLocaleRobotStore } from './robot-store';

const KEY = 'locale-user-auth-storage';
const SIGN_OUT_PAUSE_MS = 15_000;

const emptyUser = {
  /** Not empty: signed in on the robot. */
  token: '',
  account: '',
  avatar: '',
  deleted: '',
  effectTime: '',
  email: '',
  failureTime: '',
  lastOnline: '',
  leaderId: '',
  locked: '',
  orgId: '',
  organization: '',
  password: '',
  registerTime: '',
  roleId: '',
  telNum: '',
  userId: '',
  username: '',
};
type LocalUser = typeof emptyUser;

/**
 * These keys alone are copied by pickUser, so neither hasHydrated nor an action gets into storage.
 */
const FIELDS = Object.keys(emptyUser) as (keyof LocalUser)[];

interface LocalUserActions {
  SET_TOKEN(token?: string): Promise<void>;
  /** Whether the robot has let the user in. */
  login(credentials: LocalCredentials): Promise<boolean>;
  logout(): Promise<void>;
  clearAuth(): Promise<void>;
  resetToken(): Promise<void>;
  setUserInfo(patch: Partial<LocalUser>): Promise<void>;
  markHydrated(hasHydrated: boolean): void;
}

interface LocalUserState extends LocalUser {
  /** The stored record was read, or can't be. */
  hasHydrated: boolean;
}

const pickUser = (from: Partial<Record<keyof LocalUser, unknown>>) =>
  Object.fromEntries(FIELDS.map((field) => [field, textOf(from[field])])) as LocalUser;

/** Grows whenever answers to earlier requests stop to count. */
let visit = 0;

/** Gives whether the answers to what is asked from now on still count. */
function beginVisit() {
  // Each caller remembers its own number. If one begins visit 4 and another then begins 5, the
  // first one's check gives false from then on.
  const own = ++visit;
  forgetWrites();
  return () => own === visit;
}

/**
 * An outcome the user has already been told about gets no second message.
 */
function tellFailure(outcome: object) {
  if (!wasTold(outcome)) showAppErrorToastV2(i18n.t('t_home_login_failed_check_credentials'));
}

/** Before it, nobody has signed in or out in this run. */
let isChanged = false;

/** The user who is signed in on the robot; the fleet server's is another one. */
export const useLocaleUserStore = create<LocalUserState & LocalUserActions>((set, get) => {
  // Memory changes at once and storage follows; the promise stands for the storage part only. A
  // user with all fields empty is removed from storage instead of written.
  const change = (patch: Partial<LocalUser>) => {
    // Set before anything is awaited, so a stored user that is read late can't overwrite this
    // change.
    isChanged = true;
    set(patch);
    const user = pickUser(get());
    return FIELDS.some((field) => user[field])
      ? writeStorageJson(KEY, user)
      : removeStorageItem(KEY);
  };
  const clearAuth = () => {
    // Comes first, so the answer to a sign-in still under way can't bring the user back.
    beginVisit();
    return change(emptyUser);
  };
  return {
    ...emptyUser,
    hasHydrated: false,

    SET_TOKEN: (token = '') => change({ token }),

    async login(credentials) {
      try {
        let counts = beginVisit();
        const answer = await signIn(credentials);
        // Signed out, signed in again or moved to another robot meanwhile: this attempt ends
        // without a message.
        if (!counts()) return false;
        if (answer.code !== 200 || !answer.data) {
          tellFailure(answer);
          return false;
        }
        // From here the user is let in, so answers asked for earlier stop counting, and the
        // request for the user info gets a number of its own.
        counts = beginVisit();
        const { data } = await getUserInfo();
        if (!counts()) return false;
        const info: Partial<LocalUserInfo> = data ?? {};
        const user = pickUser(info);
        // pickUser fills in every field, the token too, so the spread has to come first. The
        // store's current token is then put back, and the account that was typed in serves if the
        // info has none.
        await change({
          ...user,
          token: get().token,
          account: user.account || credentials.account,
        });
        return true;
      } catch (error) {
        logFailure('[store-locale/useLocaleUserStore] sign-in failed:', error);
        tellFailure(error as Error);
        return false;
      }
    },

    logout: () => get().clearAuth(),
    clearAuth,
    resetToken: clearAuth,
    setUserInfo: change,
    markHydrated: (hasHydrated) => set({ hasHydrated }),
  };
});

async function hydrateLocaleUserStore() {
  const { markHydrated } = useLocaleUserStore.getState();
  try {
    const stored = await readStorageJson<Partial<LocalUser>>(KEY);
    // Checked only after the read, since a sign-in may have happened while it ran.
    if (stored && !isChanged) useLocaleUserStore.setState(pickUser(stored));
  } catch (error) {
    logFailure('[store-locale/useLocaleUserStore] reading the stored sign-in failed:', error);
  }
  // Also reached after a failed read, so whoever waits for hydration does not wait for ever.
  markHydrated(true);
}

hydrateLocaleUserStore();

// Answers of another robot say nothing about this one.
useApiConfigStore.subscribe((now, before) => {
  if (now.baseHttpUrl !== before.baseHttpUrl) beginVisit();
});

/**
 * Lets the first ended session through, however early in the run it comes.
 */
let signedOutAt = Number.NEGATIVE_INFINITY;

provideRobotLink({
  baseHttpUrl: () => useApiConfigStore.getState().baseHttpUrl,
  baseWebsocketUrl: () => useApiConfigStore.getState().baseWebsocketUrl,
  // Token and visit are read at the moment of each call, so the asker is the one of that moment.
  asker: () => ({ token: useLocaleUserStore.getState().token, visit }),
  takeToken: (token) => void useLocaleUserStore.getState().SET_TOKEN(token),
  refused: showFailure,
  unanswered(error) {
    // The request for the local network is made only where the platform needs it and as long as no
    // robot batch is known. Otherwise the failure is shown as an unanswered request.
    const isRobotKnown = useLocaleRobotStore.getState().baseInfo.robotBatch !== '';
    if (!asksForLocalNetwork() || isRobotKnown) showUnanswered(error);
    else askForLocalNetwork(error);
  },
  isUnansweredShown,
  sessionEnded() {
    const now = performance.now();
    // Several requests may report the same end of a session. After one at 20 000 ms, another at 30
    // 000 is ignored and does not prolong the pause; one at 35 000 counts again.
    if (now - signedOutAt < SIGN_OUT_PAUSE_MS) return;
    signedOutAt = now;
    // Not awaited: the token in memory is gone when this returns, so listeners to the logout event
    // already find nobody signed in.
    useLocaleUserStore.getState().clearAuth();
    Realtime_WS.emit('logout');
  },
});
