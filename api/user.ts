import { afterWrites, writing } from '@/lib/writes';
import { getQuery, postJson, putJson } from './verbs';

/** Which notices the server pushes to the signed-in user. */
export interface MessageConfig {
  /** Fault alarms. */
  exceptionAlert: boolean;
  operationLog: boolean;
}

export interface UserProject {
  projectId: string | number;
  projectName: string;
}

/** "0": may view, "3": may view and edit, "2": manages the project. */
type AppRole = string;
type ProjectIds = UserProject['projectId'][];

const NOTICES = 'notices';

export const getUserMsgCnfApi = () =>
  afterWrites(NOTICES, () => getQuery<MessageConfig>('/user/msgCnf'));

/** `msgType` "2": operation logs, "3": fault alarms. Answers with all switches after the change. */
export const updateUserMsgCnfApi = (data: { msgType: '2' | '3'; turnedOn: boolean }) =>
  writing(NOTICES, putJson<MessageConfig>('/user/msgCnf', data));

export const queryUserProjectsApi = (params: { userId: string }) =>
  getQuery<{ projects: UserProject[] }>('/user/queryUserProjects', params);

/** `account` is a phone number or a user name. */
export const addUser2ProjectApi = (data: {
  account: string;
  appRole: AppRole;
  projectIds: ProjectIds;
}) => postJson('/user/addUser2Project', data);

export const addProject2UserApi = (data: { projectIds: ProjectIds; userId: string }) =>
  postJson('/user/addProject2User', data);

export const removeUserProjectApi = (data: {
  projectIds: [UserProject['projectId']];
  userId: string;
}) => postJson('/user/removeUserFromProject', data);

export const userUpdateUserAppRoleApi = (data: {
  account: string;
  appRole: AppRole;
  userId: string;
}) => putJson('/user/updateUserAppRole', data);

/** Without `userId`: the projects open to a user who is only being added. */
export const getUserNotBelongProjectsApi = (params: { userId?: string } = {}) =>
  getQuery<UserProject[]>('/project/userNotBelongProjects', params);
