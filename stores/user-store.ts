import { create } from 'zustand';
import { type LoginPayload, loginApi, logoutApi, type UserInfo } from '@/api/account';
import { provideFrameHandlers, Realtime_WS } from '@/api/realtime';
import { provideSession } from '@/api/session';
import { myServerUrlObj } from '@/config/servers';
import { logFailure } from '@/lib/log';
import { useAppStore } from './app-store';
import { showAppWarningToastV2 } from './feedback/toasts';
import { cloudMessageHandlers } from './realtime-handlers';
import { showSignedOutAlert, showUnanswered } from './request-feedback';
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
  /** False when the server refused; rejects when it did not answer. */
  login(payload: LoginPayload): Promise<UserInfo | false>;
  /** Never rejects: however the request ends, the session on this phone is over. */
  logout(): Promise<unknown>;
  updateUser(patch: Partial<UserInfo>): void;
  /** Ends the session on this phone without asking the server. */
  clearAllInfoAndToLogin(): void;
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

  async login(payload) {
    const { code, data } = await loginApi(payload);
    if (code !== 200) return false;
    try {
      const { token } = data;
      set({ token, userInfo: data });
      setToken(token);
      writeStorageItem('userInfo', JSON.stringify(data));
      if ('username' in payload) writeStorageItem('username', payload.username);
      openChannel(data);
      return data;
    } catch (error) {
      logFailure('登录失败:', error);
      return false;
    }
  },

  async logout() {
    const { userInfo } = get();
    if (!userInfo) return;
    const { openid, token } = userInfo;
    Realtime_WS.end();
    const failure = await logoutApi({ openid, token }).then(
      () => undefined,
      (error: unknown) => error,
    );
    // Someone else may have signed in during the wait.
    if (get().userInfo?.token === token) get().clearAllInfoAndToLogin();
    return failure;
  },

  updateUser: (patch) =>
    set(({ userInfo }) => ({ userInfo: userInfo && { ...userInfo, ...patch } })),

  clearAllInfoAndToLogin() {
    setToken('');
    writeStorageItem('userInfo', '');
    set({ token: null, userInfo: null });
    Realtime_WS.end();
  },
}));

// The next user's first requests must not name the former one's robot.
let robotOwner = '';
useUserStore.subscribe(({ userInfo }) => {
  if (!userInfo || userInfo.openid === robotOwner) return;
  if (robotOwner) {
    useRobotStore.getState().clearRobot();
    useTaskStatusStorage.getState().resetTaskStatus();
  }
  robotOwner = userInfo.openid;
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
  sessionEnded: ({ token }) => showSignedOutAlert(() => leaveRefusedSession(token)),
});
provideFrameHandlers(cloudMessageHandlers);
