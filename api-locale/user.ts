import { get, post } from './verbs';

/** A user of the robot. Any field may be missing or of another kind. */
export interface LocalUserInfo {
  account: string;
  avatar: string;
  deleted: string;
  effectTime: string;
  email: string;
  failureTime: string;
  lastOnline: string;
  leaderId: string;
  locked: string;
  orgId: string;
  organization: string;
  password: string;
  registerTime: string;
  roleId: string;
  telNum: string;
  userId: string;
  username: string;
}

export interface LocalCredentials {
  account: string;
  password: string;
}

/** The token comes in the answer's header, not in its body. */
export const login = (data: LocalCredentials) => post('/user/login', data);

export const getUserInfo = () => get<Partial<LocalUserInfo>>('/user/info');
