export interface User {
  openid: string;
  username: string;
  password: string;
  phone: string;
  mailbox: string;
  nike: string;
  avatar: string;
  /** "0" may only view, "3" may operate, "2" manages projects, "1" administers all. */
  role: string;
}

export interface RobotState {
  id: string;
  /** Serial number; characters 9 and 10 name the model. */
  sn: string;
  name: string;
}

export interface RobotUser {
  account: string;
  password: string;
}

export interface World {
  robots: RobotState[];
  users: User[];
  /** Token to `openid`. */
  sessions: Map<string, string>;
  /** The code that every SMS and e-mail "brings". */
  verifyCode: string;
  /** Phone numbers and e-mail addresses that asked for a code. */
  codesSent: Set<string>;
  robotUser: RobotUser;
  robotToken: string;
}

const user = (username: string, role: string, phone: string): User => ({
  openid: `openid-${username}`,
  username,
  password: username,
  phone,
  mailbox: `${username}@example.com`,
  nike: username,
  avatar: '',
  role,
});

export function createWorld(): World {
  return {
    robots: [{ id: '101', sn: '230101DRQ00AA0001', name: 'Lobby' }],
    users: [
      user('demo', '1', '+8613800000001'),
      user('operator', '3', '+8613800000002'),
      user('viewer', '0', '+8613800000003'),
    ],
    sessions: new Map(),
    verifyCode: '123456',
    codesSent: new Set(),
    robotUser: { account: 'demo', password: 'demo' },
    robotToken: '',
  };
}
