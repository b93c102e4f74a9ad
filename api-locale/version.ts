import { get } from './verbs';

/** The newest first. */
type Versions = { versionNumber?: string }[];

/** Of the robot's software. */
export interface VersionDetail {
  FrontEnd?: Versions;
  BackEnd?: Versions;
  /** Navigation. */
  AutoRS?: Versions;
  /** The controller. */
  PcPlc?: Versions;
}

export const getVersionDetail = () => get<VersionDetail | null>('/version/detail');

/** The version of the system as a whole: a text, or a record that holds it. */
export const getVersionUnifyNumber = () => get<unknown>('/version/unifyNumber');
