import type { Part } from './part';

export interface RobotUser {
  account: string;
  password: string;
}

interface LocalRobot {
  /** The one whose own network the phone may be on. */
  localRobotId: string;
  robotUser: RobotUser;
  robotToken: string;
}

declare module './part' {
  interface World extends LocalRobot {}
}

export const localRobot: Part<LocalRobot> = {
  begin: () => ({
    localRobotId: '101',
    robotUser: { account: 'demo', password: 'demo' },
    robotToken: '',
  }),
};
