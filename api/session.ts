import type { RequestFeedback } from '@/lib/client';

/** Who is signed in, as far as a request or a frame needs to know. */
interface SessionIdentity {
  token: string;
  openid: string;
  /** The catalogue code of the app's language. */
  language: string;
}

/** Who sent a request, and where. */
export interface Asker {
  token: string;
  server: string;
}

interface Session extends RequestFeedback<Asker> {
  identity(): SessionIdentity;
}

let session: Session = {
  identity: () => ({ token: '', openid: '', language: 'en_US' }),
  refused: () => {},
  unanswered: () => {},
  sessionEnded: () => {},
};

/** The session store fills this in when it is created. */
export const provideSession = (provided: Session) => {
  session = provided;
};

export const currentSession = () => session;
export const identity = () => session.identity();

/** Whose request it is. Only a caller that took the user at the press says so. */
export type AskedBy = Partial<Pick<SessionIdentity, 'openid' | 'token'>>;

/** The fields with the signed-in user's `openid` and `token`; what the caller has given wins. */
export function withUser<Fields extends object>(fields: Fields & AskedBy) {
  const { openid, token } = identity();
  return { openid, token, ...fields };
}
