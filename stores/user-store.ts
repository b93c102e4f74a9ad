import { create } from 'zustand';
import { type LoginPayload, loginApi, logoutApi, type UserInfo } from '@/api/account';
import { provideFrameHandlers, Realtime_WS } from '@/api/realtime';
import { provideSession } from '@/api/session';
import { myServerUrlObj } from '@/config/servers';
import { wasTold } from '@/lib/client';
import { i18n } from '@/locales';
import { useAppStore } from './app-store';
import { showAppErrorToastV2, showAppWarningToastV2 } from './feedback/toasts';
import { cloudMessageHandlers } from './realtime-handlers';
import { isUnansweredShown, showSignedOutAlert, showUnanswered } from './request-feedback';
import { useRobotStore } from './robot-store';
import { setToken, writeStorageItem } from './storage';
import { useTaskStatusStorage } from './task-status-store';

interface UserState {
  userInfo: UserInfo | null;
  /** What requests send; "" once the server has ended the session. */
  token: string | null;
}

interface UserActions {
  getOpenidAndToken(): { openid: string; token: string };
  SET_TOKEN(token: string): void;
  SET_USER_INFO(userInfo: UserInfo | null): void;
  /** Also opens the realtime channel. */
  LOGIN_SET_USER_INFO(userInfo: UserInfo): void;
  /**
   * False when the server refused and the user knows why, null when he gave up or went on to
   * something else meanwhile; rejects when the server did not answer.
   */
  login(payload: LoginPayload, turn?: AbortSignal): Promise<UserInfo | false | null>;
  /**
   * Ends the sign-in under way: its answer signs nobody in. Gives the next turn, for a sign-in with
   * steps before it.
   */
  endSignIn(): AbortSignal;
  /** Never rejects: however the request ends, the session on this phone is over. */
  logout(): Promise<unknown>;
  updateUser(patch: Partial<UserInfo>): void;
  /** Ends the session on this phone without asking the server. */
  clearAllInfoAndToLogin(): void;
}

/** The sign-in under way: ended by the next one, by a sign-out and so by a change of server. */
let signIn = new AbortController();

function endSignIn() {
  signIn.abort();
  signIn = new AbortController();
  return signIn.signal;
}

/** Token of the session that is being signed out. */
let leaving: string | undefined;

function forgetStoredSession() {
  setToken('');
  writeStorageItem('userInfo', '');
}

function clearSession() {
  forgetStoredSession();
  useUserStore.setState({ token: null, userInfo: null });
  Realtime_WS.end();
}

const openChannel = ({ openid, token }: UserInfo) =>
  Realtime_WS.connect(`${myServerUrlObj.baseWsUrl}/${openid}/${token}`);

export const useUserStore = create<UserState & UserActions>((set, get) => ({
  userInfo: null,
  token: null,

  getOpenidAndToken: () => ({ openid: get().userInfo?.openid || '', token: get().token || '' }),
  SET_TOKEN: (token) => set({ token }),
  SET_USER_INFO: (userInfo) => set({ userInfo }),
  LOGIN_SET_USER_INFO(userInfo) {
    set({ userInfo });
    openChannel(userInfo);
  },

  async login(payload, turn = endSignIn()) {
    const answer = await loginApi(payload, { signal: turn }).catch((error) => {
      if (!turn.aborted) throw error;
    });
    if (!answer) return null;
    const { code, message, data } = answer;
    if (code !== 200 || !data?.token || !data.openid) {
      const reason = code !== 200 && message;
      if (!wasTold(answer)) showAppErrorToastV2(reason || i18n.t('t_failed_to_get_data'));
      return false;
    }
    // A server may give the same token again.
    leaving = undefined;
    set({ token: data.token, userInfo: data });
    setToken(data.token);
    writeStorageItem('userInfo', JSON.stringify(data));
    if ('username' in payload) writeStorageItem('username', payload.username);
    openChannel(data);
    return data;
  },

  endSignIn,

  async logout() {
    endSignIn();
    const { userInfo } = get();
    if (!userInfo) return;
    const { openid, token } = userInfo;
    leaving = token;
    Realtime_WS.end();
    // First: an app that is ended during the request must not come back signed in.
    forgetStoredSession();
    const failure = await logoutApi({ openid, token }).then(
      () => undefined,
      (error: unknown) => error,
    );
    // Someone may have signed in during the wait.
    if (leaving === token) clearSession();
    return failure;
  },

  updateUser: (patch) =>
    set(({ userInfo }) => ({ userInfo: userInfo && { ...userInfo, ...patch } })),

  clearAllInfoAndToLogin() {
    endSignIn();
    clearSession();
  },
}));

/** Who is signed in, and where: taken at a press, since the answer may find somebody else here. */
export const whoIsSignedIn = () => {
  const { userInfo } = useUserStore.getState();
  return userInfo && { user: userInfo, serverCode: useAppStore.getState().serverCode };
};
export type SignedIn = NonNullable<ReturnType<typeof whoIsSignedIn>>;

export function isStillSignedIn({ user, serverCode }: SignedIn) {
  const now = whoIsSignedIn();
  return (
    now?.user.openid === user.openid && now.serverCode === serverCode && now.user.token !== leaving
  );
}

/** Takes an accepted change over into the user's record, and into what the next start reads. */
export function updateSignedIn(who: SignedIn, patch: Partial<UserInfo>) {
  if (!isStillSignedIn(who)) return;
  useUserStore.getState().updateUser(patch);
  writeStorageItem('userInfo', JSON.stringify(useUserStore.getState().userInfo));
}

// The next user's first requests must not name the former one's robot. Two servers may give
// their users the same `openid`.
let robotOwner = '';
useUserStore.subscribe(({ userInfo }) => {
  const owner = userInfo && `${userInfo.openid} ${myServerUrlObj.baseHttpUrl}`;
  if (!owner || owner === robotOwner) return;
  if (robotOwner) {
    useRobotStore.getState().clearRobot();
    useTaskStatusStorage.getState().resetTaskStatus();
  }
  robotOwner = owner;
});

/** The server has refused the token and the user knows it. */
function leaveRefusedSession(token: string) {
  // He may have signed in again while the alert stood.
  if (useUserStore.getState().getOpenidAndToken().token !== token) return;
  useUserStore.getState().SET_TOKEN('');
  Realtime_WS.end();
  Realtime_WS.emit('logout');
}

provideSession({
  identity: () => ({
    ...useUserStore.getState().getOpenidAndToken(),
    language: useAppStore.getState().language,
  }),
  refused: (message) => showAppWarningToastV2(message),
  unanswered: showUnanswered,
  isUnansweredShown,
  sessionEnded: ({ token }) => showSignedOutAlert(() => leaveRefusedSession(token)),
});
provideFrameHandlers(cloudMessageHandlers);
