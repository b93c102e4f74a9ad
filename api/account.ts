import { cloudRequest } from './request';
import { type AskedBy, withUser } from './session';
import { askForm, postForm, postQuery } from './verbs';

/** The signed-in user, kept whole as the server sent it. */
export interface UserInfo {
  openid: string;
  token: string;
  username?: string;
  /** Nickname. */
  nike?: string;
  avatar?: string;
  phone?: string;
  mailbox?: string;
  /** Role code. */
  is_admin?: string | number;
  [field: string]: unknown;
}

/** Of the user whom a change of his account is about, or who signs in or out; "" for nobody. */
export type Identity = { openid: string; token: string };

/** Every password travels as the Base64 text of its UTF-8 bytes. */
type EncodedPassword = string;

export type LoginPayload =
  | { username: string; password: EncodedPassword }
  | { phone: string; verifycode: string };

/** What a verification code is for. */
export const CODE_PURPOSE = {
  SIGN_IN: 0,
  REGISTER: 1,
  FORGOTTEN_PASSWORD: 2,
  IDENTITY_CHECK: 3,
  BIND: 4,
  DELETE_ACCOUNT: 5,
} as const;
export type CodePurpose = (typeof CODE_PURPOSE)[keyof typeof CODE_PURPOSE];

export type Target = { phone: string } | { mailbox: string };

export type ChoiceId = string | number;

interface NamedChoice {
  id: ChoiceId;
  name: string;
}

/** The choices of the device list's filters. */
export interface FilterOptionLists {
  status?: NamedChoice[];
  /** Models. */
  ts?: NamedChoice[];
  projects?: NamedChoice[];
  /** Free, or in use. */
  serviceCondition?: NamedChoice[];
}

export interface OrgInfo {
  name?: string;
  /** Address of its logo, or "". */
  logoUrl?: string;
}

export interface OrgUser {
  id: string;
  account: string;
  name: string;
  avatar: string;
  /** 1 when online. */
  isonline: number;
  /** Role code. */
  appRole: string;
}

export const loginApi = (
  data: LoginPayload,
  options: { signal?: AbortSignal; silent?: boolean } = {},
) => postForm<UserInfo>('/account/login', data, options);

/**
 * The session on the phone is over by then, so nobody waits long for a server that is out of reach, or
 * hears of it.
 */
export const logoutApi = (data: Identity) =>
  postForm('/account/logout', data, { silent: true, timeout: 5000 });

/** 200 means that the session is still valid. The answer may name the user's role of today. */
export const getUserInfoApi = (
  params: Identity,
  options: { noNetworkAlert?: boolean; showBusinessError?: boolean } = {},
) =>
  postQuery<Partial<UserInfo> | null>('/account/userinfo', params, { canWait: true, ...options });

export const getAccountProjectsApi = () =>
  askForm<FilterOptionLists>('/account/projects', withUser({}));

export const getUserorganApi = () => askForm<OrgInfo>('/account/userorgan', withUser({}));

export const getUserListApi = () => askForm<OrgUser[]>('/account/userlist', withUser({}));

export const accountUserRemoveApi = (data: AskedBy & { id: string }) =>
  postForm('/account/userremove', withUser(data));

export const getPhoneSendsmsApi = (
  data: { phone: string; type: CodePurpose } & Partial<Identity>,
) => postForm('/account/sendsms', data);

export const getEmailCodeApi = (data: { mailbox: string; type: CodePurpose } & Identity) =>
  postForm('/account/sendemail', data);

/** 200 means that the code is right. */
export const changePhoneApi = (
  data: Target & { verifycode: string; type: CodePurpose } & Identity,
) => postForm('/account/verify', data);

export const getVerifyunphoneApi = (data: { username: string; password: EncodedPassword }) =>
  postForm('/account/verifyunphone', data);

/** The caller tells how it ended: without an answer the account may be there all the same. */
const TOLD_LATER = { showBusinessError: false, noNetworkAlert: true };

export const registerUserApi = (data: {
  username: string;
  password: EncodedPassword;
  phone: string;
  verifycode: string;
}) => postForm('/account/register', data, TOLD_LATER);

export const registerByMailboxApi = (data: {
  username: string;
  password: EncodedPassword;
  mailbox: string;
  verifycode: string;
}) => postForm('/account/registerByMailbox', data, TOLD_LATER);

export const changePasswordApi = (
  data: { password: EncodedPassword; verifycode: string } & Target,
) => postForm('/account/forgetpassword', data, { noNetworkAlert: true });

export const newChangePasswordApi = (
  data: Identity & {
    password: EncodedPassword;
    newPassword: EncodedPassword;
    confirmPassword: EncodedPassword;
  },
) => postForm('/account/change-password', data, { noNetworkAlert: true });

export const updateUserinfoApi = (
  data: Identity & ({ nike: string } | Target),
  options: { noNetworkAlert?: boolean } = {},
) => postForm('/account/updateuserinfo', data, options);

/** The form's parts: `image` (the picture), `openid`, `token`. */
export const updateUserPicApi = (data: FormData) =>
  cloudRequest<{ avatar: string }>({
    url: '/account/updateuserinfo',
    method: 'post',
    data,
    headers: { 'Content-Type': 'multipart/form-data' },
  });

export const unregisterUserApi = (data: Target & { verifycode: string } & Identity) =>
  postForm('/account/unregister', data);
