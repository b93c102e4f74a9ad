/** Who is signed in, as far as a request or a frame needs to know. */
export interface SessionIdentity {
  token: string;
  openid: string;
  /** The catalogue code of the app's language. */
  language: string;
}

interface Session {
  identity(): SessionIdentity;
  /** The server no longer knows the session and the user has been told. */
  forgetToken(): void;
}

let session: Session = {
  identity: () => ({ token: '', openid: '', language: 'en_US' }),
  forgetToken: () => {},
};

/** The session store fills this in when it is created. */
export const provideSession = (provided: Session) => {
  session = provided;
};

export const identity = () => session.identity();
export const forgetToken = () => session.forgetToken();
