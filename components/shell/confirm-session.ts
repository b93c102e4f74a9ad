import { getUserInfoApi, type UserInfo } from '@/api/account';
import { useUserStore } from '@/stores';

const REPEAT_MS = 5000;

interface ConfirmOptions {
  /** While it says so, the user works straight with a robot and wants no channel to the server. */
  isLocalMode?: () => boolean;
  repeatMs?: number;
}

/**
 * Asks the server whether a restored session still holds, until it answers, and then opens the
 * realtime channel. Ends without a word when that session is over.
 */
export async function confirmSession(
  { openid, token }: UserInfo,
  { isLocalMode = () => false, repeatMs = REPEAT_MS }: ConfirmOptions = {},
) {
  const heldUser = () => {
    const { userInfo, token: held } = useUserStore.getState();
    return userInfo?.openid === openid && held === token ? userInfo : null;
  };

  for (let noNetworkAlert = false; heldUser(); noNetworkAlert = true) {
    const code = isLocalMode() ? null : await ask({ openid, token }, noNetworkAlert);
    const user = heldUser();
    if (code !== null && user && !isLocalMode()) {
      if (code === 200) useUserStore.getState().LOGIN_SET_USER_INFO(user);
      return;
    }
    await new Promise((resolve) => setTimeout(resolve, repeatMs));
  }
}

/** The answer's code; null when there was none. */
const ask = (identity: Pick<UserInfo, 'openid' | 'token'>, noNetworkAlert: boolean) =>
  getUserInfoApi(identity, { noNetworkAlert }).then(
    ({ code }) => code,
    // Every other HTTP status comes from something that stands before the server.
    (error) => (error.code === 401 ? 401 : null),
  );
