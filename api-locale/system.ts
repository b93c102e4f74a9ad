import type { LocalRequestOptions } from './request';
import { get } from './verbs';

/** Which build of the robot's software runs on it. */
export const getProfileName = (options?: LocalRequestOptions) =>
  get<string>('/system/profileName', {}, options);
