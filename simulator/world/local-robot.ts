import type { Part, World } from './part';

export interface RobotUser {
  account: string;
  password: string;
}

interface LocalRobot {
  /** The one whose own network the phone may be on. */
  localRobotId: string;
  robotUser: RobotUser;
  robotToken: string;
  /** A language tag, or a catalogue code. */
  robotLanguage: string;
  hasInternet: boolean;
}

declare module './part' {
  interface World extends LocalRobot {}
}

export const localRobot: Part<LocalRobot> = {
  begin: () => ({
    localRobotId: '101',
    robotUser: { account: 'demo', password: 'demo' },
    robotToken: '',
    robotLanguage: 'en_US',
    hasInternet: true,
  }),
  scenes: {
    'no-internet': (world) => {
      world.hasInternet = false;
    },
    /** Another robot at the address of the first. */
    'other-robot': (world) => {
      world.localRobotId = '102';
    },
  },
};

export const itself = (world: World) => world.robots.find(({ id }) => id === world.localRobotId)!;
