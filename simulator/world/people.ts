import type { Part } from './part';

export interface User {
  id: string;
  openid: string;
  username: string;
  password: string;
  /** "+", zone and number. */
  phone: string;
  mailbox: string;
  nike: string;
  avatar: string;
  /** "0" may only view, "3" may operate, "2" manages projects, "1" administers all. */
  role: string;
  projectIds: string[];
  /** Which notices are pushed to the user. */
  notices: { exceptionAlert: boolean; operationLog: boolean };
}

interface People {
  users: User[];
  projects: { id: string; name: string }[];
  /** Token to `openid`. */
  sessions: Map<string, string>;
  /** The code that every SMS and e-mail "brings". */
  verifyCode: string;
  /** Who was sent a code: phone number or e-mail address, to the code's purpose. */
  codesSent: Map<string, string>;
  /** Pictures that users uploaded, by file name. */
  uploads: Map<string, { type: string; bytes: Buffer }>;
}

declare module './part' {
  interface World extends People {}
}

export function user(id: string, username: string, role: string, projectIds: string[]): User {
  return {
    id,
    openid: `openid-${username}`,
    username,
    password: username,
    phone: `+861380000000${id}`,
    mailbox: `${username}@example.com`,
    nike: username,
    avatar: '',
    role,
    projectIds,
    notices: { exceptionAlert: true, operationLog: false },
  };
}

export const people: Part<People> = {
  begin: () => ({
    users: [
      user('1', 'demo', '1', ['1', '2']),
      user('2', 'manager', '2', ['1']),
      user('3', 'operator', '3', ['1']),
      user('4', 'viewer', '0', ['1']),
    ],
    projects: [
      { id: '1', name: 'Station' },
      { id: '2', name: 'Shopping centre' },
      { id: '3', name: 'Museum' },
    ],
    sessions: new Map(),
    verifyCode: '123456',
    codesSent: new Map(),
    uploads: new Map(),
  }),
};

/** By user name, or by phone number, which may come without its zone. */
export const findAccount = (users: User[], name: string) =>
  users.find(
    ({ username, phone }) => username === name || (name.length > 6 && phone.endsWith(name)),
  );
