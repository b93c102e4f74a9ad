import { getUserInfoApi, type UserInfo } from '@/api/account';
import { endsSession } from '@/api/request';
import { pause } from '@/lib/pause';
import { useUserStore } from '@/stores';
import { updateSignedIn, whoIsSignedIn } from '@/stores/user-store';

const REPEAT_MS = 5000;

/** Each visit to a robot's home may begin one more. */
let newest = {};

interface ConfirmOptions {
  /** While it says so, the user works straight with a robot and wants no channel to the server. */
  isLocalMode?: () => boolean;
  repeatMs?: number;
}

/**
 * Asks the server whether a restored session still holds, until it says yes or no, and then opens the
 * realtime channel. Ends without a word when that session is over, or another one asks.
 */
export async function confirmSession(
  { openid, token }: UserInfo,
  { isLocalMode = () => false, repeatMs = REPEAT_MS }: ConfirmOptions = {},
) {
  const own = {};
  newest = own;
  const heldUser = () => {
    const { userInfo, token: held } = useUserStore.getState();
    return newest === own && userInfo?.openid === openid && held === token ? userInfo : null;
  };

  for (let isRepeated = false; heldUser(); isRepeated = true) {
    const answer = isLocalMode() ? null : await ask({ openid, token }, isRepeated);
    const user = heldUser();
    if (answer && user && !isLocalMode()) {
      if (endsSession(answer.code)) return;
      if (answer.code === 200) {
        useUserStore.getState().LOGIN_SET_USER_INFO(user);
        takeRole(whoIsSignedIn(), answer.data?.is_admin);
        return;
      }
    }
    await pause(repeatMs);
  }
}

/**
 * For when the server shows that an administrator has changed something about the user, or hears him no
 * more: he is told if his session is over.
 */
export async function renewRole() {
  const who = whoIsSignedIn();
  if (!who) return;
  const { openid, token } = who.user;
  const answer = await ask({ openid, token }, true);
  if (answer?.code === 200) takeRole(who, answer.data?.is_admin);
}

/** An administrator may have changed the user's role since the sign-in. */
function takeRole(who: ReturnType<typeof whoIsSignedIn>, role: unknown) {
  if (who && /^\d+$/.test(String(role))) updateSignedIn(who, { is_admin: String(role) });
}

/** Null when there was no answer. The user hears of the first failure, and of the session's end. */
const ask = (identity: Pick<UserInfo, 'openid' | 'token'>, isRepeated: boolean) =>
  getUserInfoApi(identity, {
    noNetworkAlert: isRepeated,
    showBusinessError: !isRepeated,
  }).catch((error) =>
    // Every other HTTP status comes from something that stands before the server.
    error.code === 401 ? { code: 401, data: null } : null,
  );
